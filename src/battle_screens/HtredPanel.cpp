/*
 * Ranks the units of both sides by enmity, read from the running wave. Init rebuilds the panel:
 * Add makes a head for each unit, and Sort orders a side, puts its heads on the prepared places
 * and scales their bars. SetHtredValue has to come before SetbarValue, which compares the stored
 * value with the side's largest.
 */
#include "battle_screens/HtredPanel.h"

#include "battle/BattleInstance.h"
#include "engine/Template.h"
#include "entities/Attacker.h"
#include "entities/BattleField.h"
#include "entities/BattleTeam.h"
#include "entities/TinyRole.h"
#include "state/GameTool.h"

namespace {
COMPONENT(HtredItem);
COMPONENT(HtredPanel);
constexpr float kSize = 0.64f;
}  // namespace

void HtredItem::SetHtredValue(int64_t value) {
  value_ = value;
  label_htredValue->SetText(value);
}
void HtredItem::SetbarValue(int64_t largest) {
  // With a largest value of 100, 25 fills half the bar instead of a quarter. A largest value of 0
  // leaves it empty.
  const double part = largest > 0 ? std::sqrt(static_cast<double>(value_) / static_cast<double>(largest)) : 0;
  htredBar->SetValue(static_cast<float>(std::clamp(part, 0., 1.)));
}
void HtredItem::Show(const TinyRole& looks, float size, bool left) {
  headIco->SetPath(GameTool::GetHeadIconByItemId(looks.modelId));
  const float side = left ? 1 : -1;
  Object().SetLocalScale({size * side, size, size});
  // The label is mirrored a second time, which cancels the first: on the right side -0.64 times -1
  // is 0.64 again.
  label_htredValue->Object().SetLocalScale({side, 1, 1});
  die->SetActive(false);
  Object().SetActive(true);
}

void HtredPanel::Init() {
  // The old heads are destroyed first, so Init can be called again for another wave.
  for (auto* heads : {&left_, &right_})
    for (const Ref<HtredItem>& head : *heads) head->Object().Destroy();
  const Rec<BattleField>& wave = BattleInstance::Field();
  left_ = wave && wave->left ? Add(wave->left->attackerSnap) : std::vector<Ref<HtredItem>>();
  right_ = wave && wave->right ? Add(wave->right->attackerSnap) : std::vector<Ref<HtredItem>>();
  Sort(left_, leftList);
  Sort(right_, rightList);
}

std::vector<Ref<HtredItem>> HtredPanel::Add(const List<Attacker>& units) {
  std::vector<Ref<HtredItem>> heads;
  for (const Rec<Attacker>& unit : units) {
    const Ref<HtredItem> head = htredItem->Object().Clone(headItems.get())->Get<HtredItem>();
    head->Show(*unit->roleInfo, kSize, unit->isLeft);
    head->SetHtredValue(unit->enmity);
    // Has to follow Show, which hides this mark.
    head->die->SetActive(!unit->isAlive);
    heads.push_back(head);
  }
  return heads;
}

void HtredPanel::Sort(std::vector<Ref<HtredItem>>& heads, const FieldList<SceneObject>& places) {
  // Largest first, so heads[0] is the measure for the bars below: 900, 400 and 100 fill 1, 0.67
  // and 0.33. Equal values may come in any order.
  std::ranges::sort(heads, std::greater(), [](auto& head) { return head->HtredValue(); });
  for (size_t i = 0; i < std::min(heads.size(), places.size()); ++i) {
    heads[i]->Object().SetPosition(places[i]->Position());
    heads[i]->SetbarValue(heads[0]->HtredValue());
  }
}

// Only hides the panel; its heads stay until the next Init.
void HtredPanel::Close() { Object().SetActive(false); }
