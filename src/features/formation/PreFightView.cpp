/*
 * Edits a line-up of six places, for attack or defence, in curRoleData, a copy apart from the
 * player's own data. The stage's callbacks and the list's drops change that copy, and what shows
 * is then brought in line with it. Save sends it; the answer writes what was sent into the
 * player's data and into joinRoles or defendRole, the base against which ReadAnew tells edits
 * apart. Switching line-ups and ClickBack pass through AskToSave, so unsaved changes are asked
 * about first.
 */
#include "features/formation/PreFightView.h"

#include "assets/SoundLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/PerRun.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerDefendRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/formation/LuakyChanceController.h"
#include "features/formation/PreFightItem.h"
#include "features/league/guardian/LeagueMagicalPowerController.h"
#include "hub/UIMainGameTeam.h"
#include "requests/ReqBattle.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/FightingPowerTextController.h"
#include "ui/FillGrid.h"
#include "ui/GotoHelper.h"
#include "ui/LoadingManager.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace {
SCREEN(PreFightController, PreFightView, PrefabAttr("PreFight/Prefab_preFight", REMOTE, NEW));
COMPONENT(PrefightRoleItem);

constexpr int kPlaces = 6;
PerRun<Ref<PreFightView>> last;

[[maybe_unused]] const bool registered =
    Hooks::EditedLineUp.Set([] { return *last ? (*last)->JoinRoles() : Rec<PlayerDefaultRole>(); });

}  // namespace

Ref<PreFightView> PreFightView::Instance() { return *last; }

// --- Opening

void PreFightView::InitView() {
  StartRoutine(LoadingManager::FinishLoading(this));
  *last = this;
  stage_ = mangPrefight->Stage()->GetInChildren<LineUpStage>();
  stage_->lifted = On(this, [this](int place) { prefightRoleItem[place]->Object().SetActive(false); });
  stage_->moved = On(this, &PreFightView::DoMoveRoleData);
  stage_->takenOff = On(this, &PreFightView::UnloadCurSelectRoleFromTeam);
  stage_->tapped = On(this, &PreFightView::GoToRoleDetailInfo);
  stage_->emptyTapped = [] { Toast("把右边的角色拖到这里"); };

  // Without a visible function named compound the button for the other line-up stays hidden.
  bool canSwitch = false;
  for (const FunctionBtn& button : UserInstance::instance->funcBtnList)
    canSwitch |= button.iconName == "compound" && button.isShow;
  button_switch->Object().SetActive(canSwitch);

  // Fills curRoleData and joinRoles, which the power below and the guide at the end need.
  GetRoleRelateData();
  // Without this start the first ShowPower would announce the whole power as a gain, say from 0 to
  // 5000.
  oldFighting = curFighting = PlayerRoleInfo::FindAllFighting(joinRoles);
  GlobalManager::instance->eventController->PushUpdatePlayerDefault.Add(On(this, &PreFightView::DoRefresh));
  SetGuiderInitData();
}

// Also when a screen above it has closed, on which somebody may have joined, grown or changed her dress.
void PreFightView::InitData() {
  ReadAnew();
  Refresh();
}

// --- The line-ups

List<int>& PreFightView::Saved() const {
  PlayerExtra& mine = *UserInstance::instance->playerExtra;
  return lineUpType == ATTACK ? mine.playerDefaultRole->rIds : mine.playerDefendRole->rIds;
}
bool PreFightView::Changed() const { return !(curRoleData == Saved()); }

void PreFightView::GetRoleRelateData() {
  const PlayerExtra& mine = *UserInstance::instance->playerExtra;
  allRoleData = mine.fighters;
  // New objects with lists brought to six places, so that edits don't touch the player's data: {3,
  // 2} becomes {3, 2, 0, 0, 0, 0}.
  joinRoles = New<PlayerDefaultRole>(), defendRole = New<PlayerDefendRole>();
  joinRoles->rIds = mine.playerDefaultRole->rIds, joinRoles->gIds = mine.playerDefaultRole->gIds;
  defendRole->rIds = mine.playerDefendRole->rIds;
  joinRoles->rIds.resize(kPlaces), defendRole->rIds.resize(kPlaces);
  curRoleData = lineUpType == ATTACK ? joinRoles->rIds : defendRole->rIds;
}

// What the player has changed and not saved stays as it is; who has joined the saved team meanwhile takes a free place.
void PreFightView::ReadAnew() {
  // Both have to be taken before GetRoleRelateData overwrites them.
  const List<int> edited = curRoleData, before = lineUpType == ATTACK ? joinRoles->rIds : defendRole->rIds;
  GetRoleRelateData();
  if (edited == before) return;
  const List<int> saved = std::exchange(curRoleData, edited);
  // With before {3, 0, 0, 0, 0, 0}, edited {0, 3, 0, 0, 0, 0} and now saved {3, 5, 0, 0, 0, 0}, 3
  // is skipped as known and 5 takes the first free place: {5, 3, 0, 0, 0, 0}. A 0 is skipped too,
  // since a free place means that curRoleData contains 0.
  for (int id : saved)
    if (auto free = std::ranges::find(curRoleData, 0);
        free != curRoleData.end() && !before.Contains(id) && !curRoleData.Contains(id))
      *free = id;
}

