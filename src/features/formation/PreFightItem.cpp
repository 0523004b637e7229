#include "features/formation/PreFightItem.h"

#include "config/XmlSysConfig.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/formation/PreFightView.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/HeadIconItem.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(PreFightItem);
constexpr float kPull = 60, kPullFar = 120;  // to the left; every second one stands farther from the stage
}  // namespace

void PreFightItem::Init(const PlayerRole& role, int index) {
  RoleId = role.roleId, sigleNum = index;
  Object().name = std::to_string(RoleId);
  const std::string colours = std::to_string(HeadIconItem::GetIndexByPhase(RoleId, role.rebirth));
  sprite_frame->SetName("sheadframe_0" + colours);
  sprite_bg->SetName("headframe_bg_0" + colours);
  label_level->SetText("Lv." + std::to_string(role.level));
  texture_icon->mainTextureLater(GameTool::GetBigHeadIconByItemId(RoleId));
  if (auto view = PreFightView::Instance()) stage = &view->Stage();
  Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(RoleId);
  if (!row) return;
  sprite_star->SetName("element_" + std::to_string(row->element));
  sprite_class->SetName("class_" + std::to_string(row->roleClass));
  label_name->SetText(row->name);
}

void PreFightItem::OnClickCurRole() {
  if (PreFightView::Instance()->IsGuider()) return;
  UIManager::NextMoudleForNewWin(ScreenNamed("SingleRoleInfoController")
                                     .With("RoleId", RoleId)
                                     .With("isOtherPlayer", false)
                                     .With("palyerRoleList", UserInstance::instance->playerExtra->fighters)
                                     .MakeAfterTap());
}

bool PreFightItem::MayStart() { return PreFightView::Instance()->MayDrag(RoleId); }
bool PreFightItem::FarEnough(const Pointer& pointer) const {
  return pointer.begin.x - pointer.at.x > (sigleNum % 2 ? kPullFar : kPull);
}
void PreFightItem::Dropped(int place) {
  auto view = PreFightView::Instance();
  if (view->IsGuider()) view->GuideDropped(RoleId, place);
  else if (place >= 0) view->ChangeRoleJoinPos(place, RoleId);
}
void PreFightItem::NotPulled() {
  if (auto view = PreFightView::Instance(); view->IsGuider()) view->GuideNotPulled();
}
