/*
 * Checks how a league's guardian grows, changes and helps in battle, first by requests and then
 * through the screens. The fixture founds a league with the player at its head, which gives him
 * the right to buy and unlock. Have sets the exact number of fruits, Ask sends a request and
 * waits, and Monster looks the guardian up in the server's world, so changes through it act on the
 * kept one. The last two tests work the pop-up and go from the mall to the upgraded guardian.
 */
#include "config/XmlSysConfig.h"
#include "features/league/guardian/LeagueMonsterMaterialController.h"
#include "hub/Road.h"
#include "requests/ReqLeagueMonster.h"
#include "server/features/league/Guardian.h"
#include "server/game/Battle.h"
#include "server/game/Growth.h"
#include "server/game/Leagues.h"
#include "state/GlobalManager.h"

// The league's guardian: what members put into it raises it for all, and it strengthens them in battle.
namespace {
struct GuardianOfLeague : Journey {
  GuardianOfLeague() : Journey(Whole) {}

  int64_t league = 0;

  void SetUp() override {
    Journey::SetUp();
    Play("level60");
    league = server::Leagues::Found(me(), "棉花团", "", 1)->id;
    Loop::StepFor(.5);
  }
  // Looks the guardian up on each call, so it stays right after a new look or a restart, where a
  // stored reference might not.
  LeagueMonster& Monster() { return *server::Guardian(local->world, league).Monster(); }
  // Takes away all there is before giving, so the player owns exactly count afterwards. With zero
  // nothing is given.
  void Have(int item, int count) {
    me().Take(Award::TYPE_ITEM, item, me().Count(Award::TYPE_ITEM, item));
    if (count) me().Give(Award::TYPE_ITEM, item, count);
    Loop::StepFor(.2);
  }
  template <class Request>
  static void Ask(Request request) {
    request();
    Loop::StepFor(.5);
  }
  // Searches the whole screen by the label's name, and gives an empty text when there is no such
  // label.
  static std::string Chosen() {  // the count in the pop-up
    for (auto& label : UIRoot::Current()->Object().GetAllInChildren<Label>())
      if (label->Object().name == "lbUseCount") return label->Text();
    return "";
  }
};

TEST_F(GuardianOfLeague, FruitRaisesItsLevelAndWhatIsOverWaits) {
  Have(76, 60);
  const int thanks = me().player->personContribution;
  Rec<LeagueMonster> raised;
  Ask([&] { ReqLeagueMonster().UpgradeMonsteLv([&](const Rec<LeagueMonster>& m) { raised = m; }, 33); });
  ASSERT_TRUE(raised);
  // Levels 1 and 2 take 14 and 18
  EXPECT_EQ(raised->level, 3);
  // Of 33 fruits, 14 finish level 1 and 18 level 2, which leaves 1 towards the next.
  EXPECT_EQ(raised->exp, 1);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 76), 27);
  // Each fruit earns two points of contribution: 33 make 66.
  EXPECT_EQ(me().player->personContribution, thanks + 66);

  // Just below the last level it takes no more than it needs, and there nothing at all.
  Monster().level = 99, Monster().exp = 405;
  // The list starts at level 1, so index 98 is level 99. It asks for 406 and has 405, so only one
  // of the 20 offered fruits is taken, and 27 become 26.
  const int needs = XmlSysConfig::LeagueMonsterLevelConfig()[98]->itemCount;
  ASSERT_EQ(needs, 406);
  Ask([&] { ReqLeagueMonster().UpgradeMonsteLv([&](const Rec<LeagueMonster>& m) { raised = m; }, 20); });
  EXPECT_EQ(raised->level, 100);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 76), 26);
  // At level 100 the request must bring no answer, so the callback fails the test if it ever runs.
  Ask([&] { ReqLeagueMonster().UpgradeMonsteLv([&](auto&) { FAIL(); }, 1); });
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 76), 26);
}

TEST_F(GuardianOfLeague, FeedingItCountsForTheTask) {
  server::Leagues::Find(local->world, league)->level = 2;
  Have(76, 3);
  Ask([&] { ReqLeagueMonster().UpgradeMonsteLv({}, 3); });
  constexpr int kTask = 27;
  const auto task =
      me().kept.Get<List<LeagueTaskProgress>>("league.tasks").Find([](auto& t) { return t->taskId == kTask; });
  ASSERT_TRUE(task);
  // Three fruits given at once count as one feeding.
  EXPECT_EQ(task->times, 1);
}

