/*
 * Drives three challenges by taps and drags, and checks the shown texts against the server's
 * account and the progress it keeps under names in me().kept. The lambdas board and run fetch that
 * progress at each call, so they can still be used after Restart. The tests also write to the
 * account to make a fight easy, hopeless or needless, which decides the way the screens take.
 * Steps build on one another: after a missed window later taps would hit the wrong screen, hence
 * the many ASSERTs.
 */
#include "config/XmlSysConfig.h"
#include "hub/Road.h"
// From the hub into the daily challenges, fought as a player would, and what is left of them when the server has started anew.
namespace {
struct ChallengeRoad : Journey {
  ChallengeRoad() : Journey(Whole) {}

  void SetUp() override { Journey::SetUp(), Begin("level60"); }
  void DragFrom(int x, int y, int toX, int toY) {
    // Positions count from the top left of a screen of 960 by 540, the canvas from its middle with
    // y upwards: (762, 318) becomes (282, -48).
    const auto pixel = [](int x, int y) { return UIRoot::Current()->ToPixel({x - 480, 270 - y}); };
    person.Drag(pixel(x, y), pixel(toX, toY));
  }
};
}  // namespace

TEST_F(ChallengeRoad, GoldIsWonUntilTheTriesAreUsedUp) {
  person.Tap("挑战");
  ASSERT_TRUE(person.Sees("金币副本", 5)) << Texts();
  person.Wait(1);
  person.Tap("金币副本");
  ASSERT_TRUE(person.Sees("剩余次数 3/3", 5)) << Texts();
  EXPECT_TRUE(person.Sees("12万", 5)) << "what the hardest brings that is open" << Texts();
  person.Wait(1);
  const int64_t before = me().player->gold;
  TapAt(602, 123);  // the first difficulty
  const auto won = Open("BattleVictoryController");
  // At most 300 taps with half a second after each, so a fight that does not end fails the next
  // check instead of hanging.
  for (int taps = 0; taps < 300 && !won(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
  ASSERT_TRUE(won()) << Texts();
  person.Wait(5);
  EXPECT_EQ(me().player->gold, before + 40000);
  person.Tap("返回");
  ASSERT_TRUE(person.WaitFor(Open("GoldBattleController"), 20)) << Texts();
  ASSERT_TRUE(person.Sees("剩余次数 2/3", 5)) << Texts();  // won with three stars, so it goes faster now
  person.Wait(1);
  for (const char* left : {"剩余次数 1/3", "剩余次数 0/3"}) {
    person.Tap("快速");
    ASSERT_TRUE(person.Sees("扫荡完成", 5)) << Texts();
    person.Wait(1);
    person.TapThing("close");
    EXPECT_TRUE(person.Sees(left, 5)) << Texts();
    person.Wait(1);
  }
  person.Tap("快速");  // refused
  person.Wait(1);
  // One fight and two quick ones pay 40000 each. The press at 0/3 must add nothing, or this would
  // be 160000.
  EXPECT_EQ(me().player->gold, before + 3 * 40000);

  Restart();
  Back();
  EXPECT_TRUE(person.Sees("[ed2e2e]0[-][87523e]/3", 5)) << Texts();
}

TEST_F(ChallengeRoad, ABoardIsTurnedToItsBombAndResetAndStaysAsItIs) {
  // Set on both sides, so that what the client offers and what the server allows agree.
  me().player->vipLevel = UserInstance::UserData()->vipLevel = 3;
  const auto board = [this] { return me().kept.Get<Rec<PlayerStar>>("starCards.board"); };
  // Cards lie in rows of five, 130 apart across and 147 down: card 7 is in column 2 of row 1, at
  // (352, 303).
  const auto turn = [this](int card) { TapAt(92 + 130 * (card % 5), 156 + 147 * (card / 5)); };
  // Gives the first card of this type. The board must hold one, as nothing else ends the search.
  const auto find = [&](int type) {
    int at = 0;
    while (board()->cardList[at]->type != type) ++at;
    return at;
  };
  person.Tap("挑战");
  person.Wait(1);
  person.Tap("星座棋盘");
  ASSERT_TRUE(person.Sees("双倍", 5)) << Texts();
  person.Wait(1);
  const StarCard& lucky = *board()->cardList[0];
  const int64_t before = me().Count(Award::TYPE_ITEM, lucky.goodsId);
  TapAt(760, 128);  // twice as much
  turn(0);
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  person.Tap("确定");
  person.Wait(1);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, lucky.goodsId), before + 2 * lucky.starNum);

  // Lowered on the server's board before the card is turned, so that the fight is made from the
  // small number.
  board()->cardList[1]->starNum = 1;  // an easy fight
  turn(1);
  person.Wait(2);
  EXPECT_EQ(board()->cardList[1]->state, StarCard::STATE_OPEN);
  // Such a card takes two taps: the first has opened it, this one begins the fight.
  turn(1);
  const auto over = [&] { return Open("BattleVictoryController")() || Open("BattleFailController")(); };
  for (int taps = 0; taps < 300 && !over(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
  ASSERT_TRUE(Open("BattleVictoryController")()) << Texts();
  person.Wait(5);
  person.Tap("返回");
  ASSERT_TRUE(person.Sees("胜利", 20) || person.WaitFor(Open("StarpveController"), 10)) << Texts();
  person.Wait(2);
  EXPECT_EQ(board()->cardList[1]->state, StarCard::STATE_WIN);

  // A friend fights with his own team, and with his pets.
  int fight = 2;
  while (board()->cardList[fight]->type != StarCard::TYPE_BATTLE) ++fight;
  person.Wait(1);
  turn(fight);
  person.Wait(2);
  // Asks for help between the two taps on the card. The second tap then opens the list of friends
  // instead of starting the fight with his own team.
  TapAt(882, 250);
  turn(fight);
  ASSERT_TRUE(person.Sees("求助好友", 5)) << Texts();
  person.Wait(1);
  TapAt(300, 148);
  ASSERT_TRUE(person.Sees("谁来帮忙？", 30)) << Texts();
  const Rec<BattlePosInfo> lineUps = me().kept.Get<Rec<BattlePosInfo>>("battle.lineUps");
  // The last entry of the battle's rules is the id of the friend who was chosen, by which his
  // account is found.
  const server::Account& friendly = *local->world.Find(me().kept.Get<List<int64_t>>("battle.rules").back());
  EXPECT_EQ(lineUps->left[0]->attackers[0]->roleId, friendly.extra->playerDefaultRole->rIds[0]);
  EXPECT_TRUE(person.Sees(XmlSysConfig::FindPetConfigById(friendly.extra->petList[0]->petId)->name, 5)) << Texts();
  while (!over()) person.TapAt({480, 60}), person.Wait(0.5);
  person.Wait(5);
  person.Tap("返回");
  ASSERT_TRUE(person.WaitFor(Open("StarpveController"), 20)) << Texts();
  person.Wait(2);
  EXPECT_TRUE(board()->stuntState & PlayerStar::STUNT_HELP);

  turn(find(StarCard::TYPE_BOMB));
  ASSERT_TRUE(person.Sees("游戏结束", 5)) << Texts();
  person.Tap("确定");
  person.Wait(1);
  TapAt(882, 128);
  ASSERT_TRUE(person.Sees("是否确认重置星座副本", 5)) << Texts();
  person.Tap("确定");
  person.Wait(2);
  EXPECT_EQ(UserInstance::DailyInfo()->turnCardCount, 0);
  turn(0);
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  person.Tap("确定");
  person.Wait(1);

  Restart();
  EXPECT_EQ(board()->cardList[0]->state, StarCard::STATE_OPEN);
  Back();
  // The reset put the count of turned cards back to 0 and one was turned since, so 14 of 15 are
  // left. The text begins in the middle of a colour mark.
  EXPECT_TRUE(person.Sees("14[-][87523e]/15", 5)) << Texts();
}

// Up the tower: a floor that is lost wounds both sides, and wounds stay.
TEST_F(ChallengeRoad, AFloorOfTheTowerIsLostAndThenWonWithTheWoundsKept) {
  const auto run = [this]() -> DreamPagoda& { return *me().kept.Get<Rec<DreamPagoda>>("tower"); };
  // Takes one fight from the floor's screen to its end and back again, so it can be called twice.
  // The first 挑战 opens the line-up and the second begins the fight. A failed ASSERT in here leaves
  // the lambda, not the test.
  const auto fight = [&](const char* ending) {
    person.Tap("挑战");
    EXPECT_TRUE(person.Sees("战力:", 5)) << Texts();
    person.Wait(1);
    DragFrom(762, 318, 594, 356);  // somebody out of the list takes the first place
    person.Tap("挑战");
    const auto ended = Open(ending);
    ASSERT_TRUE(person.Sees("跳过", 30)) << Texts();
    for (int taps = 0; taps < 60 && !ended(); ++taps) {  // also while somebody speaks or strikes
      if (Person::CanTap("跳过")) person.Tap("跳过");
      person.Wait(0.5);
    }
    ASSERT_TRUE(ended()) << Texts();
    person.Wait(5);
    person.Tap("返回");
    EXPECT_TRUE(person.WaitFor(Open("DreamTowerController"), 20)) << Texts();
    person.Wait(2);
  };
  person.Tap("挑战");
  person.Wait(1);
  person.Tap("梦幻之塔");
  ASSERT_TRUE(person.Sees("剩余次数 3/3", 5)) << Texts();
  person.Wait(1);
  person.Tap("挑战");
  ASSERT_TRUE(person.Sees("本场剩余", 5)) << Texts();
  run().doorList[1]->buff[0]->filterIds = me().extra->playerDefaultRole->rIds;  // favours all of them
  person.Wait(1);
  TapAt(480, 250);
  ASSERT_TRUE(person.Sees("选择这扇门", 5)) << Texts();
  person.Tap("确定");
  ASSERT_TRUE(person.Sees("第 1/15 层", 5)) << Texts();
  person.Wait(1);

  person.Tap("挑战");
  ASSERT_TRUE(person.Sees("战力:", 5)) << Texts();
  person.Wait(1);
  DragFrom(762, 430, 762, 150);  // a list that was scrolled begins anew the next time
  person.Wait(1);
  TapAt(38, 28);
  ASSERT_TRUE(person.Sees("第 1/15 层", 5)) << Texts();
  person.Wait(1);

  std::map<int, int> attacks;
  // exchange puts in 1 and returns the old attack, which is kept by role so that it can be given
  // back after the restart. With an attack of 1 the team is sure to lose.
  for (auto& role : me().extra->fighters) attacks[role->roleId] = std::exchange(role->attr->attack, 1);
  fight("BattleFailController");
  // A lost floor does not count as passed, so he is still on the first.
  EXPECT_EQ(run().progress, 1);
  // The drag put somebody else into the first place, so it no longer holds the first of his usual
  // team.
  EXPECT_NE(run().battleRoleList[0], me().extra->playerDefaultRole->rIds[0]);
  const auto wounded = [](auto& who) { return who->hp < who->hpMax; };
  ASSERT_TRUE(run().roleInfoList.Find(wounded)) << "of the team";
  const auto boss = run().npcInfoList.Find(wounded);
  ASSERT_TRUE(boss);
  EXPECT_TRUE(person.Sees(fmt::format("{}/{}", boss->hp, boss->hpMax), 5)) << Texts();
  // The door tapped in the middle is number 1 of the list, and its buff is kept for the floors to
  // come.
  EXPECT_EQ(me().kept.Get<List<int32_t>>("tower.buffs")[0], run().doorList[1]->buff[0]->id);

  Restart();
  for (auto& role : me().extra->fighters) role->attr->attack = attacks[role->roleId];
  const int64_t before = me().Count(Award::TYPE_ITEM, 96);
  fight("BattleVictoryController");
  EXPECT_TRUE(person.Sees("本场剩余", 5)) << Texts();
  EXPECT_EQ(run().progress, 2);
  // The team won with its full attack, yet somebody is still hurt: neither the restart nor the
  // victory heals.
  EXPECT_TRUE(run().roleInfoList.Find(wounded));
  EXPECT_GT(me().Count(Award::TYPE_ITEM, 96), before);

  run().maxPassToday = 0;  // as if this difficulty had been finished: the next floor needs no fight
  person.Wait(1);
  TapAt(200, 250);
  person.Tap("确定");
  ASSERT_TRUE(person.Sees("第 2/15 层", 5)) << Texts();
  person.Wait(1);
  person.Tap("挑战");
  ASSERT_TRUE(person.Sees("扫荡", 5)) << Texts();
  person.Wait(1);
  person.Tap("扫荡");
  ASSERT_TRUE(person.Sees("第2层", 10)) << Texts();
  person.Wait(1);
  person.Tap("继续");
  EXPECT_TRUE(person.Sees("本场剩余", 5)) << Texts();
  // The sweep passes the second floor just as a won fight would.
  EXPECT_EQ(run().progress, 3);
}
