#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "entities/PlayerCareer.h"
#include "features/activities/ActivityPanel.h"
#include "features/pve/GateRules.h"

namespace {
// Gates give twice for a while.
class DropDouble : public ActivityPanel {
 public:
  HANDLER(OnDropBtnFB);
  void Open() override;
};
COMPONENT(DropDouble);

// The red point is for those who have not seen that it has begun: state/RedPoint.cpp.
void DropDouble::Open() {
  if (std::exchange(Points().newDropActivity, 0) != 1) return;
  Preferences::SetString(
      Texts::Format("{0}_{1}_{2}", UserInstance::UserData()->playerId, activity->id, activity->startTime), "hadLook");
}

void DropDouble::OnDropBtnFB() { ChapterHelper::GotoFB(UserInstance::PlayerCareer()->maxGateId + 1, false); }
}  // namespace
