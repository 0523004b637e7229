/*
 * Pays each account by mail for the places it holds on eight boards when the new-day handler runs.
 * A table pairs a board's name with a function that works out the account's place at that moment.
 * The handler walks the table, looks up the award row for each place and gathers names and awards
 * into a single mail. No places are stored, so several days are paid by the place held now.
 */
#include "server/features/activities/Packs.h"
#include "server/features/pvp/Ladder.h"
#include "server/game/Boards.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"

// Each morning the boards pay by mail, for the places that the welfare screen lists; who comes after some days, all at once.
namespace server {
namespace {
// Starts from 0, which is also the answer for an account without fighters.
int Best(const Account& who) {
  int best = 0;
  for (const Rec<PlayerRole>& role : who.extra->fighters) best = std::max<int>(best, role->attr->fighting);
  return best;
}

// Counts the accounts whose worth is strictly greater and adds one, so equals share a place:
// worths of 90, 80, 80 and 70 give places 1, 2, 2 and 4. The strict comparison also keeps the
// account from counting itself.
template <int64_t (*kWorth)(const Account&)>
int PlaceBy(Account& me) {
  const int64_t mine = kWorth(me);
  return 1 + static_cast<int>(std::ranges::count_if(Boards::Everybody(me.world),
                                                    [&](Account* other) { return kWorth(*other) > mine; }));
}
int64_t Fighting(const Account& who) { return Others::Fighting(who); }
int64_t Level(const Account& who) { return who.player->level; }
int64_t Charm(const Account& who) { return who.player->face; }
int64_t Role(const Account& who) { return Best(who); }
// The server's own players have neither diamonds nor a story.
int64_t Diamonds(const Account& who) {
  constexpr int kPurpose = 7706, kFewest = 500, kMost = 40000;
  return Others::Is(who.id) ? Others::Pick(who.id, kPurpose, kFewest, kMost) : who.player->diamond;
}
int64_t Gate(const Account& who) { return Others::Is(who.id) ? Others::Level(who.id) : who.extra->career->maxGateId; }

struct Board {
  const char* name;
  int (*place)(Account& me);
};
constexpr Board kBoards[] = {
    {"战力榜", &PlaceBy<&Fighting>}, {"竞技榜", [](Account& me) { return Arena(me, Ladder::kArena).Rank(me.id); }},
    {"队伍榜", &PlaceBy<&Level>},    {"颜值榜", &PlaceBy<&Charm>},
    {"角色榜", &PlaceBy<&Role>},     {"钻石榜", &PlaceBy<&Diamonds>},
    {"副本榜", &PlaceBy<&Gate>},     {"灵犀榜", [](Account& me) { return Arena(me, Ladder::kSuper).Rank(me.id); }}};

const NewDay pays([](Account& me, int days) {
  // Caps the multiplier, so a long absence pays for at most kMostPaid days.
  const int paid = std::min(days, Days::kMostPaid);
  std::string places;
  List<Award> awards;
  for (const Board& board : kBoards) {
    const int place = board.place(me);
    const Rec<AwardConfig> row = PlaceRow(AwardConfig::TYPE_HIGH_RANK_AWARDS, place);
    // A place without an award row adds neither its name nor a prize to the mail.
    if (!row) continue;
    places += (places.empty() ? "" : "，") + std::string(board.name) + "第" + std::to_string(place) + "名";
    for (const Rec<Award>& award : ReadAwards(row->lootInfo)) awards.push_back(award);
  }
  // Without a prize no mail goes out. The amounts are multiplied here, so an award of 200 for 3
  // paid days arrives as 600.
  if (!awards.empty())
    Mails::Send(me, {.title = "排行奖励",
                     .text = paid > 1 ? fmt::format("你是{}，这是{}天的奖励。", places, paid)
                                      : fmt::format("昨天你是{}，这是你的奖励。", places),
                     .awards = WriteAwards(awards, [paid](int64_t num) { return num * paid; })});
});
}  // namespace
}  // namespace server
