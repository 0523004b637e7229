/*
 * Carries out what members ask of their league: offices, expelling and quitting, name, slogan and
 * notice, donations, and the ranking board. A change that a member asks for is checked first and
 * written afterwards, and a request that may not pass ends in a thrown Refused. Two things run
 * without a request: LookAtCountdowns carries out what Begin has set going once its day is over,
 * and the NewDay hook closes the week and lets the server's own players contribute. The notice and
 * the list of its readers are kept apart for each league, and writing a new notice starts the list
 * afresh.
 */
#include "engine/Texts.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "requests/ReqRank.h"
#include "server/game/Boards.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Mails.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"
#include "server/game/Written.h"

// How a league is run: its offices, its notice, donations, what a week brings, and how it ends or changes hands.
namespace server {
namespace {
// Entries without a number count on from the one before: NoOffice is 201917 and ChiefStays 201921,
// just below MayNotGo in the next list. An entry put in between would shift the codes after it.
enum Code {
  NoLeague = 201901,
  LongSlogan = 201905,
  NoRight = 201916,
  NoOffice,
  OfficeFull,
  Myself,
  NoMember,
  ChiefStays
};
enum MoreCodes { MayNotGo = 201922, Ending, NotEnding, HandingOver, LongNotice = 201929 };
constexpr int kLongestSlogan = 50, kLongestNotice = 140;
constexpr int64_t kCountdown = Days::kDay;
using Is = LeaguePlayer;

// --- Members and offices

Rec<LeagueMemberConfig> Caps(const League& league) {
  // The limits for offices are the same for all leagues, but the room for players depends on the
  // league itself.
  auto caps = New<LeagueMemberConfig>();
  caps->maxViceAdmin = Is::MAX_LEAGUE_DEPUTY_OWNER, caps->maxElder = Is::MAX_LEAGUE_PRESBYTER;
  caps->maxOwner = Is::MAX_LEAGUE_OWNER, caps->maxPlayer = Leagues::Room(league);
  return caps;
}
// Works for any league id, not just the caller's own; an unknown id is refused.
auto QueryMembers(Account& me, int64_t id) {
  const Rec<League> league = Leagues::Find(me.world, id);
  if (!league) throw Refused{NoLeague, ""};
  Leagues::Shown(me.world, league);  // brings names and levels up to date
  return std::tuple(Leagues::Present(me.world, id), Caps(*league));
}

// A member of the same league, of lower rank.
Account& NeedLower(Account& me, int64_t playerId, int code) {
  if (playerId == me.id) throw Refused{Myself, ""};
  Account* other = me.world.Find(playerId);
  // An unknown player and one without a member record both end up as null here, and so get the
  // same refusal as a member of another league.
  const Rec<LeaguePlayer> member = other ? Leagues::Member(*other) : nullptr;
  if (!member || member->leagueId != me.player->leagueId) throw Refused{NoMember, ""};
  // A smaller number is a higher office, so equals are refused too: a deputy (2) may act on an
  // elder (3), but not on another deputy.
  if (other->player->title <= me.player->title) throw Refused{code, ""};
  return *other;
}

// Moves a member up or down, but only to an office below one's own: a deputy (2) can make somebody
// an elder (3), while 2 itself is refused. All checks come before Leagues::Appoint, which does the
// change, and the returned record is read after it.
Rec<LeaguePlayer> Appoint(Account& me, int64_t playerId, int office) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_DEPUTY_OWNER);
  Account& other = NeedLower(me, playerId, NoRight);
  // The office comes from the client and is used as an index into caps and kNames below, so it has
  // to lie between 2 and 5 from here on. The chief's office is not given this way but by a
  // handover.
  if (office <= Is::LEAGUE_MASTER || office > Is::LEAGUE_MEMBER) throw Refused{NoOffice, ""};
  if (office <= me.player->title) throw Refused{NoRight, ""};
  // Indexed by office. Places 0 and 1 only fill up, since those offices were refused above; plain
  // membership has no limit, so a demotion to it never fails for lack of room.
  const int caps[] = {0, 1, Is::MAX_LEAGUE_DEPUTY_OWNER, Is::MAX_LEAGUE_PRESBYTER, Is::MAX_LEAGUE_OWNER, INT_MAX};
  // Whoever already holds the office is counted in Holding, so he would be refused in a full
  // office if he were appointed to it once more. That is why the same office skips the limit.
  if (other.player->title != office && Leagues::Holding(me.world, league->id, office) >= caps[office])
    throw Refused{OfficeFull, ""};
  Leagues::Appoint(other, office);
  constexpr const char* kNames[] = {"", "族长", "副族长", "长老", "堂主", "族员"};
  Leagues::Tell(me.world, league->id, fmt::format("{}被任命为{}", other.player->name, kNames[office]));
  return Leagues::Member(other);
}
// Open from elder upwards, against lower ranks only. The league is fetched before the member
// leaves, so the news still reaches the league he was in.
bool KickOut(Account& me, int64_t playerId) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_PRESBYTER);
  Account& other = NeedLower(me, playerId, MayNotGo);
  Leagues::Leave(other);
  Leagues::Tell(me.world, league->id, other.player->name + "离开了家族");
  return true;
}
bool Quit(Account& me) {
  const Rec<League> league = Leagues::Need(me);
  // A league must not lose its chief, so he has to hand it over or disband it through Begin.
  if (league->gmId == me.id) throw Refused{ChiefStays, ""};
  Leagues::Leave(me);
  Leagues::Tell(me.world, league->id, me.player->name + "离开了家族");
  return true;
}

