/*
 * Answers the requests for rankings and lets players like the first of the super arena once a day.
 * The arena boards go through Board(), which takes its rows from a ladder, while level, characters
 * and charm hand Boards::By() one function that values an account and one that fills its row.
 * First() decides who can be liked, and both FirstRank() and Like() rest on it and on the stored
 * number from Likes().
 */
#include "requests/ReqRank.h"
#include "requests/ReqSuperPvp.h"
#include "server/features/pvp/Ladder.h"
#include "server/game/Boards.h"
#include "server/game/Feature.h"
#include "server/game/SuperTeams.h"
#include "server/game/Tables.h"

// The boards of the arenas, teams, characters and charm; the tower and the leagues bring theirs. And the first of all, whom
// players like.
namespace server {
namespace {
constexpr int kLikedToday = 99001;
constexpr const char* kForALike = "2,0,10;3,0,5000";

// The ladder of an arena, as a board.
template <class Row, class Fill>
std::tuple<List<Row>, Rec<Row>> Board(Account& me, const Ladder& ladder, Fill fill) {
  // Shared by both arenas; fill adds the power values in which their rows differ.
  const Arena arena(me, ladder);
  auto row = [&](int64_t id) {
    const Rec<ArenaTopInfo> seen = arena.Seen(id);
    auto row = New<Row>();
    // Teams that nobody plays have negative ids, which go out as 0, and they get no league or
    // headPlus below.
    row->rank = seen->rank, row->name = seen->name, row->head = seen->head, row->uid = std::max<int64_t>(id, 0);
    row->level = seen->level;
    if (const Account* who = id > 0 ? me.world.Find(id) : nullptr)
      row->leagueName = who->player->leagueName, row->headPlus = who->player->headPlus;
    fill(*row, *seen);
    return row;
  };
  List<Row> rows;
  // Built before the rows, because Seen() enters a newcomer into the ladder and records his best
  // rank. The order read afterwards already contains him.
  const Rec<Row> own = row(me.id);
  for (int64_t id : arena.Order())
    if (rows.size() < Boards::kRows) rows.push_back(row(id));
  return {rows, own};
}

// By what the board shows: the level first.
std::tuple<int, int, int> Worth(const PlayerRole& role) { return {role.level, role.rebirth, role.attr->fighting}; }
// Null if he has no characters. Among equals the first in the list is taken.
Rec<PlayerRole> Best(const Account& who) {
  const List<PlayerRole>& all = who.extra->fighters;
  const auto best = std::ranges::max_element(all, {}, [](auto& r) { return Worth(*r); });
  return best == all.end() ? nullptr : *best;
}
void ShowRole(PlayerRoleRank& row, const Account& who) {
  const Rec<PlayerRole> best = Best(who);
  const Rec<RoleConfig> role = best ? XmlSysConfig::GetRoleConfig(best->roleId) : nullptr;
  // Without a character, or without a configuration for it, the row keeps what it already holds.
  if (!role) return;
  row.roleName = role->name, row.rebirth = best->rebirth, row.level = best->level;
  row.head = best->roleId, row.headPlus = 0;  // her head, not the player's
}

// --- The first of all: of the super arena, among those whom somebody plays

int64_t First(Account& me) {
  // Skips the teams with negative ids, so the result may stand below rank 1 of the ladder. 0 means
  // that there is no player in it.
  for (int64_t id : Arena(me, Ladder::kSuper).Order())
    if (id > 0) return id;
  return 0;
}
int32_t& Likes(Account& me, int64_t id) {
  int32_t& likes = me.world.kept.Get<int32_t>("likes." + std::to_string(id));
  constexpr int kPurpose = 5005;
  // 0 stands for a number that was never set. It is then filled with a picked start value and
  // kept, so later calls go on counting from there.
  if (!likes) likes = Others::Pick(id, kPurpose, 100, 900);
  return likes;
}
// One text with five values separated by commas: id, head, name, suit and likes, in this order.
std::string FirstRank(Account& me) {
  const Rec<ArenaTopInfo> first = Arena(me, Ladder::kSuper).Seen(First(me));
  return std::to_string(first->playerId) + "," + std::to_string(first->head) + "," + first->name + "," +
         std::to_string(first->suit) + "," + std::to_string(Likes(me, first->playerId));
}
std::tuple<List<Award>, int32_t> Like(Account& me, int64_t id) {
  // The same code refuses a second like on one day and an id that is not the first, for instance
  // after the order has changed since the client asked.
  if (me.extra->dailyInfo->hasSupport || id != First(me)) throw Refused{kLikedToday, ""};
  me.extra->dailyInfo->hasSupport = 1;
  me.DailyChanged();
  // The raised number is stored and goes back to the client together with the award.
  return {me.GiveText(kForALike), ++Likes(me, id)};
}

const Feature ranks([](Functions& f) {
  f.On(&ReqRank::ArenaRank, [](Account& me) {
    return Board<ArenaRank>(me, Ladder::kArena,
                            [](ArenaRank& row, const ArenaTopInfo& seen) { row.fighting = seen.totalFighting; });
  });
  f.On(&ReqRank::SuperArenaRank, [](Account& me) {
    return Board<SuperArenaRank>(me, Ladder::kSuper, [](SuperArenaRank& row, const ArenaTopInfo& seen) {
      row.totalAttackFighting = seen.totalAttackFighting, row.totalDefendFighting = seen.totalDefendFighting;
    });
  });
  f.On(&ReqRank::LevelRank, [](Account& me) {
    return Boards::By<LevelRank>(
        me, [](Account& who) { return std::pair(who.player->level, who.player->exp); },
        [](LevelRank& row, const Account& who) {
          row.level = who.player->level, row.exp = who.player->exp, row.leagueName = who.player->leagueName;
        });
  });
  f.On(&ReqRank::PlayerRoleRank, [](Account& me) {
    auto worth = [](Account& who) {
      // Players without characters need a value of the same type; zeros put them at the lower end.
      const Rec<PlayerRole> best = Best(who);
      return best ? Worth(*best) : std::tuple(0, 0, 0);
    };
    return Boards::By<PlayerRoleRank>(me, worth, &ShowRole);
  });
  f.On(&ReqRank::FaceRank, [](Account& me) {
    return Boards::By<FaceRank>(
        me, [](Account& who) { return who.player->face; },
        [](FaceRank& row, const Account& who) {
          const Player& p = *who.player;
          row.leagueName = p.leagueName, row.face = p.face, row.faceLevel = p.faceLevel, row.sex = p.sex;
        });
  });
  f.On(&ReqRank::QueryFirstRank, &FirstRank);
  f.On(&ReqSuperPvp::SupportFirstRank, &Like);
});
}  // namespace
}  // namespace server
