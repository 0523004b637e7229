/*
 * Shows a character's equipment next to bars for her attributes, and tells short presses on a
 * piece from long ones. Show asks for the data, and GetEquipmentDisplay fills slots and bars and
 * keeps the pieces for later presses. A press starts a routine that opens the tips after one
 * second; the release stops it and opens the general panel if that second had not passed.
 */
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/ProgressBar.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleConfig.h"
#include "entities/RoleEquip.h"
#include "entities/RoleEquipConf.h"
#include "features/characters/EquipSlot.h"
#include "features/characters/RoleTab.h"
#include "requests/ReqRoleEquip.h"

// Compares what a character wears and what she can do. A short tap on a piece tells more about all of them, a long one
// what that piece gives.
class Equipment : public RoleTab {
 public:
  FIELDS(EquipSlot, equipmentItemList);
  FIELDS(ProgressBar, propertyList);  // attack, defence, speed, hit points; hit, dodge, critical, its resistance
  FIELD(SceneObject, tips);
  FIELD(Label, equiInfo);
  FIELD(Label, equiInfoLevel);
  FIELD(Sprite, equiInfoIco);
  FIELD(SceneObject, EquItemProInfo);
  HANDLER(OnPress, const UiEvent& e);
  HANDLER(CloseEquipmentInfo);
  void OnDisable() override { tips->SetActive(false); }

 protected:
  void Show() override;

 private:
  void GetEquipmentDisplay(const List<RoleEquip>& equips, const Rec<PlayerRoleAttr>& attr);
  Routine ShowTips(int place);
  List<RoleEquip> equips_;
  // Game time at which the current press began; the release measures from it.
  double pressedAt_ = 0;
};

namespace {
COMPONENT(Equipment);
constexpr float kLong = 1;  // seconds

std::string Bonuses(const RoleEquipConf& row) {
  const std::pair<const char*, int> all[] = {{"攻击：", row.attack}, {"防御：", row.defence}, {"血量：", row.hp},
                                             {"速度：", row.speed},  {"命中：", row.hit},     {"闪避：", row.hitRes},
                                             {"暴击：", row.crit},   {"免暴：", row.critRes}};
  std::vector<std::string> lines;
  // Only bonuses above zero get a line, so the text is as long as the piece has something to give.
  for (auto [name, value] : all)
    if (value > 0) lines.push_back(name + std::to_string(value));
  return Texts::Join(lines, "\n");
}

// Each of these as a part of the largest.
void Compare(std::span<const Ref<ProgressBar>> bars, std::span<const int64_t> values) {
  // The largest value fills its bar: 400, 200, 100 and 100 become 1, 0.5, 0.25 and 0.25. If all
  // are zero the bars stay empty and nothing is divided by zero. There must be a value for each
  // bar.
  const int64_t most = std::ranges::max(values);
  for (size_t i = 0; i < bars.size(); ++i)
    bars[i]->SetValue(most ? static_cast<float>(values[i]) / static_cast<float>(most) : 0);
}
}  // namespace

void Equipment::Show() {
  EquItemProInfo->SetActive(false), tips->SetActive(false);
  ReqRoleEquip().QueryAllForDetail(hers(On(this, &Equipment::GetEquipmentDisplay)), playConfig->id);
}

void Equipment::GetEquipmentDisplay(const List<RoleEquip>& equips, const Rec<PlayerRoleAttr>& attr) {
  // Kept because ShowTips finds the pressed piece by its position in this list.
  equips_ = equips;
  for (int i = 0; i < static_cast<int>(equipmentItemList.size()); ++i) {
    EquipSlot& slot = *equipmentItemList[static_cast<size_t>(i)];
    // Slots beyond the number of pieces are hidden, and the same test keeps the index below within
    // the list.
    slot.Object().SetActive(i < equips.size());
    if (i < equips.size()) slot.Show(*playConfig, equips[i]->type, equips[i]->level);
  }
  const PlayerRoleAttr& a = *attr;
  // The order has to match that of propertyList.
  const int64_t values[] = {a.attack, a.defence, a.speed, a.maxhp, a.hit, a.hitRes, a.crit, a.critRes};
  const std::span bars(propertyList);
  // The two groups of four are scaled separately, so large values such as hit points don't flatten
  // the hit and critical bars. Both calls count on propertyList holding eight bars.
  Compare(bars.first(4), std::span(values).first(4));
  Compare(bars.subspan(4), std::span(values).subspan(4));
}

void Equipment::OnPress(const UiEvent& e) {
  if (e.on) {
    pressedAt_ = Clock::Game();
    // The event's text carries the place of the pressed piece as a number.
    StartRoutine(ShowTips(Texts::ToInt(e.text)));
    return;
  }
  // Without this, tips still waiting for their second would open after the finger has gone.
  StopRoutines();
  tips->SetActive(false);
  // Let go after 0.4 seconds, the press opens the panel; after 1.5 seconds it only hides the tips.
  if (Clock::Game() - pressedAt_ < kLong) EquItemProInfo->SetActive(true);
}
void Equipment::CloseEquipmentInfo() { EquItemProInfo->SetActive(false); }

Routine Equipment::ShowTips(int place) {
  co_await Seconds(kLong);
  // A place without a piece shows nothing, however long it is held.
  if (place >= equips_.size()) co_return;
  const RoleEquip& equip = *equips_[place];
  if (auto row = XmlSysConfig::RoleEquip(equip.type, equip.level)) equiInfo->SetText(Bonuses(*row));
  equiInfoLevel->SetText(fmt::format("LV.{}", equip.level));
  equiInfoIco->SetName(fmt::format("e{}", equip.type));
  // Beside the piece, towards the middle.
  const glm::vec3 at = equipmentItemList[static_cast<size_t>(place)]->Object().LocalPosition();
  // Moves 130 units towards x = 0: a piece at 200 puts the tips at 70, one at -200 at -70. A piece
  // exactly at 0 has them on its right.
  tips->SetLocalPosition({at.x > 0 ? at.x - 130 : at.x + 130, at.y, 0});
  tips->SetActive(true);
}
