/*
 * Stores battles as Base64 text in an account's three parallel lists: ids, next ids and fields.
 * They must grow and shrink together, because one index serves all three. Keep links a battle to
 * the one before it and appends it, Of finds the index by id and decodes the text, and After
 * follows the link. KeepForDefender turns a copy round first and then goes through Keep.
 */
#include "server/game/Replays.h"

#include "engine/Texts.h"
#include "net/Message.h"
#include "net/ReceiveMsg.h"
#include "server/game/Battle.h"

namespace server {
namespace {
constexpr int kKept = 60, kGone = 30026;

List<int64_t>& Ids(Account& me) { return me.kept.Get<List<int64_t>>("replays.ids"); }
// For each the one that comes after it in its match; 0: none. Earlier servers took whichever was kept next.
List<int64_t>& Nexts(Account& me) {
  const List<int64_t>& ids = Ids(me);
  List<int64_t>& nexts = me.kept.Get<List<int64_t>>("replays.nexts");
  // Fills in links where the list is shorter than the ids: 5, 6, 7 without links get 6, 7, 0. Keep
  // calls this before it appends, or the newest battle would be linked to one of another match.
  for (int i = nexts.size(); i < ids.size(); ++i) nexts.push_back(i + 1 < ids.size() ? ids[i + 1] : 0);
  return nexts;
}
// As the protocol writes them: ten times shorter than everything else that is kept.
List<std::string>& Fields(Account& me) { return me.kept.Get<List<std::string>>("replays"); }

std::string Write(const BattleField& field) {
  Message bytes(kVersion);
  bytes.Send(&field);
  return Texts::ToBase64(bytes.FormatLocal());
}
Rec<BattleField> Read(const std::string& field) {
  ReceiveMsg bytes(Texts::FromBase64(field).value_or(""), kVersion);
  return bytes.ReceiveObj<Rec<BattleField>>();
}

void Turn(bool& left) { left = !left; }
void Turn(const Rec<BattleTeam>& team) {
  if (team->pet) Turn(team->pet->isLeft);
  for (const auto& fighter : team->attackerSnap) Turn(fighter->isLeft);
}
void Turn(BattleLine& line) {
  if (line.attacker) Turn(line.attacker->isLeft);
  for (const auto* snaps : {&line.subAttacker, &line.defencers})
    for (const auto& snap : *snaps) Turn(snap->isLeft);
  for (const auto& effect : line.list) Turn(effect->attackLeft), Turn(effect->defencerLeft);
}

// The left side as the battle has left it.
TeamPosInfo Survivors(const BattleField& field) {
  TeamPosInfo team;
  for (const auto& fighter : field.left->attackerSnap) team.attackers.push_back(New<Attacker>(*fighter));
  // A later line overwrites the hp of an earlier one, so the last value stays. Who is never a
  // defender keeps the hp of the line-up.
  for (const auto& line : field.record->list)
    for (const auto& snap : line->defencers)
      if (const auto one = team.attackers.Find([&](auto& a) { return snap->isLeft && a->roleId == snap->roleId; }))
        one->hp = snap->hp;
  return team;
}
}  // namespace

int64_t Replays::Keep(Account& me, const BattleField& field, int64_t before) {
  List<int64_t>&ids = Ids(me), &nexts = Nexts(me);
  if (const int at = ids.IndexOf(before); at >= 0) nexts[at] = field.progressId;
  List<std::string>& fields = Fields(me);
  ids.push_back(field.progressId), fields.push_back(Write(field)), nexts.push_back(0);
  // The oldest entry has index 0 in each list: the 61st battle pushes out the first.
  if (ids.size() > kKept) ids.erase(ids.begin()), fields.erase(fields.begin()), nexts.erase(nexts.begin());
  return field.progressId;
}

int64_t Replays::KeepForDefender(Account& me, const BattleField& field, int64_t before) {
  // Writing and reading back gives a deep copy, so the turning below does not reach the caller's
  // battle.
  const Rec<BattleField> his = Read(Write(field));
  std::swap(his->left, his->right);
  Turn(his->left), Turn(his->right);
  for (const auto& line : his->record->list) Turn(*line);
  Turn(his->record->leftWin);
  his->result = New<BattleResult>();  // the attacker's awards are not his
  his->result->player = New<LevelAndExp>();
  const bool won = his->result->leftWin = his->record->leftWin;
  // Needs the sides and flags turned already, since it counts who stands on the left.
  const TeamPosInfo survivors = Survivors(*his);
  his->result->roleDead = Battle::Fallen(survivors);
  his->result->star = won ? Battle::Stars(survivors) : 0;
  return Keep(me, *his, before);
}

Rec<BattleField> Replays::Of(Account& me, int64_t id) {
  const List<int64_t>& ids = Ids(me);
  const auto at = std::ranges::find(ids, id);
  if (at == ids.end()) throw Refused{kGone, ""};
  return Read(Fields(me)[static_cast<int>(at - ids.begin())]);
}
int64_t Replays::After(Account& me, int64_t id) {
  const int at = Ids(me).IndexOf(id);
  return at < 0 ? 0 : Nexts(me)[at];
}
}  // namespace server
