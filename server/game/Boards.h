#pragma once
#include "server/game/Others.h"

// Ranking boards: whoever plays here and the server's own players, the best first, with the asking player's own row.
//   f.On(&ReqRank::LevelRank, [](Account& me) {
//     return Boards::By<LevelRank>(me, [](Account& who) { return who.player->level; },
//                                  [](LevelRank& row, Account& who) { row.level = who.player->level; });
//   });
namespace server::Boards {
constexpr int kRows = 50;

inline std::vector<Account*> Everybody(World& world) {
  for (int64_t id : Others::All()) world.Find(id);
  std::vector<Account*> all;
  for (auto& [id, account] : world.Accounts())
    if (account->player) all.push_back(account.get());
  return all;
}

template <class Row, class Fill>
Rec<Row> RowOf(Account& who, int rank, Fill fill) {
  auto row = New<Row>();
  const Player& p = *who.player;
  row->rank = rank, row->name = p.name, row->head = p.head, row->headPlus = p.headPlus, row->uid = who.id;
  fill(*row, who);
  return row;
}

template <class Row, class Worth, class Fill>
std::tuple<List<Row>, Rec<Row>> By(Account& me, Worth worth, Fill fill) {
  std::vector<Account*> all = Everybody(me.world);
  std::ranges::sort(all, std::greater(), [&](Account* who) { return std::pair(worth(*who), -who->id); });
  List<Row> rows;
  Rec<Row> own;
  for (int i = 0; i < static_cast<int>(all.size()); ++i) {
    Account& who = *all[static_cast<size_t>(i)];
    if (i >= kRows && &who != &me) continue;
    Rec<Row> row = RowOf<Row>(who, i + 1, fill);
    if (&who == &me) own = row;
    if (i < kRows) rows.push_back(row);
  }
  return {rows, own};
}
}  // namespace server::Boards
