/*
 * Lets a kept player fight, trade and rob through the request classes, and compares the answers
 * with what the local server has stored. Ladders are lists of player ids in the order of rank, so
 * a test can move somebody by moving his id. Shops, reports and saved teams are likewise lists
 * kept with the world or the account, which tests change directly to bring about a rare state. A
 * few tests at the end of a theme open the arena's screen to see that it follows the server.
 * Fights take two requests: the start returns a progress id, and the next one settles the fight
 * with it.
 */
#include "entities/AllRecords.h"
#include "features/pvp/arena/ArenaController.h"
#include "features/pvp/arena/ArenaPage.h"
#include "hub/Hub.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqBattleRob.h"
#include "requests/ReqExchangeMall.h"
#include "requests/ReqMail.h"
#include "requests/ReqPvpRecord.h"
#include "requests/ReqPvpSearch.h"
#include "requests/ReqRank.h"
#include "requests/ReqSuperArenaMall.h"
#include "requests/ReqSuperBattle.h"
#include "requests/ReqSuperPvp.h"
#include "requests/ReqSuperPvpRecord.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/Replays.h"
#include "server/game/SuperTeams.h"

// Fights for places and fragments, as the server settles them.
namespace {
// The players are kept, so that a test can restart and find its results again.
struct Pvp : Hub {
  void SetUp() override {
    Hub::SetUp();
    KeepPlayers();
    LogIn("level60");
  }
  // Asks and waits for the answer.
  template <class Request>
  static void Ask(Request request) {
    // The answer arrives while the loop runs. Callbacks write to the caller's locals, so they
    // count on being called before this returns.
    request();
    Loop::StepFor(.5);
  }
  // Raises only what decides a fight. The rating "fighting" stays as it was, so choices made by
  // rating don't change.
  void MakeStrong(int times) {
    for (auto& role : me().extra->fighters) {
      role->attr->attack *= times, role->attr->maxhp *= times;
      role->attr->defence *= times;
    }
  }
  // Asks the server anew each time. 0 means that no answer came.
  int Rank() {
    int rank = 0;
    Ask([&] { ReqBattleArena().IndexView([&](auto&, const Rec<ArenaTopInfo>& own, int) { rank = own->rank; }); });
    return rank;
  }
};

TEST_F(Pvp, WhoWinsInTheArenaChangesPlacesAndStaysThere) {
  MakeStrong(50);
  List<ArenaTopInfo> opponents;
  int before = 0;
  Ask([&] {
    ReqBattleArena().IndexView(
        [&](const List<ArenaTopInfo>& all, const Rec<ArenaTopInfo>& own, int) { opponents = all, before = own->rank; });
  });
  ASSERT_EQ(opponents.size(), 10);
  // The first place has the smallest number, so the best opponent is the minimum.
  const auto best = *std::ranges::min_element(opponents, {}, [](auto& who) { return who->rank; });
  // Places change only when the loser stood in front, so the rest of the test needs an opponent
  // who does.
  ASSERT_LT(best->rank, before);
  const int score = me().player->score;
  Rec<BattlePosInfo> lineUps;
  Ask([&] { ReqBattleArena().StartFight([&](const Rec<BattlePosInfo>& l) { lineUps = l; }, best->playerId); });
  ASSERT_TRUE(lineUps);
  Rec<ArenaTopChange> change;
  Ask([&] {
    ReqBattleArena().NextFight([&](auto&, const Rec<ArenaTopChange>& c) { change = c; }, lineUps->progressId, 0);
  });
  ASSERT_TRUE(change);
  EXPECT_EQ(change->nowRank, best->rank);
  EXPECT_GT(change->awardNum, 0) << "a new best place";
  EXPECT_GT(me().player->score, score);
  EXPECT_EQ(UserInstance::DailyInfo()->dailyArenaInfo->count, 1) << "it was pushed";
  EXPECT_EQ(me().kept.Get<List<GameITN>>("packages.blessed").size(), 2) << "a victory opens those for gold and energy";

  // A refused request leaves this untouched. Without the reset the line-ups of the first fight
  // would look like an answer.
  lineUps = nullptr;
  Ask([&] { ReqBattleArena().StartFight([&](const Rec<BattlePosInfo>& l) { lineUps = l; }, best->playerId); });
  EXPECT_FALSE(lineUps) << "there is a pause";

  List<PvpArenaRecord> reports;
  Ask([&] { ReqPvpRecord().QueryArenaRecord([&](const List<PvpArenaRecord>& all) { reports = all; }, 0); });
  ASSERT_GE(reports.size(), 2) << "somebody had attacked before";
  // The newest report comes first.
  EXPECT_EQ(reports[0]->defendId, best->playerId);

  Restart();
  Loop::StepFor(3);
  EXPECT_EQ(me().extra->dailyInfo->dailyArenaInfo->count, 1);
  EXPECT_EQ(Rank(), best->rank);
  Rec<BattleField> again;
  // The replay is fetched by an id from before the restart, so the recording must have been stored
  // too.
  Ask([&] { ReqPvpRecord().Playback([&](const Rec<BattleField>& f) { again = f; }, reports[0]->id); });
  ASSERT_TRUE(again);
  EXPECT_TRUE(again->record->leftWin);
}

TEST_F(Pvp, ThreeBattlesDecideTheMatch) {
  MakeStrong(50);
  constexpr int64_t kNobodys = -1;
  Rec<BattlePosInfo> lineUps;
  Rec<SuperPvpBattleInfo> match;
  Rec<ArenaTopChange> change;
  auto started = [&](const Rec<BattlePosInfo>& l) { lineUps = l; };
  auto fought = [&](auto&, const Rec<SuperPvpBattleInfo>& m) { match = m; };
  // The order A, B, C is enforced by the server: out of turn no line-ups come.
  Ask([&] { ReqSuperBattle().StartFightB(started, kNobodys); });
  EXPECT_FALSE(lineUps) << "A comes first";
  Ask([&] { ReqSuperBattle().StartFightA(started, kNobodys); });
  ASSERT_TRUE(lineUps);
  Ask([&] { ReqSuperBattle().NextFightA(fought, lineUps->progressId); });
  Ask([&] { ReqSuperBattle().StartFightB(started, kNobodys); });
  Ask([&] { ReqSuperBattle().NextFightB(fought, lineUps->progressId); });
  Ask([&] { ReqSuperBattle().StartFightC(started, kNobodys); });
  // Only the third battle's answer carries the change of places, as the match is decided with it.
  Ask([&] {
    ReqSuperBattle().NextFightC(
        [&](auto&, const Rec<SuperPvpBattleInfo>& m, const Rec<ArenaTopChange>& c) { match = m, change = c; },
        lineUps->progressId);
  });
  ASSERT_TRUE(match && change);
  EXPECT_EQ(match->winTimes, 3);
  EXPECT_LE(change->nowRank, change->oldRank);
  int64_t third = 0;
  Ask([&] {
    // The match names its recordings in a chain. The text in "extral" is an id, and asking with it
    // yields the id of the third battle. "lineUps" still holds that battle, since C was started
    // last.
    ReqSuperPvpRecord().PlayBackSecond([&](auto&, int64_t id) { third = id; }, kNobodys, std::stoll(match->extral));
  });
  EXPECT_EQ(third, lineUps->progressId);
}

// Power tells how they fight when they stand as many as the player's.
TEST_F(Pvp, OthersFieldSixInEachTeamOfTheSuperArena) {
  namespace SuperTeams = server::SuperTeams;
  // One of the players whom the server itself provides, chosen by his distance from the first id.
  server::Account& other = *local->world.Find(server::Others::kFirst + 40);
  const int power = server::Others::Fighting(other);
  for (int team = 0; team < SuperTeams::kTeams; ++team)
    EXPECT_FALSE(SuperTeams::Heroes(other, SuperTeams::Defence, team).Contains(0));
  // The three teams together have to stay near the power that is shown for him: with 3000 that
  // means between 2000 and 6000.
  EXPECT_GT(SuperTeams::Fighting(other, SuperTeams::Defence), power * 2 / 3);
  EXPECT_LT(SuperTeams::Fighting(other, SuperTeams::Defence), power * 2);
}

// Whoever has looked at the ranking has not put his teams together.
TEST_F(Pvp, TeamsThatNobodySavedAreTheStrongestOnes) {
  namespace SuperTeams = server::SuperTeams;
  // Looks for the fighter with the highest rating in the first team of the given side.
  const auto stands = [this](SuperTeams::Side side) {
    const auto strongest =
        std::ranges::max_element(me().extra->fighters, {}, [](auto& role) { return role->attr->fighting; });
    return SuperTeams::Heroes(me(), side, 0).Contains((*strongest)->roleId);
  };
  // Takes an index into the fighters, not a role's id. A factor of a thousand puts this one ahead
  // of the others.
  const auto grow = [this](int role) { me().extra->fighters[role]->attr->fighting *= 1000; };
  Ask([] { ReqSuperPvp().IndexView({}); });
  // He grows after the look at the ranking. Teams stored by that look would not contain him.
  grow(3);
  EXPECT_TRUE(stands(SuperTeams::Attack) && stands(SuperTeams::Defence));
  // The last argument picks the side that is saved, here the attack. The defence remains unsaved
  // and goes on following the ratings.
  Ask([&] { ReqSuperPvp().SaveTeams({}, "1,2,0,0,0,0", "3,0,0,0,0,0", "4,0,0,0,0,0", 1); });
  // The former strongest drops to 1 and another takes his place. The saved attack doesn't notice,
  // the defence does.
  me().extra->fighters[3]->attr->fighting = 1, grow(10);
  EXPECT_FALSE(stands(SuperTeams::Attack)) << "this one was saved";
  EXPECT_TRUE(stands(SuperTeams::Defence));

  // An earlier server has stored what it dealt.
  me().kept.Drop("superTeams.saved");
  // Without the mark dropped above, stored heroes don't count as the player's choice, and the
  // strongest stand again. The pets stored with them are still used.
  auto& old = me().kept.Get<Rec<PlayerSuperPvpTeams>>("superTeams") = New<PlayerSuperPvpTeams>();
  old->heroAttackTeams1 = old->heroDefendTeams1 = "1,0,0,0,0,0", old->heroAttackTeams2 = old->heroDefendTeams2 = "0";
  old->petAttackTeams1 = "5", old->petDefendTeams1 = "7";
  EXPECT_TRUE(stands(SuperTeams::Attack) && stands(SuperTeams::Defence));
  EXPECT_EQ(SuperTeams::Pet(me(), SuperTeams::Defence, 0), 7);
}

TEST_F(Pvp, AnotherAccountHearsOfHisDefeat) {
  // A second account in the same world, raised to level 60 so that he can be fought in both
  // arenas.
  server::Account& other = *local->world.Prepare("new");
  other.player->level = 60;
  MakeStrong(50);
  // Fights him to the end in one of the two arenas. The super arena needs its three battles in
  // order, each started and settled before the next.
  const auto fight = [&](bool super) {
    Rec<BattlePosInfo> lineUps;
    const auto started = [&](const Rec<BattlePosInfo>& l) { lineUps = l; };
    if (!super) {
      Ask([&] { ReqBattleArena().StartFight(started, other.id); });
      return Ask([&] { ReqBattleArena().NextFight({}, lineUps->progressId, 0); });
    }
    Ask([&] { ReqSuperBattle().StartFightA(started, other.id); });
    Ask([&] { ReqSuperBattle().NextFightA({}, lineUps->progressId); });
    Ask([&] { ReqSuperBattle().StartFightB(started, other.id); });
    Ask([&] { ReqSuperBattle().NextFightB({}, lineUps->progressId); });
    Ask([&] { ReqSuperBattle().StartFightC(started, other.id); });
    Ask([&] { ReqSuperBattle().NextFightC({}, lineUps->progressId); });
  };
  for (const bool super : {false, true}) {
    // He stands in front, to lose his place.
    List<int64_t>& order = local->world.kept.Get<List<int64_t>>(super ? "ladder.superArena" : "ladder.arena");
    // Removing him first keeps his id from standing in the list twice.
    order.Remove(other.id), order.insert(order.begin(), other.id);
    // Taken after the other was moved, as that can shift the player by one place. The index counts
    // from 0, ranks from 1.
    const int mine = order.IndexOf(id) + 1;
    ASSERT_GT(mine, 1);
    fight(super);
    const auto& reports = other.kept.Get<List<PvpArenaRecord>>(super ? "superArena.reports" : "arena.reports");
    // Three battles in the super arena still make one report.
    ASSERT_EQ(reports.size(), 1);
    const PvpArenaRecord& report = *reports[0];
    EXPECT_EQ(report.type, super ? PvpRecord::TYPE_SUPER_ARENA_DEFEND : PvpRecord::TYPE_ARENA_DEFEND);
    EXPECT_EQ(report.result, PvpRecord::RESULT_LOSE);
    EXPECT_EQ(report.name, me().player->name);
    // The two have changed places: he falls from 1 to where the player stood.
    EXPECT_EQ(std::pair(report.atc->oldRank, report.atc->nowRank), std::pair(1, mine));
    EXPECT_FALSE(report.isDefenderRead);
    // His copy of the recording is turned round, so that the owner is on the left in it. The
    // player's victory is a defeat of the left side there.
    EXPECT_FALSE(server::Replays::Of(other, report.battleRecordId)->record->leftWin) << "he stands on the left";
    // The report leads on to the recordings of the later battles, which must be stored with the
    // loser as well.
    if (super) EXPECT_TRUE(server::Replays::After(other, std::stoll(report.secondExtra)));
  }
}

TEST_F(Pvp, RanksPayForTheDaysOfAbsence) {
  using server::Days::At;
  int64_t day = server::Days::Today();
  // Finds the letter by its title and returns the diamonds in it, or 0 when there is no such
  // letter or no diamonds.
  const auto diamonds = [this](const std::string& title) {
    const Rec<Mail> mail = server::Mails::Of(me()).Find([&](auto& m) { return m->title == title; });
    const Rec<Award> paid =
        mail ? mail->awardlist.Find([](auto& a) { return a->type == Award::TYPE_DIAMOND; }) : nullptr;
    return paid ? paid->num : 0;
  };
  Ask([] { ReqBattleArena().IndexView({}), ReqSuperPvp().IndexView({}); });  // he has been there
  me().player->diamond = 100'000'000;                                        // the first of that board
  int64_t arena = 0, super = 0, boards = 0;
  // Days away and days paid. One day gives the measure for the others: four pay fourfold, but
  // thirty pay only fifteenfold, as far as the server goes back.
  for (const auto& [away, paid] : {std::pair(1, 1), {4, 4}, {30, 15}}) {
    for (const char* ladder : {"ladder.arena", "ladder.superArena"}) {
      // He is put first in both ladders before each absence. The amounts depend on the rank and
      // could not be compared otherwise.
      List<int64_t>& order = local->world.kept.Get<List<int64_t>>(ladder);
      order.Remove(id), order.insert(order.begin(), id);
    }
    // Letters of the round before have the same titles and would be found first.
    server::Mails::Of(me()).clear();
    // The days add up over the rounds: 1, 5 and 35 after the start, each time at nine.
    Clock::SetDevice(At(day += away, 9), 0);
    server::Days::Begin(me());
    if (away == 1)
      arena = diamonds("竞技场排名奖励"), super = diamonds("超级竞技场排名奖励"), boards = diamonds("排行奖励");
    ASSERT_TRUE(arena && super && boards);
    EXPECT_EQ(diamonds("竞技场排名奖励"), arena * paid);
    EXPECT_EQ(diamonds("超级竞技场排名奖励"), super * paid);
    EXPECT_EQ(diamonds("排行奖励"), boards * paid);
  }
  me().player->level = 39;  // he may look at the super arena's ranking, and fight there from 40 on
  server::Mails::Of(me()).clear();
  Clock::SetDevice(At(day + 1, 9), 0);
  // He still stands first in both ladders. Only the level keeps the super arena's letter away.
  server::Days::Begin(me());
  EXPECT_TRUE(diamonds("竞技场排名奖励"));
  EXPECT_FALSE(diamonds("超级竞技场排名奖励"));
}

TEST_F(Pvp, AnUnreadableFileEmptiesNoList) {
  List<ArenaTopInfo> top;
  auto ask = [&] { Ask([&] { ReqRank().ArenaRankTop3([&](const List<ArenaTopInfo>& t) { top = t; }); }); };
  ask();
  const int64_t first = top[0]->playerId;
  List<int64_t>& order = local->world.kept.Get<List<int64_t>>("ladder.arena");
  constexpr int64_t kMissing = 987654;
  // An id without an account takes the first place. The list has to skip it and still fill all
  // three places, so somebody else comes first.
  order[0] = kMissing;
  ask();
  ASSERT_EQ(top.size(), 3);
  EXPECT_NE(top[0]->playerId, first);
}

TEST_F(Pvp, TeamsAreSavedWhenNobodyStandsTwice) {
  struct Case {
    const char *a, *b, *c;
    bool saved;
  };
  // The second case puts role 1 into two teams, the third leaves a team empty. Both are refused.
  for (const Case& t : {Case{"1,2,0,0,0,0", "3,0,0,0,0,0", "4,0,0,0,0,0", true}, Case{"1,0", "1,0", "2,0", false},
                        Case{"1,0", "0,0", "2,0", false}}) {
    // Stays empty without an answer, so a request that was never answered isn't taken for a
    // refusal.
    std::optional<bool> saved;
    Ask([&] { ReqSuperPvp().SaveTeams([&](bool done) { saved = done; }, t.a, t.b, t.c, 1); });
    EXPECT_EQ(saved, t.saved) << t.a << " " << t.b;
  }
  Rec<PlayerSuperPvpTeams> teams;
  Ask([&] { ReqSuperPvp().QuerySelfTeams([&](const Rec<PlayerSuperPvpTeams>& t) { teams = t; }); });
  ASSERT_TRUE(teams);
  // The refused attempts must not have touched the teams saved by the first one.
  EXPECT_EQ(teams->heroAttackTeams1, "1,2,0,0,0,0");
}

TEST_F(Pvp, AnOfferIsSoldOnceUntilTheShopIsRefreshed) {
  List<Mall> offers;
  Ask([&] { ReqExchangeMall().QueryArenaList([&](const List<Mall>& all, auto&) { offers = all; }); });
  ASSERT_FALSE(offers.empty());
  // Returns how many awards came: 1 for a purchase, 0 for a refusal, -1 when no answer arrived.
  auto buy = [&] {
    int got = -1;
    Ask([&] { ReqExchangeMall().BuyArena([&](const List<Award>& a) { got = a.size(); }, offers[0]->mallId); });
    return got;
  };
  const int score = me().player->score;
  EXPECT_EQ(buy(), 1);
  EXPECT_EQ(me().player->score, score - offers[0]->cost);
  EXPECT_EQ(buy(), 0);
  // Two refreshes cost 50 together and not 100: with nothing sold in between, one of them has
  // nothing to renew.
  for (int i = 0; i < 2; ++i) Ask([&] { ReqExchangeMall().RefreshArena({}); });
  EXPECT_EQ(me().player->score, score - offers[0]->cost - 50) << "what brings nothing costs nothing";
  EXPECT_EQ(buy(), 1);
}

TEST_F(Pvp, AGarmentIsSoldOnce) {
  constexpr int kOffer = 86009, kGarment = 20011;
  // Enough for several garments at 900, so the second purchase can't fail for want of points.
  me().player->superScore = 5000;
  for (int i = 0; i < 2; ++i) {
    // The list is asked for first so that the server fills the shelf. Its first place is then
    // overwritten with the garment's offer.
    ReqSuperArenaMall().QuerySuperArenaList([](auto&...) {}), Loop::StepFor(.2);
    me().kept.Get<List<int32_t>>("exchange.superArena")[0] = kOffer;
    Ask([&] { ReqSuperArenaMall().BuySuperArena([](const List<Award>&) {}, kOffer); });
    // A sold offer would be refused for that reason alone. With the list emptied, only owning the
    // garment can stop the second purchase.
    me().kept.Get<List<int32_t>>("exchange.superArena.bought").clear();  // other hours have come
  }
  EXPECT_NE(Texts().find("时装已拥有"), std::string::npos) << Texts();
  EXPECT_EQ(me().player->superScore, 5000 - 900);
  EXPECT_EQ(std::ranges::count(me().extra->roleGarmentList, kGarment, [](auto& own) { return own->garmentId; }), 1);
}

TEST_F(Pvp, AnExchangeThatStayedOpenShowsWhatIsThereNow) {
  UIManager::NextMoudle(New<ArenaController>());
  Loop::StepFor(2);
  const Ref<ArenaPage> page = UIManager::getGameObject()->GetInChildren<ArenaPage>();
  const Ref<ExchangePanel> panel = page->exchangePanel;
  // Joins the names in the order of the rows, each followed by a space, which is why the expected
  // text ends with one.
  const auto shown = [&] {
    std::string names;
    for (auto& row : panel->goodsGrid->GetAllInChildren<ArenaGoodsItem>()) names += row->titleName->Text() + " ";
    return names;
  };
  page->OnClickExchange();
  Loop::StepFor(1);
  // This is the server's own list. Assigning to it changes the shop without the open page hearing
  // of it.
  List<int32_t>& shelf = me().kept.Get<List<int32_t>>("exchange.arena");
  ASSERT_NE(shown(), "") << Texts();
  const auto buy = [&] {
    // Buys what the last row shows, which may no longer be what the server has.
    panel->goodsGrid->GetAllInChildren<ArenaGoodsItem>().back()->OnClickBuy();
    Loop::StepFor(1);
  };
  shelf = {85001, 85002};       // it is noon
  panel->OnClickSkipConfirm();  // buys at once
  // The row still shows an offer that is gone, so the purchase fails. The failure makes the page
  // load the new shelf.
  buy();
  EXPECT_NE(Texts().find("购买失败"), std::string::npos) << Texts();
  EXPECT_EQ(shown(), "中级经验瓶 高级经验瓶 ");

  shelf = {85009};
  // Again the first purchase meets an outdated row and only renews the page. The second one buys
  // what is really there.
  buy();
  buy();
  EXPECT_NE(Texts().find("恭喜获得|×1|雪绒碎片一"), std::string::npos) << "her piece, not herself: " << Texts();
}

TEST_F(Pvp, AFragmentIsRobbedAndTheLoserIsDoneForToday) {
  MakeStrong(50);
  constexpr int kPiece = 3021;
  Rec<PvpSearch> found;
  // Each search replaces "found" with new holders of this piece.
  auto search = [&] { Ask([&] { ReqPvpSearch().Search([&](bool, const Rec<PvpSearch>& f) { found = f; }, kPiece); }); };
  search();
  ASSERT_TRUE(found);
  ASSERT_EQ(found->fightInfo.size(), 3);
  // Both are noted before the fight, because the count and the holders change with it.
  const int64_t had = me().Count(Award::TYPE_ITEM, kPiece), victim = found->fightInfo[0]->playerId;
  Rec<BattlePosInfo> lineUps;
  Ask([&] { ReqBattleRob().StartFight([&](bool, const Rec<BattlePosInfo>& l) { lineUps = l; }, victim); });
  ASSERT_TRUE(lineUps);
  Ask([&] { ReqBattleRob().NextFight({}, lineUps->progressId, 0); });
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, kPiece), had + 1);
  Ask([&] { ReqPvpSearch().Query([&](bool, const Rec<PvpSearch>& f) { found = f; }); });
  // The query returns the same three again, with the one who was robbed marked.
  EXPECT_EQ(found->fightInfo[0]->pvpStatus, PvpFightInfo::PVP_STATUS_YET);
  // Keeps the old holders, since the next search puts another object into "found".
  const List<PvpFightInfo> before = found->fightInfo;
  search();
  for (auto& holder : found->fightInfo)
    EXPECT_FALSE(before.Find([&](auto& b) { return b->playerId == holder->playerId; })) << "others come";
  EXPECT_NEAR(found->fightInfo[0]->level, me().player->level, 10);
  // This list has the newest report at its end.
  EXPECT_EQ(server::Mails::Reports(me()).back()->type, PvpRecord::TYPE_ATTACK);
}

TEST_F(Pvp, TheScreenDrawsThreeAndTellsOfThePause) {
  UIManager::NextMoudle(New<ArenaController>());
  Loop::StepFor(2);
  EXPECT_NE(Texts().find("11/11"), std::string::npos) << Texts();
  const Ref<ArenaPage> page = UIManager::getGameObject()->GetInChildren<ArenaPage>();
  ASSERT_TRUE(page);
  for (auto& row : page->rankTips) EXPECT_TRUE(row->ati);
  // The rows go from the furthest place to the best one, so the first has the largest number.
  EXPECT_GT(page->rankTips[0]->ati->rank, page->rankTips[2]->ati->rank);
  // The pause ends at a time in seconds, while the clock gives milliseconds. Sixty seconds outlast
  // the test.
  me().extra->dailyInfo->dailyArenaInfo->waitTime = static_cast<int>(server::World::Now() / 1000 + 60);
  // The client judges the pause by its own copy, so the change has to be pushed before the click.
  me().DailyChanged(), me().PushChanges();
  Loop::StepFor(1);
  page->rankTips[0]->OnClickChallenge();
  // During the pause a challenge brings up the panel for ending it.
  EXPECT_TRUE(page->clearTimePanel->Active());
}
}  // namespace
