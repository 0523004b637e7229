/*
 * Runs the screen of a fight for a mine. InitView() starts the window's countdown and
 * initPhaseView() asks the server for the guardian or the defenders, depending on the mine's
 * attackType; the answer fills the matching panel and the list of events. Pushed battle results
 * and the session hooks reach the view through the reference to the one set up last. The end of a
 * phase runs InitView() again, so the setup must bear repetition. The screen closes itself when
 * the fight is over, provided that it is on top.
 */
#include "features/league/mines/LeagueSnatchMineView.h"

#include "engine/Texts.h"
#include "net/session/PushedData.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqLeagueMine.h"
#include "state/TimeHelper.h"
#include "ui/Countdown.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

namespace {
SCREEN(LeagueSnatchMineController, LeagueSnatchMineView, PrefabAttr("LeagueMine/Prefab_SnatchingMineralsView", REMOTE));

// Seconds between an event and the reaction to it, used for closing as well as for asking anew.
constexpr float kSoon = 0.1f;
constexpr const char* kWeekOver = "矿场争夺已结束";
PerRun<Ref<LeagueSnatchMineView>> last;
LeagueMineInfoMgr& Mines() { return *LeagueMineInfoMgr::leagueMineInfoMgr; }
LeagueMine& Mine() { return *Mines().LeagueMine; }
bool IsFoughtFor(const LeagueMine& mine) {
  // A mine whose defenders are beaten still counts, even without an attacking league, so that the
  // outcome can be seen.
  return mine.attackLeagueId || mine.attackType == LeagueMine::LEAGUE_MINE_DEFAULT_ARMY_FAIL;
}

// "mine;damage;what happened". A text that cannot be read changes nothing.
const PushedData results([](PushDefault& pushes) {
  pushes.PushLeagueMineBattleResult([](const std::string& text) {
    const auto top = UIManager::getCurrUIController();
    const auto parts = Texts::Split(text, ";");
    // Exactly three parts are needed, so a semicolon inside the last one makes the whole text drop
    // out. Results are also dropped while another screen is on top.
    if (parts.size() != 3 || !*last || !top || top->GetView().get() != last->get()) return;
    const auto mine = Texts::Parse<int>(parts[0]);
    const auto hp = Texts::Parse<int64_t>(parts[1]);
    // "1004;250;text" becomes mine 1004, the number 250 and the event "text". If either number is
    // unreadable, nothing is added.
    if (mine && hp) (*last)->resreshRecords(*mine, *hp, parts[2]);
  });
});

bool IsOpen() { return static_cast<bool>(*last); }
void GoOn() {
  if (*last) (*last)->GotoNextPhase();
}
// Exists for its initializer, which installs both hooks at program start; through them other code
// can reach this screen without knowing its class.
[[maybe_unused]] const bool registered =
    SessionHooks::MineWarOpen.Set(&IsOpen) && SessionHooks::GotoNextPhase.Set(&GoOn);
}  // namespace

Ref<LeagueSnatchMineView> LeagueSnatchMineView::instance() { return *last; }

void LeagueSnatchMineView::InitView() {
  // CountPhase() calls InitView() again on the same view. Without this test, which must precede
  // the assignment below, each phase would add one more handler.
  if (last->get() != this) PushDefault().PushLeagueMine(On(this, &LeagueSnatchMineView::Changed));
  *last = this;
  StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI);
  countDownStatusLabel->SetText("矿场战斗结束倒计时：");
  if (auto row = LeagueMineInfoMgr::Conf(Mine().mineId)) {
    const int seconds = TimeHelper::getMineTimeByEndTime(LeagueMineInfoMgr::WindowEnd(*row));
    if (seconds > 0)
      Countdown::For(countDownLabel, seconds, On(this, [this] { Invoke(&LeagueSnatchMineView::WindowOver, kSoon); }));
  }
  if (IsFoughtFor(Mine())) initPhaseView();
  else Invoke(&LeagueSnatchMineView::Over, kSoon);  // it has ended during a battle
}
void LeagueSnatchMineView::WindowOver() {
  // The window's end closes the screen only while the guardian stands. Once it has fallen, the
  // fight against the defenders may go on.
  if (Mine().attackType < LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL) Leave(kWeekOver);
}
void LeagueSnatchMineView::Leave(const char* why) {
  // If another screen lies on top, neither the message nor the step back may happen, since
  // ClickBack() would then be called over that screen.
  if (UIManager::getCurrUIController() != controller) return;
  Toast(why);
  ClickBack();
}

