/*
 * Fills the first tab for the chosen character. One the player owns shows her level, experience
 * and own attributes; one who is missing shows figures worked out from her configuration row and a
 * way to her card fragments. UpdatePlayerProperty redraws all of it on Show and on fighter or bag
 * updates. The bottle panel opens and closes by itself, while the equipment panel takes the place
 * of the attributes.
 */
#include "features/characters/PlayerProperty.h"

#include "engine/Template.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleConfig.h"
#include "features/characters/EquipmentPanel.h"
#include "features/characters/ExperiencebottlePanel.h"
#include "features/characters/Growth.h"
#include "features/characters/RoleShowView.h"
#include "features/collection/CompoundController.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(PlayerProperty);

const char* ClassName(int roleClass) {
  constexpr const char* kNames[] = {"", "攻击", "防御", "辅助", "治疗"};
  // A class outside 1 to 4 gives an empty name instead of reading past the array.
  return roleClass >= 1 && roleClass <= 4 ? kNames[roleClass] : "";
}
}  // namespace

void PlayerProperty::Awake() {
  auto& events = *GlobalManager::instance->eventController;
  events.PushFighterUpdateEvent.Add(On(this, &PlayerProperty::UpdatePlayerProperty));
  events.PushPackUpdateEvent.Add(
      On(this, &PlayerProperty::UpdatePlayerProperty));  // the bottles count for the red point
}

void PlayerProperty::Show() {
  UpdatePlayerProperty();
  // Somebody who isn't owned has no level to raise, so the bottle panel is closed. If it was open
  // for an owned one, the next line binds it to the character now shown.
  if (!isHave) ShowExperience(false);
  if (experienceObj->Object().ActiveSelf()) experienceObj->Init(roleModel, playConfig->id);
}

void PlayerProperty::UpdatePlayerProperty() {
  // The events can arrive before a character has been chosen.
  if (!playConfig) return;
  const RoleConfig& row = *playConfig;
  const Rec<PlayerRole> role = Role();
  ExpBar->SetActive(static_cast<bool>(role));
  GotoBtn->SetActive(!role);
  btnUp->Object().SetActive(static_cast<bool>(role));
  if (role) ShowOwned(*role);
  else fightLabel->SetText("0"), LvLabel->SetText("未获得");
  starSprite->SetName(fmt::format("star_{}", row.starId));
  starLabel->SetText(row.star);
  classSprite->SetName(fmt::format("class_{}", row.roleClass));
  classLabel->SetText(ClassName(row.roleClass));
  roleExplainLabel->SetText(row.description + row.attribute + "。");
  const Rec<PlayerRoleAttr> attr = role ? role->attr : Growth::BaseOf(row, 1, 0);
  const PlayerRoleAttr& a = *attr;
  // The labels are filled by position, so this order has to match attributeDataList, which may
  // hold at most eight.
  const int64_t values[] = {a.attack, a.defence, a.speed, a.maxhp, a.hit, a.hitRes, a.crit, a.critRes};
  for (size_t i = 0; i < attributeDataList.size(); ++i)
    attributeDataList[i]->SetText(GameTool::DisplayValue(values[i]));
}

void PlayerProperty::ShowOwned(const PlayerRole& role) {
  fightLabel->SetText(role.attr->fighting);
  LvLabel->SetText(fmt::format("{}级", role.level));
  expLabel->SetText(fmt::format("{}/{}", role.exp, role.levelMaxExp));
  // Experience 30 of 120 gives 0.25; a maximum of 0 gives an empty bar instead of a division by
  // zero.
  expDataToggle->SetValue(role.levelMaxExp ? static_cast<float>(role.exp) / static_cast<float>(role.levelMaxExp) : 0);
  DisplayHelper::ShowRedPoint(&btnUp->Object(), CanRise(role));
  roleShow->UpdateRedPointInfo();
}

// The bottles are enough for a level, and she may reach it.
bool PlayerProperty::CanRise(const PlayerRole& role) {
  int64_t exp = role.exp;
  // With 50 experience, 200 needed and two bottles of 100 each, the sum is 250 and suffices;
  // exactly 200 would not. The count is widened before multiplying, so large stocks don't
  // overflow. Her level must also be below the player's.
  for (auto [item, gives] : ExperiencebottlePanel::kBottles) exp += int64_t(GameTool::GetBagPropNumById(item)) * gives;
  return role.level < UserInstance::UserData()->level && exp > role.levelMaxExp;
}

// --- Its panels

void PlayerProperty::OnClickLevelUp() { ShowExperience(!experienceObj->Object().ActiveSelf()); }
void PlayerProperty::ShowExperience(bool on) {
  experienceObj->Object().SetActive(on);
  btnUp->SetText(on ? "收起" : "升级");
  if (on) experienceObj->Init(roleModel, playConfig->id);
}

void PlayerProperty::SetEquipmentInfoShow(int type) {
  attributrObj->SetActive(false);
  equipmentObj->Object().SetActive(true);
  equipmentObj->Init(*this, type);
  // The slot is marked on the character view as well, and CloseEquipmentInfo takes the mark away
  // with 0.
  roleShow->ChooseSlot(type);
}
void PlayerProperty::CloseEquipmentInfo() {
  equipmentObj->Object().SetActive(false);
  attributrObj->SetActive(true);
  roleShow->ChooseSlot(0);
}
int PlayerProperty::ShownSlot() const { return equipmentObj->Object().ActiveSelf() ? equipmentObj->Type() : 0; }

void PlayerProperty::OnClickInfo(const UiEvent& e) { (e.text == "base" ? baseGameObject : attributeObject)->Open(); }

// --- Somebody whom the player hasn't got is put together from fragments of her card.
void PlayerProperty::GoToCombine() {
  const int card = Growth::CardOf(playConfig->id), type = Global->GetCombineTypeById(card);
  // A negative type means that there is no recipe for her card, so the player stays here with a
  // message.
  if (type < 0) return Toast("该道具无法合成!");
  auto recipes = New<CompoundController>();
  // The type and card are set before the page is opened, so that it can start at her card.
  recipes->At(type, card);
  GotoHelper(this).OnClickCompound(recipes);
}