// The server has changed the attack line-up. A defence that is being edited stays as it is.
void PreFightView::DoRefresh(const Rec<PlayerDefaultRole>& pushed) {
  joinRoles->rIds = pushed->rIds, joinRoles->gIds = pushed->gIds;
  joinRoles->rIds.resize(kPlaces);
  // For the attack the pushed line-up wins over unsaved changes; if it already stands there,
  // nothing is redrawn.
  if (lineUpType != ATTACK || curRoleData == joinRoles->rIds) return;
  curRoleData = joinRoles->rIds;
  Refresh();
}

void PreFightView::OnClickSwitch() {
  if (!isGuider) AskToSave(On(this, &PreFightView::Change));
}
void PreFightView::Change() {
  lineUpType = lineUpType == ATTACK ? DEFENT : ATTACK;
  button_switch->SetSprite(lineUpType == ATTACK ? "Attack" : "Defense");
  // After lineUpType has changed, since that decides which list becomes curRoleData.
  GetRoleRelateData();
  Refresh();
}

// --- What shows

void PreFightView::Refresh() {
  InitScrollViewData();
  ShowFigures();
  UpdateJoinTeamState();
}

// Those who are free, the most grown first. Equals have an order too, so that nobody moves by herself.
void PreFightView::InitScrollViewData() {
  ShowPower();
  List<PlayerRole> free = allRoleData;
  free.RemoveIf([this](auto& role) { return curRoleData.Contains(role->roleId); });
  // Rebirth counts before level: rebirth 1 at level 10 stands before rebirth 0 at level 90.
  // Between equals the negated id puts 2 before 5.
  std::ranges::sort(free, std::greater(),
                    [](auto& role) { return std::tuple(role->rebirth, role->level, -role->roleId); });
  auto list = grid->Object().GetInParents<ScrollView>();
  // The scroll position is kept over the refill: read before it, set again after it.
  const float stood = list->Value();
  FillGrid<PreFightItem>(
      grid, roleItem, free, [](PreFightItem& item, auto& role, int place) { item.Init(*role, place); }, objNoIcon);
  list->SetValue(stood);
}

void PreFightView::ShowPower() {
  curFighting = PlayerRoleInfo::CalculateFightingByRoleIds(curRoleData);
  // The change shows for the attack alone: from 5000 to 5600 it announces 600 more.
  if (lineUpType == ATTACK && curFighting != oldFighting)
    GlobalManager::instance->fightingPowerTextController->Show(oldFighting, curFighting - oldFighting);
  oldFighting = curFighting;
  fightStrongthLabel->SetText("战力：" + std::to_string(curFighting));
}

void PreFightView::ShowFigures() {
  for (int place = 0; place < kPlaces; ++place) {
    if (!curRoleData[place]) stage_->Clear(place);
    else if (!stage_->Shows(place, curRoleData[place])) stage_->Put(place, {curRoleData[place]});
  }
}

void PreFightView::UpdateJoinTeamState() {
  for (int place = 0; place < kPlaces; ++place) {
    const bool taken = curRoleData[place];
    stage_->ShowTaken(place, taken);
    joinTeamList[place]->SetActive(!taken);
    // Also brings back the plate that was hidden when a figure was lifted.
    prefightRoleItem[place]->Object().SetActive(taken);
    if (taken) InitRoleInfor(place);
  }
}

void PreFightView::InitRoleInfor(int index) {
  const int id = curRoleData[index];
  Rec<PlayerRole> role = allRoleData.Find([id](auto& r) { return r->roleId == id; });
  Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(id);
  if (role && row) prefightRoleItem[index]->Init(*role, *row);
}

void PrefightRoleItem::Init(const PlayerRole& role, const RoleConfig& roleConfig) {
  sprite_element->SetName("element_" + std::to_string(roleConfig.element));
  sprite_class->SetName("class_" + std::to_string(roleConfig.roleClass));
  label_lv->SetText(role.level);
  label_name->SetText(roleConfig.name + RoleNameRebirthColor::Suffix(role.rebirth));
  label_name->SetColour(RoleNameRebirthColor::GetRoleNameColorByRebirth(role.rebirth));
}

// --- Changing it

void PreFightView::ChangeRoleJoinPos(int index, int roleId) {
  // Before the assignment, or the loop would clear the new place as well. With {3, 2, 0, 0, 0, 0},
  // putting 3 on place 2 gives {0, 2, 3, 0, 0, 0}.
  for (int& other : curRoleData)
    if (other == roleId) other = 0;  // nobody stands twice
  curRoleData[index] = roleId;
  GameTool::PlayVoiceSound(roleId, 1, 2);
  Refresh();
  MoudleGuier();
}

// The same characters still stand there, so the list of the free needs no refill. The stage has to
// swap along with the data, so that its figures keep matching curRoleData.
void PreFightView::DoMoveRoleData(int selectIndex, int colIndex) {
  std::swap(curRoleData[selectIndex], curRoleData[colIndex]);
  stage_->Swap(selectIndex, colIndex);
  UpdateJoinTeamState();
}

