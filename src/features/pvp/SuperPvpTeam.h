#pragma once
#include <map>
#include <string>

#include "engine/Rec.h"
#include "net/List.h"

// What the server keeps of each of the player's three teams, by its number.
enum class SuperPvpTeamType { Hero_Attack = 1, Hero_Defend, Pet_Attack, Pet_Defend };

// One team: a character or pet for each place, or 0. The server keeps it as text: "3,0,12".
class SuperPvpTeam : public Counted {
 public:
  void insertRoleId(int pos, int roleId);
  void batchInsertRoleId(const List<int>& roleIds);  // in place of all that stood there
  int getRoleId(int pos) const;                      // 0: nobody, or no such place
  bool isRoleJoinTeam(int roleId) const;
  int getRoleCount() const;        // how many places are taken
  const List<int>& getTeamList();  // in the order in which the places came; the next call fills the same list anew
  std::string getTeamInString() const;
  static List<int> getLegionList(std::string_view teams);  // of such a text; what is no number counts as empty
  void clear() { teamPos.clear(); }

 private:
  std::vector<std::pair<int, int>> teamPos;  // place, who
  List<int> rolePos;
};
