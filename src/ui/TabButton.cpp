/*
 * Gives a tab its selected or normal look and reports taps; a tap selects nothing by itself, the
 * screen answers with SetSelected.
 */
#include "ui/TabButton.h"

#include "engine/ui/Label.h"

namespace {
COMPONENT(TabButton, TapArea::DescribeArea(a); a("size", &TabButton::SetSize), a("text", &TabButton::SetText),
                                               a("index", &TabButton::index), a("selected", &TabButton::SetSelected));
}

void TabButton::SetSelected(bool isSelected) {
  SetSprite((isSelected ? selectedBgSprite : normalBgSprite).value);
  const glm::vec4& colour = isSelected ? selectedTextColor : normalTextColor;
  // Alpha 0, the default, means no colour was given.
  if (auto text = Caption(); text && colour.a > 0) text->SetColour(colour);
}
void TabButton::Clicked(const Pointer& pointer) {
  onClick(*this);
  // The callback may have removed this tab.
  if (!Gone()) Button::Clicked(pointer);
}
