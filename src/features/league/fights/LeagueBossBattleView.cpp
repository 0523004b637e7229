/*
 * Shows the league's boss: its health, the ranking, the fights and whether it can be challenged
 * now. InitView settles the dungeon's row and asks the server; ShowAll stores the answer and fills
 * each part of the screen. After that, pushed hits lower the health and add to the list of fights,
 * while the end of a countdown makes LookAgain read the hours anew. leagueBoss is empty until the
 * first answer, so the push and the challenge button check it first.
 */
#include "features/league/fights/LeagueBossBattleView.h"

#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/LeagueGatedConfig.h"
#include "entities/NpcRole.h"
#include "entities/PetConfig.h"
#include "entities/Player.h"
#include "features/league/LeagueInfoMgr.h"
#include "net/session/PushedData.h"
#include "requests/ReqLeagueCopy.h"
#include "state/PetRoleData.h"
#include "ui/ModelAnchor.h"
#include "ui/StaticModelController.h"

namespace {
SCREEN(LeagueBossBattleController, LeagueBossBattleView, Window,
       PrefabAttr("LeagueTerritory/Prefab_LeagueBossBattleView", REMOTE, NEW));
COMPONENT(LeagueBossInfoItem);

// "name;damage". Whoever looks at something else learns of it when he comes here.
void BossWasHit(const std::string& text) {
  // The push is not tied to a view, so the view is looked up through the screen on top; there may
  // be none, or one of another kind. Damage that is not a number counts as 0.
  const auto parts = Texts::Split(text, ";");
  const Rec<BaseController> top = UIManager::getCurrUIController();
  const auto view = top && top->GetView() ? top->GetView()->Get<LeagueBossBattleView>() : nullptr;
  if (view && parts.size() == 2) view->updateLeagueBossRecord(parts[0], Texts::ParseOr<int64_t>(parts[1], 0));
}
const PushedData hits([](PushDefault& pushes) { pushes.PushLeagueBossHp(&BossWasHit); });

constexpr glm::vec4 kMedals[] = {
    {.97f, .7f, .24f, 1}, {.66f, .74f, .82f, 1}, {.82f, .56f, .35f, 1}, {.62f, .5f, .72f, 1}};
}  // namespace

// --- Opening

void LeagueBossBattleView::InitView() {
  StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI);
  // A reference, so a row found here is written back to the controller, where ShowAll and
  // initTimeInfo read it later.
  Rec<LeagueCopyDefine>& row = GetController()->leagueCopyDefine;
  if (!row)
    row = XmlSysConfig::LeagueCopyDefineConfig().Find(
        [](auto& dungeon) { return dungeon->module == LeagueCollection::LeagueBoss; });
  ReqLeagueCopy().QueryLeagueBossNew(On(this, &LeagueBossBattleView::ShowAll));
}

void LeagueBossBattleView::ShowAll(const Ranks& ranks, const Rec<LeagueBoss>& boss, int left) {
  const int most = UserInstance::instance->leagueDyamicInfo->attackBossTimes;
  challengeTimesLabel->SetText(fmt::format("挑战{}/{}", left, most));
  leagueChallengeBossRanks = ranks, leagueBoss = boss;
  ShowModel();
  initRankInfo();
  initBattleRecords();
  // Damage of 0 only draws the health. This also runs initChallengeInfo, but isBattleStart is not
  // settled until initTimeInfo, hence the second call after it.
  initBloodStrip(0);
  initTimeInfo();
  initChallengeInfo();
  awardOfFight->Show(GetController()->leagueCopyDefine->reward);
  const auto gate = XmlSysConfig::LeagueGatedConfig().Find([&](auto& row) { return row->gateId == boss->gateId; });
  if (gate) awardOfVictory->Show(gate->award);
}

