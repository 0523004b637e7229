/*
 * Fills the first panel of a mine's screen: holder, state, yield, and either a countdown or the
 * button to rob it. It draws from the record that LeagueMineInfoMgr holds as the chosen one and
 * from the table row given to init(). When the countdown ends, MoveOn() advances all mines by one
 * state and draws the panel again, which starts the next countdown. Robbing asks for confirmation,
 * sends the request, stores the server's answer and then opens the fight.
 */
#include "features/league/mines/LeagueMineInfoModuleView.h"

#include <cmath>

#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/Award.h"
#include "features/league/mines/LeagueSnatchMineController.h"
#include "requests/ReqLeagueMine.h"
#include "state/AwardText.h"
#include "state/ChapterHelper.h"
#include "state/TimeHelper.h"
#include "state/UserData.h"
#include "ui/Countdown.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueMineInfoModuleView);

// Indexed by the mine's status, so the order must follow the LEAGUE_MINE_STAUS values.
constexpr const char* kStates[] = {"空闲中", "生产中", "待抢夺", "抢夺中", "奖励结算中"};
constexpr const char *kScore = "积分", *kScoreMark = "积分:";

LeagueMineInfoMgr& Mines() { return *LeagueMineInfoMgr::leagueMineInfoMgr; }
// Needs a chosen mine: the map sets it before it opens a screen that leads here.
LeagueMine& Mine() { return *Mines().LeagueMine; }

// "…(1.5倍)" yields half as much again; what is no number yields nothing.
double MultiplierIn(const std::string& score) {
  // Without a bracket rfind() gives npos, and npos + 1 wraps to 0, so the whole text is taken.
  const std::string behind = score.substr(score.rfind('(') + 1);
  // For "积分:300(1.5倍)" the part behind the bracket is "1.5倍)", and cutting it at "倍" leaves "1.5".
  return Texts::ParseOr<double>(behind.substr(0, behind.find("倍")), 0);
}

std::string Clock24(TimeSpan left) {
  // One day, 2 hours, 3 minutes and 4 seconds become "1.02:03:04"; with less than a day left the
  // first part is dropped.
  const std::string time = fmt::format("{:02}:{:02}:{:02}", left.Hours(), left.Minutes(), left.Seconds());
  return left.Days() > 0 ? fmt::format("{}.{}", left.Days(), time) : time;
}
}  // namespace

void LeagueMineInfoModuleView::init(const Rec<LeagueMineConf>& conf) {
  // Stored first, because both functions below read the row through this field.
  leagueMineConf = conf;
  initCurrentInfos();
  initMineStatusInfos();
}

// --- Whose it is

void LeagueMineInfoModuleView::initMineStatusInfos() {
  const LeagueMine& mine = Mine();
  // The own mine has two texts only: whatever is not being settled counts as producing. Its holder
  // is the player's league, whatever the record says.
  if (leagueMineConf->type == LeagueMineInfoMgr::kOwn) {
    mineStatusLabel->SetText(mine.status == LeagueMine::LEAGUE_MINE_STAUS_FINISH ? "奖励结算中" : "生产中");
    return leagueNameLabel->SetText(UserInstance::UserData()->leagueName);
  }
  leagueNameLabel->SetText(Texts::Replace(mine.leagueName, kScoreMark, ""));
  // A status outside the table leaves the label as it was instead of reading past the array.
  if (mine.status >= 0 && mine.status < static_cast<int>(std::size(kStates)))
    mineStatusLabel->SetText(kStates[mine.status]);
}

// --- What it yields

void LeagueMineInfoModuleView::initCurrentInfos() {
  const std::string& holder = Mine().leagueName;
  // The holder's name doubles as a score text. This flag decides the caption here and the progress
  // text in setProgress().
  useScoreDisplay = holder.find(kScore) != holder.npos;
  if (!holder.empty()) topLabelInfo->SetText(useScoreDisplay ? "当前积分：" : "所属家族：");
  const double multiplier = useScoreDisplay ? MultiplierIn(holder) : 1;

  const List<Award> products = AwardText::stringToAwardList(leagueMineConf->extra);
  // Only the first product is shown. An empty list gets a blank award, so that the lines below
  // need no test.
  const Rec<Award> product = products.empty() ? New<Award>() : products[0];
  awardNumLabel->SetText(product->num);
  // With 100 pieces and a factor of 1.5 this reads "150/100".
  localProgressTips = fmt::format("{:.0f}/{}", std::nearbyint(multiplier * product->num), product->num);
  progerssLabel->SetText(localProgressTips);
  // This text and the full bar remain where setProgress() is not called, that is, when the rob
  // button is shown.
  progressBar->SetValue(1);
  const std::string picture = "bundle/Icos/Props/" + ChapterHelper::AwardToImg(product, 0);
  generateTexture->mainTextureLater(picture), getTexture->mainTextureLater(picture);

  // MoveOn() runs this again on a panel already drawn, so everything optional is hidden before a
  // branch shows its part.
  robGameobject->SetActive(false), bottomObject->SetActive(false);
  timeCountDownLabel->Object().SetActive(false), timeTipsLabel->Object().SetActive(false);
  const int status = Mine().status;
  const bool fought =
      status == LeagueMine::LEAGUE_MINE_STAUS_WAITING_SNATCING || status == LeagueMine::LEAGUE_MINE_STAUS_SNATCING;
  // The own mine comes here in any state, since it cannot be robbed.
  if (leagueMineConf->type == LeagueMineInfoMgr::kOwn || status == LeagueMine::LEAGUE_MINE_STAUS_IN_PRODUCTION ||
      status == LeagueMine::LEAGUE_MINE_STAUS_FINISH) {
    bottomObject->SetActive(true);
    countDownInit();
    setProgress(product->num);
  } else if (fought && LeagueMineInfoMgr::RoleIn(Mine()) == LeagueMineInfoMgr::Defender) {
    mineStatusLabel->SetText("矿场资源守护中");
    bottomObject->SetActive(true);
    setProgress(product->num);
  } else {
    // What remains is a mine that is neither producing nor settling and that the player's league
    // does not defend under attack: it offers the rob button.
    robGameobject->SetActive(true);
  }
}

