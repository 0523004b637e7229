/*
 * Checks a team of heroes at two levels: first the team alone, then the dragging of heads between
 * teams and the list. Both compare the team's text form, in which places are split by commas and 0
 * is an empty place. The dragging test puts a small Board with two real teams under TeamBoard's
 * Move, so its rules run without a screen.
 */
#include <gtest/gtest.h>

#include "features/pvp/SuperTeam.h"

TEST(SuperPvpTeam, ReadsAndWritesWhatTheServerKeeps) {
  SuperPvpTeam team;
  EXPECT_EQ(team.getTeamInString(), "");
  team.batchInsertRoleId(SuperPvpTeam::getLegionList("0,7,0"));
  team.insertRoleId(2, 9);
  EXPECT_EQ(team.getTeamInString(), "0,7,9");
  EXPECT_EQ(team.getRoleCount(), 2);
  EXPECT_EQ(team.getRoleId(8), 0);
  EXPECT_TRUE(team.isRoleJoinTeam(9));
  // The reference is taken before place 0 is filled, so the checks below fail if getTeamList hands
  // out a new list after a change.
  const List<int>& shown = team.getTeamList();
  team.insertRoleId(0, 5);
  EXPECT_EQ(&team.getTeamList(), &shown) << "a screen that keeps the list sees it filled anew";
  EXPECT_EQ(shown, (List<int>{5, 7, 9}));

  // Here place 1 is named before place 0, so the list gives 4 before 3 while the text gives "3,4".
  // Above, the batch had already named places 0 to 2 in order.
  SuperPvpTeam mixed;  // places that came out of order are still written in order
  mixed.insertRoleId(1, 4), mixed.insertRoleId(0, 3);
  EXPECT_EQ(mixed.getTeamInString(), "3,4");
  EXPECT_EQ(mixed.getTeamList(), (List<int>{4, 3}));
}

// The rules of dragging, whatever shows the teams.
TEST(TeamBoard, HeadsMoveBetweenPlacesTeamsAndTheList) {
  struct Board : TeamBoard {
    SuperPvpTeam teams[2];
    SuperPvpTeam* TeamOf(TeamType team) override {
      // NONE and TEAM_C give null, as this board has two teams; TEAM_A has the value 1 and so
      // becomes index 0.
      return team == TeamType::NONE || team == TeamType::TEAM_C ? nullptr : &teams[static_cast<int>(team) - 1];
    }
    bool MayLeave(TeamType team) override { return TeamOf(team)->getRoleCount() > 1; }
    void TeamsChanged() override {}
  };
  using enum TeamType;
  // Position -1 stands for the list, and a and b are the texts expected of the two teams
  // afterwards. When 5, alone in her team, goes to the place of 2, the two swap and no team is
  // left empty, so that is allowed where a plain departure isn't.
  struct {
    const char* what;
    int id;
    TeamType from;
    int fromPos;
    TeamType to;
    int toPos;
    const char *a, *b;
    bool moves = true;
  } cases[] = {
      {"out of the list", 9, NONE, -1, TEAM_A, 2, "1,2,9", "5,0,0"},
      {"onto somebody: she goes back into the list", 9, NONE, -1, TEAM_B, 0, "1,2,0", "9,0,0"},
      {"within the team", 1, TEAM_A, 0, TEAM_A, 2, "0,2,1", "5,0,0"},
      {"changes places", 1, TEAM_A, 0, TEAM_A, 1, "2,1,0", "5,0,0"},
      {"to another team", 1, TEAM_A, 0, TEAM_B, 1, "0,2,0", "5,1,0"},
      {"the last one changes places", 5, TEAM_B, 0, TEAM_A, 1, "1,5,0", "2,0,0"},
      {"but stays otherwise", 5, TEAM_B, 0, TEAM_A, 2, "1,2,0", "5,0,0", false},
      {"also from the list", 5, TEAM_B, 0, NONE, -1, "1,2,0", "5,0,0", false},
      {"into the list", 2, TEAM_A, 1, NONE, -1, "1,0,0", "5,0,0"},
      {"where she stands", 2, TEAM_A, 1, TEAM_A, 1, "1,2,0", "5,0,0", false},
      {"from list to list", 9, NONE, -1, NONE, -1, "1,2,0", "5,0,0", false},
  };
  for (auto& c : cases) {
    Board board;
    board.teams[0].batchInsertRoleId({1, 2, 0}), board.teams[1].batchInsertRoleId({5, 0, 0});
    EXPECT_EQ(board.Move(c.id, c.from, c.fromPos, c.to, c.toPos), c.moves) << c.what;
    EXPECT_EQ(board.teams[0].getTeamInString(), c.a) << c.what;
    EXPECT_EQ(board.teams[1].getTeamInString(), c.b) << c.what;
  }
}