// Shows the first monster of the boss's gate, or nothing if the gate has none. If a pet uses the
// same model, its scale is taken; otherwise the scale is 2.
void LeagueBossBattleView::ShowModel() {
  const auto& monsters = XmlSysConfig::ShowNpcRole(leagueBoss->gateId, 0);
  if (monsters.empty()) return;
  const int model = monsters[0]->modelId;
  constexpr float kScale = 2;
  const auto pet = XmlSysConfig::PetConfig().Find([model](auto& row) { return row->modelId == model; });
  ModelAnchor::Show(stage->Stage()->Find("bossPos"), {.path = GameTool::GetRoleModelPath("M" + std::to_string(model)),
                                                      .fallbacks = {GameTool::GetRoleModelPath("M2")},
                                                      .scale = pet ? PetRoleData(pet).petScale.x : kScale,
                                                      .angles = {0, 150, 0}});
}

// --- Who has done how much

std::string LeagueBossInfoItem::GetBloodValueDisplay(const LeagueChallengeBossRank& row) {
  // Below 10,000 the number is written out. 123,456 becomes 12.3万 and 250,000,000 becomes 2.5亿;
  // exactly 100,000,000 is still counted in 万.
  constexpr int64_t kTenThousand = 10'000, kMuch = 100'000'000;
  if (row.blood < kTenThousand) return std::to_string(row.blood);
  const float tens = static_cast<float>(row.blood) / kTenThousand;
  return row.blood <= kMuch ? Texts::Number(tens, "F1") + "万" : Texts::Number(tens / kTenThousand, "F1") + "亿";
}
std::string LeagueBossInfoItem::getRecordDesc(const LeagueChallengeBossRank& row) {
  return "[ab7d38]" + row.name + "[-][170c06]战斗完毕，累积伤害" + GetBloodValueDisplay(row);
}
void LeagueBossInfoItem::initRankItem(const LeagueChallengeBossRank& row, int rank) {
  // Ranks count from 1 and those past the third share the last colour: rank 5 gives index 4, held
  // down to 3.
  rankBack->SetColour(kMedals[std::min<size_t>(static_cast<size_t>(rank) - 1, std::size(kMedals) - 1)]);
  rankLabel->SetText(rank);
  // Markup is turned off before the name is set, so brackets in a player's name appear as typed.
  nameLabel->SetMarkup(false), nameLabel->SetText(row.name);
  bloodValueLabel->SetText(GetBloodValueDisplay(row));
}

// Called from ShowAll only. Rows that a push adds later carry just a name and damage, and are not
// ranked until the server is asked again.
void LeagueBossBattleView::initRankInfo() {
  const Ranks& ranks = leagueChallengeBossRanks;
  FillGrid<LeagueBossInfoItem>(
      rankGrid, rankItem, ranks,
      [](LeagueBossInfoItem& item, const Rec<LeagueChallengeBossRank>& row, int i) { item.initRankItem(*row, i + 1); },
      noRank);
  if (ranks.empty()) myRankLabel->SetText("暂无排名"), myBloodLabel->SetText("");
  for (int i = 0; i < ranks.size(); ++i)
    if (ranks[i]->playerId == UserInstance::UserData()->playerId)
      myRankLabel->SetText(i + 1), myBloodLabel->SetText(LeagueBossInfoItem::GetBloodValueDisplay(*ranks[i]));
}

void LeagueBossBattleView::initBattleRecords() {
  FillGrid<LeagueBossInfoItem>(
      eventGrid, eventItem, leagueChallengeBossRanks,
      [](LeagueBossInfoItem& item, const Rec<LeagueChallengeBossRank>& row) {
        item.challengeInfoLabel->SetText(LeagueBossInfoItem::getRecordDesc(*row));
      },
      noEvent);
}

// Despite its name, hp is the damage of this one fight, which initBloodStrip takes off the boss.
// The newest fight goes to the front of the list.
void LeagueBossBattleView::updateLeagueBossRecord(const std::string& name, int64_t hp) {
  if (!leagueBoss) return;  // the answer that is on its way holds it
  auto fight = New<LeagueChallengeBossRank>();
  fight->name = name, fight->blood = hp;
  leagueChallengeBossRanks.insert(leagueChallengeBossRanks.begin(), fight);
  initBattleRecords();
  initBloodStrip(hp);
}

// --- How it stands

