#pragma once
#include "engine/ui/Label.h"
#include "ui/PropItem.h"

struct PlayerRoleAttr;
struct RoleConfig;
struct RoleStrengthenConf;

// What the tabs that raise a character have in common.
namespace Growth {
// Something that a step takes: "36/2", red while it is not enough. Tapping it tells where to get it.
bool ShowMaterial(PropItem& cell, int itemId, int need);
void ShowSources(int itemId);
void OfferGold(const std::string& question, const std::string& yes);

// The four numbers that a character shows first: attack, defence, speed, hit points.
using Four = std::array<int64_t, 4>;
Four FourOf(const PlayerRoleAttr& attr);
Four FourOf(const RoleStrengthenConf& row);
void Show(const std::vector<Ref<Label>>& labels, const Four& values);

// What she is by herself at that level and grade.
Rec<PlayerRoleAttr> BaseOf(const RoleConfig& role, int level, int grade);

// Shows the template GamePrefab/UIFxs/<name> on the object for a while.
void PlayEffect(const std::string& name, const Ref<SceneObject>& on, float seconds);

constexpr int CardOf(int roleId) { return 3000 + 10 * roleId; }
constexpr int StarStoneOf(int starSign) { return 6990 + 10 * starSign; }
}  // namespace Growth
