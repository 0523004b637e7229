/*
 * Runs the arena screen: it draws opponents, counts the fights left, handles the pause after a
 * fight and shows awards, top players and reports. InitView asks for the index, and GetArenaAll
 * spreads the answer over labels, models, opponents and countdown. Requests and values that differ
 * between arenas come from the virtual methods, whose answers return through callbacks here. The
 * ways to end the pause, by diamonds, advertisement, share or plain waiting, all finish in
 * ClearTimeCallBack. ourAti stays empty until the index has arrived, so code that may run earlier
 * has to check it.
 */
#include "features/pvp/arena/ArenaPage.h"

#include "battle_screens/Sharing.h"
#include "boot/platform/WXShare.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Random.h"
#include "entities/Award.h"
#include "entities/FuncMall.h"
#include "entities/PlayerExtra.h"
#include "entities/VipConst.h"
#include "features/activities/ADPlayHelper.h"
#include "features/pvp/ranks/RankListController.h"
#include "requests/ReqAd.h"
#include "requests/ReqDailyInviteInfo.h"
#include "state/AwardText.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Countdown.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/ModelAnchor.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/ScreenNamed.h"
#include "ui/SoundPlayer.h"

namespace {
COMPONENT(ArenaRankItem);

constexpr int kShown = 3, kFightsADay = 5;
constexpr double kOwnListFor = 10;  // seconds for which a new draw comes from the list that is there
// Each list needs kShown names, because the loops over opponents and top players index them up to
// that number.
constexpr const char *kPlaces[] = {"pos0", "pos1", "pos2"}, *kTopPlaces[] = {"top0", "top1", "top2"};
// The last rank of each band of awards. Up to 10 every rank stands alone; after that 20 covers 11
// to 20, and 200 covers 101 to 200.
constexpr int kAwardRanks[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 200, 300, 400, 500};

int ExtraFights() {
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  return vip ? vip->arenaBattleCount : 0;
}
List<Award> AwardsOf(const char* key, int rank) {
  const Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(key + std::to_string(rank));
  return row ? AwardText::stringToAwardList(row->extra) : List<Award>();
}
std::string Times(const Rec<Award>& award) { return "X" + std::to_string(award->num); }

// A row of the awards: for one rank, or for all from behind the last row on.
class RankAward : public Component {
 public:
  FIELD(Label, rank);
  FIELD(Label, gem);
  FIELD(Label, apple);
};
}  // namespace

// --- Opening

void ArenaPage::InitView() {
  adLabel->SetText(UserInstance::GetCountInPack(ADPlayHelper::kTicket));
  SoundPlayer::PlayBGM("Main_background");
  EventController& hub = *GlobalManager::instance->eventController;
  // These events may come before the index does; SetLabels then fills only what does not need the
  // player's own entry.
  hub.PushPlayerInfoEvent.Add(On(this, &ArenaPage::SetLabels));
  hub.PushDailyInfoEvent.Add(On(this, &ArenaPage::SetLabels));
  DisplayHelper::ShowRedPoint(&arenaRecord->Object(), UserInstance::instance->RedPoint.hasNewArenaRecord);
  AskIndex(On(this, &ArenaPage::GetArenaAll));
}

void ArenaPage::GetArenaAll(const Seen& opponents, const Rec<ArenaTopInfo>& own, int32_t waitEnd) {
  // Set first, because SetLabels reads it and GetArenaTop uses it to take the player out of the
  // list.
  ourAti = own;
  SetLabels();
  SetModel("my", own);
  GetArenaTop(opponents);
  SetBtnTime(waitEnd);
}