void LeagueMineInfoModuleView::setProgress(int count) {
  // For a score the amount was worked out in initCurrentInfos(), and the hour of the day plays no
  // part.
  if (useScoreDisplay) return progerssLabel->SetText(localProgressTips);
  // Outside production the yield counts as complete: a full bar and, for 240 pieces, "240/240".
  float part = 1;
  int produced = count;
  if (Mine().status == LeagueMine::LEAGUE_MINE_STAUS_IN_PRODUCTION) {
    const int hour = UserInstance::GetServerDateTime().Hour();
    const int end = Texts::Ints(LeagueMineInfoMgr::ProductionEnd(*leagueMineConf), ":").at(0);
    const int hours = hour <= end ? end : end + 24 - hour;
    const double made = hours > 0 ? static_cast<double>(count) / hours * hour : count;
    part = count > 0 ? std::min(static_cast<float>(made / count), 1.f) : 1;
    produced = std::min(static_cast<int>(made), count);
  }
  progerssLabel->SetText(fmt::format("{}/{}", produced, count));
  progressBar->SetValue(part);
}

void LeagueMineInfoModuleView::countDownInit() {
  LeagueMine& mine = Mine();
  std::string end = LeagueMineInfoMgr::ProductionEnd(*leagueMineConf);
  std::string caption = "矿场生产结束倒计时:";
  if (mine.status == LeagueMine::LEAGUE_MINE_STAUS_FINISH) {
    end = LeagueMineInfoMgr::kHarvest, caption = "矿场奖励发放倒计时:";
  } else if (leagueMineConf->type == LeagueMineInfoMgr::kOwn) {
    // A step of all mines also gives the own mine a fighting state. It is put back to production
    // here, in the shared record, before MoveOn() reads it for the next step.
    mine.status = LeagueMine::LEAGUE_MINE_STAUS_IN_PRODUCTION;
    end = LeagueMineInfoMgr::WindowEnd(*leagueMineConf);
  }
  const int seconds = TimeHelper::getTimeSecondByEndTime(end);
  // Both labels were hidden by initCurrentInfos() and stay so.
  if (seconds < 1) return;  // has passed
  timeCountDownLabel->Object().SetActive(true), timeTipsLabel->Object().SetActive(true);
  timeTipsLabel->SetText(caption);
  Countdown::For(timeCountDownLabel, seconds, On(this, [this] { StartRoutine(MoveOn()); }), Clock24);
}
Routine LeagueMineInfoModuleView::MoveOn() {
  // Lets the callback of the ended countdown return before the redraw puts a new countdown on the
  // same label.
  co_await EndOfFrame();
  // The shown mine's status decides for all: if it is settling, every mine goes back to
  // production.
  Mines().resetLeagueMinesStatus(Mine().status);
  initMineStatusInfos();
  initCurrentInfos();
}

// --- Robbing it

void LeagueMineInfoModuleView::onClickRobBtn() {
  // The defending league goes straight to the fight; there is nothing to confirm.
  if (LeagueMineInfoMgr::RoleIn(Mine()) == LeagueMineInfoMgr::Defender) {
    Open<LeagueSnatchMineController>();
    return;
  }
  Dialog().Show("提示", "确认家族抢夺这座矿产吗?", "确定", "取消", On(this, &LeagueMineInfoModuleView::Rob), {});
}
void LeagueMineInfoModuleView::Rob() {
  ReqLeagueMine().RobMine(On(this, &LeagueMineInfoModuleView::Robbed), Mine().mineId);
}
void LeagueMineInfoModuleView::Robbed(const Rec<LeagueMine>& mine) {
  // Must precede opening the fight, which reads the attacker from the stored record and closes
  // itself if there is none.
  LeagueMineInfoMgr::refresLeagueMines(mine);
  UIManager::ToNextMudelRemoveBefore(New<LeagueSnatchMineController>());
}
