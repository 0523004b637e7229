/*
 * Offers fixed sweep counts for one gate and passes the chosen one to the shared SweepController.
 * Show stores the gate, its mode and the caller's action, so it has to run before a button is
 * used. Counts up to 100 go out directly, larger ones after a confirmation.
 */
#include "features/pve/GoodsDetailsGotMoreWipe.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/VipConst.h"
#include "features/pve/SweepController.h"
#include "net/session/ExceptionHandler.h"
#include "state/ChapterRules.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"

namespace {
COMPONENT(GoodsDetailsGotMoreWipe);
constexpr int kEnergyForLarge = 3000;  // who has more than that is offered the large counts

// Whoever lacks the VIP level for so many is told by the server, before anything else.
bool VipAllows(int count) {
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // Without a VIP entry for the level, only counts up to kSweeps pass.
  return count <= ChapterHelper::kSweeps || (vip && vip->multiWipe);
}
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
  // Having exactly enough will do: if one round cost 6 energy, 50 rounds would need 300.
  if (UserInstance::UserData()->energy >= count * ChapterHelper::EnergyOf(isElite)) return true;
  ExceptionHandler::OfferEnergy();
  return false;
}
void GoodsDetailsGotMoreWipe::Wipe(int count) {
  // A count the VIP level forbids skips the energy check, so the player gets the server's refusal
  // and not an offer of energy.
  if (!VipAllows(count) || HasEnergy(count)) Req(count);
}
void GoodsDetailsGotMoreWipe::WipeWhenSure(int count) {
  if (!VipAllows(count)) return Req(count);
  // Wipe checks the energy again after the confirmation, since it may have changed while the
  // dialog was open.
  if (HasEnergy(count))
    Dialog().Show("", fmt::format("是否确认扫荡 {} 次?", count), On(this, [this, count] { Wipe(count); }), {});
}
void GoodsDetailsGotMoreWipe::Req(int count) {
  // The action is copied, not moved: the panel stays open, and the next sweep needs it again.
  GlobalManager::instance->sweepController->Req(action, gateId, isElite, count);
}
