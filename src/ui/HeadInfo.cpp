/*
 * Shows a character's head with level, marks and grade frame, and a health bar that stays hidden
 * until UpdateBlood is called.
 */
#include "ui/HeadInfo.h"

#include "config/XmlSysConfig.h"
#include "entities/RoleConfig.h"
#include "entities/TinyPlayerRole.h"
#include "state/GameTool.h"
#include "ui/HeadIconItem.h"

namespace {
COMPONENT(HeadInfo, FramedIcon::Describe(a));

constexpr float kBlood = 11, kBelow = 10;  // the bar's height, and its middle below the icon
}  // namespace

void HeadInfo::Lay() {
  FramedIcon::Lay();
  LayCornerText("lbLevel");
  // At size 88 the bar's middle is at -44 - 10 = -54; being 11 high, it begins 4.5 below the icon.
  auto bar = Part<ProgressBar>("bloodBar", {0, -Size().y / 2 - kBelow}, {Size().x, kBlood});
  bar->SetTrough("trough_unit"), bar->SetFill("fill_green_unit");
  // Laying out anew hides the bar again, so UpdateBlood has to come after the size and marks are
  // set.
  bar->Object().SetActive(false);
}

void HeadInfo::Init(const Rec<TinyPlayerRole>& tpr) {
  // Without a character, or with a negative level, the icon stays as it was.
  if (!tpr || tpr->level < 0) return;
  ShowFrame(HeadIconItem::GetIndexByPhase(tpr->roleId, tpr->rebirth));
  lbLevel->SetText("Lv." + std::to_string(tpr->level));
  if (auto role = XmlSysConfig::GetRoleConfig(tpr->roleId)) ShowMarks(role->element, role->roleClass);
  SetTextureIcon(tpr->roleId);
}
void HeadInfo::SetTextureIcon(int roleId) { ShowHead(GameTool::GetBigHeadIconByItemId(roleId)); }

void HeadInfo::UpdateBlood(float blood) {
  bloodBlokSprite->Object().SetActive(true);
  bloodBar->SetValue(blood);
  bloodBar->Object().SetActive(true);
}
