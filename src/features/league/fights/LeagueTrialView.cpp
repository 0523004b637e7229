/*
 * Runs the screen of the league trial: the ranking of leagues, the day's enemies, the time left,
 * and panels for rules, awards and kits. InitData asks for the ranking first and for the enemies
 * after it, and ShowAll then draws the screen from both replies. The record of today's trial ties
 * the parts together, since it tells who was fought and which kits are active. InitTips works out
 * canFight and InitEnemys reads it, so they must run in that order. Code without a view at hand
 * reaches the open one through last.
 */
#include <map>
#include "battle_screens/BattleStart.h"

#include "boot/platform/IAd.h"
#include "engine/Texts.h"
#include "entities/AdConfig.h"
#include "entities/ArenaTopInfo.h"
#include "entities/AwardConfig.h"
#include "entities/LeagueTrialArenaRank.h"
#include "entities/Player.h"
#include "features/league/fights/LeagueTrialController.h"
#include "features/league/fights/LeagueTrialDataMgr.h"
#include "features/pvp/arena/SuperPvpInfoController.h"
#include "features/pvp/legion/SuperPvpLegionController.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqRank.h"
#include "state/TimeConfig.h"
#include "ui/AwardStrip.h"
#include "ui/Countdown.h"
#include "ui/Replies.h"
#include "ui/View.h"

namespace {
// Used just for the wording of the award rules; nothing here counts fights against it.
constexpr int kFightsForAward = 9;
}

// One of the day's enemies.
class TrialEnemyItem : public Component {
 public:
  FIELD(UITexture, headIcon);
  FIELD(UITexture, titleSprite);
  FIELD(Sprite, vipSprite);
  FIELD(Sprite, resultSprite);
  FIELD(Label, nameLabel);
  FIELD(Label, scoreLabel);
  FIELD(Label, fightingLabel);
  FIELD(Label, levelLabel);
  FIELD(SceneObject, attackGo);
  FIELD(SceneObject, defenseGo);
  FIELD(SceneObject, bloodGo);
  FIELD(SceneObject, speedGo);
  FIELD(SceneObject, btnObj);
  FIELD(SceneObject, tipGo);
  HANDLER(OnClickIcon);
  HANDLER(OnClickFightBtn);

  // won: whether he was beaten, if he was fought today.
  void Init(const Rec<ArenaTopInfo>& enemy, std::optional<bool> won, bool canFight);

 private:
  // Null while the slot has no enemy.
  Rec<ArenaTopInfo> arenaTopInfo;
};

// Something that makes all characters stronger in the trial, for a day.
class AdditionItem : public Component {
 public:
  FIELD(Label, desLabel);
  FIELD(SceneObject, getBtn);
  FIELD(SceneObject, getted);
  FIELD(Label, diamondNumLabel);
  HANDLER(OnClickGet);

  void Init(int index, bool has, const std::string& percent, int diamonds);

 private:
  // Counts from 0, whereas CallBackAd counts from 1.
  int index = 0;
};

class LeagueTrialView : public EasyBaseView<LeagueTrialController> {
 public:
  FIELD(UITexture, bgTexture);
  FIELD(SceneObject, uiGird);
  FIELD(SceneObject, childItem);
  FIELD(SceneObject, noRankTipsGo);
  FIELD(Label, leagueNameLabel);
  FIELD(Label, leagueRankLabel);
  FIELD(Label, leagueScoreLabel);
  FIELD(Label, selfScoreLabel);
  FIELD(SceneObject, timeGo);
  FIELD(Label, timeLabel);
  FIELD(SceneObject, tipsGo);
  FIELDS(TrialEnemyItem, trialEnemyItems);
  FIELD(SceneObject, adPanel);
  FIELDS(AdditionItem, additionItems);
  FIELD(SceneObject, rulePanel);
  FIELD(Label, rankLabel);
  FIELD(Label, scoreLabel);
  FIELD(Label, myScoreLabel);
  FIELD(SceneObject, awardPanel);
  FIELD(Label, awardLabel);
  FIELD(SceneObject, awardGrid);
  FIELD(SceneObject, item);
  HANDLER(OnClickAwardBtn);
  HANDLER(OnClickCloseAward);
  HANDLER(OnClickRuleBtn);
  HANDLER(OnClickCloseRule);
  HANDLER(OnClickTeamBtn);
  HANDLER(OnClickTipsBtn);
  HANDLER(OnClickCloseTipsBtn);

