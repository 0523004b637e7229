#pragma once

// What the ids of items tell: which road a thing takes when it is drawn, bought or used.
namespace ItemIds {
constexpr int kLoudspeaker = 46, kFertiliser = 75, kAdTicket = 88, kGradeStone = 89;
constexpr bool IsRoleCard(int id) { return id >= 3000 && id <= 3999; }
constexpr bool IsWholeRoleCard(int id) { return IsRoleCard(id) && id % 10 == 0; }  // the others are its pieces
constexpr int RoleOfCard(int id) { return (id - 3000) / 10; }
constexpr int CardOfRole(int role) { return 3000 + 10 * role; }
constexpr bool IsFurniture(int id) { return id >= 9000 && id <= 19999; }
constexpr bool IsGarment(int id) { return id >= 20000 && id <= 24999; }
constexpr bool IsTrialCard(int id) { return id >= 30000 && id <= 30999; }   // a character for some days
constexpr bool IsChoicePack(int id) { return id >= 35001 && id <= 37999; }  // one of several things
constexpr bool IsHouseCard(int id) { return id >= 40000 && id <= 40999; }
constexpr int LevelOfHouseCard(int id) { return (id - 40000) / 10; }
}  // namespace ItemIds
