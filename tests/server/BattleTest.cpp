/*
 * Fights whole battles between line-ups of a prepared account and replays their records line by
 * line. One test follows anger and changes of form, the other compares a fight with the copy kept
 * for the defender, in which left and right are swapped. Fighters are told apart by role id and
 * side together, since one account fills both sides and its role ids may repeat.
 */
#include "server/game/Battle.h"

#include "server/game/LocalServer.h"
#include "server/game/Replays.h"
#include "server/game/Tables.h"
#include "SetTables.h"
#include "Stepped.h"

namespace server {
namespace {
struct ServerBattle : Stepped {};

// Her client shows full anger as being about to change: so it has to follow, and she changes back.
TEST_F(ServerBattle, WhoIsFullOfAngerTakesHerOtherForm) {
  constexpr int kShift = 900, kShiftBack = 901;
  UseShippedTables();
  LocalServer local;
  const Account& me = *local.world.Prepare("level60");
  const Rec<TeamPosInfo> own = Battle::LineUp(me), others = Battle::LineUp(me, false);
  for (const auto& fighter : own->attackers) EXPECT_GT(fighter->anger, 0) << "or the other form is not loaded";
  std::map<std::pair<int, bool>, int> angry, form;  // who is full of anger; who has which form
  int changes = 0;
  const Rec<BattleField> wave = Battle::Fight({own, &me}, {others, &me});
  for (const auto& line : wave->record->list) {
    const AttackerSnap& who = *line->attacker;
    const std::pair key(who.roleId, who.isLeft);
    // Anger is judged as it stood after her last appearance: if it was full then, her next line
    // has to be a change of form.
    if (who.skillId == kShift || who.skillId == kShiftBack) {
      // A form starts as 0, so the first change may be either one; after that the two must
      // alternate.
      EXPECT_NE(form[key], who.skillId);
      form[key] = who.skillId;
      ++changes;
    } else EXPECT_FALSE(angry[key]) << who.roleId;
    angry[key] = who.anger >= PlayerRole::MAX_ANGER;
    // Being struck can fill her anger too, so those who are hit are updated as well.
    for (const auto& struck : line->defencers)
      angry[{struck->roleId, struck->isLeft}] = struck->anger >= PlayerRole::MAX_ANGER;
  }
  // Without this a battle in which nobody changes would pass.
  EXPECT_GT(changes, 6);
}

// Follows the blows of a record, and tells how many stand in the end: left and right.
std::pair<int, int> Played(const BattleField& field) {
  std::map<std::pair<int, bool>, int64_t> hp;
  for (const Rec<BattleTeam>& team : {field.left, field.right})
    for (const auto& a : team->attackerSnap) hp[{a->roleId, a->isLeft}] = a->hp;
  // A blow at somebody unknown would add an entry to the map, which the comparison at the end
  // notices.
  const size_t units = hp.size();
  for (const auto& line : field.record->list) {
    for (const auto& effect : line->list) {
      EXPECT_EQ(effect->attackLeft, line->attacker->isLeft);
      // Damage is negative and must cross to the other side; healing may stay on its own.
      if (effect->hp[0] < 0) EXPECT_NE(effect->attackLeft, effect->defencerLeft);
      int64_t& left = hp[{effect->defenceRoleId, effect->defencerLeft}];
      // Held at zero: 50 left and a blow of 80 give 0, so later healing counts from there.
      left = std::max<int64_t>(left + effect->hp[0], 0);
    }
    for (const auto& struck : line->defencers) {
      int64_t& left = hp[{struck->roleId, struck->isLeft}];
      // The upper limit is applied once per line and stored back: 900 healed by 300 with a maximum
      // of 1000 gives 1000, which the snapshot must show.
      EXPECT_EQ(left = std::min(left, struck->maxhp), struck->hp) << struck->roleId;
    }
  }
  EXPECT_EQ(hp.size(), units);
  auto standing = [&](bool side) {
    return static_cast<int>(
        std::ranges::count_if(hp, [side](auto& unit) { return unit.first.second == side && unit.second > 0; }));
  };
  return {standing(true), standing(false)};
}

TEST_F(ServerBattle, WhoWasAttackedSeesTheBattleFromHisSide) {
  UseShippedTables();
  LocalServer local;
  Account& me = *local.world.Prepare("level60");
  const int pet = me.extra->petList[0]->petId;
  for (const int advantage : {0, 300}) {  // percent, of who is attacked
    const Rec<TeamPosInfo> attackers = Battle::LineUp(me), own = Battle::LineUp(me, false);
    Battle::Toughen(*own, advantage);
    // One defender fewer in the even round; the two sides then differ in size, so a copy that was
    // not swapped shows.
    if (!advantage) own->attackers.resize(own->attackers.size() - 1);
    const Rec<BattleField> fought = Battle::Fight({attackers, &me, pet}, {own, &me});
    fought->progressId = 7 + advantage;
    fought->result->gold = 100;
    const auto [his, mine] = Played(*fought);
    const Rec<BattleField> seen = Replays::Of(me, Replays::KeepForDefender(me, *fought));
    EXPECT_EQ(Played(*seen), std::pair(mine, his));
    EXPECT_EQ(seen->left->attackerSnap.size(), own->attackers.size());
    // Just the attacker brought a pet, and in the copy it stands on the right.
    EXPECT_EQ(seen->right->pet->roleInfo->name, fought->left->pet->roleInfo->name);
    EXPECT_NE(seen->record->leftWin, fought->record->leftWin);
    EXPECT_EQ(seen->result->leftWin, seen->record->leftWin);
    // The dead are counted for the defender: six lined up and two standing would make four.
    EXPECT_EQ(seen->result->roleDead, own->attackers.size() - mine);
    EXPECT_EQ(seen->result->star > 0, seen->result->leftWin);
    EXPECT_EQ(seen->result->gold, 0) << "that was the attacker's";
    // Keeping the copy must leave the original record as it was.
    EXPECT_EQ(Played(*fought), std::pair(his, mine)) << "the attacker goes on with it";
  }
}
}  // namespace
}  // namespace server