  static Ref<LeagueTrialView> Instance();
  void InitView() override;
  void InitData() override;
  void CallBackAd(int type);  // buys what raises one attribute: 1 attack to 4 speed

 private:
  using Enemies = List<ArenaTopInfo>;
  void ShowAll(const Enemies& enemies, const Rec<ArenaTopInfo>& own, const Rec<DailyLeagueTrialInfo>& today);
  void InitTips();
  void InitEnemys();
  void InitScrollItems();
  void ShowTiers(const List<AwardConfig>& tiers);
  void ShowKits();

  // The ranking and the player's own league, both stored before ShowAll can run.
  List<LeagueTrialArenaRank> rankList;
  Rec<LeagueTrialArenaRank> rank;
  Enemies arenaTopInfos;
  Rec<ArenaTopInfo> arenaTopInfo;
  Rec<DailyLeagueTrialInfo> dailyLeagueTrialInfo;
  // Whether the week's trial is still open. The player's level is checked apart from it, in
  // TrialEnemyItem::Init.
  bool canFight = false;
  // Kept after the first query, so opening the panel again needs no request.
  List<AwardConfig> awardConfigs;
  std::vector<std::string> buffs;  // percent
  std::vector<int> diamondNum;
};
SCREEN(LeagueTrialController, LeagueTrialView, PrefabAttr("LeagueTrial/Prefab_LeagueTrial", REMOTE, NEW));

namespace {
// The view opened last. It is tested before use, since an ad's reward can arrive when no such view
// is open.
PerRun<Ref<LeagueTrialView>> last;

// The variable exists for its initialiser, which registers the reward's handler at start-up. The
// handler passes the kit's number on unchanged, so it must count from 1 as CallBackAd does.
[[maybe_unused]] const bool registered = AdReward(AdConfig::LEAGUE_TRIAL_ASSIST_AD, [](int64_t, int kit) {
  if (*last) (*last)->CallBackAd(kit);
});

class LeagueTrialRankItem : public Component {
 public:
  FIELD(Sprite, rankSprite);
  FIELD(Label, rankLabel);
  FIELD(Label, leagueNameLabel);
  FIELD(Label, scoreLabel);

  void Show(const LeagueTrialArenaRank& row) {
    // Ranks 1 to 3 have a sprite, "rank1" to "rank3"; from 4 on the number is written out. Both
    // objects are switched, as a row may have shown the other kind before.
    const bool medal = row.rank <= 3;
    rankSprite->Object().SetActive(medal), rankLabel->Object().SetActive(!medal);
    if (medal) rankSprite->SetName("rank" + std::to_string(row.rank));
    else rankLabel->SetText(row.rank);
    leagueNameLabel->SetMarkup(false), leagueNameLabel->SetText(row.leagueName);
    scoreLabel->SetText(row.totalIntegral);
  }
};

// What a league's points bring.
class LeagueTrialAwardItem : public Component {
 public:
  FIELD(Label, rankLabel);
  FIELD(AwardStrip, grid);

  void Init(int index, const AwardConfig& config) {
    // The points come as "from,to". "500,1000" gives "积分500～1000", but in the first row, or
    // without a second number, "积分500以上".
    const auto from = Texts::Words(config.numInfo, ",");
    if (index == 0 || from.size() < 2) rankLabel->SetText("积分" + (from.empty() ? "" : from[0]) + "以上");
    else rankLabel->SetText("积分" + from[0] + "～" + from[1]);
    grid->Show(config.lootInfo);
  }
};

COMPONENT(TrialEnemyItem);
COMPONENT(AdditionItem);
COMPONENT(LeagueTrialRankItem);
COMPONENT(LeagueTrialAwardItem);

// Whom the player has fought today, and whether he won: "12,-15".
std::map<int64_t, bool> Fought(const std::string& ids) {
  std::map<int64_t, bool> fought;
  // "12,-15" becomes 12 won and 15 lost. Words that are no number parse to 0 and are skipped, and
  // of a repeated id the first entry stays, because emplace does not overwrite.
  for (const std::string& id : Texts::Words(ids, ","))
    if (const int64_t v = Texts::ParseOr<int64_t>(id, 0)) fought.emplace(std::abs(v), v > 0);
  return fought;
}
}  // namespace