void ArenaPage::SetLabels() {
  const Rec<DailyArenaInfo> today = Today();
  const int all = kFightsADay + (UserInstance::UserData()->vipLevel > 0 ? ExtraFights() : 0);
  // With 2 extra fights and 3 already fought this shows "4/7".
  label_MyNum->SetText(std::to_string(all - (today ? today->count : 0)) + "/" + std::to_string(all));
  const int vip = UserInstance::UserData()->vipLevel;
  label_BuyTip->SetText(fmt::format("VIP等级：{} (可购买次数：{}/{})", vip, FightsToBuy(), vip + 1));
  label_MyName->SetText(UserInstance::UserData()->name);
  if (exchangePanel->Object().Active()) exchangePanel->SetLabels();
  if (!ourAti) return;
  label_MyRankNum->SetText(ourAti->rank), currRank->SetText(ourAti->rank);
  bestRank->SetText("第 " + std::to_string(ourAti->rankMax) + " 名");
  // The first band that ends at or behind the player's rank is his: rank 37 gets the awards of 40.
  // Behind 500 there is no band, the list is empty and the award labels stay as they are.
  const auto reached = std::ranges::find_if(kAwardRanks, [this](int rank) { return rank >= ourAti->rank; });
  const List<Award> awards = reached == std::end(kAwardRanks) ? List<Award>() : AwardsOf(AwardKey(), *reached);
  if (awards.size() > 1) currAwardGem->SetText(Times(awards[0])), currAwardApple->SetText(Times(awards[1]));
}

// --- Opponents

void ArenaPage::GetArenaTop(const Seen& opponents) {
  cacheArenaList = opponents;
  if (ourAti) cacheArenaList.RemoveIf([this](auto& who) { return who->playerId == ourAti->playerId; });
  exchangeTime = Clock::Game();
  RandomChange();
}

void ArenaPage::RandomChange() {
  // Draws from a copy and removes each pick, so nobody shows up twice and the cached list stays
  // whole for the next draw.
  Seen left = cacheArenaList, picked;
  while (!left.empty() && picked.size() < kShown) {
    const int at = Random::Int(0, left.size());
    picked.push_back(left[at]);
    left.erase(left.begin() + at);
  }
  // The highest rank number comes first, so the best placed of the three stands last.
  std::ranges::sort(picked, std::greater(), [](auto& who) { return who->rank; });
  for (int i = 0; i < kShown; ++i) {
    // With fewer than three opponents the remaining places get none, which clears their models and
    // shows the text for nobody.
    const Rec<ArenaTopInfo> who = i < picked.size() ? picked[i] : nullptr;
    rankTips[static_cast<size_t>(i)]->Init(who, *this);
    SetModel(kPlaces[i], who);
  }
  Show(false);
}

void ArenaPage::OnClickBatch() {
  // During the pause the same button offers to end it, as ShowWait has relabelled it. Otherwise a
  // list older than 10 seconds is asked for anew, and a younger one is only drawn from again.
  if (label_Time->Object().Active()) return ClearTime();
  if (Clock::Game() - exchangeTime > kOwnListFor) AskSearch(On(this, &ArenaPage::GetArenaTop));
  else RandomChange();
}

void ArenaPage::SetModel(const char* place, const Rec<ArenaTopInfo>& who) {
  const Ref<SceneObject> anchor = stage->Stage()->Find(place);
  if (!who) return ModelAnchor::Clear(anchor);
  // Head 12 with suit 3 gives "M12S3"; suit 0 adds nothing.
  std::string name = "M" + std::to_string(who->head);
  if (who->suit) name += "S" + std::to_string(who->suit);
  ModelAnchor::Show(anchor, {.path = GameTool::GetRoleModelPath(name), .angles = {0, 0, 0}});
}

void ArenaRankItem::Init(const Rec<ArenaTopInfo>& who, ArenaPage& page) {
  constexpr const char* kNobody = "暂无对手";
  ati = who, view = Ref<ArenaPage>(&page);
  // Keeps the label from reading formatting out of a player's name.
  label_name->SetMarkup(false);
  label_name->SetText(who ? who->name : kNobody);
  label_Num->SetText(who ? std::to_string(who->rank) : "");
  label_fight->SetText(who ? GameTool::DisplayValueResource(page.FightingOf(*who)) : kNobody);
  topLevel->SetText(who ? "LV" + std::to_string(who->level) : kNobody);
}
void ArenaRankItem::OnClickChallenge() { view->Challenge(ati); }
void ArenaRankItem::OnClickLookTeamInfo() {
  if (ati) view->LookAt(ati->playerId);
}

void ArenaPage::Challenge(const Rec<ArenaTopInfo>& who) {
  const Rec<DailyArenaInfo> today = Today();
  // The order of the checks decides what the player is told: used-up fights first, then the pause,
  // then an empty place. The request goes out only when none of them applies.
  if (today && today->count >= today->countMax + ExtraFights()) {
    if (FightsToBuy() > 0) return OpenBuy();
    return Dialog().OfferCharge("你的挑战次数不足", "", "你的挑战次数不足，提升VIP可获得更多挑战次数", "确定",
                                &GlobalManager::GoToCharget);
  }
  if (Waits()) return ClearTime();
  if (!who) return Dialog().Show("此人不存在");
  AskFight(who->playerId);
}