TEST_F(GuardianOfLeague, ANewLookKeepsWhatItHasLearnt) {
  me().player->diamond = 3000;
  // Unusual levels are set by hand, so that a guardian made anew would show.
  server::Guardian(local->world, league).Monster()->monsterSkillInfos[2]->level = 7;
  Monster().level = 12;
  Rec<LeagueMonster> changed;
  // A look must be bought before it can be worn. Until then the callback may not run.
  Ask([&] { ReqLeagueMonster().ChangeLeagueMoster([&](auto&) { FAIL() << "it is not theirs"; }, 3); });
  Ask([&] { ReqLeagueMonster().BuyMonsterId({}, 3); });
  // The look cost 800 of the 3000 diamonds.
  EXPECT_EQ(me().player->diamond, 2200);
  Ask([&] { ReqLeagueMonster().ChangeLeagueMoster([&](const Rec<LeagueMonster>& m) { changed = m; }, 3); });
  ASSERT_TRUE(changed);
  EXPECT_EQ(changed->monsterId, 3);
  EXPECT_EQ(changed->type, LeagueMonsterConfig::TYPE_BLOOD);
  EXPECT_EQ(changed->level, 12);
  EXPECT_EQ(changed->monsterSkillInfos[2]->level, 7);
  EXPECT_EQ(server::Leagues::Find(local->world, league)->leagueMonsterId, 3);

  // From here on he is a plain member, and the two requests below must stay without an answer.
  server::Leagues::Appoint(me(), LeaguePlayer::LEAGUE_MEMBER);
  Ask([&] { ReqLeagueMonster().BuyMonsterId([](auto&) { FAIL() << "only chief and deputy buy"; }, 4); });
  Ask([&] { ReqLeagueMonster().UnlockMagical([](auto&) { FAIL() << "only the chief unlocks"; }, 1); });
}

TEST_F(GuardianOfLeague, MembersAreStrongerInBattle) {
  me().player->diamond = 3000;
  // Builds a new line-up each time, so it shows what the guardian gives at that moment.
  auto hp = [&] { return server::Battle::LineUp(me())->attackers[0]->hpMax; };
  const List<int32_t>& team = me().extra->playerDefaultRole->rIds;
  const int first = server::Battle::LineUp(me())->attackers[0]->roleId;
  // The role's hp as its own growth and the team give it, which is the base for the sums below.
  const int64_t alone = server::Growth::Beside(server::Growth::NeedRole(me(), first), team)->maxhp;
  EXPECT_EQ(hp(), alone) << "it strengthens attack";
  Ask([&] { ReqLeagueMonster().UnlockMagical({}, LeagueMonsterConfig::TYPE_BLOOD); });
  EXPECT_EQ(me().player->diamond, 2000);
  // Unlocking costs 1000 diamonds and adds a flat 100 hp, though the guardian itself is of another
  // type.
  EXPECT_EQ(hp(), alone + 100);
  Monster().type = LeagueMonsterConfig::TYPE_BLOOD, Monster().level = 100;
  // At level 100 a guardian of this type adds half of the base. The flat 100 comes on top and
  // isn't raised by it.
  EXPECT_EQ(hp(), alone + alone / 2 + 100);
}

TEST_F(GuardianOfLeague, TheCountStopsAtWhatThereIs) {
  auto& popUp = *GlobalManager::instance->leagueMonsterMaterialController;
  auto open = [&](int have) {
    Have(76, have);
    popUp.Show(76, {});
    person.Wait(1);
  };
  open(7);
  // Ten more than there are is cut to the 7 owned, with a message, and one more step changes
  // nothing.
  person.Tap("+10");
  EXPECT_EQ(Chosen(), "7");
  EXPECT_TRUE(person.Sees("兑换所需贡献不足", 1)) << Texts();
  person.TapThing("plusOne");
  EXPECT_EQ(Chosen(), "7");
  popUp.Close();
  person.Wait(1);
  open(11);
  // The count doesn't fall below one, and ten more make 11, just what there is.
  person.TapThing("MinusOne");
  EXPECT_EQ(Chosen(), "1");
  person.Tap("+10");
  EXPECT_EQ(Chosen(), "11");
}

TEST_F(GuardianOfLeague, FromTheHubIntoTheMallAndTheGuardian) {
  auto tap = [this](const char* text) {
    ASSERT_TRUE(person.Tap(text)) << text << Texts();
    person.Wait(1);
  };
  Have(76, 0);
  // Fills up to exactly 100, whatever he had, so that the offer for sixty leaves 40.
  me().Give(Award::TYPE_LEAGUE_CONTRIBUTION, 0, 100 - me().player->leagueContribution);
  Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.Sees("家族", 10)) << Texts();
  person.Wait(1);
  tap("家族"), tap("商店");
  tap("神兽果实");  // the last offer of it: twenty for sixty
  tap("确定");
  ASSERT_TRUE(person.Sees("恭喜获得", 5)) << Texts();
  tap("确定");
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 76), 20);
  EXPECT_EQ(me().player->leagueContribution, 40);
  person.TapAt(UIRoot::Current()->ToPixel({-470, 0}));  // beside the mall
  person.Wait(1);

  tap("神兽");
  ASSERT_TRUE(person.Sees("0/14", 5)) << Texts();
  tap("升级"), tap("注入");
  // The 20 fruits bought lift the guardian over the 14 of level 1, and the other 6 show as 6/18.
  tap("+10"), tap("+10");  // as many as there are
  tap("确定");
  ASSERT_TRUE(person.Sees("6/18", 5)) << Texts();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 76), 0);

  Restart();
  EXPECT_EQ(Monster().level, 2);
}
}  // namespace