// --- Opening

Ref<LeagueTrialView> LeagueTrialView::Instance() { return *last; }

// Stores the view in last first, which AdditionItem and the ad's reward need to find it. What is
// filled in here does not depend on a reply; the rest waits for InitData.
void LeagueTrialView::InitView() {
  *last = this;
  bgTexture->mainTextureLaterNoCache(GameTool::GetBigBackground("team_battle"));
  awardLabel->SetText(
      fmt::format("1.积分奖励：家族成员一起累积积分，达对应分数即可获得奖励\n"
                  "2.获奖时间：每周日晚上20: 10结算时，邮件方式发放奖励\n"
                  "3.获奖条件：玩家个人必须参加本周家族试炼，至少挑战{}次，才有资格获得\n"
                  "4.退出家族则无法获得原家族的积分奖励",
                  kFightsForAward));
}

void LeagueTrialView::InitData() {
  // The second request is sent from within the first reply, because ShowAll ends up in
  // InitScrollItems, which reads rank without a check. Sent side by side, the enemies could arrive
  // before the ranking.
  ReqRank().LeagueTrialArenaRank(On(this, [this](const List<LeagueTrialArenaRank>& all,
                                                 const Rec<LeagueTrialArenaRank>& own) {
    rankList = all, rank = own;
    // Who has no league is told so, and has nothing to do here.
    ReqLeagueTrial(WhenRefused(On(this, &LeagueTrialView::ClickBack))).IndexView(On(this, &LeagueTrialView::ShowAll));
  }));
}

void LeagueTrialView::ShowAll(const Enemies& enemies, const Rec<ArenaTopInfo>& own,
                              const Rec<DailyLeagueTrialInfo>& today) {
  arenaTopInfos = enemies, arenaTopInfo = own;
  // The record also goes to LeagueTrialDataMgr, whose text on the attempts left is built from it.
  dailyLeagueTrialInfo = LeagueTrialDataMgr::Ins->dailyLeagueTrialInfo = today;
  selfScoreLabel->SetText(own->score);
  // Goes before InitEnemys, which hands canFight on to the slots.
  InitTips();
  InitEnemys();
  InitScrollItems();
}

// The trial ends on Sunday evening; until the day is over nobody fights.
void LeagueTrialView::InitTips() {
  const DateTime now = TimeConfig::GetServerTime();
  // Adds the days left until Sunday to today's closing time. On Wednesday, day 3, that is 4; on
  // Sunday the remainder makes it 0 instead of 7, so the evening of the same day counts.
  const DateTime end = LeagueTrialDataMgr::GetEndTime(now) + TimeSpan::OfDays((7 - now.DayOfWeek()) % 7);
  // After 20:10 on Sunday the end lies in the past and this is false. On Monday the end moves six
  // days ahead and fighting opens again.
  canFight = now < end;
  timeGo->SetActive(canFight), tipsGo->SetActive(!canFight);
  // The label may still have a countdown from an earlier call, which has to stop once the time is
  // over.
  if (!canFight) return Countdown::Stop(timeLabel);
  auto left = [](TimeSpan t) {
    // With a day or more left the seconds are dropped, as in "2天3小时5分"; below that it reads
    // "03:05:09".
    return t.Days() ? fmt::format("{}天{}小时{}分", t.Days(), t.Hours(), t.Minutes())
                    : fmt::format("{:02}:{:02}:{:02}", t.Hours(), t.Minutes(), t.Seconds());
  };
  // Milliseconds are turned into seconds here. When the time runs out, InitTips finds the trial
  // closed and InitEnemys then takes the fight buttons away.
  Countdown::For(timeLabel, static_cast<double>((end - now).ms) / 1000, On(this, [this] { InitTips(), InitEnemys(); }),
                 left);
}

