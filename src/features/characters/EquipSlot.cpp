/*
 * Draws a piece of equipment as a framed icon and looks up the level at which the player's
 * character wears it. The public Show overloads differ only in how they name the picture; both end
 * in the private one, which sets icon, frame and level label. RowOf builds on LevelOf, so it
 * follows the player's current data.
 */
#include "features/characters/EquipSlot.h"

#include "config/XmlSysConfig.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "entities/RoleEquip.h"
#include "entities/RoleEquipConf.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(EquipSlot, FramedIcon::Describe(a));

constexpr int kFrames[] = {20, 40, 60, 80, 100, 130, 160};  // from these levels on the next colours

std::string PictureOf(const RoleConfig& role, int type) {
  // Belts and trousers have each other's number in the pictures' names.
  constexpr int kNumber[] = {0, 0, 2, 4, 3, 5, 6};
  // Weapons have a picture for each character. The others share one by kind and sex, so kind 3
  // with sex 1 gives equip_common_41. The table covers kinds up to 6.
  if (type == RoleEquipConf::TYPE_WEAPON) return fmt::format("weapon_{}", role.id);
  return fmt::format("equip_common_{}{}", kNumber[type], role.sex);
}
}  // namespace

int EquipSlot::LevelOf(int roleId, int type) {
  auto worn = UserInstance::instance->playerExtra->roleEquipList.Find(
      [=](auto& e) { return e->roleId == roleId && e->type == type; });
  return worn ? worn->level : 0;
}
Rec<RoleEquipConf> EquipSlot::RowOf(int roleId, int type) {
  return XmlSysConfig::RoleEquip(type, LevelOf(roleId, type));
}

void EquipSlot::Show(const RoleConfig& role, int type, int level) { Show(PictureOf(role, type), level); }
void EquipSlot::Show(int type, int level) { Show(fmt::format("equip_common_{}", type), level); }
void EquipSlot::Show(const std::string& picture, int level) {
  ShowThing(GameTool::GetEquipIconByName(picture));
  // Counts the thresholds reached: level 85 passes 20, 40, 60 and 80 and gets frame 5, level 0
  // gets frame 1, and 160 or more gets frame 8.
  ShowFrame(1 + static_cast<int>(std::ranges::count_if(kFrames, [level](int from) { return level >= from; })));
  lvLabel->Object().SetActive(level > 0);
  lvLabel->SetText(fmt::format("Lv.{}", level));
}
