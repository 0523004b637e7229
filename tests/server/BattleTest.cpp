#include "server/game/Battle.h"

#include "server/game/LocalServer.h"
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
    if (who.skillId == kShift || who.skillId == kShiftBack) {
      EXPECT_NE(form[key], who.skillId);
      form[key] = who.skillId;
      ++changes;
    } else EXPECT_FALSE(angry[key]) << who.roleId;
    angry[key] = who.anger >= PlayerRole::MAX_ANGER;
    for (const auto& struck : line->defencers)
      angry[{struck->roleId, struck->isLeft}] = struck->anger >= PlayerRole::MAX_ANGER;
  }
  EXPECT_GT(changes, 6);
}
}  // namespace
}  // namespace server
