/*
 * Checks how a character's fighting figure follows from its values and how bonds between
 * characters change them. SetUp loads three bonds through the RelationConf table, Fighter builds
 * characters with chosen values, and the tests pass these to the calculations alone or with a list
 * of team ids.
 */
#include "entities/PlayerRoleAttr.h"
#include "entities/RelationConf.h"
#include "Playing.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserAttr.h"

// What characters are worth alone and in a team.
struct PowerTest : Playing {
  void SetUp() override {
    Playing::SetUp();
    // A bond's attack counts in ten-thousandths, so 1000 adds a tenth, while crit is added as it
    // stands. Bond 3 names character 4 twice, so she completes it alone.
    SetTables(R"({"RelationConf": [
      {"id":1, "role1":1, "role2":2, "attr":{"attack":1000, "crit":5}},
      {"id":2, "role1":1, "role2":3, "attr":{"attack":1000}},
      {"id":3, "role1":4, "role2":4, "attr":{"attack":-10000}}]})");
  }
  static Rec<PlayerRole> Fighter(int id, int attack, int defence, int64_t maxhp, int speed, int other = 0) {
    auto role = Role(id);
    role->attr = New<PlayerRoleAttr>();
    PlayerRoleAttr& a = *role->attr;
    a.fighting = 999999;  // the server's own figure plays no part
    a.attack = attack, a.defence = defence, a.maxhp = maxhp, a.speed = speed;
    a.hit = a.hitRes = a.crit = a.critRes = static_cast<int16_t>(other);
    return role;
  }
};

TEST_F(PowerTest, FollowsFromEightFigures) {
  // Three attack make a point, so 300 give 100; 7200 more maxhp add 90, at eighty to a point; 5 in
  // each of the four other values add 20. Without any values the figure is 1, not 0.
  const struct {
    Rec<PlayerRole> role;
    int fighting;
  } cases[] = {{Fighter(9, 300, 70, 800, 30), 130},
               {Fighter(9, 300, 70, 8000, 30), 220},
               {Fighter(9, 300, 70, 8000, 30, 5), 240},
               {Fighter(9, 100, 0, 0, 0), 33},
               {Fighter(9, 0, 0, 0, 0), 1},
               {Role(9), 1}};
  for (auto& c : cases) EXPECT_EQ(RoleFightInfo(*c.role).fighting, c.fighting);
}

TEST_F(PowerTest, BondsCountOnceAllAreInTheTeamAndAddUpOneAfterTheOther) {
  auto attackIn = [](const List<int>& team) {
    return UserAttr::CalculateOtherTeamRoleRelation(*Fighter(1, 1000, 0, 0, 0), team)->attack;
  };
  EXPECT_EQ(attackIn({1, 2, 0, 0, 0, 0}), 1100);
  // The second tenth is taken from 1100, not from 1000.
  EXPECT_EQ(attackIn({1, 2, 3, 0, 0, 0}), 1210);
  EXPECT_EQ(attackIn({1, 4, 0, 0, 0, 0}), 1000);
  EXPECT_EQ(attackIn({2, 3}), 1000) << "she isn't there herself";
  EXPECT_EQ(UserAttr::CalculateOtherTeamRoleRelation(*Fighter(4, 300, 0, 0, 0), {4})->attack, 0);

  Extra().fighters = {Fighter(1, 300, 0, 0, 0), Fighter(3, 30, 0, 0, 0)};
  EXPECT_EQ(PlayerRoleInfo::CalculatFightingNewVersion({1, 0, 2}), 115) << "2 isn't owned, but makes the bond whole";
  // The bond raises both members: 330 / 3 + 33 / 3 = 110 + 11.
  EXPECT_EQ(PlayerRoleInfo::CalculatFightingNewVersion({1, 3}), 121);
  EXPECT_EQ(PlayerRoleInfo::CalculatFightingNewVersion({0, 7}), 0);
  EXPECT_EQ(PlayerRoleInfo::ShowRoleConf(1).size(), 2);
  EXPECT_EQ(UserAttr::ToString(*UserAttr::CalculateOtherTeamRoleRelation(*Fighter(1, 300, 0, 0, 0), {1, 2})),
            "atk:330, crit:5, fighting:115");
}
