/*
 * Fills the panel of a chosen gate, the list of what may drop everywhere, and the chapter's star
 * chests. OnClickGate sets battleGateId, and UpdateGateDetailInfo rebuilds the whole panel from
 * that id and the controller's mode, so it can run again whenever fresh data arrives. Closing the
 * panel puts the id back to 0. The chests rest on hasGetStarts, which InitGateData must have
 * summed up beforehand, and a claim goes to the server before its answer changes the chest shown.
 */
#include "config/XmlSysConfig.h"
#include "engine/Preferences.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/GameWorldConfig.h"
#include "entities/GateLoot.h"
#include "entities/NpcRole.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerGuide.h"
#include "entities/SectionBoxInfo.h"
#include "entities/WeightAward.h"
#include "features/pve/GateSlectView.h"
#include "requests/ReqCareer.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/CommTipsController.h"
#include "ui/FillGrid.h"
#include "ui/NewbieGuideView.h"

// The panel of one gate, what falls everywhere, and the chapter's star chests.

namespace {
// Somebody who guards a gate.
class GateItem : public FramedIcon {
 public:
  FIELD(Label, label_lv);
  FIELD(SceneObject, sprite_boss);
  GateItem() { frameName = "sheadframe_"; }

  void Init(const NpcRole& enemy) {
    constexpr int kGrades = 8;
    const bool boss = enemy.npcType == 1;
    if (boss) SetSize(Size() * 1.2f);
    ShowHead("bundle/Icos/BigHeadIco/" + std::to_string(enemy.modelId));
    // There are frames for grades 1 to 8: rebirth 0 is shown as 1, and 9 as 8.
    ShowFrame(std::clamp<int>(enemy.rebirth, 1, kGrades));
    ShowMarks(enemy.element, enemy.roleClass);
    label_lv->SetText(fmt::format("Lv.{}", enemy.level));
    sprite_boss->SetActive(boss);
    const Ref<TapArea> area = Object().GetOrAdd<TapArea>();
    // The tap handler is shared by different kinds of tips, so the id and the kind travel with the
    // area as text, "modelId,kind".
    area->parameter = fmt::format("{},{}", enemy.modelId, int(CommTipsController::ROLE));
    area->onClick.Set(On(GlobalManager::instance->commTipsController.get(), &CommTipsController::ClickShow));
  }
};
COMPONENT(GateItem, FramedIcon::Describe(a));
}  // namespace

// --- A gate

void GateSlectView::OnClickGate(int gateId, bool open) {
  if (isMove) return;  // it may belong to the map that leaves
  // Must be set before UpdateGateDetailInfo, which reads the gate from here and not from an
  // argument.
  battleGateId = gateId;
  panel_detailGate->SetActive(true);
  button_channelge->SetActive(open), button_wipeOutMang->SetActive(open), whyClosed->SetActive(!open);
  UpdateGateDetailInfo();
}

void GateSlectView::UpdateGateDetailInfo() {
  const Rec<GateDefine> gate = ChapterHelper::GetSingleGateDefine(battleGateId);
  // An id without a definition closes the panel, which also resets battleGateId.
  if (!gate) return OnClickCloseGateDetailButton();
  const bool elite = GetController()->isElite;
  const GateLoot& loot = elite ? *gate->elite : *gate->normal;
  // Season, chapter and place in the chapter. Subtracting 1 before the remainder keeps the tenth
  // gate a 10: gate 10 gives 9 + 1, gate 11 gives 0 + 1.
  label_gate_detail_seq->SetText(fmt::format("{}-{}-{}", ChapterHelper::SeasonOf(battleGateId),
                                             ChapterHelper::ChapterOf(battleGateId), (battleGateId - 1) % 10 + 1));
  label_gateName->SetText(gate->name);
  label_type->SetText(elite ? "精英" : "普通");
  // The description holds line breaks as a backslash followed by an n; here the two characters
  // become a real break.
  label_gateDesc->SetText(Texts::Replace(gate->description, "\\n", "\n"));
  lable_getGold->SetText(loot.gold), lable_getTeamExp->SetText(loot.exp), lable_getRoleExp->SetText(loot.roleExp);
  label_consumeEner->SetText(ChapterHelper::EnergyOf(elite));
  const int stars = ChapterHelper::FindGateStar(battleGateId, elite);
  for (int i = 0; i < static_cast<int>(starList.size()); ++i) starList[i]->SetName(i < stars ? "star_01" : "star_02");
  GetEnemyTeamByGateId();
  FillGrid<PropItem>(grid_drop, item_drop, loot.itemList, [this](PropItem& item, const Rec<WeightAward>& award) {
    item.Show(award);
    item.Object().Child("SpriteDouble")->SetActive(isDoubleDropActivityTime);
  });
  moreWipeButton->SetActive(!elite);
  label_whyClosed->SetText(ChapterHelper::WhyClosed(*gate, elite));
  // More than display: this sets isGetPetMode and petId on the controller, and Fight later takes
  // the pet from there. Skipping it would carry the pet of the gate shown before into this one.
  ShowPet();
  SetWipeButtonState();
}

