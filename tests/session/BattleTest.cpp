/*
 * Plays the story's battles through the client's own requests and checks the answers against the
 * server's account. Begin starts a gate and keeps its progressId, which Ask needs to fetch a wave,
 * so Begin has to come first. Both run the loop a few steps, since the answers arrive through
 * callbacks. CheckRecord then replays a wave line by line from the hit points in its first
 * snapshots.
 */
#include "server/game/Battle.h"

#include "engine/Random.h"
#include "requests/ReqBattle.h"
#include "session/Declined.h"
#include "session/Session.h"

namespace server {
namespace {
// The story's battles, asked for by a client that plays against the local server.
struct BattleTest : Session {
  void SetUp() override {
    Session::SetUp();
    // With a fixed seed the battles go the same way in each run.
    Random::Seed(7);
  }
  Rec<BattlePosInfo> start;
  Rec<BattleField> wave;

  void Begin(int gate) {
    ReqBattle().StartFight([this](const Rec<BattlePosInfo>& s) { start = s; }, gate, 0, 0, 0);
    Loop::Steps(5);
    ASSERT_TRUE(start);
  }
  void Ask(int number, int pet = 0) {
    // Cleared first, so that a missing answer shows as null and not as the wave before.
    wave = nullptr;
    ReqBattle().PveNext([this](const Rec<BattleField>& w) { wave = w; }, start->progressId, number, pet);
    Loop::Steps(5);
  }
};

// What the lines tell must add up to what the snapshots say, and nobody acts or is struck who has fallen.
void CheckRecord(const BattleField& wave) {
  // The side belongs to the key, because the same role id can stand on both sides.
  std::map<std::pair<int, bool>, int64_t> hp;
  for (const auto& team : {wave.left, wave.right})
    for (const auto& a : team->attackerSnap) hp[{a->roleId, a->isLeft}] = a->hp;
  for (const auto& line : wave.record->list) {
    const std::pair me(line->attacker->roleId, line->attacker->isLeft);
    // Round 0 is left out: the pet acts there, and it has no entry in the map, for which at()
    // would throw.
    if (line->round > 0) EXPECT_GT(hp.at(me), 0);
    for (const auto& effect : line->list) {
      int64_t& left = hp.at({effect->defenceRoleId, effect->defencerLeft});
      EXPECT_GT(left, 0);
      // The change is signed: harm is negative and healing positive. It is added after the check
      // above, so a blow may kill, but the next one must not find the same target.
      left += effect->hp[0];
    }
    for (const auto& snap : line->defencers) {
      // The sum may go below zero while a snapshot stops there: 50 left and a blow of 80 give -30
      // here and 0 in the snapshot.
      EXPECT_EQ(snap->hp, std::max<int64_t>(hp.at({snap->roleId, snap->isLeft}), 0));
      EXPECT_EQ(snap->isAlive, snap->hp > 0);
    }
  }
}

TEST_F(BattleTest, AGateIsWonWaveAfterWave) {
  Play("level60");
  Account& me = this->me();
  const int energy = me.player->energy, gold = me.player->gold;
  Begin(65);
  EXPECT_EQ(start->left[0]->attackers.size(), 6);
  EXPECT_EQ(start->right.size(), 2);
  Ask(1, 2);
  ASSERT_TRUE(wave && wave->record->leftWin && !wave->terminal);
  EXPECT_EQ(wave->record->list[0]->attacker->roleId, 9999) << "the pet comes first";
  CheckRecord(*wave);
  const int lines = wave->record->list.size();
  // Asked without the pet this time, yet the answer is the stored one. A wave fought anew could
  // end differently, and a client that lost an answer could try its luck again.
  Ask(1);
  EXPECT_EQ(wave->record->list.size(), lines) << "a lost answer comes again as it was";
  EXPECT_EQ(me.player->energy, energy) << "only a victory costs energy";
  Ask(2);
  ASSERT_TRUE(wave && wave->record->leftWin && wave->terminal);
  CheckRecord(*wave);
  EXPECT_EQ(wave->result->star, 3);
  EXPECT_EQ(wave->result->roles.size(), 6);
  EXPECT_FALSE(wave->result->list.empty());
  EXPECT_EQ(me.player->energy, energy - me.extra->gameWorldConfig->vitNormal);
  const auto& pet = wave->result->petAward;  // one that he has already becomes gold
  EXPECT_EQ(me.player->gold, gold + wave->result->gold + (pet ? pet->money : 0));
  // Read from the client's state and not from the server's account, so the victory has also
  // arrived there.
  EXPECT_EQ(UserInstance::instance->playerExtra->career->maxGateId, 65);
}

TEST_F(BattleTest, WhoIsTooWeakLosesAndMayReviveOnce) {
  Play("level60");
  Account& me = this->me();
  // Changed in the server's account, where the battle is reckoned, so that the first gate is
  // surely lost.
  for (auto& role : me.extra->fighters) role->attr->attack = role->attr->defence = 1;
  Begin(1);
  Ask(1);
  ASSERT_TRUE(wave);
  EXPECT_FALSE(wave->record->leftWin);
  EXPECT_TRUE(wave->revive);
  CheckRecord(*wave);
  // The answer is a new wave in which revive is no longer offered.
  ReqBattle().PveRevive([this](const Rec<BattleField>& w) { wave = w; }, start->progressId);
  Loop::Steps(5);
  EXPECT_FALSE(wave->revive);
  EXPECT_EQ(wave->left->attackerSnap[0]->hp, wave->left->attackerSnap[0]->hpMax) << "all stand up again";
}

// A new player with the guide's first team passes the first gates.
TEST_F(BattleTest, TheFirstGatesAreForBeginners) {
  Play("new");
  DeclineGuide();
  Account& me = this->me();
  // Three characters; a 0 is an empty place in the team.
  me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
  for (int gate : {1, 2, 3}) {
    // Filled up before each gate, so that only the team's strength decides.
    me.player->energy = 100;
    Begin(gate);
    Ask(1);
    ASSERT_TRUE(wave && wave->record->leftWin) << gate;
    Ask(2);
    EXPECT_TRUE(wave && wave->record->leftWin) << gate;
    EXPECT_LE(wave->record->list.back()->round, 12) << "a battle must not drag on";
  }
}
}  // namespace
}  // namespace server
