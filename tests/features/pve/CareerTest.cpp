/*
 * Sends battle, sweep and chest requests to the local server and checks what it grants, refuses
 * and charges. The callbacks append short words to one string, and the tests read that string
 * after letting the loop run. A refused request calls nothing back, so an empty string stands for
 * a refusal. Costs and limits are then checked on the server's account.
 */
#include "entities/AllRecords.h"
#include "requests/ReqBattle.h"
#include "requests/ReqCareer.h"
#include "server/features/activities/Ads.h"
#include "server/features/WildPets.h"
#include "session/Declined.h"
#include "session/Session.h"
#include "SetTables.h"

// What the server makes of fights, sweeps and chests at the story's gates.
namespace {
struct CareerTest : Session {
  std::string got;  // the answers
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
    // The VIP level decides how many resets and sweeps are allowed, and the energy pays for them.
    // The numbers expected below rest on both.
    me().player->vipLevel = 3, me().player->energy = 1000;
  }
  // Lets the answers arrive, then hands them over and empties the string, so that each call tells
  // only what came since the last one.
  std::string Got() {
    Loop::Steps(10);
    return std::exchange(got, "");
  }
  // Asks for both waves as soon as the line-ups are there. Only a final round that the left side
  // wins leaves a word, so a lost fight reads as "".
  void Fight(int gate, int pet = 0) {
    const auto wave = [this](const Rec<BattleField>& field) {
      if (field->terminal && field->record->leftWin) got += field->result->petAward ? "caught " : "won ";
    };
    ReqBattle().StartFight(
        [wave](const Rec<BattlePosInfo>& battle) {
          for (int i : {1, 2}) ReqBattle().PveNext(wave, battle->progressId, i, 0);
        },
        gate, 0, 0, pet);
  }
  auto Count() {
    return [this](const List<BattleField>& rounds) { got += fmt::format("{} rounds ", rounds.size()); };
  }
};
}  // namespace

TEST_F(CareerTest, ChestsOpenOneAfterTheOtherWithTheirStars) {
  const auto claim = [this](int chapter, int mode) {
    ReqCareer().ReceiveSectionBox([this](const List<SectionBoxInfo>&,
                                         const List<Award>& awards) { got += fmt::format("{} things", awards.size()); },
                                  1, chapter, mode);
    return Got();
  };
  // Reads the server's own record of opened chests. A chapter without a record counts as 0.
  const auto taken = [this](int chapter) {
    const auto chests =
        me().extra->career->boxInfo.Find([&](auto& b) { return b->chapterId == 1 && b->sectionId == chapter; });
    return chests ? int(chests->award) : 0;
  };
  EXPECT_EQ(claim(7, 0), "4 things");  // 9 stars
  EXPECT_EQ(claim(7, 0), "");          // 21 are needed now
  EXPECT_EQ(claim(7, 1), "");
  EXPECT_EQ(taken(7), 1);
  me().extra->career->boxInfo.clear();
  for (const char* given : {"4 things", "5 things", "7 things", ""}) EXPECT_EQ(claim(1, 1), given);
  // One number keeps both modes: a single chest of mode 0 made it 1 above, and three of mode 1
  // make it 30.
  EXPECT_EQ(taken(1), 30);
}

TEST_F(CareerTest, EliteTriesEndAndComeBackForDiamonds) {
  const auto tries = [this] {
    const auto today = me().extra->dailyInfo->careerTry.Find([](auto& t) { return t->gateId == 5; });
    return today ? int(today->tryTime) : 0;
  };
  // Four are refused as a whole and not cut down to three: the next request still finds all three
  // tries.
  ReqBattle().MultiWipe(Count(), 5, 1, 4, 0);
  EXPECT_EQ(Got(), "") << "there are three a day";
  ReqBattle().MultiWipe(Count(), 5, 1, 3, 0);
  EXPECT_EQ(Got(), "3 rounds ");
  EXPECT_EQ(tries(), 3);
  // Sweeps and fights draw on the same tries, so after three sweeps no fight begins either.
  ReqBattle().StartFight([this](const Rec<BattlePosInfo>&) { got += "fights"; }, 5, 1, 0, 0);
  EXPECT_EQ(Got(), "");
  const int64_t before = me().player->diamond;
  const auto reset = [this] {
    ReqCareer().ResetGate([this](const List<GateTry>& all) { got += fmt::format("{} left", all[0]->tryTime); }, 5);
    return Got();
  };
  EXPECT_EQ(reset(), "0 left");
  EXPECT_EQ(reset(), "0 left");
  EXPECT_EQ(reset(), "") << "twice at this VIP level";
  // The price rises from 20 to 40 with the second reset. The third one, which was refused, costs
  // nothing.
  EXPECT_EQ(me().player->diamond, before - 20 - 40);
}

