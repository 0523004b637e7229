/*
 * Shows one piece of a character's equipment, what its next level would bring and the materials
 * for it, and raises that piece or all of them. Init must set tab and kind before the rest can
 * work. The level is not kept here but read from the player's data through EquipSlot, so an answer
 * has to be merged there before Raised redraws the panel. UpdateMaterials runs on redraws and on
 * pack changes, and its result decides whether buying materials is offered.
 */
#include "features/characters/EquipmentPanel.h"

#include "assets/SoundLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/Award.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "entities/RoleEquip.h"
#include "entities/RoleEquipConf.h"
#include "features/characters/ExperiencebottlePanel.h"
#include "features/characters/PlayerProperty.h"
#include "features/characters/RoleShowView.h"
#include "requests/ReqRoleEquip.h"
#include "state/DataHelper.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(EquipmentPanel);

using Row = RoleEquipConf;
// An icon together with the function that reads the matching number from a row.
struct Attribute {
  const char* sprite;
  int64_t (*value)(const Row&);
};
// Makes a plain function out of a member pointer, so that fields can share one table, each widened
// to 64 bits.
template <auto field>
int64_t Value(const Row& row) {
  return row.*field;
}
constexpr Attribute kAttack{"32001", &Value<&Row::attack>}, kDefence{"32002", &Value<&Row::defence>},
    kHp{"32003", &Value<&Row::hp>}, kSpeed{"32004", &Value<&Row::speed>}, kHit{"32005", &Value<&Row::hit>},
    kHitRes{"32006", &Value<&Row::hitRes>}, kCrit{"32007", &Value<&Row::crit>},
    kCritRes{"32008", &Value<&Row::critRes>};

// What each kind is called and what of it shows.
struct Kind {
  const char* name;
  Attribute shown[2];
};
// Indexed by kind, starting at 1 for the weapon; entry 0 only keeps the index aligned.
constexpr Kind kKinds[] = {{"", {kAttack, kHit}},       {"", {kAttack, kHit}},  // a weapon has its character's own name
                           {"衣服", {kDefence, kHp}},   {"腰带", {kHp, kCritRes}},  {"裤子", {kDefence, kCrit}},
                           {"项链", {kAttack, kSpeed}}, {"鞋子", {kSpeed, kHitRes}}};
}  // namespace

void EquipmentPanel::Awake() {
  // The event can arrive before Init has run, which is why UpdateMaterials tests tab_.
  GlobalManager::instance->eventController->PushPackUpdateEvent.Add(On(this, &EquipmentPanel::UpdateMaterials));
}

void EquipmentPanel::Init(PlayerProperty& tab, int type) {
  tab_ = &tab, type_ = type;
  if (std::exchange(roleId_, tab.playConfig->id) != roleId_) hers_.Forget();
  buyPanel->Object().SetActive(false);
  UpdatePanel();
}

void EquipmentPanel::UpdatePanel() {
  const RoleConfig& role = *tab_->playConfig;
  const Rec<Row> now = EquipSlot::RowOf(role.id, type_);
  if (!now) return;
  // At the highest level the piece stands in for its own successor, so both halves show the same
  // numbers.
  const Rec<Row> next = now->level < PlayerRole::MAX_LEVEL ? XmlSysConfig::RoleEquip(type_, now->level + 1) : now;
  equName->SetText(type_ == Row::TYPE_WEAPON ? role.weaponName : kKinds[type_].name);
  equLevel->SetText(fmt::format("LV{}", now->level));
  equFrame->Show(role, type_, now->level);
  // The first two entries show the present level and the following ones the next. Within each pair
  // i % 2 picks the attribute, so entries 0 and 2 are the same one before and after.
  for (size_t i = 0; i < attribNum.size(); ++i) {
    const Attribute& attribute = kKinds[type_].shown[i % 2];
    attribIcon[i]->SetName(attribute.sprite);
    attribNum[i]->SetText(fmt::format("+{}", attribute.value(i < 2 ? *now : *next)));
  }
  costLabel->SetText(now->gold);
  UpdateMaterials();
}

void EquipmentPanel::UpdateMaterials() {
  const Rec<Row> now = tab_ ? EquipSlot::RowOf(roleId_, type_) : nullptr;
  if (!now) return;
  isMaterialEnough_ = true;
  // Goes only as far as both the cost and the cells reach. Each of these cells is filled even
  // after one has fallen short, since &= doesn't skip the call.
  for (int i = 0; i < std::min(now->upgrade.size(), static_cast<int>(materialList.size())); ++i)
    isMaterialEnough_ &=
        Growth::ShowMaterial(*materialList[static_cast<size_t>(i)], now->upgrade[i]->itemId, now->upgrade[i]->num);
}

void EquipmentPanel::OnClickClose() { tab_->CloseEquipmentInfo(); }

// --- Its next level

void EquipmentPanel::OnClickUpLevel() {
  // This step puts the raised piece into the player's data; the next one redraws from that data.
  auto state = [](const Rec<RoleEquip>& raised) { DataHelper::MergeEquip({raised}); };
  auto view = [this](const Rec<RoleEquip>& raised) { Raised({raised}); };
  // Asks for exactly one level above the one worn, so from 12 for 13.
  ReqRoleEquip(SimpleContext::GetDefault())
      .UpLevel(hers_(On(this, state, view)), roleId_, type_, EquipSlot::LevelOf(roleId_, type_) + 1);
}

void EquipmentPanel::OnClickUpLevelAll() {
  // During the guide the question is skipped and the request goes out at once.
  if (!UserInstance::Guider().IsNotInGuide()) return UpLevelAll();
  AskOncePerLogin("equipAll", "将消耗6件装备强化到当前最高等级所需要的所有材料以及金币，是否强化？",
                  On(this, &EquipmentPanel::UpLevelAll));
}
void EquipmentPanel::UpLevelAll() {
  ReqRoleEquip(SimpleContext::GetDefault())
      .AllUpLevel(hers_(On(this, &DataHelper::MergeEquip, &EquipmentPanel::Raised)), roleId_);
}

void EquipmentPanel::Raised(const List<RoleEquip>& equips) {
  RoleShowView& screen = *tab_->roleShow;
  // Kinds count from 1 and the screen's slots from 0, so kind 1 plays its effect on slot 0. After
  // raising all, each returned piece gets one.
  for (auto& equip : equips)
    Growth::PlayEffect("zhuangbeiqianhua2", &screen.equpment[size_t(equip->type) - 1]->Object(), 2.5f);
  Growth::PlayEffect("zhuangbeiqianhua", &equFrame->Object(), 2);
  // The equipment dots are worked out anew before the screen refreshes its own below.
  if (auto dots = UserInstance::GetRoleRedPoint(roleId_)) dots->UpdateEquipRedPoint();
  StartRoutine(SoundSoon());
  UpdatePanel();
  screen.ShowModelInfo();
  screen.UpdateRedPointInfo();
}
Routine EquipmentPanel::SoundSoon() {
  co_await Seconds(1);
  GameTool::PlaySoundEffect("uiCommon/EqUp");
}

// --- Materials for diamonds

void EquipmentPanel::OnClickBuyButton() {
  if (isMaterialEnough_) return Toast("您已拥有足够材料升级哦！");
  // A piece can't go above its character's level. At 30 with a character of 35 the panel opens
  // with 31 chosen and 35 as its limit.
  const int level = EquipSlot::LevelOf(roleId_, type_), most = UserInstance::MyRole(roleId_)->level;
  if (level >= most) return Toast("已到达最大等级！");
  buyPanel->Open(roleId_, type_, level, most);
}
