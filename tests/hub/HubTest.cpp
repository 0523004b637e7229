/*
 * Drives the hub's screen against the local server: logs in, opens the hub, then taps, covers it
 * or changes data and looks at labels, dots, buttons and the stage. Some tests change the server's
 * player and push the change, others write straight into the client's UserInstance. As the hub
 * takes up many changes only after some steps or when it is shown again, the steps between an act
 * and its check are part of each test.
 */
#include "engine/draw3d/Camera.h"
#include "engine/Input.h"
#include "engine/Preferences.h"
#include "Hub.h"
#include "hub/EnterHub.h"
#include "hub/GuiderAsideController.h"
#include "server/game/Mails.h"
#include "state/GameTool.h"

// Adds to Hub the ways that several tests share, among them the two halves of a function's
// opening: NewPlayerReachesLevelFive stops in the middle of it, ExpectOpened checks its end.
struct HubTest : Hub {
  // Another full screen comes over the hub, and goes again.
  static void ComeBack() {
    auto other = New<GuiderAsideController>();
    UIManager::NextMoudle(other);
    Loop::StepFor(0.5);
    EXPECT_FALSE(hub()->ActiveAndEnabled());
    UIManager::BackMoudle(other);
    Loop::StepFor(0.1);
  }
  static std::string Beside(const char* picture) {  // in its pill
    // Finds the picture by name, then takes the label from the pill around it. A picture whose
    // parent has no sprite is not in a pill and is passed over.
    for (auto& sprite : hub()->Object().GetAllInChildren<Sprite>())
      if (const auto pill = sprite->Object().Parent(); sprite->Name() == picture && pill->Get<Sprite>())
        return pill->GetInChildren<Label>()->Text();
    return "";
  }
  void NewPlayerReachesLevelFive() {
    LogIn("new");
    FinishGuide();
    Open();
    EXPECT_FALSE(Shows(hub()->compoundBtn));
    // Only the client's level is raised, and the hub shows what it opens when it comes back into
    // view.
    UserInstance::UserData()->level = 5;
    ComeBack();
    EXPECT_TRUE(Shows(hub()->friendBtn)) << "at once";
    // Until the flight is over, the mask is up and dolls can't be tapped; callers go on from this
    // point.
    EXPECT_FALSE(hub()->CanClickRoleToRoleShow);
    Loop::StepFor(1);
    EXPECT_TRUE(hub()->maskPanel->Active());
  }
  static void ExpectOpened() {
    EXPECT_TRUE(Shows(hub()->compoundBtn));
    EXPECT_EQ(hub()->compoundBtn->Get<Sprite>()->Alpha(), 1);
    EXPECT_FALSE(hub()->maskPanel->Active()) << "star has no button: it neither flies nor leaves its mask";
    EXPECT_TRUE(hub()->CanClickRoleToRoleShow);
  }
};

TEST_F(HubTest, ShowsWhoPlaysAndKeepsUpWithTheServer) {
  LogIn("level60");
  me().player->energy = 5;
  server::Mails::Of(me()).clear(), server::Mails::Reports(me()).clear();
  UserInstance::instance->RedPoint.hasNewRobRcord = false;  // of the reports that he logged in with
  Open();
  EXPECT_EQ(hub()->playerLV->Text(), "Lv.60");
  EXPECT_EQ(Beside("体力"), "5 / 200");
  EXPECT_EQ(Beside("金币"), "800万");
  EXPECT_FALSE(Dot(hub()->button_copy));
  EXPECT_EQ(Stage(), "M1 M2 M3 M4 M5 M6 ");
  EXPECT_EQ(hub()->passportTimeLabel->Text().substr(0, 6), "12天 ");

  me().player->diamond = 77;
  // The change reaches the client only when it is pushed, and the label only in the steps after
  // that.
  me().PlayerChanged();
  me().PushChanges();
  Loop::Steps(5);
  EXPECT_EQ(Beside("钻石"), "77");
  // The value counts, not just that it isn't zero: 2 leaves the mail without a dot, while 1 gives
  // the tasks theirs.
  UserInstance::instance->RedPoint.hasNewMail = 2;  // no news of it
  UserInstance::instance->RedPoint.hasTaskAwardReceive = 1;
  Loop::StepFor(3);
  EXPECT_FALSE(Dot(hub()->mailBtn));
  EXPECT_TRUE(Dot(hub()->taskBtn));
}

TEST_F(HubTest, AllButtonsAnswerAndLeadBackToTheSameHub) {
  LogIn("level60");
  Open();
  // A countdown differs from one second to the next and would spoil the comparison, so labels with
  // a colon are left out.
  auto labels = [] {  // all but the countdowns
    std::string texts;
    for (auto& label : hub()->Object().GetAllInChildren<Label>())
      if (label->Text().find(':') == std::string::npos) texts += label->Text() + "|";
    return texts;
  };
  // Closes one screen after another, since a button may have opened several, then waits for what
  // goes by itself.
  auto home = [] {
    for (; !OnTop(); Loop::StepFor(1)) UIManager::BackMoudle(UIManager::getCurrUIController());
    Loop::StepFor(4);
  };
  home();
  Loop::StepFor(12);  // the hint at the tasks has gone
  // Counts hidden components too, so that a screen which is only hidden and not destroyed shows up
  // as a higher number at the end.
  auto things = [] { return UIManager::getGameObject()->GetAllInChildren<Component>(Hidden::Include).size(); };
  const std::string before = labels(), stage = Stage();
  const size_t held = things();
  auto buttons = hub()->Object().GetAllInChildren<Button>();
  ASSERT_GT(buttons.size(), 18u);
  for (auto& button : buttons) {
    const int shown = UIManager::getGameObject()->ChildCount();
    button->Clicked({});
    Loop::Steps(5);
    EXPECT_GT(UIManager::getGameObject()->ChildCount(), shown) << button->Object().name << ": a screen, or a toast";
    home();
  }
  EXPECT_EQ(labels(), before);
  EXPECT_EQ(Stage(), stage);
  EXPECT_EQ(things(), held);
  EXPECT_FALSE(UILoading::Showing());
}