// When its time is over, or the attackers have given up, there is nothing more to see here.
void LeagueSnatchMineView::Changed(const Rec<LeagueMine>& mine) {
  // Pushes come for all mines; the others do not concern this screen.
  if (mine->mineId != Mine().mineId) return;
  const bool fights = IsFoughtFor(*mine);
  // exchange() stores the new state and returns the old one, so Over() runs on the change from
  // fought to not fought and not on repeated pushes of the same state.
  if (std::exchange(isFoughtFor, fights) && !fights) Over();
}
void LeagueSnatchMineView::Over() {
  Leave(Mine().status == LeagueMine::LEAGUE_MINE_STAUS_FINISH ? kWeekOver : "对这座矿的抢夺结束了");
}

// Each phase has its own end; then all is asked for anew.
void LeagueSnatchMineView::CountPhase(const Ref<Label>& caption, const Ref<Label>& time, const char* text,
                                      int64_t seconds) {
  if (seconds <= 0) {  // nobody fights any more
    Countdown::Stop(time);
    return caption->SetText(""), time->SetText("");
  }
  caption->SetText(text);
  // When the phase ends, InitView() starts over, and with it the request to the server.
  Countdown::For(time, static_cast<double>(seconds),
                 On(this, [this] { Invoke(&LeagueSnatchMineView::InitView, kSoon); }));
}

// --- The phases

void LeagueSnatchMineView::initPhaseView() {
  // Both panels stay hidden until the answer arrives and shows the right one.
  leagueMineBattleMonster->Object().SetActive(false), leagueMineBattleTeam->Object().SetActive(false);
  const LeagueMine& mine = Mine();
  // Narrower than IsFoughtFor(): with the defenders beaten and no attacking league it is false, so
  // a following push that the fight has ended does not close the result.
  isFoughtFor = mine.attackLeagueId != 0;
  if (mine.attackType == LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE)
    ReqLeagueMine().QueryLeagueMonsterBattleInfo(On(this, &LeagueSnatchMineView::ShowMonster), mine.mineId);
  else ReqLeagueMine().QueryLeagueMineArmy(On(this, &LeagueSnatchMineView::ShowTeam), mine.leagueId, mine.mineId);
  // Drawn at once from the record at hand; for the defenders ShowTeam() draws it again with the
  // fresh one.
  refreshTipsUI();
}
void LeagueSnatchMineView::GotoNextPhase() {
  // Set locally without waiting for a push, so that initPhaseView() asks for the defenders instead
  // of the guardian.
  Mine().attackType = LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL;
  initPhaseView();
}

void LeagueSnatchMineView::ShowMonster(int monsterId, const List<LeagueMineBattleRecord>& records,
                                       const Rec<LeagueMineBossRecord>& boss, const Rec<LeagueMineUiInfo>& counts) {
  TakeRecords(records);
  leagueMineBattleMonster->Object().SetActive(true);
  leagueMineBattleMonster->init(monsterId, boss, *counts);
}
void LeagueSnatchMineView::ShowTeam(const List<LeagueDefendInfor>& defenders,
                                    const List<LeagueMineBattleRecord>& records, const Rec<LeagueMineUiInfo>& counts,
                                    const Rec<LeagueMine>& mine) {
  // Must come before refreshTipsUI(), which takes role, progress and holder from the chosen mine.
  Mines().LeagueMine = mine;
  TakeRecords(records);
  leagueMineBattleTeam->Object().SetActive(true);
  refreshTipsUI();
  leagueMineBattleTeam->init(defenders, *counts);
}

// --- Who has fought

void LeagueSnatchMineView::TakeRecords(const List<LeagueMineBattleRecord>& records) {
  leagueMineCurrentBattleRecords = records;
  // The answer is turned round so that the newest is first, where resreshRecords() inserts later
  // events.
  std::ranges::reverse(leagueMineCurrentBattleRecords);
  ShowRecords();
}
void LeagueSnatchMineView::ShowRecords() {
  FillGrid<Label>(
      eventGrid, eventItem, leagueMineCurrentBattleRecords,
      [](Label& line, const Rec<LeagueMineBattleRecord>& record) { line.SetText(record->extral); }, battleNotBegin);
}

