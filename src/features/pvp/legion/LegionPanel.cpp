/*
 * Edits three teams and their order and saves them as texts in PlayerSuperPvpTeams. initInfos
 * loads the saved texts, TeamsChanged redraws the blocks and the list, and Written turns the teams
 * back into texts, which Save sends. teams[i] belongs to the block superTeam[i] for good, while
 * teamIndex tells at which place that block stands now. init has to supply the record first; until
 * then loading, redrawing and saving do nothing.
 */
#include "features/pvp/legion/LegionPanel.h"

#include "engine/ui/ScrollView.h"
#include "features/formation/LuakyChanceController.h"
#include "requests/ReqSuperPvp.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(LegionTeam);
}

// --- One team

void LegionTeam::Awake() { orignPos = Object().LocalPosition(), orignIndex = teamIndex; }
void LegionTeam::RecoverInfo() { Object().SetLocalPosition(orignPos), teamIndex = orignIndex; }

// Position and teamIndex must change together, since Written goes by the index and the player by
// the position. After blocks 0 and 2 switch, their indices are 2 and 0.
void LegionTeam::SwitchWith(LegionTeam& other) {
  const glm::vec3 here = Object().LocalPosition();
  Object().SetLocalPosition(other.Object().LocalPosition());
  other.Object().SetLocalPosition(here);
  std::swap(teamIndex.value, other.teamIndex.value);
}

// Also ends a pick: the sprite is reset and the block sinks back.
void LegionTeam::ShowOrder(bool on) {
  changeOrderBtn->Object().SetActive(on);
  changeOrderBtn->SetSprite("ChangeOrder_Click");
  luckyBtn->SetActive(!on);
  ShowPicked(false);
}
void LegionTeam::ShowPicked(bool isPicked) {
  constexpr float kRise = 13;
  poss->SetLocalPosition({0, isPicked ? kRise : 0, 0});
}

void LegionTeam::OnClickSwitchPosBtn() { Object().GetInParents<LegionPanel>()->SetClickPosIndex(*this); }
void LegionTeam::OnClickTeamLucky() {
  // TeamOf counts the teams from 1, teamIndex from 0. The index names the block's own team here,
  // because the button is hidden while the order is changed and the blocks are back at their own
  // places afterwards.
  LuakyChanceController::Show(Object().GetInParents<LegionPanel>()->TeamOf(TeamType(teamIndex + 1))->getTeamList());
}

// --- What is saved

std::array<std::string*, 3> LegionPanel::Stored(SuperPvpTeamType type) const {
  // The pointers lead into the record itself, so Save can write through them; they must not be
  // kept once the record is replaced.
  PlayerSuperPvpTeams& all = *playerSuperPvpTeams;
  switch (type) {
    case SuperPvpTeamType::Hero_Attack: return {&all.heroAttackTeams1, &all.heroAttackTeams2, &all.heroAttackTeams3};
    case SuperPvpTeamType::Hero_Defend: return {&all.heroDefendTeams1, &all.heroDefendTeams2, &all.heroDefendTeams3};
    case SuperPvpTeamType::Pet_Attack: return {&all.petAttackTeams1, &all.petAttackTeams2, &all.petAttackTeams3};
    default: return {&all.petDefendTeams1, &all.petDefendTeams2, &all.petDefendTeams3};
  }
}

LegionPanel::Three LegionPanel::Written() const {
  Three texts;
  // If block 0 stands at place 2, the text of teams[0] goes to texts[2].
  for (size_t i = 0; i < teams.size(); ++i)
    texts[static_cast<size_t>(superTeam[i]->teamIndex)] = teams[i].getTeamInString();
  return texts;
}

bool LegionPanel::Saved() const {
  // Without a record there is nothing to lose, so it counts as saved and AskToSave goes straight
  // on.
  return !playerSuperPvpTeams ||
         std::ranges::equal(Written(), Stored(Type(attacks)), {}, {}, [](auto* s) { return *s; });
}

// What the server has saved is what was sent, whatever stands there by the time it answers.
void LegionPanel::Save(Callback<> saved) {
  if (!playerSuperPvpTeams) return;
  if (Saved()) {
    Toast("保存成功");
    return saved();
  }
  const Three sent = Written();
  const SuperPvpTeamType type = Type(attacks);
  auto answer = [this, sent, type, saved](bool done) {
    Toast(done ? "保存成功" : "保存失败");
    if (!done) return;
    // Written under the type that was sent, even if the panel shows the other side by now. Edits
    // made meanwhile still differ from these texts, so Saved() gives false for them.
    for (size_t i = 0; i < sent.size(); ++i) *Stored(type)[i] = sent[i];
    saved();
  };
  ReqSuperPvp().SaveTeams(On(this, answer), sent[0], sent[1], sent[2], static_cast<int>(type));
}

