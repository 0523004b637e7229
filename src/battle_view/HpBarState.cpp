/*
 * Shows a unit's hit points, energy and buff icons, from values that are handed in. Both bars take
 * a part from 0 to 1, so hit points are divided by the stored maximum first. Icons are clones of
 * one template sprite, named after their effect type and set side by side again after each change
 * to a grid.
 */
#include "battle_view/HpBarState.h"

#include "engine/Template.h"
#include "entities/RoleBuffEffectSnap.h"

namespace {
COMPONENT(HpBarState);
constexpr float kArrow = 13, kCounted = 12;  // sizes of the icons
// A maximum of 0, as before the first SetHpValue, gives an empty bar instead of a division by
// zero.
float Part(float value, float of) { return of > 0 ? value / of : 0; }
}  // namespace

void HpBarState::SetCurrHp(float value) {
  currHp_ = value;
  hpBar->SetValue(Part(value, maxHp_));
}
void HpBarState::SetHpValue(float value, float maxHp) {
  // The maximum goes first, because SetCurrHp divides by it.
  maxHp_ = maxHp;
  SetCurrHp(value);
}
void HpBarState::ChangeHpValue(float change) {
  SetCurrHp(currHp_ + change);
  SetShow(currHp_ > 0);
}
void HpBarState::SetCurrEnegry(float value) { energyBar->SetValue(value); }

void HpBarState::SetShow(bool on) {
  if (!isNever_) Object().SetActive(on);
}
void HpBarState::HideForEver() {
  Object().SetActive(false);
  isNever_ = true;
}

std::vector<int> HpBarState::GetBuff(int bits) {
  std::vector<int> numbers;
  // Bits 5, binary 101, give 1 and 3.
  for (int i = 1; i <= 8; ++i)
    if (bits >> (i - 1) & 1) numbers.push_back(i);
  return numbers;
}

// --- Icons. Each is named after its effect type, by which it is found again.

void HpBarState::AddIcon(SceneObject& grid, const std::string& sprite, int effectType, float size, bool down) {
  const Ref<SceneObject> icon = state->Object().Clone(&grid);
  icon->name = std::to_string(effectType);
  icon->Get<Sprite>()->SetName(sprite);
  icon->Get<Sprite>()->SetSize(glm::vec2(size));
  // A negative height turns the upward arrow over, so one sprite serves both directions.
  icon->SetLocalScale({1, down ? -1 : 1, 1});
}

void HpBarState::Lay(SceneObject& grid) {
  for (float x = 0; const auto& icon : grid.Children()) {
    icon->SetLocalPosition({x, 0, 0});
    x += icon->Get<Sprite>()->Width();
  }
}

void HpBarState::AddState(const RoleBuffEffectSnap& buff) {
  for (auto [bits, down] : {std::pair(buff.ups, false), std::pair(buff.downs, true)})
    for (int attribute : GetBuff(bits))
      AddIcon(*gird, "arrow_up_0" + std::to_string(attribute), buff.effectType, kArrow, down);
  Lay(*gird);
}

// One effect can have several arrows under the same name, hence the loop. It ends only because a
// destroyed icon is no longer found in the grid.
void HpBarState::RemoveState(int effectType) {
  const std::string name = std::to_string(effectType);
  while (const Ref<SceneObject> icon = gird->Child(name)) icon->Destroy();
  Lay(*gird);
}

void HpBarState::AddSpecialBuff(const Counts& counts) {
  if (counts.empty()) subGrid->DestroyChildren();
  for (auto [type, count] : counts) {
    const auto before = lastDict_.find(type);
    if (before == lastDict_.end() || before->second != count)
      AddIcon(*subGrid, std::to_string(type), type, kCounted, false);
  }
  subGrid->SetActive(!counts.empty());
  Lay(*subGrid);
  lastDict_ = counts;
}