TEST_F(CareerTest, MoreThanTenSweepsNeedAVipLevelAndArePaidOnceThoughTheirAnswerWasLost) {
  // The server closes the connection instead of answering the next sweep. The client then asks
  // whether to try again, and the loop below agrees for up to thirty seconds.
  local->game.Next("G:BattleCareerHandler.multiWipe", server::Instead::Close);
  ReqBattle().MultiWipe(On(UserInstance::Login(), Count()), 5, 0, 100, 0);
  for (int i = 0; i < 60 && got.empty(); ++i) {
    Loop::StepFor(0.5);
    if (Texts().find("是否重试") != std::string::npos) Tap("确定");
  }
  EXPECT_EQ(Got(), "100 rounds ");
  // A hundred rounds at 6 leave 400. Dividing by ten lets 400 to 409 pass, but not a second
  // charge.
  EXPECT_EQ(me().player->energy / 10, (1000 - 100 * 6) / 10);

  me().player->vipLevel = 0;
  ReqBattle().MultiWipe(Count(), 5, 0, 10, 0);
  EXPECT_EQ(Got(), "10 rounds ") << "so many are for everybody";
  ReqBattle().MultiWipe(Count(), 5, 0, 11, 0);
  EXPECT_EQ(Got(), "");
  EXPECT_NE(Texts().find("VIP等级达到2级开放"), std::string::npos) << Texts();
  // This record, sent along with the request, stands in for the missing VIP level. Sent a second
  // time it is refused.
  const int watched = static_cast<int>(server::Ads::Record(me()));
  for (const char* answer : {"11 rounds ", ""}) {  // an advertisement pays once
    ReqBattle().MultiWipe(Count(), 5, 0, 11, watched);
    EXPECT_EQ(Got(), answer);
  }
}

TEST_F(CareerTest, AWildPetIsCaughtWhereItStands) {
  server::WildPets::Wait(me(), 5, 10);
  // The account may own this pet already. Without it, finding the pet after the fight proves that
  // it was caught there.
  me().extra->petList.RemoveIf([](auto& pet) { return pet->petId == 10; });
  Fight(5, 10);
  EXPECT_EQ(Got(), "caught ");
  EXPECT_TRUE(me().extra->petList.Find([](auto& pet) { return pet->petId == 10; }));
  Fight(5, 10);
  EXPECT_EQ(Got(), "won ") << "its place is empty now";
}

TEST_F(CareerTest, AnItemsGatesComeWithTheOpenOnesFirst) {
  ReqCareer().QueryGateLoot(
      [this](const List<GateSimple>& gates) {
        bool open = true;
        // Once a closed gate has come, "open" is false and an open one after it fails. Starting
        // with true lets the first gate be either.
        for (const auto& gate : gates) EXPECT_LE(gate->isOpen, open), open = gate->isOpen;
        got += fmt::format("{} {}", gates.size(), gates[0]->isOpen);
      },
      41);
  EXPECT_EQ(Got(), "20 true");
}

TEST_F(CareerTest, ANewPlayerWalksIntoTheSecondChapterWithoutAStop) {
  Play("new");
  DeclineGuide();
  me().extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};  // as the first lessons end
  // A chapter has ten gates, so 11 and 12 lie in the second one. Nothing is upgraded between the
  // fights: what the victories bring has to be enough.
  for (int gate = 1; gate <= 12; ++gate) {
    Fight(gate);
    EXPECT_EQ(Got(), "won ") << gate << " at level " << me().player->level;
  }
}
