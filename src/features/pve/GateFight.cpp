/*
 * Leads from the open panel into a battle and handles the wild pets that can stand in for ordinary
 * gates. MakeWar settles tries and helper, Fight gathers gate, mode and pet from the view and its
 * controller, and BattleStart takes over. The leaving callback writes down what
 * ReturnBackFromBattle compares afterwards. Pets come from the guide's own placeInfo if it is set,
 * else from the player's petPlace; AddPet puts them on the map and ShowPet makes them the aim of
 * the fight.
 */
#include "battle/BattleHooks.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/PetConfig.h"
#include "entities/PetPlace.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "features/pve/GateSlectView.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPet.h"
#include "state/ChapterRules.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/CommTipsController.h"
#include "ui/Countdown.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"

// The way into a gate's battle, and the wild pets that stand at gates.

namespace {
COMPONENT(GatePetItem);
constexpr int kPetsFromLevel = 5;
constexpr int64_t kPetsStay = 3 * 60 * 60 * 1000;  // from their last coming

struct MaskedContext : StrictContext {
  bool IsMasked() const override { return true; }  // a second tap would begin another fight
};
}  // namespace

// --- The battle

void GateSlectView::MakeWar() {
  if (GetController()->isElite && !JudegTimesAndTimes()) return;
  const bool guided = isGuider && UserInstance::Guider().IsNewGuideHelpBattle();
  // In the guide's first two gates nobody is asked for a helper; friend id 0 stands for none.
  if (isGuider && battleGateId <= 2) return FriendHelpBattle(0);
  // Gate 5 under the guide passes 5, while gate 11 passes 0, as does a fight without the guide.
  const int guidedGate = guided && battleGateId <= 10 ? battleGateId : 0;  // the guide has helpers of its own there
  // False means that no choice is coming and the callback will not start the fight, so it starts
  // here without a helper.
  if (!BattleHooks::ChooseHelper(guidedGate, On(this, &GateSlectView::FriendHelpBattle))) FriendHelpBattle(0);
}

BattleStart::GateFight GateSlectView::Fight() {
  GateSlectController* opened = GetController();
  // The gate is copied now, since battleGateId may be another one, or 0, when this runs. Clearing
  // petId here does not touch the fight, which took its own copy below.
  auto leaving = [this, opened, gate = battleGateId] {
    opened->petId = 0, opened->isGetPetMode = false;
    // The progress before the battle: ReturnBackFromBattle compares it with MaxGate afterwards to
    // see whether the player got further.
    opened->gatteId = gate, opened->maxGateId = MaxGate();
    *BattleStart::addGateId = 0;
  };
  return {.gateId = battleGateId,
          .mode = opened->isElite ? PlayerCareer::MODE_ELITE : PlayerCareer::MODE_NORMAL,
          .pet = opened->petId,
          .leaving = On(this, leaving)};
}

void GateSlectView::FriendHelpBattle(int64_t friendId) {
  BattleStart::GateFight fight = Fight();
  fight.helper = friendId;
  BattleStart::Gate(fight);
}

void GateSlectView::FristPetBattle() {
  const BattleStart::GateFight fight = Fight();
  // This battle's line-ups come from a request of its own and go straight to Enter, where other
  // gates go through BattleStart::Gate. The answer arrives after this method has ended, so the
  // lambda holds a copy of the fight.
  ReqGuide(New<MaskedContext>())
      .FirstPetBattle(On(this, [fight](const Rec<BattlePosInfo>& lineUps) { BattleStart::Enter(fight, lineUps); }),
                      fight.gateId, fight.mode, 0, fight.pet);
}

// --- Wild pets

Rec<PlaceInfo> GateSlectView::GetPetPlaceInfoByGateId(int gateId) const {
  const GateSlectController& opened = *GetController();
  // The guide's pet hides those of the server altogether: gates other than petGateId get null even
  // if petPlace lists them.
  if (opened.placeInfo) return gateId == opened.petGateId ? opened.placeInfo : nullptr;
  const Rec<PetPlace>& places = UserInstance::instance->playerExtra->petPlace;
  return places ? places->petInfoList.Find([gateId](const auto& p) { return p->gateId == gateId; }) : nullptr;
}

