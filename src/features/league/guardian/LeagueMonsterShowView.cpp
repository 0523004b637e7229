/*
 * Puts the league's guardian on its stage and runs the screen around it. InitView asks the server
 * for the guardian and its equipment; ShowMonster keeps both in LeagueMonsterInfoMgr and then
 * fills the frames, the first tab, the name and the model from there. Choosing a tab and tapping a
 * piece of equipment both pass through ShowTab, which shows one panel, initialises it and clears
 * the choice of equipment. No panel may open before the reply has stored a guardian, so both
 * handlers turn away earlier taps.
 */
#include "features/league/guardian/LeagueMonsterShowView.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/LeaguePlayer.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/league/guardian/ChangeMonsterNameController.h"
#include "features/league/guardian/LeagueMagicalPowerController.h"
#include "features/league/guardian/LeagueMonsterMaterialController.h"
#include "features/league/guardian/LeagueMonsterProperty.h"
#include "features/shop/BuyGoldEnergyController.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "requests/ReqLeagueMonster.h"
#include "state/DisplayHelper.h"
#include "state/UserData.h"
#include "ui/ModelAnchor.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

namespace {
SCREEN(LeagueMonsterShowController, LeagueMonsterShowView,
       PrefabAttr("LeagueMonster/Prefab_LeagueMonsterShowView", REMOTE));

PerRun<Ref<LeagueMonsterShowView>> last;

// The things in the bag that a tab's red point calls for.
constexpr int kEquipmentThing = 80;
// Property and Shape have no entry, so refreshRedPoint leaves their points as they are.
constexpr std::pair<LeagueMonsterShowView::TabType, int> kThings[] = {
    {LeagueMonsterShowView::Skill, 77}, {LeagueMonsterShowView::ChangeLife, 78}, {LeagueMonsterShowView::Magical, 79}};
}  // namespace

Ref<LeagueMonsterShowView> LeagueMonsterShowView::instance() { return *last; }

void LeagueMonsterShowView::InitView() {
  *last = this;
  // The stage is searched before the query goes out, because the reply needs modelPosition to
  // place the model.
  monster = stage->Stage()->Find("monster");
  monsterCamera = stage->Stage()->Find("monsterCamera"), modelPosition = stage->Stage()->Find("modelPosition");
  ReqLeagueMonster().QueryLeagueMonster(On(this, &LeagueMonsterShowView::ShowMonster));
}
void LeagueMonsterShowView::InitData() { StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI); }

void LeagueMonsterShowView::ShowMonster(const Rec<LeagueMonster>& guardian, const List<LeagueMonsterEquip>& equips) {
  LeagueMonsterInfoMgr::instance->leagueMonster = guardian;
  LeagueMonsterInfoMgr::instance->monsterEquips = equips;
  // Both values are stored even when there is no guardian, so nothing older stays behind.
  // Everything below needs one: initMonsterName dereferences it.
  if (!guardian) return;
  // The frames get their kinds before the first tab opens, because ShowTab ends in
  // ChooseEquipment, which compares those kinds.
  initEquipment();
  OpenFirstTab();
  refreshLeagueNameAndMonster();
  refreshRedPoint();
}

void LeagueMonsterShowView::ClickBack() {
  // Taken before the screen goes back, so that the call below doesn't depend on the controller any
  // more.
  Callback<> back = GetController()->refreshCallBack;
  EasyBaseView::ClickBack();
  back();
}

// --- Tabs

void LeagueMonsterShowView::OpenFirstTab() {
  // A wish to open on the magical powers gives way to Property when that controller doesn't exist.
  const bool powers = GetController()->isFromMagicalBtn && LeagueMagicalPowerController::Exists();
  const TabType tab = powers ? Magical : Property;
  toggleList[tab]->SetQuietly(true);
  ShowTab(tab);
}

void LeagueMonsterShowView::OnTab(const UiEvent& e) {
  // A toggle that goes off is ignored: the one that goes on brings its own panel.
  if (!e.on || !LeagueMonsterInfoMgr::instance->leagueMonster) return;
  // The place of a toggle in toggleList is the number of its tab, so toggleList and monsterMoudle
  // must both keep the order of TabType.
  for (int i = 0; i < static_cast<int>(toggleList.size()); ++i)
    if (&toggleList[static_cast<size_t>(i)]->Object() == e.source.get()) ShowTab(i);
}

void LeagueMonsterShowView::ShowTab(int tab) {
  // Tips or the explanation of a skill may have hidden the guardian; a change of tab brings it
  // back.
  ShowModel(true);
  for (int i = 0; i < static_cast<int>(monsterMoudle.size()); ++i)
    monsterMoudle[static_cast<size_t>(i)]->Object().SetActive(i == tab);
  monsterMoudle[static_cast<size_t>(tab)]->init();
  ChooseEquipment(LeagueMonsterProperty::kNoEquipment);
}