// --- More fights

int ArenaPage::FightsToBuy() const {
  const Rec<DailyArenaInfo> today = Today();
  // One purchase a day plus one for each VIP level: at level 3 with one already bought, 3 remain.
  return UserInstance::UserData()->vipLevel + 1 - (today ? today->vipCount : 0);
}
void ArenaPage::OpenBuy() {
  // A count of 0 means that no fight is used up, so there is nothing to fill.
  if (const Rec<DailyArenaInfo> today = Today(); today && !today->count) return Toast("挑战次数还是满的，不用购买哦");
  if (FightsToBuy() > 0) buyPanel->SetActive(true);
  else OpenLookVip();
}
void ArenaPage::CloseBuy() { buyPanel->SetActive(false); }
void ArenaPage::OnClikcBuy() {
  AskBuy(On(this, [this](bool done, const Rec<DailyInfo>& info) {
    // The new daily info has to be stored before SetLabels and the check below, which both read it
    // through Today().
    if (done) UserInstance::SetDailyInfo(info);
    SetLabels();
    // The panel stays open for another purchase until the fights are full again or none can be
    // bought.
    if (!Today()->count || FightsToBuy() < 1) CloseBuy();
  }));
}
void ArenaPage::OpenLookVip() { VipMessage->SetActive(true); }
void ArenaPage::NotLookVip() { VipMessage->SetActive(false); }
void ArenaPage::LookVip() {
  GlobalManager::GoToCharget();
  NotLookVip();
}

// --- The pause after a fight

bool ArenaPage::Waits() const {
  const Rec<DailyArenaInfo> today = Today();
  // Server time is in milliseconds, waitTime in seconds.
  return today && UserInstance::GetServerTime() / 1000 < today->waitTime;
}
void ArenaPage::ShowWait(bool waits) {
  constexpr float kAboveTime = 10;
  label_Time->Object().SetActive(waits);
  batchText->SetText(waits ? "立即重置" : "换一批");
  const glm::vec3 at = batchText->Object().LocalPosition();
  // Moves the caption up while the time is shown, and back to 0 afterwards; x and z stay.
  batchText->Object().SetLocalPosition({at.x, waits ? kAboveTime : 0, at.z});
}
void ArenaPage::SetBtnTime(int64_t end) {
  const bool waits = end >= UserInstance::GetServerTime() / 1000;
  ShowWait(waits);
  if (!waits) return Countdown::Stop(label_Time);
  // Drops the first three characters of the countdown text.
  auto minutes = [](TimeSpan left) { return GameTool::DisplayTimeCountdown(left).substr(3); };
  // When the time runs out by itself, the page goes the same way as after a successful request to
  // clear it.
  Countdown::Until(label_Time, end * 1000, On(this, [this] { ClearTimeCallBack(true); }), minutes);
}

void ArenaPage::ClearTime() {
  adBtn->SetActive(ADPlayHelper::IsOpen());
  // Offered only while shares of this arena are left for today and sharing is switched on.
  share_Btn->SetActive(WXShare->areanCounts[GetNumbers().shares] > 0 && Global->ShareEnable());
  clearTimePanel->SetActive(true);
}
void ArenaPage::CloseClearTimePanel() { clearTimePanel->SetActive(false); }