// --- The end, and a new chief. Both come after a day, also while nobody is there.

void LookAtCountdowns(World& world) {
  // Runs over a copy of the list, because Disband may change the world's own list in the middle of
  // the loop.
  for (const Rec<League>& league : List<League>(Leagues::All(world))) {
    if (league->staus == League::LEAGUE_NORAL_STATUS || league->cdTime > World::Now()) continue;
    // Remembered here, since the next line wipes the status that tells a disbanding from a
    // handover.
    const bool ends = league->staus == League::LEAGUE_DISBAND_STATUS;
    // Back to normal before anything else happens, so a league that goes on under a new chief is
    // not handed over a second time.
    league->staus = League::LEAGUE_NORAL_STATUS, league->cdTime = 0;
    if (ends) Leagues::Disband(world, league->id);
    else Leagues::HandOver(world, *league);
  }
}
// Used for its timing alone; nothing is written into the red points.
const RedPoints countdowns([](Account& me, RedPointInfo&) { LookAtCountdowns(me.world); });  // at each login and call

// One request starts both the disbanding and the handover, and status says which. Returned is the
// moment it falls due, in milliseconds; LookAtCountdowns does the actual work at its first look
// after that.
int64_t Begin(Account& me, int64_t, int status) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_MASTER);
  // A running countdown can be neither restarted nor turned into the other kind: it takes a Cancel
  // first. Each case has its own code, so the chief learns which one is running.
  if (league->staus == League::LEAGUE_DISBAND_STATUS) throw Refused{Ending, ""};
  if (league->staus == League::LEAGUE_CHANGE_STATUS) throw Refused{HandingOver, ""};
  // Only the two countdown kinds may come from the client; the normal status, for one, would give
  // a countdown that LookAtCountdowns skips.
  if (status != League::LEAGUE_DISBAND_STATUS && status != League::LEAGUE_CHANGE_STATUS) throw Refused{99001, ""};
  league->staus = status, league->cdTime = World::Now() + kCountdown;
  return league->cdTime;
}
// Stops either kind of countdown, whichever is running.
bool Cancel(Account& me, int64_t, int) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_MASTER);
  if (league->staus == League::LEAGUE_NORAL_STATUS) throw Refused{NotEnding, ""};
  league->staus = League::LEAGUE_NORAL_STATUS, league->cdTime = 0;
  return true;
}

// --- What stands written

bool Rename(Account& me, int64_t, const std::string& name) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_MASTER);
  // Checked before the payment, so a name that is refused costs no diamonds.
  Leagues::NeedName(me.world, name);
  me.Take(Award::TYPE_DIAMOND, 0, PriceConst::CHANGE_LEAGUE_NAME_DIAMON_PRICE);
  Leagues::Rename(me.world, *league, name);
  return true;
}
std::tuple<bool, std::string> ChangeSlogan(Account& me, int64_t, const std::string& slogan) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_DEPUTY_OWNER);
  // The limit applies to the slogan as typed, before Written::Plain; exactly 50 still passes.
  if (Texts::Length(slogan) > kLongestSlogan) throw Refused{LongSlogan, ""};
  league->slogan = Written::Plain(slogan);
  // The stored wording goes back, as it can differ from what was typed.
  return {true, league->slogan};
}

