/*
 * Runs a screen of two panels, one of characters and one of pets, of which one shows at a time.
 * One request brings the teams for both. The buttons pass the player's taps to the panel that
 * shows, and Refresh, hung on that panel's changed callback, redraws them. Switching panels,
 * switching order mode and going back pass through AskToSave, which gets one callback that saves
 * and one that goes on. The panels differ in their team types, in how strength is counted and in
 * what fills teams and list.
 */
#include "features/pvp/legion/SuperPvpLegionView.h"

#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/formation/SinglePetInfoController.h"
#include "requests/ReqSuperPvp.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
SCREEN(SuperPvpLegionController, SuperPvpLegionView, PrefabAttr("SuperPvpLegion/Prefab_SuperPvpLegion", REMOTE, NEW));
COMPONENT(SuperPvpRoleItem);
COMPONENT(SuperPvpPetItem);
COMPONENT(SuperPvpLegionRoleView);
COMPONENT(SuperPvpLegionPetView);

const List<PlayerRole>& MyRoles() { return UserInstance::instance->playerExtra->fighters; }
// An id of 0 or less stands for an empty place and gives null, as does an id the player has no pet
// for, so callers check the result.
Rec<PetRoleData> MyPet(int id) {
  return id > 0 ? UserInstance::petData().Find([id](auto& pet) { return pet->id == id; }) : nullptr;
}
constexpr const char* kAskToCancel = "您做的调整将无效，确定取消？";
}  // namespace

// --- The screen

void SuperPvpLegionView::InitView() {
  initLegionPanelInfo(true);
  ReqSuperPvp().QuerySelfTeams(On(this, [this](const Rec<PlayerSuperPvpTeams>& teams) {
    // The hidden panel gets the teams too, so they are there when the player switches to it.
    superPvpLegionRoleView->init(teams), superPvpLegionPetView->init(teams);
    Panel().initInfos();
  }));
}
// Also when a card above it has closed, on which somebody may have grown.
void SuperPvpLegionView::InitData() { Panel().TeamsChanged(); }

LegionPanel& SuperPvpLegionView::Panel() const {
  if (showsRoles) return *superPvpLegionRoleView;
  return *superPvpLegionPetView;
}

void SuperPvpLegionView::initLegionPanelInfo(bool isRole) {
  // Has to come first: Panel() reads this flag, and the lines below mean the panel that is about
  // to show.
  showsRoles = isRole;
  superPvpLegionRoleView->Object().SetActive(isRole);
  superPvpLegionPetView->Object().SetActive(!isRole);
  Panel().changed = On(this, &SuperPvpLegionView::Refresh);
  Panel().ViewChangeOrder(false);
  Panel().initInfos();
}

void SuperPvpLegionView::Refresh() {
  const LegionPanel& panel = Panel();
  // The note that nobody is left to place would be out of place while the order is being changed,
  // so it hides then.
  noItem->SetActive(panel.EverybodyStands() && !panel.IsChangeOrder());
  // Button and caption name the panel the tap leads to, not the one that shows.
  changePanelBtn->SetSprite(showsRoles ? "icon_pet_01" : "icon_lineup_01");
  changePanelName->SetText(showsRoles ? "灵宠" : "角色");
  changeLegionBtn->SetSprite(panel.Attacks() ? "legion/Attack" : "legion/Defense");
  changeOrderBtn->SetSprite(panel.IsChangeOrder() ? "ChangeOrder_light" : "ChangeOrder");
}

void SuperPvpLegionView::onClickSave() { Panel().clickSaveBtn(); }
void SuperPvpLegionView::onClickChangeLegion() { Panel().clickLegionState(); }
void SuperPvpLegionView::onClickChangePanel() {
  // showsRoles is read when the callback runs, so it flips whatever panel shows at that moment.
  Panel().AskToSave(On(&Panel(), &LegionPanel::clickSaveBtn), On(this, [this] { initLegionPanelInfo(!showsRoles); }));
}
void SuperPvpLegionView::onClickChangeOrder() {
  // Going on first sets the panel up anew and then flips the order mode, which is read at that
  // moment too.
  Panel().AskToSave(On(&Panel(), &LegionPanel::onClickSaveChangeOrder), On(this, [this] {
                      Panel().initInfos();
                      Panel().ViewChangeOrder(!Panel().IsChangeOrder());
                    }));
}
void SuperPvpLegionView::ClickBack() {
  // Each mode has its own way to save, so the mode decides which one is offered before leaving.
  const auto save = Panel().IsChangeOrder() ? &LegionPanel::onClickSaveChangeOrder : &LegionPanel::clickSaveBtn;
  Panel().AskToSave(On(&Panel(), save), On(this, [this] { BaseView::ClickBack(); }));
}