void LeagueMonsterShowView::setRedPoint(TabType tab, bool visible) {
  DisplayHelper::ShowRedPoint(&toggleList[tab]->Object(), visible);
}
void LeagueMonsterShowView::refreshRedPoint() {
  for (auto [tab, thing] : kThings) setRedPoint(tab, UserInstance::GetCountInPack(thing) > 0);
}

// --- Equipment

void LeagueMonsterShowView::initEquipment() {
  const List<LeagueMonsterEquip>& equips = LeagueMonsterInfoMgr::instance->monsterEquips;
  const bool canRise = UserInstance::GetCountInPack(kEquipmentThing) > 0;
  // Stops at the shorter of the two lists: with four frames and three pieces the fourth frame
  // stays as it was.
  for (size_t i = 0; i < equipmentFrame.size() && static_cast<int>(i) < equips.size(); ++i) {
    const LeagueMonsterEquip& equip = *equips[static_cast<int>(i)];
    equipmentFrame[i]->Show(equip.type, equip.level);
    // The kind travels as text. OnClickEquipment turns it back into a number, and ChooseEquipment
    // finds the frame by it.
    equipmentFrame[i]->Get<TapArea>()->param = std::to_string(equip.type);
    DisplayHelper::ShowRedPoint(&equipmentFrame[i]->Object(), canRise);
  }
}

void LeagueMonsterShowView::OnClickEquipment(const UiEvent& e) {
  const int type = Texts::ToInt(e.text);
  if (!type) return;  // the guardian is still on its way
  // Must be worked out before ShowTab, which resets equipmentShowIndex. With kind 2 open, a second
  // tap on 2 ends at the plain property panel, while a tap on 3 goes on and opens 3.
  const bool closes = type == equipmentShowIndex;
  toggleList[Property]->SetQuietly(true);
  ShowTab(Property);
  if (closes) return;
  // ShowTab has just initialised the panel without a kind and cleared the choice, so the kind is
  // set only after it.
  monsterMoudle[Property]->Get<LeagueMonsterProperty>()->init(type);
  ChooseEquipment(type);
}

void LeagueMonsterShowView::ChooseEquipment(int type) {
  equipmentShowIndex = type;
  // A kind that no frame carries leaves every frame unchosen.
  for (auto& frame : equipmentFrame) frame->SetChosen(frame->Get<TapArea>()->param == std::to_string(type));
}

// --- The guardian

void LeagueMonsterShowView::refreshLeagueNameAndMonster() {
  initMonsterName();
  initLeagueMonsterModel();
}
void LeagueMonsterShowView::initMonsterName() {
  const LeagueMonster& guardian = *LeagueMonsterInfoMgr::instance->leagueMonster;
  monsterName->SetText(guardian.name);
  monsterName->SetColour(RoleNameRebirthColor::GetRoleNameColorByRebirth(guardian.rebirth));
  // Only a player whose title is LEAGUE_MASTER gets the button to rename.
  changeMonsterNameBtn->SetActive(UserInstance::UserData()->title == LeaguePlayer::LEAGUE_MASTER);
}
void LeagueMonsterShowView::OnClickChangeName() {
  // The callback reads the name from LeagueMonsterInfoMgr, so the new one has to be stored there
  // before it runs.
  Open<ChangeMonsterNameController>(
      [this](auto& rename) { rename.refreshCallBack = On(this, &LeagueMonsterShowView::initMonsterName); });
}

void LeagueMonsterShowView::initLeagueMonsterModel() {
  const auto row = XmlSysConfig::FindLeagueMonsterById(LeagueMonsterInfoMgr::instance->leagueMonster->monsterId);
  // Without a row for this monsterId nothing new is put on the stage.
  if (!row) return;
  // A modelId of 12 asks for the model M12.
  ModelAnchor::Show(modelPosition,
                    {.path = GameTool::GetRoleModelPath(fmt::format("M{}", row->modelId)), .angles = {0, 130, 0}});
}

void LeagueMonsterShowView::ShowModel(bool on) { monster->SetActive(on); }

void LeagueMonsterShowView::viewTips() {
  // The tips stand where the guardian does, so one goes as the other comes; onClickCloseTips
  // reverses both.
  tipsPanel->SetActive(true);
  ShowModel(false);
}
void LeagueMonsterShowView::onClickCloseTips() {
  tipsPanel->SetActive(false);
  ShowModel(true);
}

// What opens over the screen takes the guardian's place.
void LeagueMonsterShowView::Update() {
  GlobalManager& all = *GlobalManager::instance;
  const auto top = UIManager::getCurrUIController();
  // Having no controller on top counts as covered too. Three windows are known by their goView,
  // the one for renaming by the name of the top controller.
  const bool hidden = !top || all.buyGoldEnergyController->goView || all.goodsDetailsGotController->goView ||
                      all.leagueMonsterMaterialController->goView || top->Name() == "ChangeMonsterNameController";
  // Runs each frame but switches only on a change. An active camera with hidden true is turned
  // off; once it is off the two values differ, and nothing is done until hidden becomes false.
  if (monsterCamera->ActiveSelf() == hidden) monsterCamera->SetActive(!hidden);
}