// A reference into what is kept for the league: assigning to it changes the notice itself. It is
// empty until somebody writes one.
std::string& Notice(World& world, int64_t league) { return Leagues::Kept<std::string>(world, league, "notice"); }
// Ids of those who have read the present notice, not earlier ones.
List<int64_t>& Readers(World& world, int64_t league) { return Leagues::Kept<List<int64_t>>(world, league, "readers"); }

bool EditNotice(Account& me, const std::string& text) {
  const Rec<League> league = Leagues::Need(me, Is::LEAGUE_DEPUTY_OWNER);
  if (Texts::Length(text) > kLongestNotice) throw Refused{LongNotice, ""};
  Notice(me.world, league->id) = Written::Plain(text);
  // A new text is unread for everybody but its author, so the old readers are replaced, not added
  // to.
  Readers(me.world, league->id) = {me.id};
  return true;
}

// --- Donations, and what a week brings

Rec<League> Donate(Account& me, int64_t, int diamonds) {
  const Rec<League> league = Leagues::Need(me);
  // A negative number would turn the price into a gift and the gifts into a price.
  if (diamonds < 1) throw Refused{99001, ""};
  const auto price = XmlSysConfig::ShowFuncMall(FuncMall::LEAGUE_UPGRADE_LEVEL);
  std::vector<int> each = Texts::Ints(price ? price->extra : "");  // experience, gold, contribution for a diamond
  // A missing price row or a shorter text leaves fewer than three numbers. The missing ones become
  // 0, so the indexes below stay within the vector and that part of the reward is simply nothing.
  each.resize(3);
  // Payment comes first, so a donor who cannot pay stops here with nothing handed out.
  me.Take(Award::TYPE_DIAMOND, 0, diamonds);
  // Widened before multiplying: at a rate of 1000, a donation of 3 million makes 3 billion, more
  // than an int holds.
  me.Give(Award::TYPE_GOLD, 0, int64_t{each[1]} * diamonds);
  me.Give(Award::TYPE_LEAGUE_CONTRIBUTION, 0, int64_t{each[2]} * diamonds);
  league->exp += int64_t{each[0]} * diamonds;
  const int before = league->level;
  // One donation can raise several levels in this single pass, because the level compared here is
  // the one just raised; for that the rows must come in rising order. With limits of 100 for level
  // 3 and 120 for level 4, a league at level 3 with 250 experience goes to level 4 with 150 left
  // and on to level 5 with 30.
  for (const Rec<LeagueLevel>& row : XmlSysConfig::LeagueLevelConfig()) {
    if (row->level != league->level || league->exp < row->maxExp) continue;
    if (row->level < League::LEAGUE_MAX_LEVEL) league->exp -= row->maxExp, ++league->level;
    else league->exp = row->maxExp;  // the highest one stays full
  }
  Leagues::Tell(me.world, league->id, fmt::format("{}捐献了{}钻石", me.player->name, diamonds));
  // Several levels at once make one message, naming the last.
  if (league->level > before) Leagues::Tell(me.world, league->id, fmt::format("家族升到了{}级！", league->level));
  me.Did(Deed::Donated, 1, diamonds);
  return Leagues::Shown(me.world, league);
}

