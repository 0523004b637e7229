/*
 * Keeps the leagues, their members and whatever else is stored of a league on the world's shelf,
 * and mirrors a player's league, its name and his office in his own record. All fills the shelf at
 * its first use. Join, Appoint, Leave, Rename and Disband change the shared side and bring the
 * copies of the players they can reach into line through Hear; Complete mends a copy that missed
 * it. Checks stand apart: Need and NeedName refuse, while the methods that change something take
 * their arguments as they come.
 */
#include "server/game/Leagues.h"

#include "engine/Texts.h"
#include "entities/LeagueEvent.h"
#include "entities/LeagueLevel.h"
#include "server/game/Days.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"
#include "server/game/Written.h"

namespace server::Leagues {
namespace {
enum Code { NameTaken = 201902, BadLength = 201903, BadName = 201904, NoMember = 201908, NoRight = 201916 };
constexpr int kNews = 30, kLongestName = 6;

// The leagues of the server's own players: as many members as told. Who is left over has none.
struct Begun {
  const char *name, *slogan;
  int level, members;
};
// 64 members in all: Begin hands them out row by row and needs at least that many players from
// kFromLevel upwards.
constexpr Begun kBegun[] = {{"星河远征", "每天都在线，一起去看更远的星星！", 10, 12},
                            {"糖果骑士团", "守护糖果星球，从今天开始。", 8, 10},
                            {"晚安研究所", "早点睡，明天见。", 7, 9},
                            {"松饼联盟", "分你一半松饼。", 6, 8},
                            {"云上花园", "慢慢玩，不催进度。", 4, 8},
                            {"小熊便利店", "二十四小时营业。", 3, 7},
                            {"雨天图书馆", "安静的人都在这里。", 2, 6},
                            {"新月之家", "新手友好，有问必答。", 1, 4}};
// By place after sorting by level: the highest leads, the second is deputy, and from the sixth on
// they are plain members. A league of four uses the first four.
constexpr int kOffices[] = {LeaguePlayer::LEAGUE_MASTER, LeaguePlayer::LEAGUE_DEPUTY_OWNER,
                            LeaguePlayer::LEAGUE_PRESBYTER, LeaguePlayer::LEAGUE_OWNER, LeaguePlayer::LEAGUE_OWNER};
enum Purpose { kOrder = 320, kTotal, kWeek, kJoined, kAway };

Rec<League> Add(List<League>& all, World& world) {
  auto league = New<League>();
  // Counted apart from the list, so an id is not given again after its league ends.
  league->id = ++world.kept.Get<int64_t>("leagues.last");
  league->staus = League::LEAGUE_NORAL_STATUS, league->level = 1, league->leagueMonsterId = 1;
  league->createTime = World::Now();
  all.push_back(league);
  return league;
}
Rec<LeaguePlayer> NewMember(int64_t league, int64_t playerId, int office) {
  auto member = New<LeaguePlayer>();
  member->playerId = playerId, member->leagueId = league, member->position = office;
  member->joinTime = member->loginTime = World::Now();
  return member;
}

// Who they are follows from their ids alone: their accounts are made when somebody looks at them.
void Begin(World& world, List<League>& all) {
  std::vector<int64_t> players = Others::All();
  std::erase_if(players, [](int64_t id) { return Others::Level(id) < kFromLevel; });
  // The draw is only a sorting key: a shuffle that comes out the same each time.
  std::ranges::sort(players, {}, [](int64_t id) { return Others::Pick(id, kOrder, 0, 1 << 20); });
  size_t next = 0;
  for (const Begun& row : kBegun) {
    const Rec<League> league = Add(all, world);
    league->name = row.name, league->slogan = row.slogan, league->level = row.level;
    league->leagueMonsterId = 1 + static_cast<int>(league->id) % 4;
    // Level 10 makes it 300 days old. GiveHistory then draws at most 30 * 10 - 1 = 299 days of
    // membership, so nobody joined before his league was there.
    league->createTime -= row.level * 30 * Days::kDay;
    std::vector<int64_t> members(players.begin() + next, players.begin() + next + row.members);
    std::ranges::sort(members, std::greater(), &Others::Level);
    for (size_t i = 0; i < members.size(); ++i)
      Members(world, league->id)
          .push_back(NewMember(league->id, members[i],
                               i < std::size(kOffices) ? kOffices[i] : int{LeaguePlayer::LEAGUE_MEMBER}));
    GiveHistory(world, *league);
    league->gmId = members[0];
    next += members.size();
  }
}

// What a player's own record says of his league.
void Write(Player& p, const League* league, int office) {
  p.leagueId = league ? league->id : 0, p.leagueName = league ? league->name : "", p.title = office;
}
void Hear(Account& who, const League* league, int office) {
  Write(*who.player, league, office);
  who.PlayerChanged(), who.world.Changed(who);
}

// His own sum grows even without a league; what the league keeps of him, and its week, grow only
// while he is a member.
void Count(Account& me, Award& award) {
  me.player->leagueContribution += award.num;
  me.PlayerChanged();
  const Rec<LeaguePlayer> member = Member(me);
  if (!member) return;
  member->contribution += award.num, member->weekContribution += award.num;
  WeekContribution(me.world, member->leagueId) += award.num;
}
[[maybe_unused]] const bool counts = (Account::OnGive(Award::TYPE_LEAGUE_CONTRIBUTION, &Count), true);

// Others::Make runs Complete too, so one of the server's own players finds the league into which
// Begin put his id.
const Others::Have leagues(&Complete);
}  // namespace

List<League>& All(World& world) {
  List<League>& all = world.kept.Get<List<League>>("leagues");
  // The counter decides, not the list: once all leagues are disbanded the list is empty, yet the
  // first eight must not come back.
  if (!world.kept.Get<int64_t>("leagues.last")) Begin(world, all);
  return all;
}
Rec<League> Find(World& world, int64_t league) {
  return All(world).Find([&](auto& l) { return l->id == league; });
}
Rec<League> Of(const Account& who) { return who.player ? Find(who.world, who.player->leagueId) : nullptr; }
Rec<League> Need(Account& me, int office) {
  Rec<League> league = Of(me);
  // A smaller number is a higher office. Without a league the title is 0, which could pass for a
  // high one, so the league is asked first.
  if (!league) throw Refused{NoMember, ""};
  if (me.player->title > office) throw Refused{NoRight, ""};
  return league;
}
// Refreshes the kept records in place and returns the same league, not a copy. If the chief is not
// present, gmName stays as it was.
Rec<League> Shown(World& world, const Rec<League>& league) {
  const List<LeaguePlayer> members = Present(world, league->id);
  league->fighting = 0, league->playerCount = members.size();
  for (const Rec<LeaguePlayer>& member : members) {
    const Account* who = world.Find(member->playerId);
    member->name = who->player->name, member->level = who->player->level;
    if (who->Online()) member->loginTime = World::Now();
    league->fighting += Others::Fighting(*who);
    if (who->id == league->gmId) league->gmName = who->player->name;
  }
  return league;
}

List<LeaguePlayer>& Members(World& world, int64_t league) { return Kept<List<LeaguePlayer>>(world, league, "members"); }
List<LeaguePlayer> Present(World& world, int64_t league) {
  List<LeaguePlayer> present = Members(world, league);
  present.RemoveIf([&](auto& m) { return !world.Has(m->playerId); });
  return present;
}
Rec<LeaguePlayer> Member(const Account& who) {
  if (!Of(who)) return nullptr;
  return Members(who.world, who.player->leagueId).Find([&](auto& m) { return m->playerId == who.id; });
}
// Counts present members only: an office held by somebody whose file is missing does not count as
// filled.
int Holding(World& world, int64_t league, int office) {
  const auto all = Present(world, league);
  return static_cast<int>(std::ranges::count_if(all, [&](auto& m) { return m->position == office; }));
}
int Room(const League& league) {
  const auto row = XmlSysConfig::LeagueLevelConfig().Find([&](auto& r) { return r->level == league.level; });
  return row ? row->maxPlayer : 0;
}
int64_t& WeekContribution(World& world, int64_t league) { return Kept<int64_t>(world, league, "week"); }

void Tell(World& world, int64_t league, const std::string& news) {
  List<LeagueEvent>& all = Kept<List<LeagueEvent>>(world, league, "news");  // the newest first
  auto line = New<LeagueEvent>();
  // Counts on from the newest line, at the front, so ids go on rising after old lines are cut: 45
  // is followed by 46, though only 30 are kept.
  line->id = all.empty() ? 1 : all[0]->id + 1, line->leagueId = league;
  line->content = news, line->creatTime = World::Now();
  all.insert(all.begin(), line);
  if (all.size() > kNews) all.resize(kNews);
}

std::string Name(World& world, int64_t league, const std::string& what) {
  // Also notes each name for Disband: "news" of league 7 becomes league.7.news, noted under
  // league.7. What is stored without this would outlast the league.
  List<std::string>& kept = world.kept.Get<List<std::string>>(fmt::format("league.{}", league));
  std::string name = fmt::format("league.{}.{}", league, what);
  if (!kept.Contains(name)) kept.push_back(name);
  return name;
}

void Complete(Account& me) {
  // The members' lists decide, not his own record: it is cleared first and filled again only if a
  // league still lists him.
  Write(*me.player, nullptr, 0);
  for (const Rec<League>& league : All(me.world))
    for (const Rec<LeaguePlayer>& member : Members(me.world, league->id))
      if (member->playerId == me.id) Write(*me.player, league.get(), member->position);
}
// Once for a league, with members who begin at zero: each call moves joinTime further back and
// adds to the league's week again.
void GiveHistory(World& world, const League& league) {
  for (const Rec<LeaguePlayer>& member : Members(world, league.id)) {
    const int64_t id = member->playerId;
    member->joinTime -= Others::Pick(id, kJoined, 1, 30 * league.level) * Days::kDay;
    member->contribution = Others::Pick(id, kTotal, 500, 3000 * league.level);
    member->weekContribution = Others::Pick(id, kWeek, 50, 500);
    WeekContribution(world, league.id) += member->weekContribution;
  }
}

// --- Membership

void NeedName(World& world, const std::string& name) {
  if (Texts::Trim(name).empty() || Texts::Length(name) > kLongestName) throw Refused{BadLength, ""};
  if (!Written::IsName(name)) throw Refused{BadName, ""};
  if (All(world).Find([&](auto& l) { return l->name == name; })) throw Refused{NameTaken, ""};
}
Rec<League> Found(Account& chief, const std::string& name, const std::string& slogan, int guardian) {
  const Rec<League> league = Add(All(chief.world), chief.world);
  league->name = name, league->slogan = slogan, league->leagueMonsterId = guardian;
  league->gmId = chief.id;
  Join(chief, *league, LeaguePlayer::LEAGUE_MASTER);
  return league;
}
// Asks neither for Room nor whether he has a league already. That is the caller's part, or he
// would stand in two lists.
void Join(Account& who, const League& league, int office) {
  Members(who.world, league.id).push_back(NewMember(league.id, who.id, office));
  Hear(who, &league, office);
}
// He must be a member already. Office and title change together, and a new master moves gmId as
// well, but the old master keeps his office unless he is appointed anew, as HandOver does.
void Appoint(Account& who, int office) {
  const Rec<LeaguePlayer> member = Member(who);
  member->position = office;
  const Rec<League> league = Of(who);
  if (office == LeaguePlayer::LEAGUE_MASTER) league->gmId = who.id;
  Hear(who, league.get(), office);
}
void Leave(Account& who) {
  const Rec<League> league = Of(who);
  if (!league) return;
  // Before he is taken out, since HandOver makes him a plain member and needs his entry for that.
  // If he is alone it changes nothing.
  if (league->gmId == who.id) HandOver(who.world, *league);
  Members(who.world, league->id).RemoveIf([&](auto& m) { return m->playerId == who.id; });
  Hear(who, nullptr, 0);
  // Members, not Present: those whose files are missing keep the league alive.
  if (Members(who.world, league->id).empty()) Disband(who.world, league->id);
}
void HandOver(World& world, const League& league) {
  Rec<LeaguePlayer> next;
  // The smaller pair leads: first by office, then by contribution. Of two deputies with 900 and
  // 1200 the second wins, as -1200 is below -900; in a tie the earlier one stays.
  auto before = [](const LeaguePlayer& m) { return std::pair(m.position, -m.contribution); };
  for (const Rec<LeaguePlayer>& m : Present(world, league.id))
    if (m->playerId != league.gmId && (!next || before(*m) < before(*next))) next = m;
  Account* chief = world.Find(league.gmId);
  if (!next || !chief) return;
  Appoint(*chief, LeaguePlayer::LEAGUE_MEMBER);
  Appoint(*world.Find(next->playerId), LeaguePlayer::LEAGUE_MASTER);
}
void Rename(World& world, League& league, const std::string& name) {
  league.name = name;
  for (const Rec<LeaguePlayer>& member : Members(world, league.id))
    if (Account* who = world.Find(member->playerId)) Hear(*who, &league, member->position);
}
void Disband(World& world, int64_t league) {
  // Members hear it while their list still exists; only then goes all that Name noted, and the
  // league itself last.
  for (const Rec<LeaguePlayer>& member : Members(world, league))
    if (Account* who = world.Find(member->playerId)) Hear(*who, nullptr, 0);
  const std::string list = fmt::format("league.{}", league);
  for (const std::string& name : List<std::string>(world.kept.Get<List<std::string>>(list))) world.kept.Drop(name);
  world.kept.Drop(list);
  All(world).RemoveIf([&](auto& l) { return l->id == league; });
}
}  // namespace server::Leagues
