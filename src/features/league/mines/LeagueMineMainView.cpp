/*
 * Draws the map of the mines and the countdown to the next turn of the week. The server's list
 * goes into LeagueMineInfoMgr, and each item then looks up its own mine there by id. One reference
 * mine supplies the state for the countdown; when that ends, MoveOn() advances all mines locally
 * and everything is drawn again. A click stores the chosen mine in LeagueMineInfoMgr and opens
 * either its details or the fight, both of which read it from there.
 */
#include "engine/Clock.h"
#include "engine/Template.h"
#include "features/league/mines/LeagueMineInfoMgr.h"
#include "features/league/mines/LeagueMineInfoMgrController.h"
#include "features/league/mines/LeagueMineMainController.h"
#include "features/league/mines/LeagueSnatchMineController.h"
#include "features/social/chat/ChatController.h"
#include "requests/PushDefault.h"
#include "requests/ReqLeagueMine.h"
#include "state/TimeHelper.h"
#include "ui/Countdown.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

namespace {
// A mine on the map.
class MineItem : public Component {
 public:
  // The key for both the server's list and the mine table.
  VALUE(int, mineId, 0);
  VALUE(std::string, spriteName, "");  // its picture; the large one is called the same with "_Big" behind it
  FIELD(UITexture, picture);
  FIELD(Label, mineNameLabel);
  FIELD(Label, leagueNameLabel);
  FIELD(Label, mineStateLabel);
  FIELD(Sprite, stateSprite);  // behind it, in the flag's colour
  FIELD(Sprite, flagSprite);
  HANDLER(onClickMineBtn);
  void Awake() override { picture->SetPath(spriteName.value); }
  void init();

 private:
  // Set by init() and kept for the click; empty if the table has no such mine.
  Rec<LeagueMineConf> leagueMineConf;
};
COMPONENT(MineItem);

constexpr int kReference = 1004;  // the mine whose state stands for all
// Indexed by status like the table in the mine's own panel, but with a shorter text for the
// settling.
constexpr const char* kStates[] = {"空闲中", "生产中", "待抢夺", "抢夺中", "结算中"};

LeagueMineInfoMgr& Mines() { return *LeagueMineInfoMgr::leagueMineInfoMgr; }
Rec<LeagueMine> Find(int mineId) {
  // Gives an empty record if the list lacks the mine or has not arrived, so callers must test the
  // result.
  return Mines().LeagueMines.Find([=](auto& mine) { return mine->mineId == mineId; });
}

std::string TimeLeft(TimeSpan left) {
  // From one day on the seconds are left out: "1天2小时3分"; below that it reads "02:03:04".
  if (left.Days() > 0) return fmt::format("{}天{}小时{}分", left.Days(), left.Hours(), left.Minutes());
  return fmt::format("{:02}:{:02}:{:02}", left.Hours(), left.Minutes(), left.Seconds());
}
}  // namespace

class LeagueMineMainView : public EasyBaseView<LeagueMineMainController> {
 public:
  FIELDS(MineItem, mineItems);
  FIELD(Label, snachInfoLabel);
  FIELD(Label, snachTimeLabel);
  FIELD(Label, receiptInfoLabel);
  FIELD(SceneObject, rulePanel);
  HANDLER(onClickLeagueTerritory);
  HANDLER(onClickOpenRulePanel);
  HANDLER(onClickCloseRulePanel);
  HANDLER(OnClickChat);
  void InitView() override;
  void InitData() override;

 private:
  void ShowMines(const List<LeagueMine>& mines);
  void initLeagueMineInfos();
  void initSnachTime();
  Routine MoveOn();
  // Whether this view has received the list. Until then InitData() draws nothing.
  bool known = false;
  // The real time at which the view was set up; OnClickChat() measures from it.
  double laterActive = 0;
};
SCREEN(LeagueMineMainController, LeagueMineMainView, PrefabAttr("LeagueMine/Prefab_LeagueMineMainView", REMOTE),
       NoStaticTop);

void LeagueMineMainView::InitView() {
  laterActive = Clock::Real();
  // The pushed record itself is ignored here: the redraw takes its data from the shared list,
  // which refresLeagueMines() updates.
  PushDefault().PushLeagueMine(On(this, [this](const Rec<LeagueMine>&) { InitData(); }));
  ReqLeagueMine().QueryLeagueMines(On(this, &LeagueMineMainView::ShowMines));
}
void LeagueMineMainView::InitData() {  // the screens above may have moved the mines on
  if (known) initLeagueMineInfos();
}
void LeagueMineMainView::ShowMines(const List<LeagueMine>& mines) {
  // Replaces the list but not the chosen mine, which changes with the next click on an item.
  Mines().LeagueMines = mines;
  known = true;
  initLeagueMineInfos();
}
void LeagueMineMainView::initLeagueMineInfos() {
  for (auto& item : mineItems) item->init();
  initSnachTime();
}

// --- The week

