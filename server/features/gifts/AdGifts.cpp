/*
 * Gives rewards for watched advertisements. Handlers that use one up check first whether it may
 * count, then spend it through Ads, and after that move their own counter. The state lies in
 * me.kept under adSign, adGifts and adRank, in dailyInfo and in the career records. The new-day
 * hook pays the last board, notes the total watched so far as the new starting point and clears
 * the day's gifts. The calendar isn't reset there but by Signed, once a round is full.
 */
#include "engine/Random.h"
#include "engine/Texts.h"
#include "requests/ReqAd.h"
#include "requests/ReqCareer.h"
#include "requests/ReqPlayerAd.h"
#include "requests/ReqRank.h"
#include "requests/ReqSignIn.h"
#include "server/features/activities/Ads.h"
#include "server/features/activities/Calendar.h"
#include "server/features/activities/Packs.h"
#include "server/features/Gates.h"
#include "server/game/Activities.h"
#include "server/game/Boards.h"
#include "server/game/Mails.h"
#include "server/game/RedPoints.h"

// What watched advertisements give on their own screen: a calendar, gifts for so many a day, a board of who watched most,
// and a lucky wheel. After a boss there is one more.
namespace server {
namespace {
constexpr int kNotYet = 10011, kTaken = 60002, kUsedUp = 30005;

const Activity screen({.id = ActivityControl::TYPE_广告福利, .name = "广告福利"});

// --- The calendar: its days follow each other, however many lie between

constexpr const char* kDays[] = {"2,0,20", "3,0,20000", "4,0,30", "0,12,5", "2,0,30", "0,46,2", "0,17,1",
                                 "2,0,30", "3,0,40000", "4,0,50", "0,13,5", "2,0,50", "0,47,3", "0,17,2",
                                 "2,0,50", "3,0,80000", "4,0,80", "0,14,3", "2,0,80", "0,89,8", "0,18,1"};
constexpr int kAll = static_cast<int>(std::size(kDays));

// Both members refer to the stored values, so building one can already change the account: a full
// round goes back to 0. On the day of its last signing that waits, and count stays at 21.
struct Signed {
  int32_t& count;  // of this round
  int64_t& last;   // the day on which he signed last
  explicit Signed(Account& me)
      : count(me.kept.Get<int32_t>("adSign.count")), last(me.kept.Get<int64_t>("adSign.last")) {
    if (count >= kAll && !Today()) count = 0;
  }
  bool Today() const { return last == Days::Today(); }
};

auto QueryCalendar(Account& me) {
  const Signed mine(me);
  auto round = New<AdSignInConfig>();
  round->monthId = Calendar::Month(Calendar::Today()), round->name = "广告签到";
  for (const char* text : kDays) {
    auto award = New<SignInAward>();
    static_cast<Award&>(*award) = *ReadAwards(text)[0];
    round->award.push_back(award);
  }
  return std::tuple(round, mine.Today(), int32_t{mine.count}, List<int32_t>());
}
Rec<Award> Sign(Account& me, int day) {
  Signed mine(me);
  // Keeps day - 1 inside kDays as well: count can be 21 only on a day already signed, and that is
  // refused here.
  if (mine.Today() || day != mine.count + 1) throw Refused{kTaken, ""};
  Ads::UseNewest(me);
  ++mine.count, mine.last = Days::Today();
  return me.GiveText(kDays[day - 1])[0];
}

// --- Gifts of the day

List<GameITN>& Progress(Account& me) { return me.kept.Get<List<GameITN>>("adGifts.today"); }
List<int>& GiftsTaken(Account& me) { return me.kept.Get<List<int>>("adGifts.taken"); }

int TimesOf(Account& me, int id) {
  const Rec<GameITN> row = Progress(me).Find([&](auto& r) { return r->id == id; });
  return row ? row->times : 0;
}
List<AwardPack> Gifts(Account& me) {
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_观看AD次数奖励)) {
    const bool enough = TimesOf(me, row->subType) >= Texts::ToInt(row->extra);
    packs.push_back(
        MakePack(row->subType, row->lootInfo, StatusOf(enough, GiftsTaken(me).Contains(row->subType)), row->extra));
  }
  return packs;
}
bool Watched(Account& me, int recordId, int id) {
  const Rec<AwardPack> gift = Gifts(me).Find([&](auto& pack) { return pack->id == id; });
  // A gift takes advertisements while it isn't yet earned. One that can be fetched or was fetched
  // is refused, so times stops at the number in the row's extra.
  if (!gift || gift->status != Award::CANNOT_GET) throw Refused{kTaken, ""};
  Ads::Use(me, recordId);
  Rec<GameITN> row = Progress(me).Find([&](auto& r) { return r->id == id; });
  if (!row) {
    row = New<GameITN>(), row->id = id;
    Progress(me).push_back(row);
  }
  ++row->times;
  return true;
}
auto ReceiveGift(Account& me, int id) {
  // The awards are picked out before the id joins GiftsTaken, because the status depends on that
  // list; the later call of Gifts then shows the gift as taken.
  const List<Award> awards = ToTake(Gifts(me), id, kNotYet, kTaken);
  GiftsTaken(me).push_back(id);
  const List<Award> given = me.Give(awards);
  return std::tuple(given, Gifts(me), Progress(me));
}

