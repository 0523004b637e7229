/*
 * Collects rewards, shops, draws cards and tends the doll house and the friends, all without a
 * battle. Most calls are simply tried: the server decides what is due, and a refusal changes
 * nothing in the flow here. Where one call may succeed several times it is repeated until refused.
 * The methods share the account me_, whose records show what is already bought, and only House
 * takes time from left_. Claim buys the fund, and Draw spends diamonds only once that is done.
 */
#include "requests/ReqActivity.h"
#include "requests/ReqCareer.h"
#include "requests/ReqDollHouseEvent.h"
#include "requests/ReqDreamPagoda.h"
#include "requests/ReqExchangeMall.h"
#include "requests/ReqFestivalGift.h"
#include "requests/ReqLevelAwards.h"
#include "requests/ReqMagicShop.h"
#include "requests/ReqMail.h"
#include "requests/ReqMall.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqPlayerPermit.h"
#include "requests/ReqQuest.h"
#include "requests/ReqSevenDays.h"
#include "requests/ReqSignIn.h"
#include "requests/ReqSuperArenaMall.h"
#include "server/game/Tables.h"
#include "tools/player/Gamer.h"

// What he gets without a battle.
namespace server {
void Gamer::Claim() {
  // The awards must be taken out before the mails are deleted.
  Ask(&ReqMail::OneKeyReceiveAllAward), Ask(&ReqMail::OneKeyDeleteAllEmail);
  Ask(&ReqQuest::ReceiveAllDailyQuestAward, int64_t{0});
  while (Ask(&ReqQuest::ReceiveAllQuestAward)) {}
  for (const Rec<AchievementAward>& chest : XmlSysConfig::ActiveDefineList())
    Ask(&ReqQuest::ReceiveAchievementAward, chest->id);
  // Signs in only if the second value of the answer is false; the day asked for is the third value
  // plus one, so 4 leads to 5.
  if (const auto signs = Ask(&ReqSignIn::QuerySignIn); signs && !std::get<1>(*signs))
    Ask(&ReqSignIn::SignIn, std::get<2>(*signs) + 1, int64_t{0});
  // Claims only packs marked CAN_GET. What the id stands for depends on the list: a day, a level
  // or a gift.
  auto all = [](const List<AwardPack>& packs, auto claim) {
    for (const Rec<AwardPack>& pack : packs)
      if (pack->status == Award::CAN_GET) claim(pack->id);
  };
  all(Get(&ReqSevenDays::Query), [this](int day) { Ask(&ReqSevenDays::ReceiveAward, day, 0); });
  all(Get(&ReqLevelAwards::Query), [this](int level) { Ask(&ReqLevelAwards::ReceiveAward, level); });
  all(Get(&ReqFestivalGift::Query), [this](int id) { Ask(&ReqFestivalGift::ReceiveAward, id); });
  all(Get(&ReqActivity::QueryFestivalAward), [this](int id) { Ask(&ReqActivity::GetAward, id); });
  for (int sweets = 1; sweets <= 5; ++sweets)
    while (Ask(&ReqActivity::ReceiveExchange, sweets)) {}
  for (int sum : {500, 1000, 2000, 5000, 10000}) Ask(&ReqActivity::ReceiveTotalCostBounus, sum);
  // Ten gates make a chapter and ten chapters a section, both counted from 1 in the request. A
  // maxGateId of 123 gives chapters 0 to 12, and the last is asked for as section 2, chapter 3.
  for (int chapter = 0; chapter <= me_.extra->career->maxGateId / 10; ++chapter)
    for (int mode : {PlayerCareer::MODE_NORMAL, PlayerCareer::MODE_ELITE})
      while (Ask(&ReqCareer::ReceiveSectionBox, 1 + chapter / 10, 1 + chapter % 10, mode)) {}
  if (!Closed("permit")) Ask(&ReqPlayerPermit::ReceiveAllAward);
  if (me_.player->vipLevel) Ask(&ReqActivity::ReceiveDailyVip, int64_t{0});
  if (habits_.pays)
    for (int sum : {60, 300, 980, 1980})
      Ask(&ReqActivity::ReceiveTotalChargeBounus, sum), Ask(&ReqActivity::ReceiveChargeFeedback, sum);
  const FullActivityInfo& fund = *me_.extra->fullActivityInfo;
  if (!fund.baughtFund) Ask(&ReqActivity::BuyFund);
  for (int level : {10, 20, 30, 40, 50, 60, 70}) Ask(&ReqActivity::ReceiveSelfFund, level);
  for (int buyers : {20, 40, 60, 100, 200}) Ask(&ReqActivity::ReceiveServerFund, buyers);
}

void Gamer::Buy() {
  // A reference, so the loops below see the counts as they stand after each purchase. Each request
  // names the number of the purchase, one above the count so far. With VIP level 2 up to five
  // purchases of energy are made, but of gold never more than three.
  const DailyInfo& today = *me_.extra->dailyInfo;
  constexpr int kCheap = 3;
  while (today.buyEnergyTimes < kCheap + me_.player->vipLevel && Ask(&ReqMall::BuyEnergy, today.buyEnergyTimes + 1)) {}
  while (today.buyGoldTimes < kCheap && Ask(&ReqMall::BuyGold, today.buyGoldTimes + 1)) {}
  auto all = [this](const List<Mall>& shelf, auto buy) {
    for (const Rec<Mall>& offer : List<Mall>(shelf)) Ask(buy, offer->mallId);
  };
  if (!Closed("challenge")) all(Get(&ReqExchangeMall::QueryArenaList), &ReqExchangeMall::BuyArena);
  if (!Closed("superArena")) all(Get(&ReqSuperArenaMall::QuerySuperArenaList), &ReqSuperArenaMall::BuySuperArena);
  if (!Closed("pagoda")) all(Get(&ReqDreamPagoda::QueryMallList), &ReqDreamPagoda::BuyItem);
  if (Closed("permit")) return;
  // Only goods priced in TYPE_PERMIT_PERTAL are taken; offers at any other cost are left alone.
  for (const Rec<Mall>& offer : Get(&ReqPlayerPermit::PermitExchange))
    if (offer->costType == Award::TYPE_PERMIT_PERTAL) Ask(&ReqPlayerPermit::ExchangeGoods, offer->mallId, 1);
}

void Gamer::Draw() {
  constexpr int kForDiamonds = 1, kFree = 2, kForTickets = 3, kOrdinary = 1, kSenior = 2, kTen = 10;
  // Each pool gets its free draw first, then draws of ten for tickets, then single ones for the
  // rest. Tickets for 23 draws go as two tens and three singles.
  for (int pool : {kOrdinary, kSenior}) {
    Ask(&ReqMagicShop::BuyNew, kFree, pool, 1);
    for (int times : {kTen, 1})
      while (Ask(&ReqMagicShop::BuyNew, kForTickets, pool, times)) {}
  }
  if (me_.extra->fullActivityInfo->baughtFund)  // for which he saves first
    while (Ask(&ReqMagicShop::BuyNew, kForDiamonds, kSenior, kTen)) {}
}

void Gamer::House() {
  if (Closed("dollhouse")) return;
  // The old farming has to end before a new one can start.
  Ask(&ReqDollHouseEvent::EndFarm), Ask(&ReqDollHouseEvent::StartFarm);
  constexpr int kVisits = 5, kVisit = 10;
  // His own house comes first, then at most five friends: the test lets the list grow to six. At
  // ten seconds each that is a minute, and the round ends early when time runs out.
  std::vector<int64_t> houses{me_.id};
  for (const Rec<PlayerFriendInfo>& one : Get(&ReqPlayerFriend::QueryFriendList))
    if (houses.size() <= kVisits) houses.push_back(one->playerId);
  for (int64_t house : houses) {
    if (!Spend(kVisit)) return;
    Ask(&ReqDollHouseEvent::Wartering, house);
    for (const Rec<DollHouseEventInfo>& event : Get(&ReqDollHouseEvent::GetEvent, house))
      Ask(&ReqDollHouseEvent::HandleEvent, event->eventId);
  }
}

void Gamer::Friends() {
  if (Closed("friend")) return;
  // Agree takes the id of the entry, whereas Accost below takes the playerId.
  for (const Rec<PlayerFriendInfo>& one : Get(&ReqPlayerFriend::QueryAccostList)) Ask(&ReqPlayerFriend::Agree, one->id);
  for (const Rec<PlayerFriendInfo>& one : Get(&ReqPlayerFriend::QueryRecommendList))
    Ask(&ReqPlayerFriend::Accost, one->playerId);
  List<int64_t> all;
  // Read after the agreements above, so that friends just gained can get energy too.
  for (const Rec<PlayerFriendInfo>& one : Get(&ReqPlayerFriend::QueryFriendList)) all.push_back(one->playerId);
  Ask(&ReqPlayerFriend::SendEnergy, all), Ask(&ReqPlayerFriend::GetAllEnergy);
}
}  // namespace server
