/*
 * Checks the pop-ups for obtained awards, for tips about a thing and for a new team level. Small
 * tables supply names and levels, a pop-up is opened through its controller or hook, and a few
 * steps of the loop let its view appear before texts, sizes and sprites are read. The views are
 * reused or replaced, so much of this is about what a second call does to the first.
 */
#include "engine/ui/ScrollView.h"
#include "engine/ui/UIRoot.h"
#include "entities/Player.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/SkillConst.h"
#include "Screens.h"
#include "SetTables.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/CommTipsController.h"
#include "ui/MessageItemController.h"
#include "ui/MessageItemView.h"
#include "ui/TeamLevelUpController.h"
#include "ui/TeamLevelUpView.h"

namespace {
struct PopupsTest : Screens {
  void SetUp() override {
    Screens::SetUp();
    // The levels stand out of order, C with 13 before A with 11 and B with 12, while the level-up
    // view must list them rising. The league row holds a hundred times its level: 2000 is shown as
    // 20.
    SetTables(R"({
      "ItemBase": [{"id": 5, "name": "Flask", "info": "Drink it", "quality": 2}],
      "RoleConfig": [{"id": 12, "name": "Momo", "description": "sleeps", "attribute": "heals"}],
      "NpcRoleConfig": [{"modelId": 1003, "name": "Baker", "description": "bakes"}],
      "NpcRole": [],
      "OpenLevelDefine": [
        {"id": 101, "name": "Old", "ico": "old", "level": 50}, {"id": 110, "name": "C", "ico": "c", "level": 13},
        {"id": 111, "name": "A", "ico": "a", "level": 11}, {"id": 112, "name": "B", "ico": "b", "level": 12},
        {"id": 113, "name": "L", "ico": "league", "level": 2000}, {"id": 114, "name": "Past", "ico": "p", "level": 10}]
    })");
    UserInstance::SetUserData(New<UserData>());
    UserInstance::instance->playerExtra = New<PlayerExtra>();
    Enter("Main");
  }
  static Ref<MessageItemView> Obtained() { return GlobalManager::instance->messageItemController->view(); }
  static void Show(const std::string& awards, Callback<> then = {}) {
    ShowAwards(awards, std::move(then));
    Loop::Steps(3);
  }
};

TEST_F(PopupsTest, EqualThingsAreOneAndLongListsCanBeDragged) {
  // Two entries of the same item are added up, 5 + 7 = 12.
  Show("0,5,5;0,5,7");
  EXPECT_EQ(Texts(), "恭喜获得|×12|Flask|确定");
  // Four kinds fit in a row. A second row adds 100 to the height; from the ninth kind on the
  // height stays and the list can be dragged instead.
  struct {
    int kinds;
    float height;
    bool dragged;
  } cases[] = {{4, 152, false}, {5, 252, false}, {8, 252, false}, {9, 252, true}};
  for (auto& c : cases) {
    std::string awards;
    // The ids differ, so nothing is merged, and the closing semicolon adds no entry: four kinds
    // still make one row.
    for (int i = 1; i <= c.kinds; ++i) awards += "0," + std::to_string(i * 10) + ",1;";
    Show(awards);
    EXPECT_EQ(Obtained()->bg->Height(), c.height) << c.kinds;
    EXPECT_EQ(Obtained()->list->Enabled(), c.dragged) << c.kinds;
  }
}

TEST_F(PopupsTest, WhatFollowsComesOnceAndMayObtainMore) {
  Show("0,5,1", [] { Say("dropped"); });
  // The new action replaces "dropped" along with the awards. It obtains something itself while its
  // box is closing, and that must appear in a box that stays.
  Show("0,5,2", [] { Say("first"), ShowAwards("0,5,3", [] { Say("second"); }); });  // fills the open one
  Tap("确定");
  Loop::StepFor(1);
  EXPECT_EQ(Said(), "first ");
  EXPECT_EQ(Texts(), "恭喜获得|×3|Flask|确定");
  Tap("确定");
  Tap("确定");  // it is closing
  Loop::StepFor(1);
  EXPECT_EQ(Said(), "second ");
  EXPECT_EQ(Texts(), "");
}