// In place of the gate itself. False: no pet stands there.
bool GateSlectView::AddPet(const GateDefine& gate) {
  const Rec<PlaceInfo> place = GetPetPlaceInfoByGateId(gate.gateId);
  if (!place || GetController()->isElite || UserInstance::UserData()->level < kPetsFromLevel) return false;
  const Ref<SceneObject> button = item_Pet->Clone(&bgTransList[bgIndex]->Object());
  // Map positions count from the top left with y downwards, local ones from the centre with y
  // upwards: (480, 270) becomes (0, 0). AddGate places its buttons by the same formula.
  button->SetLocalPosition({gate.posX - 480, 270 - gate.posY, 0});
  button->Get<GatePetItem>()->Init(RefreshTime(), XmlSysConfig::FindPetConfigById(place->petId));
  button->GetOrAdd<TapArea>()->onClick.Set(On(this, [this, place] { OnClickPetItem(place); }));
  // The pet takes the gate's slot in gateBtn, because InitGateData finds a gate there by its place
  // in the chapter.
  gateBtn.push_back(button);
  return true;
}

// The server knows whether it is still there.
void GateSlectView::OnClickPetItem(const Rec<PlaceInfo>& place) {
  // Null is possible here: InitGateData passes on whatever the lookup for its gate returned.
  if (place) ReqPet().QueryGateInfo(On(this, &GateSlectView::CallBackQueryGateInfo), place->gateId);
}
void GateSlectView::CallBackQueryGateInfo(const Rec<PlaceInfo>& place) {
  if (place) return OnClickGate(place->gateId, true);
  Toast("该关卡灵宠已逃跑！");
  GetController()->isGetPetMode = false;
  InitGateData();
}

// On the panel: the pet that is fought for at this gate, or none.
void GateSlectView::ShowPet() {
  GateSlectController& opened = *GetController();
  Rec<PlaceInfo> place = GetPetPlaceInfoByGateId(battleGateId);
  // The same conditions as in AddPet, so the panel offers no pet that the map would not show.
  if (opened.isElite || UserInstance::UserData()->level < kPetsFromLevel) place = nullptr;
  opened.isGetPetMode = static_cast<bool>(place);
  opened.petId = place ? place->petId : 0;
  // With a pet of the guide, petGateId is the key by which it is found and must stay as it is.
  if (!opened.placeInfo) opened.petGateId = place ? battleGateId : 0;
  goNormalMode->SetActive(!place);
  goPetMode->Object().SetActive(opened.isGetPetMode);
  if (!place) return;
  // Under the guide the time is 0, which leaves the label blank instead of starting a countdown.
  goPetMode->Init(NewbieGuideView::Shows() ? 0 : RefreshTime(), XmlSysConfig::FindPetConfigById(place->petId));
  const Ref<TapArea> area = goPetMode->Object().GetOrAdd<TapArea>();
  area->parameter = fmt::format("{},{}", place->petId, int(CommTipsController::PET));
  area->onClick.Set(On(GlobalManager::instance->commTipsController.get(), &CommTipsController::ClickShow));
}
int64_t GateSlectView::RefreshTime() {
  const Rec<PetPlace>& places = UserInstance::instance->playerExtra->petPlace;
  return places ? places->refreshTime : 0;
}

void GateSlectView::OnClickPetItemHead() {
  // Set before the panel opens, because ShowPet finds the guide's pet by comparing its gate with
  // petGateId.
  GetController()->petGateId = GetController()->gatteId;
  OnClickGate(GetController()->gatteId, true);
}

void GatePetItem::Init(int64_t refreshTime, const Rec<PetConfig>& pet) {
  if (!pet) return;
  // The pets leave three hours after refreshTime, which is in milliseconds: the end is refreshTime
  // + 10,800,000.
  if (refreshTime) Countdown::Until(timeLabel, refreshTime + kPetsStay);
  else timeLabel->SetText("");
  headIcon->mainTextureLater("bundle/Icos/BigHeadIco/" + std::to_string(pet->modelId));
  isBoss->SetActive(pet->isBoss > 0);
}
