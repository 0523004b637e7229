/*
 * Keeps a team as pairs of place and id, and turns it into text and back. An empty place is a pair
 * with id 0, so it still counts as a place.
 */
#include "features/pvp/SuperPvpTeam.h"

#include <algorithm>

#include "engine/Texts.h"

void SuperPvpTeam::insertRoleId(int pos, int roleId) {
  auto known = std::ranges::find(teamPos, pos, &std::pair<int, int>::first);
  // A known place is overwritten where it stands, which keeps the order that getTeamList gives.
  if (known == teamPos.end()) teamPos.emplace_back(pos, roleId);
  else known->second = roleId;
}
void SuperPvpTeam::batchInsertRoleId(const List<int>& roleIds) {
  clear();
  for (int pos = 0; pos < roleIds.size(); ++pos) teamPos.emplace_back(pos, roleIds[pos]);
}

int SuperPvpTeam::getRoleId(int pos) const {
  auto known = std::ranges::find(teamPos, pos, &std::pair<int, int>::first);
  return known == teamPos.end() ? 0 : known->second;
}
bool SuperPvpTeam::isRoleJoinTeam(int roleId) const {
  return std::ranges::any_of(teamPos, [roleId](auto& place) { return place.second == roleId; });
}
int SuperPvpTeam::getRoleCount() const {
  return static_cast<int>(std::ranges::count_if(teamPos, [](auto& place) { return place.second > 0; }));
}

const List<int>& SuperPvpTeam::getTeamList() {
  rolePos.clear();
  for (auto& [pos, who] : teamPos) rolePos.push_back(who);
  return rolePos;
}
std::string SuperPvpTeam::getTeamInString() const {
  std::string text;
  // Goes by place number, not by order of arrival: (1, 5) and (0, 3) give "3,5". The places must
  // therefore run from 0 without gaps.
  for (int pos = 0; pos < static_cast<int>(teamPos.size()); ++pos) text += "," + std::to_string(getRoleId(pos));
  // Cuts the leading comma; substr(1) would throw on an empty text.
  return text.empty() ? text : text.substr(1);
}
List<int> SuperPvpTeam::getLegionList(std::string_view teams) {
  List<int> ids;
  for (const std::string& piece : Texts::Split(teams, ",")) ids.push_back(Texts::ToInt(piece));
  return ids;
}
