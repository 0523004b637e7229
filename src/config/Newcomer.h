#pragma once
#include "net/List.h"

// Who joins after gate 10: the rules of her lesson that the screens and the local server share.
namespace Newcomer {
constexpr int kRole = 4, kGate = 10, kFirstLesson = 20;
constexpr bool IsLesson(int lesson) { return lesson >= kFirstLesson && lesson <= 22; }  // of the newbie guide

// Where she comes to stand in a team: on the fifth place, if it is free. -1: nowhere, or she stands there already.
inline int PlaceIn(List<int> team) {
  constexpr int kPlaces = 6, kFifth = 4;
  team.resize(kPlaces);
  if (team.Contains(kRole)) return -1;
  if (!team[kFifth]) return kFifth;
  const auto free = std::ranges::find(team, 0);
  return free == team.end() ? -1 : static_cast<int>(free - team.begin());
}
}  // namespace Newcomer
