/*
 * Asks the server for sweeps and plays the results back as a growing list. SweepController keeps
 * the last request in its fields, so Ask can repeat it with an advertisement's record, and
 * ShowData passes the answer to a view. There InitSweepData adds a row per round with a pause
 * after each, and AddEnd finishes with the experience bar. The caller's action travels from Req
 * through Init to DoHide, which runs it.
 */
#include "features/pve/SweepView.h"

#include "boot/platform/IAd.h"
#include "entities/Award.h"
#include "entities/BattleResult.h"
#include "features/pve/GateSlectView.h"
#include "features/pve/SweepController.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqBattle.h"
#include "state/ChapterRules.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"
#include "ui/PropItem.h"
#include "ui/ScreenHooks.h"

namespace {
constexpr const char* kTitle = "关卡扫荡";
constexpr float kRow = 180, kFirstRow = 100, kX = 18;  // of the rows, seen from the list's middle
constexpr float kSight = 400;                          // what the list shows without being moved
constexpr double kPause = 0.8;                         // between two rounds

// What one round brought.
class SweepItem : public Component {
 public:
  FIELD(Label, itemTimes);
  FIELD(Label, lbDiamond);
  FIELD(Label, lbGold);
  FIELD(Label, lbTeamExp);
  FIELD(Label, lbRoleExp);
  FIELD(SceneObject, lbNoDrop);
  FIELDS(PropItem, propItemList);

  void InitItem(int round, const BattleResult& result, const std::string& title) {
    itemTimes->SetText(title.empty() ? fmt::format("第 {} 场", round) : title);
    // Gold and team experience start from the result's own figures and grow with the awards;
    // diamonds and character experience come from the awards alone.
    int64_t diamond = 0, gold = result.gold, teamExp = result.exp, roleExp = 0;
    size_t items = 0;
    for (const Rec<Award>& award : result.list) switch (award->type) {
        case Award::TYPE_ITEM:
          // Items beyond the last slot are not drawn but still counted, because the count decides
          // whether lbNoDrop shows.
          if (items < propItemList.size()) ShowProp(*propItemList[items], award);
          ++items;
          break;
        case Award::TYPE_DIAMOND: diamond += award->num; break;
        case Award::TYPE_GOLD: gold += award->num; break;
        case Award::TYPE_PLAYER_EXP: teamExp += award->num; break;
        // Assigned, not added: two entries of 50 show as 50, where gold would show 100.
        case Award::TYPE_ROLE_EXP: roleExp = award->num; break;  // the same for each character
        default: break;
      }
    lbNoDrop->SetActive(items == 0);
    ShowValue(lbDiamond, diamond), ShowValue(lbGold, gold), ShowValue(lbTeamExp, teamExp),
        ShowValue(lbRoleExp, roleExp);
  }

 private:
  static void ShowProp(PropItem& item, const Rec<Award>& award) {
    item.Show(award);
    item.Object().name = std::to_string(award->itemId);
    item.Object().SetActive(true);
  }
  // The others close up: what shows stands in a line.
  static void ShowValue(const Ref<Label>& label, int64_t value) {
    label->SetText(value);
    label->Object().Parent()->SetActive(value > 0);
  }
};
COMPONENT(SweepItem);
POPUP(SweepView, AppearEffect(SHRINK, true));
}  // namespace

// --- Asking

namespace {
SweepController& Sweeps() { return *GlobalManager::instance->sweepController; }
void PayByAd(int64_t recordId, int) { Sweeps().ADWipeCallBack(static_cast<int>(recordId)); }
// Exists for its initializer, which registers both hooks during static initialization. Because of
// the &&, the second is registered only if the first call returns true.
[[maybe_unused]] const bool registered =
    SessionHooks::SweepWantsAd.Set([] { return Sweeps().WantsAd(); }) && AdReward(ScreenHooks::kSweepAd, &PayByAd);
}  // namespace

void SweepController::Req(Callback<> back, int gateId, bool isElite, int round) {
  // Stored before Ask, which reads the gate, mode and count from the fields and may be called
  // again later with a record.
  this->back = std::move(back), this->gateId = gateId, this->isElite = isElite, this->round = round;
  Ask(0);
}
void SweepController::ADWipeCallBack(int recordID) { Ask(recordID); }
bool SweepController::WantsAd() const {
  // False until something was asked for, as round starts at zero; after that the energy has to
  // cover all rounds together.
  return round && UserInstance::UserData()->energy >= round * ChapterHelper::EnergyOf(isElite);
}