List<AwardConfig>
Weekly() {  // by office; the first row tells what is needed: level, the week's total, and one's own part
  List<AwardConfig> rows;
  for (const Rec<AwardConfig>& row : Rows<AwardConfig>())
    if (row->type == AwardConfig::TYPE_LEAGUE_WEEK_CONTRIBUTION) rows.push_back(row);
  return rows;
}
// Mails the past week's reward to the members who earned it. It reads the week's sums, so it has
// to run before they are cleared.
void Reward(World& world, const League& league) {
  const List<AwardConfig> rows = Weekly();
  std::vector<int> needed = Texts::Ints(rows.empty() ? "" : rows[0]->extra);
  needed.resize(3);
  // With "3,1000,100" in the first row, a league of level 3 that gathered 1200 qualifies; a member
  // with 100 of his own gets a mail, one with 99 does not.
  if (rows.empty() || league.level < needed[0] || Leagues::WeekContribution(world, league.id) < needed[1]) return;
  for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league.id)) {
    // The row whose subType is the member's office; an office without a row gets nothing.
    const Rec<AwardConfig> row = rows.Find([&](auto& r) { return r->subType == member->position; });
    Account* who = world.Find(member->playerId);
    // The server's own players count towards the total but get no mail.
    if (row && who && !Others::Is(who->id) && member->weekContribution >= needed[2])
      Mails::Send(
          *who,
          {.title = "家族每周福利", .text = "上周大家一起为家族出了不少力，这是你的那一份。", .awards = row->lootInfo});
  }
}
// The server's own players do their part each day.
void Work(World& world, const League& league, int days) {
  constexpr int kPurpose = 330;
  for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league.id)) {
    if (!Others::Is(member->playerId)) continue;
    // A pick of 70 gives 210 after three days. A longer pause counts as seven days at most, so ten
    // days give 490.
    const int done = Others::Pick(member->playerId, kPurpose, 20, 120) * std::min(days, 7);
    // The same amount goes to the member's week, his lifetime sum and the league's week; leaving
    // one out would let the league's total drift from its members' parts.
    member->weekContribution += done, member->contribution += done;
    Leagues::WeekContribution(world, league.id) += done;
  }
}
const NewDay week([](World& world, int days) {
  // Compares the week of the last run with today's, so a week's end is noticed also when several
  // days have passed at once.
  const bool newWeek = Days::Week() != Days::Week(Days::Today() - days);
  for (const Rec<League>& league : Leagues::All(world)) {
    if (newWeek) {
      // Reward first, then clearing, then Work: any other order would pay for an empty week or
      // count new work for the old one.
      Reward(world, *league);
      Leagues::WeekContribution(world, league->id) = 0;
      for (const Rec<LeaguePlayer>& member : Leagues::Members(world, league->id)) member->weekContribution = 0;
    }
    // In a new week only its own days count: from Saturday to Tuesday three days have passed, but
    // Work gets 2, for Monday and Tuesday.
    Work(world, *league, newWeek ? Days::WeekDay() : days);
  }
});

// --- The ranking board

std::tuple<List<LeagueRank>, Rec<LeagueRank>> Board(Account& me) {
  // A copy, as it gets sorted: the mines choose their first holders by place in the world's own
  // list.
  List<League> all(Leagues::All(me.world));
  // Brought up to date before sorting, because the order depends on these values.
  for (const Rec<League>& league : all) Leagues::Shown(me.world, league);
  // Highest first by level, experience, then fighting. The negated id settles ties in favour of
  // the smaller one: of leagues 7 and 9, -7 is greater, so 7 comes first.
  std::ranges::sort(all, std::greater(), [](auto& l) { return std::tuple(l->level, l->exp, l->fighting, -l->id); });
  List<LeagueRank> rows;
  auto own = New<LeagueRank>();  // stays empty without a league
  for (const Rec<League>& league : all) {
    auto row = New<LeagueRank>();
    row->rank = rows.size() + 1, row->uid = league->gmId, row->name = league->gmName, row->leagueName = league->name;
    row->level = league->level, row->playerCount = league->playerCount, row->fighting = league->fighting;
    row->desc = league->slogan;
    if (const Account* chief = me.world.Find(league->gmId))
      row->head = chief->player->head, row->headPlus = chief->player->headPlus;
    // The loop goes on when the board is full, so that a player finds his own league even if it is
    // not among the rows shown.
    if (league->id == me.player->leagueId) own = row;
    if (rows.size() < Boards::kRows) rows.push_back(row);
  }
  return {rows, own};
}

// Whoever has no league, or is unknown, yields a league with id -1 instead of a refusal.
Rec<League> LeagueOf(Account& me, int64_t playerId) {
  const Account* who = me.world.Find(playerId);
  if (const Rec<League> league = who ? Leagues::Of(*who) : nullptr) return Leagues::Shown(me.world, league);
  auto none = New<League>();
  none->id = -1;
  return none;
}

