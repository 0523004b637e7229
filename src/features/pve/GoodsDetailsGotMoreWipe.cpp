#include "features/pve/GoodsDetailsGotMoreWipe.h"

#include "engine/Template.h"
#include "features/pve/SweepController.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/ScreenHooks.h"

namespace {
COMPONENT(GoodsDetailsGotMoreWipe);
constexpr int kEnergy = 6;             // for one sweep
constexpr int kEnergyForLarge = 3000;  // who has more than that is offered the large counts
}  // namespace

void GoodsDetailsGotMoreWipe::Show(Callback<> action, int gateId, bool isElite) {
  this->action = std::move(action), this->gateId = gateId, this->isElite = isElite;
  Object().SetActive(true);
  moreWipeExtend->SetActive(UserInstance::UserData()->energy > kEnergyForLarge);
}
void GoodsDetailsGotMoreWipe::CloseWipePanel() { Object().SetActive(false); }

void GoodsDetailsGotMoreWipe::Wipe10() { Wipe(10); }
void GoodsDetailsGotMoreWipe::Wipe20() { Wipe(20); }
void GoodsDetailsGotMoreWipe::Wipe50() { Wipe(50); }
void GoodsDetailsGotMoreWipe::Wipe100() { Wipe(100); }
void GoodsDetailsGotMoreWipe::Wipe500() { WipeWhenSure(500); }
void GoodsDetailsGotMoreWipe::Wipe2000() { WipeWhenSure(2000); }
void GoodsDetailsGotMoreWipe::Wipe10000() { WipeWhenSure(10000); }

bool GoodsDetailsGotMoreWipe::HasEnergy(int count) const {
  if (UserInstance::UserData()->energy >= count * kEnergy) return true;
  Dialog().Show("", "体力不足，是否前往购买体力？", "前往", "取消", [] { ScreenHooks::buyEnergy(); }, {});
  return false;
}
void GoodsDetailsGotMoreWipe::Wipe(int count) {
  if (HasEnergy(count)) GlobalManager::instance->sweepController->Req(action, gateId, isElite, count);
}
void GoodsDetailsGotMoreWipe::WipeWhenSure(int count) {
  if (HasEnergy(count))
    Dialog().Show("", fmt::format("是否确认扫荡 {} 次?", count), On(this, [this, count] { Wipe(count); }), {});
}