void LeagueSnatchMineView::resreshRecords(int mineId, int64_t hp, const std::string& content) {
  if (mineId != Mine().mineId) return;
  auto record = New<LeagueMineBattleRecord>();
  record->mineId = mineId, record->extral = content;
  leagueMineCurrentBattleRecords.insert(leagueMineCurrentBattleRecords.begin(), record);
  ShowRecords();
  leagueMineBattleMonster->initBloodStrip(hp);
  // Against the defenders a result changes more than the event list, so the whole phase is asked
  // for anew. Against the guardian the new number is enough.
  if (Mine().attackType > LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_IDLE)
    Invoke(&LeagueSnatchMineView::initPhaseView, kSoon);
}

// --- What the player is in this fight, and how both phases stand

namespace {
struct Phase {
  const char *minerals, *status, *sprite;
};
// Also the index into kRoles in refreshTipsUI(), so both must keep the same order.
enum Side { View, Attack, Defend };

// "on" means that the guardian still stands. The defenders' texts need an attacking league;
// without one the last line applies, as for attackers.
Phase MonsterPhase(Side kind, bool on, bool attacked) {
  if (kind == View)
    return on ? Phase{"攻击神兽中", "进行中", "status_default"} : Phase{"神兽已击败", "已结束", "status_fail"};
  if (kind == Defend && attacked)
    return on ? Phase{"神兽守护中", "进行中", "status_default"} : Phase{"挑战防守军团", "守护失败", "status_fail"};
  return on ? Phase{"攻击神兽中", "进行中", "status_default"} : Phase{"挑战防守军团", "战胜", "status_win"};
}
// The first text stays empty in every case, because refreshTipsUI() fills that label itself.
Phase TeamPhase(Side kind, bool done, bool attacked) {
  if (kind == View) return done ? Phase{"", "战斗结束", "status_fail"} : Phase{"", "进行中", "status_default"};
  if (kind == Defend && attacked)
    return done ? Phase{"", "守护失败", "status_fail"} : Phase{"", "守护军团中", "status_default"};
  return done ? Phase{"", "战胜", "status_win"} : Phase{"", "攻击军团中", "status_default"};
}
}  // namespace

void LeagueSnatchMineView::refreshTipsUI() {
  const LeagueMine& mine = Mine();
  const LeagueMineInfoMgr::Role role = LeagueMineInfoMgr::RoleIn(mine);
  const Side kind = role == LeagueMineInfoMgr::Defender ? Defend : role == LeagueMineInfoMgr::Attacker ? Attack : View;
  constexpr const char* kRoles[] = {"您不是军团进攻成员", "矿产攻击中...", "矿产守护中..."};
  sanchStatusLabel->SetText(kRoles[kind]);

  // Relies on the order of the attackType values: everything below MONSTER_FAIL means that the
  // guardian has not fallen.
  const bool monsterStands = mine.attackType < LeagueMine::LEAGUE_MINE_DEFAULT_MONSTER_FAIL;
  const Phase monster = MonsterPhase(kind, monsterStands, mine.attackLeagueId != 0);
  monsterGetMineralsLabel->SetText(monster.minerals);
  monsterPhaseStatusLabel->SetText(monster.status), monsterPhaseStatusSprite->SetName(monster.sprite);

  // The second phase cannot have begun, so it is shown as waiting and the role does not matter.
  if (monsterStands) {
    teamPhaseStatusLabel->SetText("[d19f79]待开启");
    return teamPhaseStatusSprite->SetName("status_wait");
  }
  const Phase team =
      TeamPhase(kind, mine.attackType == LeagueMine::LEAGUE_MINE_DEFAULT_ARMY_FAIL, mine.attackLeagueId != 0);
  // Breaks the line before the bracket: "Name(1.5倍)" becomes "Name" with "(1.5倍)" below it.
  teamGetMineralsLabel->SetText(kind == View ? "" : Texts::Replace(mine.leagueName, "(", "\n("));
  teamPhaseStatusLabel->SetText(std::string("[000000]") + team.status), teamPhaseStatusSprite->SetName(team.sprite);
}