// Each kind of enemy once, in the order in which they come.
void GateSlectView::GetEnemyTeamByGateId() {
  List<NpcRole> kinds;
  // The first enemy of a model stays and later ones are dropped: models 5, 7, 5 give 5, 7, with
  // the level of the first 5.
  for (const Rec<NpcRole>& enemy : XmlSysConfig::ShowNpcRole(battleGateId, GetController()->isElite))
    if (!kinds.Find([&](const auto& known) { return known->modelId == enemy->modelId; })) kinds.push_back(enemy);
  FillGrid<GateItem>(grid_enemy, item_enemy, kinds,
                     [](GateItem& item, const Rec<NpcRole>& enemy) { item.Init(*enemy); });
}

void GateSlectView::OnClickCloseGateDetailButton() {
  panel_detailGate->SetActive(false);
  // With 0, GetCareer leaves the panel alone when the next answer arrives. The pet is dropped too,
  // as it belonged to the gate of this panel.
  battleGateId = 0;
  GetController()->isGetPetMode = false, GetController()->petId = 0;
}

// What the guide shows.
void GateSlectView::GuiderCallBack(int gateId) {
  // OnClickPetItemHead opens its panel from gatteId, so the guide's gate has to be kept there.
  GetController()->gatteId = gateId;
  OnClickGate(gateId, true);
}

// --- What any gate may drop

void GateSlectView::OnClickWorldDropButton() {
  panel_worldDrop->SetActive(true);
  FillGrid<PropItem>(grid_worldDrop, item_drop, Global->gameWorldConfig->worldLootAward,
                     [](PropItem& item, const Rec<Award>& award) { item.Show(award); });
}
void GateSlectView::OnClickCloseWorldDropButton() { panel_worldDrop->SetActive(false); }

// --- Star chests

void GateSlectView::FindCurrentBoxStatus() {
  const GateSlectController& opened = *GetController();
  const int claimed = ChapterHelper::FindReceiveStatus(opened.curSeason, opened.ChapterId, opened.isElite);
  // The number of chests claimed is also the index of the next one's threshold. After the third,
  // the clamp holds the last threshold: 3 becomes index 2.
  const int needed = ChapterBoxView::kStars[std::clamp(claimed, 0, 2)];
  label_GetGetStart->SetText(fmt::format("{}/{}", hasGetStarts, needed));
  // Three claimed chests are tested first, because the stars would suffice for "box_full" as well.
  sectionBoxSprite->SetName(claimed == 3 ? "box_opend" : hasGetStarts < needed ? "box_closed" : "box_full");
}

void GateSlectView::OnClickChapterBox() {
  const GateSlectController& opened = *GetController();
  TeachChests();
  // A chest that is ready is claimed at once; otherwise the panel opens with the state of the
  // chests.
  if (ChapterHelper::CanGetReward(opened.curSeason, opened.ChapterId, hasGetStarts, opened.isElite))
    return GetBoxAward();
  panel_box->DoShow(opened.curSeason, hasGetStarts, opened.ChapterId, opened.isElite);
}

// The first tap on a chest begins a lesson, once on each device, if there is somebody to give it.
void GateSlectView::TeachChests() {
  const std::string key = fmt::format("BoxGuider_{}", UserInstance::UserData()->playerId);
  if (Preferences::Has(key)) return;
  PlayerGuiderInstance& guider = UserInstance::Guider();
  if (!guider.IsNotInGuide()) return;  // another lesson runs
  // A copy, because Init overwrites the player's guide state. If the guide does not open, the copy
  // is put back and the key stays unset, so the next tap tries again.
  const PlayerGuiderInstance before = guider;
  auto chests = New<PlayerGuide>();
  chests->bigStep = 35, chests->smallStep = 3;
  guider.Init(*chests);
  if (NewbieGuideView::Open()) Preferences::SetInt(key, 1);
  else guider = before;
}

// Reached from a tap on a ready chest and from the reward of an advertisement. Nothing changes on
// the screen until ReceiveBoxAward gets the answer.
void GateSlectView::GetBoxAward() {
  const GateSlectController& opened = *GetController();
  ReqCareer().ReceiveSectionBox(On(this, &GateSlectView::ReceiveBoxAward), opened.curSeason, opened.ChapterId,
                                opened.isElite);
}
void GateSlectView::ReceiveBoxAward(const List<SectionBoxInfo>& boxInfo, const List<Award>& awards) {
  // Stored first, so that the status is worked out again with the new claims.
  UserInstance::PlayerCareer()->boxInfo = boxInfo;
  FindCurrentBoxStatus();
  ShowAwards(awards);
}