// --- Who watched most. The server's own players watch a few each day.

// What he had watched when the day began.
int64_t& Before(Account& me) { return me.kept.Get<int64_t>("adRank.before"); }
int64_t WatchedOn(Account& who, int64_t day) {
  constexpr int kMost = 13, kAd = 27;
  // Nothing is stored for the server's own players: their number comes from id and day, so
  // PayBoard can ask about a day gone by. For a real player the day has no effect; he gets what he
  // has watched since Before was last set.
  if (Others::Is(who.id)) return Others::Pick(who.id, kAd + static_cast<int>(day % 1000), 0, kMost);
  return Ads::Watched(who) - who.kept.Copy<int64_t>("adRank.before");
}
std::string PrizeOf(int place) {
  const Rec<AwardConfig> row = PlaceRow(AwardConfig::TYPE_AD排行奖励, place);
  return row ? row->lootInfo : "";
}
List<AdRank> Board(Account& me) {
  auto watched = [](Account& who) {  // whoever was not here today has watched none
    // For an account that has not seen today, Before still belongs to an earlier day, and the
    // difference would count old advertisements.
    const bool here = Others::Is(who.id) || who.kept.Copy<int64_t>("day") == Days::Today();
    return here ? WatchedOn(who, Days::Today()) : 0;
  };
  return std::get<0>(Boards::By<AdRank>(me, watched, [&](AdRank& row, Account& who) {
    row.times = static_cast<int32_t>(watched(who)), row.award = PrizeOf(row.rank);
  }));
}
void PayBoard(Account& me, int64_t day) {
  const int64_t mine = WatchedOn(me, day);
  // Counts those of the server's own players who watched more, so a tie goes to him: 7 against 9,
  // 7 and 3 is place 2.
  int place = 1;
  for (int64_t id : Others::All()) place += WatchedOn(*me.world.Find(id), day) > mine;
  if (const std::string prize = PrizeOf(place); mine > 0 && !prize.empty())
    Mails::Send(me, {.title = "广告排行奖励",
                     .text = "上次你在广告排行榜上获得了第" + std::to_string(place) + "名，这是你的奖励。",
                     .awards = prize});
}

// --- The wheel