void SweepController::Ask(int recordID) {
  // Set on each request, because GetSweepRetOne may have left another title behind.
  strTitle = kTitle;
  const int mode = isElite ? 1 : 0;
  auto show = [this](const List<BattleField>& list) { ShowData(list); };
  auto showOne = [this](const Rec<BattleField>& bf) { ShowData({bf}); };
  // A single round has its own request, which takes no record and answers with one result; showOne
  // wraps it in a list so that both kinds end in ShowData.
  if (round > 1) ReqBattle().MultiWipe(On(UserInstance::Login(), show), gateId, mode, round, recordID);
  else ReqBattle().Wipe(On(UserInstance::Login(), showOne), gateId, mode);
}

void SweepController::GetSweepRetOne(const Rec<BattleField>& bf, const std::string& title) {
  // Clearing the action keeps that of an earlier sweep from running when this list is closed. One
  // round puts the end piece right under the single row.
  back = {}, round = 1, strTitle = title.empty() ? kTitle : title;
  ShowData({bf});
}

void SweepController::ShowData(const List<BattleField>& list) {
  // Only the first entry decides about failure; later ones without a result are dropped in
  // InitSweepData.
  if (list.empty() || !list[0]) return Toast("扫荡失败请重试");
  CreateViewAysc("Common/Prefab_Sweep", On(this, [this, list](const Ref<SweepView>& view) {
                   view->Init(back, round, strTitle);
                   ShowWindow();
                   view->StartRoutine(view->InitSweepData(list));
                   // The chapter's map may be gone or may not have started this sweep, hence the
                   // test.
                   if (const auto gates = GateSlectView::Instacne()) gates->isBuilding.Open();
                 }));
}

// --- Showing

void SweepView::Init(Callback<> back, int round, const std::string& title) {
  this->back = std::move(back), mRound = round;
  this->title->SetText(title);
  scroll->ResetPosition();
}

// The list is taken by value because the routine goes on after its caller has returned.
Routine SweepView::InitSweepData(List<BattleField> list) {
  // Done before the numbering, so the rounds shown count up without gaps.
  list.RemoveIf([](const Rec<BattleField>& bf) { return !bf || !bf->result; });
  backGround->SetActive(!list.empty());
  for (int i = 0; i < static_cast<int>(list.size()); ++i) {
    // Rows go downwards from the first: y is 100, then -80, then -260.
    AddRow(i + 1, kFirstRow - kRow * i, *list[i]->result, "");
    // Gives 100, 280, 460 for the first three rows, so the view starts to move with the third, the
    // first above kSight.
    Follow(kRow * (i + 1) - 80);
    co_await Seconds(kPause);
  }
  AddEnd();
}

void SweepView::AddRow(int number, float y, const BattleResult& result, const std::string& title) {
  const Ref<SceneObject> row = wipeItem->Clone(&scroll->Object());
  row->SetLocalPosition({kX, y, row->LocalPosition().z});
  row->Get<SweepItem>()->InitItem(number, result, title);
  row->SetActive(true);
}

// The newest one is in view.
void SweepView::Follow(float below) {
  if (below > kSight) scroll->SetValue(1);
}

void SweepView::AddEnd() {
  const UserData& player = *UserInstance::UserData();
  expLabel->SetText(fmt::format("{}/{}", player.exp, player.levelMaxExp));
  // The bar never falls below a tenth: 5 of 1000 shows as 0.1. The inner max prevents a division
  // by zero.
  expBar->SetValue(
      std::max(0.1f, static_cast<float>(player.exp) / static_cast<float>(std::max(player.levelMaxExp, 1))));
  const Ref<SceneObject> end = finish->Clone(&scroll->Object());
  // Lands 100 under the last row: with three rounds that row is at -260 and this at -360.
  end->SetLocalPosition({kX, kRow - kRow * mRound, end->LocalPosition().z});
  end->SetActive(true);
  Follow(kRow * mRound + kRow);
}

void SweepView::ShowAwardsOne(const std::string& title, const Rec<BattleField>& bf) {
  // The number 0 is seen only if the title is empty, since InitItem prefers the title.
  if (bf && bf->result) AddRow(0, 0, *bf->result, title);
  scroll->ResetPosition();
}

void SweepView::ClearContent() {
  // The scroll bar is a child of the same object and has to survive the clearing.
  for (const Ref<SceneObject> child : scroll->Object().Children())
    if (!child->Get<ScrollBar>()) child->Destroy();
}

void SweepView::DoHide() {
  // Closing early must end the routine first, or it would go on adding rows.
  StopRoutines();
  // The action is taken out of the field before it runs, so a second close cannot run it again.
  std::exchange(back, {})();
  CloseWindow();
}