void LeagueBossBattleView::initBloodStrip(int64_t damage) {
  constexpr float kLeast = .01f;  // shown while there is anything left
  // Held at 0, as the damage may be more than what was left.
  leagueBoss->hp = std::max<int64_t>(leagueBoss->hp - damage, 0);
  const float left = static_cast<float>(leagueBoss->hp) / static_cast<float>(std::max<int64_t>(leagueBoss->hpMax, 1));
  // 500 of 1,000,000 would be .0005 and invisible, so .01 is shown; only a health of 0 empties the
  // bar.
  bloodBar->SetValue(leagueBoss->hp ? std::max(left, kLeast) : 0);
  bloodLabel->SetText(GameTool::DisplayValue(leagueBoss->hp) + "/" + GameTool::DisplayValue(leagueBoss->hpMax));
  initChallengeInfo();
}

void LeagueBossBattleView::initTimeInfo() {
  // Type and action go in before the call, because the countdown is started inside it; the state
  // is read after it.
  timeInfoMgr->type = TimeInfoMgr::BossBattle;
  timeInfoMgr->timeOverAction = On(this, [this] { StartRoutine(LookAgain()); });
  timeInfoMgr->initTimeInfo(GetController()->leagueCopyDefine->openTimes);
  isBattleStart = timeInfoMgr->state == TimeInfoMgr::Open;
  introduceLabel->SetText(isBattleStart                             ? "剩余时间:"
                          : timeInfoMgr->state == TimeInfoMgr::Wait ? "开启倒计时:"
                                                                    : "开启时间:");
}
Routine LeagueBossBattleView::LookAgain() {
  // A window still counts as open at its very last moment, so the hours are read again a little
  // later, when the change has surely taken hold. Each look may start the next countdown, which
  // leads back here.
  co_await Seconds(.5f);
  initTimeInfo();
  initChallengeInfo();
}

void LeagueBossBattleView::initChallengeInfo() {
  constexpr float kAbove = 115, kBelow = -175;
  // While the hours run, the verdict is hidden until the boss has been beaten; the button stays
  // even then, since fights may go on. Outside them, full health means that no fight has begun and
  // no picture is shown, while a wounded boss that was not beaten today is a loss.
  const bool beaten = leagueBoss->defeatToday > 0, untouched = leagueBoss->hp == leagueBoss->hpMax;
  challengeBtn->SetActive(isBattleStart);
  challengeOver->SetName(isBattleStart || !untouched ? beaten ? "win" : "lose" : "");
  challengeInfoLabel->SetText(isBattleStart ? "可以继续挑战BOSS残影"
                              : untouched   ? "BOSS挑战未开启"
                              : beaten      ? "BOSS已被击败，请等待下一次挑战"
                                            : "Boss挑战失败");
  const bool shows = !isBattleStart || beaten;
  challengeInfoLabel->Object().SetActive(shows), challengeOver->Object().SetActive(shows);
  // Only the height changes: above while the button is shown, lower down when it is hidden.
  const glm::vec3 at = challengeInfoLabel->Object().LocalPosition();
  challengeInfoLabel->Object().SetLocalPosition({at.x, isBattleStart ? kAbove : kBelow, at.z});
}

// --- Buttons

void LeagueBossBattleView::onClickChallengeBtn() {
  if (!leagueBoss) return;
  // The gate is copied, so the fight starts at the one that was clicked even if a new answer
  // replaces leagueBoss meanwhile.
  auto begin = [gate = leagueBoss->gateId](const Rec<BattlePosInfo>& lineUps) {
    BattleStart::Enter({.type = RoleExecuteType::PVP_LEAGUE_BOSS, .lineUps = lineUps, .gate = gate});
  };
  ReqLeagueCopy().StartFight(On(this, begin), leagueBoss->leagueId);
}
// The panel's awards were filled by ShowAll; this only brings it up.
void LeagueBossBattleView::onClickAwardBtn() { awardPanel->SetActive(true); }
void LeagueBossBattleView::onClickCloseBtn() { awardPanel->SetActive(false); }