TEST_F(PopupsTest, AwardsCanBeDoubled) {
  auto& obtained = *GlobalManager::instance->messageItemController;
  obtained.ShowDoubleAward(AwardText::stringToAwardList("0,5,1"), [] { Say("once"); }, [] { Say("twice"); });
  Loop::Steps(3);
  EXPECT_EQ(Obtained()->adLabel->Text(), "0");
  // The button for the double award runs only the second action; "once" stays unsaid.
  Tap("双倍领取");
  EXPECT_EQ(Said(), "twice ");
}

TEST_F(PopupsTest, TipsTellAboutTheThing) {
  auto role = New<PlayerRole>();
  role->roleId = 12;
  // Adds the name of the sprite in the field `roleStatus`, if there is one, so that a role's state
  // can be compared together with the texts.
  auto tips = [](const char* key) {
    Hooks::ShowTips(key);
    Loop::Steps(3);
    auto view = UIManager::getGameObject()->GetAllInChildren<Sprite>();
    std::string status;
    for (auto& sprite : view)
      if (sprite->Object().field == "roleStatus") status = sprite->Name();
    return Texts() + (status.empty() ? "" : "|" + status);
  };
  // A key is an id and a kind, 1 for items and 0 for roles; without the kind nothing opens.
  EXPECT_EQ(tips("5"), "");
  EXPECT_EQ(tips("5,1"), "Flask|Drink it");
  EXPECT_EQ(tips("1003,0"), "Baker|bakes");  // one at a time
  EXPECT_EQ(tips("12,0"), "Momo|sleeps|heals|notget");
  // Being among the fighters turns notget into ready, and being listed in `rIds` as well turns it
  // into playing.
  UserInstance::instance->playerExtra->fighters = {role};
  EXPECT_EQ(tips("12,0"), "Momo|sleeps|heals|ready");
  UserInstance::instance->playerExtra->playerDefaultRole = New<PlayerDefaultRole>();
  UserInstance::instance->playerExtra->playerDefaultRole->rIds = {0, 12};
  EXPECT_EQ(tips("12,0"), "Momo|sleeps|heals|playing");
}

// What a finger meets in the middle of the screen is what the player sees there.
TEST_F(PopupsTest, EachPopUpStandsInFrontOfTheOneBefore) {
  templates["scenes/Fight"] = "<object name='UIManager'><UIRoot/><UIManager/></object>";
  Enter("Fight");
  auto inFront = [] {
    Loop::Steps(3);
    SceneObject* o = &UIRoot::Current()->Pick({0, 0})->Object();
    while (o->Parent() != UIManager::getGameObject()) o = o->Parent();
    // Reads only the frontmost view, so texts of the awards behind the tips would not show up
    // here.
    return Texts(o);
  };
  Show("0,5,5");
  EXPECT_EQ(inFront(), "恭喜获得|×5|Flask|确定");
  Hooks::ShowTips("5,1");
  EXPECT_EQ(inFront(), "Flask|Drink it");
}

TEST_F(PopupsTest, ANewLevelShowsWhatOpens) {
  auto old = New<Player>(), now = New<Player>();
  // `old` has no energy set and counts as 0, hence 0 and 150 side by side.
  old->level = 9, now->level = 11, now->energy = 150;
  GlobalManager::instance->teamLevelUpController->Show(old, now, [] { Say("shown"); });
  Loop::Steps(3);
  EXPECT_EQ(Said(), "shown ");
  const std::string texts = Texts();
  EXPECT_NE(texts.find("|9|11|体力|0|150|"), std::string::npos) << texts;
  EXPECT_NE(texts.find("A|已开启|B|12级开启|C|13级开启"), std::string::npos) << texts;
  // At level 100 every other row has been passed, so L is the one still to come.
  now->level = 100;
  GlobalManager::instance->teamLevelUpController->Show(old, now);
  Loop::Steps(3);
  EXPECT_NE(Texts().find("L|家族20级开启"), std::string::npos) << Texts();
}
}  // namespace