TEST_F(HubTest, FunctionsOpenWithTheLevelAndFlyToTheirPlace) {
  NewPlayerReachesLevelFive();
  Loop::StepFor(2);
  ExpectOpened();
}
TEST_F(HubTest, AFlightEndsWhenTheHubIsCovered) {
  NewPlayerReachesLevelFive();
  // The hub is covered while the button still flies. The flight must count as done then, or the
  // mask would stay up and the dolls locked.
  ComeBack();
  ExpectOpened();
}

TEST_F(HubTest, AFunctionBehindAnOlderButtonIsPresentedAsWell) {
  LogIn("level60");
  // The button has been there since an earlier level, so at 61 nothing new appears: it stays fully
  // visible while the function is presented, and taps on dolls wait until that ends.
  UserInstance::instance->funcBtnList.push_back({61, false, "compound"});
  Open();
  ASSERT_TRUE(Shows(hub()->compoundBtn) && hub()->CanClickRoleToRoleShow);
  UserInstance::UserData()->level = 61;
  ComeBack();
  EXPECT_FALSE(hub()->CanClickRoleToRoleShow);
  EXPECT_EQ(hub()->compoundBtn->Get<Sprite>()->Alpha(), 1);
  Loop::StepFor(3);
  EXPECT_TRUE(hub()->CanClickRoleToRoleShow);
}

TEST_F(HubTest, TheStageFollowsTheLineUpAndLivesWithMissingParts) {
  LogIn("level60");
  Preferences::SetString("promotion_date", GameTool::GetLocalTodayString());  // the day's pop-ups were seen
  UserInstance::UserData()->player->bg = 99;                                  // there is none like it
  auto& team = UserInstance::instance->playerExtra->playerDefaultRole->rIds;
  // Zeros are empty places and 7777 has no figure, so only M4 and M2 stand there.
  team = {4, 0, 7777, 0, 2, 0};
  Open();
  EXPECT_EQ(Stage(), "M4 M2 ");
  EXPECT_TRUE(hub()->teamObj->CheckNotOverdue());
  // Held to see whether the same object outlives the reloads; one built anew would leave this
  // reference empty.
  auto her = hub()->teamObj->teamPosList[0]->Child("M4");

  team[4] = 3;
  EXPECT_FALSE(hub()->teamObj->CheckNotOverdue());
  // Two reloads with no step between them: the first one's M3 must not turn up late beside or
  // instead of M5.
  hub()->ReloadTeamResources();
  team[4] = 5;  // he has changed his mind
  hub()->ReloadTeamResources();
  Loop::StepFor(1);
  EXPECT_EQ(Stage(), "M4 M5 ");
  EXPECT_TRUE(her) << "she stayed where she was";

  team[4] = 3;
  ComeBack();
  Loop::StepFor(1);
  EXPECT_EQ(Stage(), "M4 M3 ") << "changed while the hub was covered";
  EXPECT_TRUE(her);
}

TEST_F(HubTest, ATapOnADollOpensHer) {
  LogIn("level60");
  Preferences::SetString("promotion_date", GameTool::GetLocalTodayString());  // the day's pop-ups were seen
  Open();
  auto answers = [] {
    const UIMainGameTeam& stage = *hub()->teamObj;
    // The tap aims at 0.35 above the first place, through the stage's own camera. Steps lie
    // between down and up so that the loop sees both.
    const glm::vec2 at = stage.teamCarmera->WorldToScreen(stage.teamPosList[0]->ToWorld({0, .35f, 0}));
    const int before = UIManager::getGameObject()->ChildCount();
    Input::Down(1, at), Loop::Steps(2), Input::Up(1, at), Loop::Steps(4);
    return UIManager::getGameObject()->ChildCount() > before;  // her screen, or the word that there is none yet
  };
  EXPECT_TRUE(answers());
  Loop::StepFor(5);
  hub()->CanClickRoleToRoleShow = false;
  EXPECT_FALSE(answers());
}

TEST_F(HubTest, TheNarrationLeadsANewPlayerIntoTheHub) {
  LogIn("new");
  EXPECT_FALSE(UserInstance::Guider().IsNotInGuide());
  UIManager::NextMoudle(New<GuiderAsideController>());
  Loop::StepFor(0.2);
  auto bg = UIManager::getGameObject()->Find("bg")->Get<TapArea>();
  std::set<std::string> pages;
  for (int line = 1; line <= 6; ++line) {  // each tap completes one, and the next one comes below it
    bg->Clicked({});
    Loop::StepFor(0.1);
    const std::string told = Texts();
    // Texts puts a bar between labels, so one bar means two lines. The first tap leaves one line
    // and each later one two.
    EXPECT_EQ(std::ranges::count(told, '|') + 1, std::min(line, 2)) << told;
    // A text that was shown before is refused by the set, so every tap must bring something new.
    EXPECT_TRUE(pages.insert(told).second) << told;
    Loop::StepFor(0.15);
  }
  // The tap after the sixth line ends the narration and opens the hub.
  bg->Clicked({});
  Loop::StepFor(5);
  ASSERT_TRUE(hub() && hub()->ActiveAndEnabled());
  EXPECT_TRUE(UserInstance::Guider().IsNotInGuide());
  EXPECT_EQ(me().extra->playerGuide->bigStep, PlayerGuiderInstance::kFinished) << "the server knows";
}
