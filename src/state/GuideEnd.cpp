#include "state/GuideEnd.h"

#include "engine/Preferences.h"
#include "entities/Player.h"
#include "entities/PlayerGuide.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "state/PersistInstance.h"
#include "state/PlayerGuiderInstance.h"
#include "state/UserInstance.h"

namespace {
constexpr double kAgain = 10;  // seconds

std::string Key() {
  const auto& me = UserInstance::UserData();
  return "guideEnd_" + (me && me->player ? std::to_string(me->player->playerId) : "");
}

Routine TellUntilHeard(std::string key) {
  while (key == Key() && Preferences::Has(key)) {
    ReqGuide(EmptyContext::GetDefault())
        .UpdateStep([key](bool) { Preferences::Delete(key); }, PlayerGuiderInstance::kFinished, 0);
    co_await RealSeconds(kAgain);
  }
}
}  // namespace

void GuideEnd::Check(PlayerGuide& guide) {
  if (guide.bigStep >= PlayerGuiderInstance::kFinished) return Preferences::Delete(Key());
  if (!Preferences::Has(Key())) return;
  guide.bigStep = PlayerGuiderInstance::kFinished, guide.smallStep = 0;
  Tell();
}
void GuideEnd::Tell() {
  // Whoever declines the guide at its beginning wants no lessons about single features either; the server sees it likewise.
  constexpr int kKnowsTheGame = 4;
  const Rec<PlayerGuide>& mine = UserInstance::instance->localPlayerGuideMirror;
  const int lesson = UserInstance::Guider().BigStep();
  if (mine && lesson >= 0 && lesson < kKnowsTheGame)
    for (auto progress : {&PlayerGuide::radar, &PlayerGuide::combine, &PlayerGuide::arena, &PlayerGuide::dollhouse,
                          &PlayerGuide::houseItem, &PlayerGuide::expFb, &PlayerGuide::goldFb, &PlayerGuide::starFb,
                          &PlayerGuide::relation})
      (*mine).*progress = -1;
  Preferences::SetInt(Key(), 1);
  PersistInstance::Instance().StartRoutine(TellUntilHeard(Key()));
}