void ArenaPage::OnClickCostDiamond() {
  Dialog().Show("", "是否花50钻石清除冷却时间", On(this, [this] { AskClear(On(this, &ArenaPage::ClearTimeCallBack)); }),
                {});
}
void ArenaPage::OnClickPlayAD() {
  // The record that the advertisement hands over goes along with the request that clears the
  // pause.
  auto claim = [this](int64_t record) {
    ReqAd().GetSeeAdSuccessForClearingCD(On(this, &ArenaPage::ClearTimeCallBack), static_cast<int>(record),
                                         GetNumbers().cleared);
  };
  ADPlayHelper::CallPlayAD(GetNumbers().ad, On(this, claim));
}
void ArenaPage::ShareToRefrsh() {
  // Runs as the reward of the share: asks for the pause to be cleared and takes one from today's
  // shares, without waiting for the answer.
  auto reward = [this] {
    ReqDailyInviteInfo().ClearWaitTime(On(this, &ArenaPage::ClearTimeCallBack), GetNumbers().shared);
    --WXShare->areanCounts[GetNumbers().shares];
  };
  Sharing::Start(On(this, [this] { share_Btn->SetActive(false); }), On(this, reward));
}
void ArenaPage::ClearTimeCallBack(bool done) {
  // A failed request leaves the countdown and the panel as they are, so another way can be tried.
  if (!done) return;
  Countdown::Stop(label_Time);
  ShowWait(false);
  CloseClearTimePanel();
}

// --- The first three

void ArenaPage::Show(bool isTop) {
  // The panels and the groups of models on the stage must switch together, or the labels would
  // stand beside the wrong figures.
  currPanel->SetActive(!isTop), topPanel->SetActive(isTop);
  stage->Stage()->Find("currRoles")->SetActive(!isTop);
  stage->Stage()->Find("topRoles")->SetActive(isTop);
}
void ArenaPage::OnClickShowTopPanel() {
  // Works as a toggle. The top players are asked for once and then shown from topRankList; an
  // empty answer is asked for again at the next click.
  if (topPanel->Active()) return Show(false);
  if (!topRankList.empty()) return Show(true);
  AskTop3(On(this, &ArenaPage::GetTopList));
}
void ArenaPage::OnClickShowCurrPanel() { Show(false); }
void ArenaPage::GetTopList(const Seen& top) {
  topRankList = top;
  for (int i = 0; i < std::min(top.size(), kShown); ++i) {
    SetModel(kTopPlaces[i], top[i]);
    topRankTips[static_cast<size_t>(i)]->Init(top[i], *this);
  }
  Show(true);
}

// --- Other screens

void ArenaPage::OnClickRank() {
  OpenWindow<RankListController>([this](auto& ranks) { ranks.tabIndex = GetNumbers().board; });
}
void ArenaPage::OnClickLineUp() { ScreenNamed(GetNumbers().teams).Open(); }
void ArenaPage::OnClickExchange() { exchangePanel->Open(Shop()); }

// --- Awards of the ranks

void ArenaPage::OpenAward() {
  List<int> ranks;
  for (int rank : kAwardRanks)
    if (AwardsOf(AwardKey(), rank).size() > 1) ranks.push_back(rank);
  int last = 0;
  FillGrid<RankAward>(awardGrid, awardItem, ranks, [&](RankAward& row, int rank) {
    const List<Award> awards = AwardsOf(AwardKey(), rank);
    // Starts right behind the row before, so the rows must be filled in order. After 10, rank 20
    // reads "11-20"; if 30 were left out, 40 would read "21-40".
    const std::string from = rank > 10 ? std::to_string(last + 1) + "-" : "";
    row.rank->SetText("第" + from + std::to_string(rank) + "名");
    row.gem->SetText(Times(awards[0])), row.apple->SetText(Times(awards[1]));
    last = rank;
  });
  awardPanel->SetActive(true);
}
void ArenaPage::CloseAward() { awardPanel->SetActive(false); }

// --- Reports

void ArenaPage::OnClickWarRecord() { AskReports(On(this, &ArenaPage::GetBattleRecode)); }
void ArenaPage::GetBattleRecode(const List<PvpArenaRecord>& records) {
  // Only the flag is cleared here, and only if there was something to see; the red point itself
  // goes when the panel is closed.
  if (!records.empty()) UserInstance::instance->RedPoint.hasNewArenaRecord = false;
  FillGrid<ArenaBattleRecodeItem>(
      battleRecodeGrid, battleRecodeItem, records,
      [this](ArenaBattleRecodeItem& row, const Rec<PvpArenaRecord>& record) { row.Init(record, ourAti->rank); },
      NoRecodePnael);
  battleRecodePanel->SetActive(true);
}
void ArenaPage::CloseBattleRecode() {
  UserInstance::instance->RedPoint.hasNewArenaRecord = false;
  DisplayHelper::ShowRedPoint(&arenaRecord->Object(), false);
  battleRecodePanel->SetActive(false);
}
