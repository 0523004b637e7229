/*
 * Walks to the team screen in SetUp, then compares two views of the same places: Shown reads the
 * heads on the screen and Kept reads the server's record. A drag changes the first at once and the
 * second only after saving, so the tests check them separately.
 */
#include "features/pvp/SuperTeam.h"
#include "hub/Road.h"
#include "server/game/SuperTeams.h"

// From the hub to the super arena's teams: heads are dragged, teams change their order, and what was saved is still there when
// the server has started anew.
namespace {
using namespace server;

struct TeamsRoad : Road {
  void SetUp() override {
    Road::SetUp();
    person.Tap("挑战");
    ASSERT_TRUE(person.Sees("超级竞技场", 5)) << Texts();
    person.Wait(1);
    person.Tap("超级竞技场");
    ASSERT_TRUE(person.Sees("防守：", 5)) << Texts();
    OpenTeams();
  }
  void OpenTeams() {
    person.Wait(1);
    person.Tap("阵容");
    ASSERT_TRUE(person.Sees("三队阵容", 5)) << Texts();
    ASSERT_TRUE(person.Sees("战力:", 5)) << Texts();
    person.Wait(1);
  }
  // Takes x and y from the top left of a 960 by 540 layout and turns them into coordinates from
  // the centre with y upwards: (172, 186) becomes (-308, 84).
  static glm::vec2 At(int x, int y) { return UIRoot::Current()->ToPixel({x - 480, 270 - y}); }
  static void Back() { UIManager::getCurrUIController()->GetView()->ClickBack(); }
  // Where the places of a team stand.
  static glm::vec2 Place(int team, int place) {
    // Three places make a column, and the next column lies to the left: team 1, place 4 is at x =
    // 172 + 226 - 96 = 302 and y = 186 + 98 = 284.
    return At(172 + 226 * team - 96 * (place / 3), 186 + 98 * (place % 3));
  }
  int Kept(int team, int place) { return SuperTeams::Heroes(me(), SuperTeams::Attack, team)[place]; }
  // TeamType counts teams from 1 and the tests from 0, hence the + 1. Without a head at the place
  // the answer is 0, the same as for nobody.
  static int Shown(int team, int place) {
    for (auto& head : UIRoot::Current()->Object().GetAllInChildren<TeamHead>())
      if (head->teamType == TeamType(team + 1) && head->posIndex == place) return head->id;
    return 0;
  }
};
}  // namespace

TEST_F(TeamsRoad, WhoWasDraggedIntoAnotherTeamStaysThere) {
  constexpr int kA = 0, kB = 1;
  const int one = Kept(kA, 0), other = Kept(kB, 0);
  // With an empty place on either side the drag would be a plain move, and the swap below would
  // not be tested.
  ASSERT_TRUE(one && other);
  person.Drag(Place(kA, 0), Place(kB, 0));
  EXPECT_EQ(Shown(kB, 0), one);
  EXPECT_EQ(Shown(kA, 0), other) << "they have changed places";
  Back();
  ASSERT_TRUE(person.Sees("您的调整尚未保存，请先保存", 5)) << Texts();
  person.Tap("确定");
  ASSERT_TRUE(person.Sees("保存成功", 5)) << Texts();
  EXPECT_EQ(Kept(kB, 0), one);

  Restart();
  EXPECT_EQ(Kept(kB, 0), one);
  Back();
  OpenTeams();
  EXPECT_EQ(Shown(kB, 0), one);
  EXPECT_EQ(Shown(kA, 0), other);
}

TEST_F(TeamsRoad, TeamsChangeTheirOrder) {
  constexpr int kA = 0, kC = 2;
  const int first = Kept(kA, 0), last = Kept(kC, 0);
  const auto pick = [this](int team) { person.TapAt(At(204 + 226 * team, 102)); };
  person.Tap("换序");
  person.Drag(Place(kA, 0), Place(kC, 0));
  EXPECT_EQ(Shown(kA, 0), first) << "nobody is dragged meanwhile";
  // The two picked teams trade places as a whole once the order is saved; the middle team is not
  // picked.
  pick(kA), pick(kC);
  person.Tap("保存顺序");
  ASSERT_TRUE(person.Sees("保存成功", 5)) << Texts();
  person.Wait(1);
  EXPECT_EQ(Kept(kA, 0), last);
  EXPECT_EQ(Kept(kC, 0), first);
  EXPECT_EQ(Shown(kA, 0), last) << "each team stands at its own place again";
  EXPECT_FALSE(Person::Find("保存顺序"));
}

TEST_F(TeamsRoad, WhatWasNotSavedIsForgottenWhenPetsShow) {
  const int one = Kept(0, 0);
  person.Drag(Place(0, 0), Place(1, 0));
  person.Tap("灵宠");
  ASSERT_TRUE(person.Sees("您的调整尚未保存，请先保存", 5)) << Texts();
  // Refusing to save still goes on to the pets but drops the drag, which the last check proves:
  // the hero is back at place 0.
  person.Tap("取消");
  ASSERT_TRUE(person.Sees("角色", 5)) << Texts();
  person.Wait(1);
  // On the pets' screen the same heads hold pets, so Shown now gives a pet's number.
  const int pet = Shown(0, 0);
  ASSERT_TRUE(pet);
  person.Drag(At(124, 286), At(820, 200));  // into the list
  EXPECT_EQ(Shown(0, 0), 0);
  EXPECT_TRUE(person.Sees("战力:[ffd978]0", 1)) << Texts();
  person.Tap("保存");
  ASSERT_TRUE(person.Sees("保存成功", 5)) << Texts();
  EXPECT_EQ(SuperTeams::Pet(me(), SuperTeams::Attack, 0), 0);
  person.Tap("角色");
  person.Wait(1);
  EXPECT_EQ(Shown(0, 0), one);
}