// --- Characters

SuperPvpTeamType SuperPvpLegionRoleView::Type(bool ofAttack) const {
  return ofAttack ? SuperPvpTeamType::Hero_Attack : SuperPvpTeamType::Hero_Defend;
}
int SuperPvpLegionRoleView::Fighting(SuperPvpTeam& team) const {
  return PlayerRoleInfo::CalculateFightingByRoleIds(team.getTeamList());
}
bool SuperPvpLegionRoleView::MayLeave(TeamType team) {
  // With two characters one may go; with one left the player gets a toast and the team stays as it
  // is.
  if (TeamOf(team)->getRoleCount() > 1) return true;
  Toast("至少保留一个角色");
  return false;
}

// The callback tells ShowHeads whether the id was found among the player's characters. The cast
// holds only while teamItem carries a SuperPvpRoleItem.
void SuperPvpLegionRoleView::FillTeam(LegionTeam& team) {
  team.places->ShowHeads(*this, teamItem, [](TeamHead& head) {
    const Rec<PlayerRole> role = UserInstance::MyRole(head.id);
    if (role) static_cast<SuperPvpRoleItem&>(head).head->Show(*role);
    return !!role;
  });
}
void SuperPvpLegionRoleView::FillList() {
  List<PlayerRole> free;
  for (auto& role : MyRoles())
    if (!StandsInTeam(role->roleId)) free.push_back(role);
  // Highest level first, then highest rebirth. The id is negated so that the lower one wins a tie:
  // of 5 and 9, -5 is the greater and comes first.
  std::ranges::sort(free, std::greater(), [](auto& r) { return std::tuple(r->level, r->rebirth, -r->roleId); });
  FillGrid<SuperPvpRoleItem>(grid, headItem, free, [this](SuperPvpRoleItem& item, const Rec<PlayerRole>& role) {
    item.Stand(*this, role->roleId);
    item.head->Show(*role);
  });
}
void SuperPvpLegionRoleView::AskToCancel(Callback<> cancel) { Dialog().Show("", kAskToCancel, cancel, {}); }

void SuperPvpRoleItem::onClickCurRole() {
  SuperPvpTeam* team = board->TeamOf(teamType);
  // A character from the free list stands in no team; the card then gets an empty list.
  SingleRoleInfoController::ShowMine(id, team ? team->getTeamList() : List<int>());
}

// --- Pets

SuperPvpTeamType SuperPvpLegionPetView::Type(bool ofAttack) const {
  return ofAttack ? SuperPvpTeamType::Pet_Attack : SuperPvpTeamType::Pet_Defend;
}
int SuperPvpLegionPetView::Fighting(SuperPvpTeam& team) const {
  // The first place alone counts here. Growth 20 at face level 3 gives 60; an empty place gives 0.
  const Rec<PetRoleData> pet = MyPet(team.getRoleId(0));
  return pet ? pet->growth * UserInstance::UserData()->player->faceLevel : 0;
}
void SuperPvpLegionPetView::FillTeam(LegionTeam& team) {
  team.places->ShowHeads(*this, teamItem, [](TeamHead& head) {
    const Rec<PetRoleData> pet = MyPet(head.id);
    if (pet) static_cast<SuperPvpPetItem&>(head).head->SetHeadItem(pet);
    return !!pet;
  });
}
void SuperPvpLegionPetView::FillList() {
  List<PetRoleData> free;
  for (auto& pet : UserInstance::petData())
    if (!StandsInTeam(pet->id)) free.push_back(pet);
  // Highest growth first, then quality; with both equal the lower id leads.
  std::ranges::sort(free, std::greater(), [](auto& pet) { return std::tuple(pet->growth, pet->quality, -pet->id); });
  FillGrid<SuperPvpPetItem>(grid, headItem, free, [this](SuperPvpPetItem& item, const Rec<PetRoleData>& pet) {
    item.Stand(*this, pet->id);
    item.head->SetHeadItem(pet);
  });
}
void SuperPvpLegionPetView::AskToCancel(Callback<> cancel) { Dialog().Show(kAskToCancel, cancel); }

void SuperPvpPetItem::onClickItemHeadIcon() {
  const Rec<PetRoleData> pet = MyPet(id);
  if (!pet) return;
  // Looking at a pet takes its new mark away. This happens before the card opens, so the card gets
  // the pet already unmarked.
  pet->isNew = false;
  SinglePetInfoController::Show(pet);
}
