/*
 * Builds one PropItem for each award under its own object and lays them out in a grid. Text is
 * parsed into a list first.
 */
#include "ui/AwardStrip.h"

#include "engine/ui/Arrangement.h"
#include "entities/Award.h"
#include "state/AwardText.h"

namespace {
COMPONENT(AwardStrip);
constexpr float kNameRoom = 22;  // below the icons
}  // namespace

void AwardStrip::Show(const List<Award>& awards) {
  // Each call replaces the items of the one before.
  Object().DestroyChildren();
  for (const Rec<Award>& award : awards) {
    auto item = SceneObject::Create("item", &Object())->Add<PropItem>();
    item->SetSize(glm::vec2(size));
    item->SetNamed(named);
    item->times = times.value;
    item->Show(award);
  }
  auto grid = Object().GetOrAdd<Grid>();
  // With size 74 and gap 12 a cell is 86 by 86, or 86 by 108 when names are shown.
  grid->cell = glm::vec2(size + gap, size + gap + (named ? kNameRoom : 0));
  grid->perLine = perLine, grid->centred = align.value == TextLayout::Center;
  grid->Reposition();
}
void AwardStrip::Show(std::string_view text) { Show(AwardText::stringToAwardList(text)); }

std::vector<Ref<PropItem>> AwardStrip::Items() const { return Object().GetAllInChildren<PropItem>(); }