// --- Enemies

void LeagueTrialView::InitEnemys() {
  // Parsed once for all slots, and keyed by the id without its sign so that an enemy is found
  // whether he was beaten or not.
  const auto fought = Fought(dailyLeagueTrialInfo->enemyIds);
  for (size_t i = 0; i < trialEnemyItems.size(); ++i) {
    // Slots beyond the end of the list get a null enemy and hide their result, button and tip.
    const auto enemy = static_cast<int>(i) < arenaTopInfos.size() ? arenaTopInfos[static_cast<int>(i)] : nullptr;
    const auto before = enemy ? fought.find(enemy->playerId) : fought.end();
    // Three cases go to the slot: not fought today is nullopt, otherwise true for a win and false
    // for a defeat.
    trialEnemyItems[i]->Init(enemy, before == fought.end() ? std::nullopt : std::optional(before->second), canFight);
  }
}

// Decides first what the slot offers and then fills in the enemy. A fought enemy shows the result;
// one not yet fought shows the button if the trial is open and the player has the level, or the
// tip if the level is missing.
void TrialEnemyItem::Init(const Rec<ArenaTopInfo>& enemy, std::optional<bool> won, bool canFight) {
  arenaTopInfo = enemy;
  const bool grown = UserInstance::UserData()->level >= LeagueTrialDataMgr::kFromLevel;
  resultSprite->Object().SetActive(enemy && won);
  btnObj->SetActive(enemy && !won && canFight && grown);
  tipGo->SetActive(enemy && !won && !grown);
  // Comes after the three switches above, so an empty slot is still cleared of what it offered
  // before.
  if (!enemy) return;
  if (won) resultSprite->SetName(*won ? "win" : "fail");
  nameLabel->SetMarkup(false), nameLabel->SetText(enemy->name);
  fightingLabel->SetText(GameTool::DisplayValueResource(enemy->totalDefendFighting));
  scoreLabel->SetText(enemy->score);
  levelLabel->SetText(enemy->rankMax);
  vipSprite->SetName(std::to_string(enemy->vipLevel));
  headIcon->mainTextureLater(GameTool::GetBigHeadIconByItemId(enemy->head));
  titleSprite->mainTextureLater(GameTool::GetFaceTitle(enemy->suit, enemy->rank));
  // Four flags in the order attack, defence, blood, speed: "1,0,0,1" shows the first and the last.
  auto has = Texts::Ints(enemy->exral);
  // Fills a short or empty list up with zeros, so that the four reads below stay within it.
  has.resize(4);
  attackGo->SetActive(has[0]), defenseGo->SetActive(has[1]), bloodGo->SetActive(has[2]), speedGo->SetActive(has[3]);
}

void TrialEnemyItem::OnClickIcon() {
  // The slot may be empty, in which case a tap does nothing.
  if (arenaTopInfo) GlobalManager::instance->superPvpInfoController->showLeagueOtherPlayer(arenaTopInfo->playerId);
}
// Reads arenaTopInfo without a check, so it may be reached only while the slot holds an enemy.
void TrialEnemyItem::OnClickFightBtn() {
  ReqLeagueTrial().StartFightA(On(this, BattleStart::As(RoleExecuteType::LEAGUE_TRIAL_PVP_A)), arenaTopInfo->playerId);
}

// --- The leagues

void LeagueTrialView::InitScrollItems() {
  FillGrid<LeagueTrialRankItem>(
      uiGird, childItem, rankList,
      [](LeagueTrialRankItem& row, const Rec<LeagueTrialArenaRank>& league) { row.Show(*league); }, noRankTipsGo);
  // A rank of 0 means that the player's league is not in the ranking, and the label then says so
  // in place of the usual heading.
  leagueNameLabel->SetText(rank->rank ? "我的家族" : "您的家族暂未参与试炼！");
  leagueRankLabel->SetText(rank->rank);
  leagueScoreLabel->SetText(rank->totalIntegral);
}

