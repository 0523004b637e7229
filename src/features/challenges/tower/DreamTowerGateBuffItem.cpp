/*
 * Shows buffs as cards, pairing the two lists by position. Init fills a card and hides its tick,
 * which ShowCorrectIcon turns on later; a click hands the card's buff to whatever OnClick was
 * given.
 */
#include "features/challenges/tower/DreamTowerGateBuffItem.h"

#include "engine/Texts.h"
#include "engine/WidgetTween.h"

namespace {
COMPONENT(DreamTowerGateBuffItem);

const char* ShowRarityText(int rarity) {
  constexpr const char* kColours[] = {"[9933CC]", "[FF3300]", "[FF8800]", "[FF00FF]"};
  constexpr int kFirst = 3, kLast = 6;
  // Rarities 3 to 6 map to indices 0 to 3, so 5 gives the third colour; anything else falls back
  // to the last one.
  return rarity >= kFirst && rarity <= kLast ? kColours[rarity - kFirst] : "[222222]";
}
std::string Filled(const std::string& text, const DreamPagodaBuff& b) {
  // Name and description get the same four values in the same order, so a text may use whichever
  // it needs.
  return Texts::Format(text, b.valueShowA, b.valueShowB, b.conditionShowA, b.conditionShowB);
}
}  // namespace

std::string DreamTowerGateBuffItem::ShowRarity(const DreamPagodaBuff& buff) {
  return ShowRarityText(buff.baseRarity) + Filled(buff.name, buff);
}

void DreamTowerGateBuffItem::Init(const Rec<DreamPagodaBuff>& buff) {
  data = buff;
  title->SetText(ShowRarity(*buff));
  content->ShowEmojiText(Filled(buff->description, *buff));
  alreadyGot->SetActive(buff->status != DreamPagodaBuff::STATUS_未激活);
  correctIcon->SetActive(false);
}
void DreamTowerGateBuffItem::ShowCorrectIcon(bool show) {
  correctIcon->SetActive(show);
  if (!show) return;
  // Rewound first, or a tween that had already finished would not play from its start.
  for (auto& tween : correctIcon->GetAllInChildren<WidgetTween>()) tween->ResetToBeginning(), tween->PlayForward();
}
void DreamTowerGateBuffItem::OnClickBuff() { OnClick(data); }

void DreamTowerGateBuffItem::ShowAll(const std::vector<Ref<DreamTowerGateBuffItem>>& cards,
                                     const List<DreamPagodaBuff>& buffs) {
  for (size_t i = 0; i < cards.size(); ++i) {
    // With 2 buffs and 3 cards the third card hides; buffs beyond the last card are not shown.
    const bool has = static_cast<int>(i) < buffs.size();
    cards[i]->Object().SetActive(has);
    if (has) cards[i]->Init(buffs[static_cast<int>(i)]);
  }
}