// The prepared chief has put up a notice that he has not read himself yet.
void Prepare(Account& me, Prepared as) {
  // Membership's Prepare registers with 70 and this one with 71, so the league id is already set.
  // The readers stay untouched, which leaves the notice unread.
  if (as == Prepared::League)
    Notice(me.world, me.player->leagueId) =
        "周日晚上八点十分结算试炼，记得把三次机会用完！首领开着的时候，大家一起上。";
}

const Feature hall(
    [](Functions& f) {
      f.On(&ReqLeague::QueryPlayerIsLeagueMember, &LeagueOf);
      f.On(&ReqLeague::QueryLeagueForSelf, [](Account& me) {
        const Rec<League> league = Leagues::Of(me);
        // Having no league is a normal answer here, so Leagues::Need, which refuses, is not used.
        // The types are spelled out because both returns of the lambda must have the same one.
        if (!league) return std::tuple(int32_t{0}, int64_t{0}, Rec<League>(), List<LeagueEvent>());
        return std::tuple(me.player->title, Leagues::WeekContribution(me.world, league->id),
                          Leagues::Shown(me.world, league),
                          Leagues::Kept<List<LeagueEvent>>(me.world, league->id, "news"));
      });
      f.On(&ReqLeague::QueryLeaguePlayers,
           [](Account& me, int64_t league) { return std::get<0>(QueryMembers(me, league)); });
      f.On(&ReqLeagueMemberMgr::QueryLeagueMembers, &QueryMembers);
      f.On(&ReqLeagueMemberMgr::QueryLegueMembers, &QueryMembers);
      f.On(&ReqLeagueMemberMgr::QueryLeaguePlayerInfo, [](Account& me, int64_t playerId) {
        const Account* who = me.world.Find(playerId);
        if (!who || !who->player) throw Refused{NoMember, ""};
        return Others::Profile(*who);
      });
      f.On(&ReqLeagueMemberMgr::AppointPosition, &Appoint);
      f.On(&ReqLeagueMemberMgr::KickOutLeaguePlayer, &KickOut);
      f.On(&ReqLeague::QuitLeague, &Quit);

      f.On(&ReqLeague::DisbandLeagueOrChangeLeagueTitle, &Begin);
      f.On(&ReqLeague::CancelDisbandLeagueOrChangeLeagueTitle, &Cancel);
      f.On(&ReqLeague::RefreshLeagueStaus, [](Account& me, int64_t) {
        // Looks first, so the answer already shows a countdown that has just run out; if that
        // ended the caller's league, Need refuses.
        LookAtCountdowns(me.world);
        return Leagues::Shown(me.world, Leagues::Need(me));
      });

      f.On(&ReqLeague::ChangeLeagueName, &Rename);
      f.On(&ReqLeague::ChangeLeagueSlogan, &ChangeSlogan);
      f.On(&ReqLeague::ShowLeagueNotice, [](Account& me) {
        const int64_t league = Leagues::Need(me)->id;
        const std::string& text = Notice(me.world, league);
        // An empty notice counts as read, so nobody is pointed to a blank page.
        return std::tuple(text, text.empty() || Readers(me.world, league).Contains(me.id));
      });
      f.On(&ReqLeague::EditLeagueNotice, &EditNotice);
      f.On(&ReqLeague::ReadLeagueNotice, [](Account& me) {
        List<int64_t>& readers = Readers(me.world, Leagues::Need(me)->id);
        if (!readers.Contains(me.id)) readers.push_back(me.id);
        return true;
      });

      f.On(&ReqLeague::UpgradeLeagueLevel, &Donate);
      f.On(&ReqLeague::QueryLeaugeWeekContributionAwards, [](Account& me) {
        // Makes sure of a league first, since the member record is used below without a check.
        Leagues::Need(me);
        const Rec<LeaguePlayer> member = Leagues::Member(me);
        return std::tuple(Weekly(), int64_t{member->weekContribution}, member->joinTime);
      });
      f.On(&ReqRank::QueryLeagueRank, &Board);
    },
    &Prepare, 71);  // his league stands by then
}  // namespace
}  // namespace server