void LegionPanel::AskToSave(Callback<> save, Callback<> goOn) {
  if (Saved()) goOn();
  else Dialog().Show("", "您的调整尚未保存，请先保存", save, goOn);
}

void LegionPanel::clickSaveBtn() {
  // While the order is changed, saving goes through onClickSaveChangeOrder, which also leaves that
  // mode.
  if (!isChangeOrder) Save({});
}

void LegionPanel::clickLegionState() {
  AskToSave(On(this, &LegionPanel::clickSaveBtn), On(this, [this] {
              // Choosing to save in the dialog does not change sides; that happens on the other
              // path. attacks has to flip before initInfos, which picks the texts by it.
              attacks = !attacks;
              ViewChangeOrder(isChangeOrder);
              initInfos();
            }));
}

// --- What shows

void LegionPanel::initInfos() {
  if (!playerSuperPvpTeams) return;
  const auto stored = Stored(Type(attacks));
  for (size_t i = 0; i < teams.size(); ++i) teams[i].batchInsertRoleId(SuperPvpTeam::getLegionList(*stored[i]));
  // The saved texts are in order of place, so the blocks must return to their own. If two stayed
  // switched, Written would switch their teams once more.
  RecoverOrder();
  TeamsChanged();
}

void LegionPanel::TeamsChanged() {
  if (!playerSuperPvpTeams) return;
  for (size_t i = 0; i < teams.size(); ++i) {
    FillTeam(*superTeam[i]);
    superTeam[i]->fighting->SetText("战力:[ffd978]" + std::to_string(Fighting(teams[i])));
  }
  const auto list = grid->GetInParents<ScrollView>();
  // Filling the list anew can move it, so the scroll value is put back; on the first fill there is
  // none worth keeping.
  const bool stays = grid->ChildCount() > 0;
  const float stood = list->Value();
  FillList();
  if (stays) list->SetValue(stood);
  changed();
}

SuperPvpTeam* LegionPanel::TeamOf(TeamType team) {
  return team == TeamType::NONE ? nullptr : &teams[static_cast<size_t>(team) - 1];
}
bool LegionPanel::StandsInTeam(int id) const {
  return std::ranges::any_of(teams, [id](auto& team) { return team.isRoleJoinTeam(id); });
}
// Goes by the heads on the screen and not by the teams, so it is right once FillList has run.
bool LegionPanel::EverybodyStands() const { return playerSuperPvpTeams && !grid->GetInChildren<TeamHead>(); }

// --- The order of the teams

void LegionPanel::ViewChangeOrder(bool on) {
  // Set first, because RecoverOrder hands it to the blocks. Switches that were not saved are
  // undone here.
  isChangeOrder = on;
  RecoverOrder();
  changeOrderEnterBtns->SetActive(on);
  changed();
}

void LegionPanel::RecoverOrder() {
  picked = nullptr;
  for (auto& team : superTeam) team->RecoverInfo(), team->ShowOrder(isChangeOrder);
}

void LegionPanel::SetClickPosIndex(LegionTeam& team) {
  // The first tap picks a block, the second switches it with the tapped one. The picked block's
  // button is hidden meanwhile, so it cannot be its own partner.
  if (picked) {
    std::exchange(picked, nullptr)->SwitchWith(team);
    for (auto& each : superTeam) each->ShowOrder(true);
    return;
  }
  picked = &team;
  team.ShowPicked(true);
  team.changeOrderBtn->Object().SetActive(false);
  for (auto& each : superTeam) each->changeOrderBtn->SetSprite("ChangeOrder_To");
}

// Also begins the change of the order, when somebody was asked to save before it.
void LegionPanel::onClickSaveChangeOrder() {
  // The new mode is fixed at the tap, not when the answer comes. initInfos must run before
  // ViewChangeOrder: it loads the saved order into the teams, and without it the blocks would go
  // back to their places with the old order.
  Save(On(this, [this, on = !isChangeOrder] {
    if (!Saved()) return;  // changed again meanwhile
    initInfos();
    ViewChangeOrder(on);
  }));
}
void LegionPanel::onClickCancelChangeOrder() {
  // Nothing is loaded again: the panel reports Locked in this mode, so putting the blocks back is
  // enough.
  AskToCancel(On(this, [this] { ViewChangeOrder(false); }));
}
