/*
 * Shows one of the player's characters as a head in a list: frame and background by id and
 * rebirth, picture and level from the character, element, class and name from her config row.
 */
#include "features/formation/RoleHead.h"

#include "config/XmlSysConfig.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "state/GameTool.h"
#include "ui/HeadIconItem.h"

namespace {
COMPONENT(RoleHead);
}

void RoleHead::Show(const PlayerRole& role) {
  const std::string colours = std::to_string(HeadIconItem::GetIndexByPhase(role.roleId, role.rebirth));
  sprite_frame->SetName("sheadframe_0" + colours);
  sprite_bg->SetName("headframe_bg_0" + colours);
  label_level->SetText("Lv." + std::to_string(role.level));
  texture_icon->mainTextureLater(GameTool::GetBigHeadIconByItemId(role.roleId));
  const Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(role.roleId);
  // Without a row the element, class and name stay as they were.
  if (!row) return;
  sprite_star->SetName("element_" + std::to_string(row->element));
  sprite_class->SetName("class_" + std::to_string(row->roleClass));
  label_name->SetText(row->name);
}
