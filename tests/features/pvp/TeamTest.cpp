#include <gtest/gtest.h>

#include "features/pvp/SuperPvpTeam.h"

TEST(SuperPvpTeam, ReadsAndWritesWhatTheServerKeeps) {
  SuperPvpTeam team;
  EXPECT_EQ(team.getTeamInString(), "");
  team.batchInsertRoleId(SuperPvpTeam::getLegionList("0,7,0"));
  team.insertRoleId(2, 9);
  EXPECT_EQ(team.getTeamInString(), "0,7,9");
  EXPECT_EQ(team.getRoleCount(), 2);
  EXPECT_EQ(team.getRoleId(8), 0);
  EXPECT_TRUE(team.isRoleJoinTeam(9));
  const List<int>& shown = team.getTeamList();
  team.insertRoleId(0, 5);
  EXPECT_EQ(&team.getTeamList(), &shown) << "a screen that keeps the list sees it filled anew";
  EXPECT_EQ(shown, (List<int>{5, 7, 9}));

  SuperPvpTeam mixed;  // places that came out of order are still written in order
  mixed.insertRoleId(1, 4), mixed.insertRoleId(0, 3);
  EXPECT_EQ(mixed.getTeamInString(), "3,4");
  EXPECT_EQ(mixed.getTeamList(), (List<int>{4, 3}));
}