constexpr int kSpins = 3, kApart = 45;  // degrees between two prizes
auto Spin(Account& me) {
  DailyInfo& today = *me.extra->dailyInfo;
  if (!today.turnTableTimes) throw Refused{kUsedUp, ""};
  Ads::UseNewest(me);
  --today.turnTableTimes;
  const List<AwardConfig> prizes = AwardRows(AwardConfig::TYPE_AD转盘奖励);
  int all = 0, won = 0;
  for (const Rec<AwardConfig>& prize : prizes) all += Texts::ToInt(prize->numInfo);
  // numInfo is a prize's weight. With weights 10, 30 and 60 a draw of 25 leaves 15 after the first
  // and falls below 0 at the second, so won is 1 and the answer says 45 degrees. The draw has to
  // lie below the sum, or the loop would run past the last prize.
  for (int at = Random::Int(0, all); (at -= Texts::ToInt(prizes[won]->numInfo)) >= 0;) ++won;
  return std::tuple(me.GiveText(prizes[won]->lootInfo)[0], won * kApart, me.extra->dailyInfo);
}

// --- After a boss: once for each gate and mode

List<Award> AfterBoss(Account& me, int mode, int gateId, int recordId) {
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  PlayerCareer& career = *me.extra->career;
  std::string& taken = elite ? career.elitelAdRecord : career.normalAdRecord;
  const Rec<GateDefine> gate = XmlSysConfig::SingleGateDefine(gateId);
  if (!gate || !Gates::Stars(me, gateId, elite)) throw Refused{kNotYet, ""};
  // taken is a text such as ;12;15 and is split so that whole numbers are compared; a plain text
  // search would find gate 1 in 12.
  if (std::ranges::count(Texts::Split(taken, ";"), std::to_string(gateId))) throw Refused{kTaken, ""};
  Ads::Use(me, recordId);
  taken += ";" + std::to_string(gateId);
  const std::string& own = elite ? gate->eliteAdBonusInfo : gate->normalAdBonusInfo;
  // A gate's own bonus goes first; the common row serves gates without one.
  if (!own.empty()) return me.GiveText(own);
  return me.GiveText(
      XmlSysConfig::AdAwardConfs().Find([](auto& r) { return r->type == AdConfig::TYPE_GATA_BOSS_AD; })->awards);
}

const NewDay day([](Account& me, int days) {
  // Must come before the next line: WatchedOn subtracts Before, and once that equals the present
  // total he would have watched 0.
  PayBoard(me, Days::Today() - days);
  Before(me) = Ads::Watched(me);
  Progress(me).clear(), GiftsTaken(me).clear();
  me.extra->dailyInfo->turnTableTimes = kSpins;
});

const Feature ads(
    [](Functions& f) {
      f.On(&ReqSignIn::QueryAdSignIn, &QueryCalendar);
      f.On(&ReqSignIn::SignInAd, &Sign);
      f.On(&ReqPlayerAd::QueryGift, [](Account& me) { return std::tuple(Gifts(me), Progress(me)); });
      f.On(&ReqPlayerAd::RecordEveryGiftAd, &Watched);
      f.On(&ReqPlayerAd::ReceiveGift, &ReceiveGift);
      f.On(&ReqRank::QueryAdRank, &Board);
      f.On(&ReqAd::GetAdLotteryAwards, [](Account&) {
        List<std::string> prizes;
        for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_AD转盘奖励)) prizes.push_back(row->lootInfo);
        return prizes;
      });
      f.On(&ReqAd::StartLottery, &Spin);
      f.On(&ReqCareer::TranscriptAdAward, &AfterBoss);
    },
    [](Account& me, Prepared as) {
      constexpr int kBetween = 15;  // seconds between two advertisements on this screen
      me.extra->adWatchInterval = kBetween;
      me.extra->dailyInfo->turnTableTimes = kSpins;
      // Accounts prepared as something other than New start with four days signed, so their next
      // is day 5.
      if (as != Prepared::New) me.kept.Get<int32_t>("adSign.count") = 4;
    });

const RedPoints points([](Account& me, RedPointInfo& shows) {
  shows.hasAdSign = !Signed(me).Today();
  shows.hasDailyGift = AnyToTake(Gifts(me));
  shows.hasAdLottery = me.extra->dailyInfo->turnTableTimes > 0;
});
}  // namespace
}  // namespace server