void PreFightView::UnloadCurSelectRoleFromTeam(int index) {
  const auto team = std::ranges::count_if(curRoleData, [](int id) { return id != 0; });
  if (team < 2) Dialog().Show("至少要保留一个角色上阵！！！");
  else curRoleData[index] = 0;
  // Also after a refusal, since lifting the last figure may have hidden her plate.
  Refresh();
}

void PreFightView::GoToRoleDetailInfo(int index) {
  SingleRoleInfoController::ShowMine(curRoleData[index], curRoleData);
}

// --- Saving

std::string PreFightView::checkPreFight() const {
  bool attacks = false, defends = false, heals = false;
  for (int id : curRoleData) {
    Rec<RoleConfig> row = id ? XmlSysConfig::GetRoleConfig(id) : nullptr;
    if (!row) continue;
    attacks |= row->roleClass == 1 || row->roleClass == 3;
    defends |= row->roleClass == 2, heals |= row->roleClass == 4;
  }
  // Names one missing kind, by rank: classes 1 and 4 lack a defender (2), classes 2 and 1 a healer
  // (4). Class 3 counts as an attacker like 1.
  const char* missing = !defends ? "防御型" : !heals ? "治疗型" : !attacks ? "攻击输出型" : nullptr;
  return missing ? fmt::format("您配置的这套阵容中没有{}角色，是否确定保存？", missing) : "";
}

void PreFightView::OnClickSaveButton() {
  // At this step the guide's request is sent instead, without the warning about missing kinds.
  if (isGuider && guiderIns->GetGuiderStep() == PreFightGuider::Step_3) return GuideSave();
  const std::string warning = checkPreFight();
  if (warning.empty()) Save();
  else Dialog().Show("提示", warning, "确定", "取消", On(this, &PreFightView::Save), {});
}

// What the server has saved is what was sent, whatever stands there by the time it answers.
Callback<bool> PreFightView::Answer(Callback<> saved) {
  const List<int> sent = curRoleData;
  const LineUpType type = lineUpType;
  // Two parts: the first touches the player's data and captures no screen, the second updates this
  // one. If the player edits on while waiting, sent is stored and Changed still finds the
  // difference.
  return On(
      this,
      [sent, type](bool isSave) {
        PlayerExtra& mine = *UserInstance::instance->playerExtra;
        if (!isSave) return;
        (type == ATTACK ? mine.playerDefaultRole->rIds : mine.playerDefendRole->rIds) = sent;
        if (type == DEFENT) return;
        UserInstance::instance->isFirstGetFighting = true;  // the change of power has shown with each step
        UserInstance::SetFightingText();
      },
      [this, sent, type, saved](bool isSave) {
        SaveFuncBack(isSave, sent, type);
        if (isSave) saved();
      });
}
void PreFightView::Save() {
  // The gIds go along as they were read or pushed; nothing here edits them.
  if (lineUpType == ATTACK) ReqBattle().SaveBattleArray(Answer(), curRoleData, joinRoles->gIds);
  else ReqBattle().SaveBattleDefendTeam(Answer(), curRoleData);
}
void PreFightView::SaveFuncBack(bool isSave, const List<int>& sent, LineUpType type) {
  Toast(isSave ? "阵容部署保存成功!" : "阵容部署保存失败!");
  // After success the copy here must follow: ReadAnew compares with it and would otherwise take
  // the saved line-up for an unsaved edit.
  if (!isSave) return;
  (type == ATTACK ? joinRoles->rIds : defendRole->rIds) = sent;
  if (auto team = UIMainGameTeam::Instance()) team->InitTeamData();
}

// --- Leaving

// After saving it stays open: with nothing changed any more, the next tap goes on at once.
void PreFightView::AskToSave(Callback<> goOn) {
  if (!Changed()) return goOn();
  // The first button saves without calling goOn, the second goes on and leaves the changes
  // unsaved.
  Dialog().Show("阵容部署", "阵容部署已经改变，是否保存？", "保存", "取消", On(this, &PreFightView::OnClickSaveButton),
                goOn);
}

void PreFightView::ClickBack() {
  if (!isGuider) AskToSave(On(this, &PreFightView::BackToHome));
}
void PreFightView::BackToHome() {
  // The base class by name: this class's own ClickHome leads to ClickBack and, with nothing
  // changed, straight back here without end.
  if (GetController()->isDefalutBack) BaseView::ClickHome();
  else BaseView::ClickBack();
}

// --- Other screens

void PreFightView::OnClickLuckyButton() { LuakyChanceController::Show(curRoleData); }

void PreFightView::OnClickPet() {
  if (isGuider) return;
  AskToSave(On(this, [this] { GetController()->replaced = GotoHelper(this).OnClickPet(); }));
}

void PreFightView::onClickMagical() {
  if (UserInstance::UserData()->leagueId == 0) return Toast("尚未加入家族");
  Open<LeagueMagicalPowerController>();
}