void LeagueTrialView::OnClickRuleBtn() {
  // arenaTopInfo is set in ShowAll, after rank, so this one check covers both.
  if (!arenaTopInfo) return;
  rulePanel->SetActive(true);
  rankLabel->SetText(rank->rank);
  scoreLabel->SetText(rank->totalIntegral);
  myScoreLabel->SetText(arenaTopInfo->score);
}
void LeagueTrialView::OnClickCloseRule() { rulePanel->SetActive(false); }

void LeagueTrialView::OnClickAwardBtn() {
  // An empty list counts as not loaded and is asked for again.
  if (awardConfigs.empty()) ReqLeagueTrial().QueryAwardConfigs(On(this, &LeagueTrialView::ShowTiers));
  else ShowTiers(awardConfigs);
}
void LeagueTrialView::ShowTiers(const List<AwardConfig>& tiers) {
  // When called from the kept list, tiers is awardConfigs itself and this changes nothing.
  awardConfigs = tiers;
  awardPanel->SetActive(true);
  // The row's index is passed along because the top tier is worded as open-ended.
  FillGrid<LeagueTrialAwardItem>(
      awardGrid, item, tiers,
      [](LeagueTrialAwardItem& row, const Rec<AwardConfig>& tier, int i) { row.Init(i, *tier); });
}
void LeagueTrialView::OnClickCloseAward() { awardPanel->SetActive(false); }

// --- What makes stronger

void LeagueTrialView::OnClickTipsBtn() {
  // ShowKits reads today's record, which is there only after ShowAll.
  if (!dailyLeagueTrialInfo) return;
  // Values and prices arrive together and are kept, so a filled buffs means that no request is
  // needed.
  if (!buffs.empty()) return ShowKits();
  ReqLeagueTrial().QueryLeagueTrialIncreaseBuff(On(this, [this](const std::string& values, const std::string& prices) {
    // A value of "1.25" becomes "12.5", with at most two decimals; AdditionItem adds the percent
    // sign.
    constexpr float kPercent = 10;  // how the values are sent
    for (const std::string& value : Texts::Words(values, ","))
      buffs.push_back(Texts::Number(Texts::ParseOr<float>(value, 0) * kPercent, "0.##"));
    diamondNum = Texts::Ints(prices);
    ShowKits();
  }));
}
void LeagueTrialView::ShowKits() {
  adPanel->SetActive(true);
  // Flags in the order of the kits, non-zero for those active. They are padded to the number of
  // slots, so a kit not mentioned counts as not yet bought.
  auto has = Texts::Ints(dailyLeagueTrialInfo->addGain);
  has.resize(additionItems.size());
  // Stops at the shortest of slots, values and prices; slots beyond that stay as they are.
  for (size_t i = 0; i < std::min({additionItems.size(), buffs.size(), diamondNum.size()}); ++i)
    additionItems[i]->Init(static_cast<int>(i), has[i], buffs[i], diamondNum[i]);
}
void LeagueTrialView::OnClickCloseTipsBtn() { adPanel->SetActive(false); }

// Both a tap on a kit and an ad's reward end here. The reply replaces today's record and redraws
// the kits, which also opens their panel if it was closed meanwhile.
void LeagueTrialView::CallBackAd(int type) {
  ReqLeagueTrial().ActivateHuangShiKits(On(this,
                                           [this](const Rec<DailyLeagueTrialInfo>& today) {
                                             dailyLeagueTrialInfo = today;
                                             ShowKits();
                                           }),
                                        type);
}

// kind picks the entry of kWhat and must be 0 to 3. Kind 0 with "15" ends in "加15%攻击".
void AdditionItem::Init(int kind, bool has, const std::string& percent, int diamonds) {
  constexpr const char* kWhat[] = {"%攻击", "%防御", "%血量", "%速度"};
  index = kind;
  getBtn->SetActive(!has), getted->SetActive(has);
  diamondNumLabel->SetText(diamonds);
  desLabel->SetText("家族试炼战斗中全角色加" + percent + kWhat[kind]);
}
// The item holds no link to its view and goes through Instance; 1 is added to get the type that
// CallBackAd expects.
void AdditionItem::OnClickGet() { LeagueTrialView::Instance()->CallBackAd(index + 1); }

void LeagueTrialView::OnClickTeamBtn() { Open<SuperPvpLegionController>(); }