void LeagueMineMainView::initSnachTime() {
  // The usual text; the settling state below overwrites it.
  receiptInfoLabel->SetText(std::string("矿场收获时间：") + LeagueMineInfoMgr::kHarvest);
  const auto mine = Find(kReference);
  const auto row = LeagueMineInfoMgr::Conf(kReference);
  // Without the reference mine or its row there is no state to count from, so the countdown stays
  // as it is.
  if (!mine || !row) return;
  int seconds = TimeHelper::getTimeSecondByEndTime(LeagueMineInfoMgr::kHarvest);
  switch (mine->status) {
    case LeagueMine::LEAGUE_MINE_STAUS_WAITING_SNATCING:
    case LeagueMine::LEAGUE_MINE_STAUS_SNATCING:
      snachInfoLabel->SetText("矿场战斗结束倒计时: ");
      // The fighting states count to the end of the window instead of the harvest.
      seconds = TimeHelper::getMineTimeByEndTime(LeagueMineInfoMgr::WindowEnd(*row));
      break;
    case LeagueMine::LEAGUE_MINE_STAUS_FINISH:
      snachInfoLabel->SetText("奖励结算倒计时: ");
      receiptInfoLabel->SetText("奖励结算中");
      break;
    case LeagueMine::LEAGUE_MINE_STAUS_IN_PRODUCTION: snachInfoLabel->SetText("矿场生产结束倒计时: "); break;
    // For an idle or unknown state the caption and a running countdown are left untouched.
    default: return;
  }
  if (seconds < 1) {  // that moment has passed: nothing moves on until the server says so
    // Stopped before the text is cleared, as a countdown still running from an earlier draw would
    // write into the label again.
    Countdown::Stop(snachTimeLabel);
    return snachTimeLabel->SetText("");
  }
  Countdown::For(snachTimeLabel, seconds, On(this, [this] { StartRoutine(MoveOn()); }), TimeLeft);
}
Routine LeagueMineMainView::MoveOn() {
  // The ended countdown's callback returns first; the redraw then starts a new one on the same
  // label.
  co_await EndOfFrame();
  // If the reference mine is gone nothing is advanced, but the map is still drawn again.
  if (auto mine = Find(kReference)) Mines().resetLeagueMinesStatus(mine->status);
  initLeagueMineInfos();
}

// --- Buttons

void LeagueMineMainView::onClickLeagueTerritory() {
  ClickBack();
  StaticModelController::ShowStaticMoudle();
  StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI);
}
void LeagueMineMainView::onClickOpenRulePanel() { rulePanel->SetActive(true); }
void LeagueMineMainView::onClickCloseRulePanel() { rulePanel->SetActive(false); }
void LeagueMineMainView::OnClickChat() {
  // Taps within the first second after the view is set up are ignored.
  if (Clock::Real() - laterActive > 1) ChatController::instance().ShowView(ChatController::League);
}

// --- One mine

void MineItem::init() {
  const auto mine = Find(mineId);
  leagueMineConf = LeagueMineInfoMgr::Conf(mineId);
  // The item keeps its previous look if either half is lacking: the state comes from the server,
  // the name and type from the table.
  if (!mine || !leagueMineConf) return;
  mineNameLabel->SetText(leagueMineConf->name);
  // Any status from the settling one upwards counts as settling.
  const bool settling = mine->status >= LeagueMine::LEAGUE_MINE_STAUS_FINISH;
  if (leagueMineConf->type == LeagueMineInfoMgr::kOwn) {  // it always produces
    leagueNameLabel->SetText("");
    mineStateLabel->SetText(settling ? "结算中" : "生产中");
    stateSprite->SetName(settling ? "mine_state_4" : "mine_state_1");
    return flagSprite->SetName(settling ? " " : "snach_1");
  }
  leagueNameLabel->SetText(mine->leagueName);
  // An unknown status keeps the old text, whereas the two sprites below are named after the number
  // in any case.
  if (mine->status >= 0 && mine->status < static_cast<int>(std::size(kStates)))
    mineStateLabel->SetText(kStates[mine->status]);
  // Status 2 gives "mine_state_2" here and "snach_2" for the flag, so a new status needs sprites
  // with matching names.
  stateSprite->SetName(fmt::format("mine_state_{}", mine->status));
  flagSprite->SetName(fmt::format("snach_{}", mine->status));
}

void MineItem::onClickMineBtn() {
  const auto mine = Find(mineId);
  if (!mine || !leagueMineConf) return;
  // Comes before either screen opens, since both take the mine from LeagueMineInfoMgr and not from
  // this item.
  Mines().LeagueMine = mine;
  // Straight to the fight only if somebody is really attacking. A mine in the fighting state with
  // neither attacker nor progress opens its details, where it can be robbed.
  if (mine->status == LeagueMine::LEAGUE_MINE_STAUS_SNATCING && (mine->attackLeagueId || mine->attackType)) {
    Open<LeagueSnatchMineController>();
    return;
  }
  // Fills the controller with what the details screen's InitView() reads: row, name and the large
  // picture.
  Open<LeagueMineInfoMgrController>([this](auto& detail) {
    detail.conf = leagueMineConf, detail.mineName = leagueMineConf->name;
    detail.spriteName = spriteName.value + "_Big";
  });
}
