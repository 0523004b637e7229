#pragma once
#include "engine/ui/Label.h"

// Shows a name that stands in a line with other things: as wide as it is, and with smaller letters beyond `most`.
inline void ShowName(Label& label, std::string_view name, float most) {
  label.SetFit(Label::Fit::Free), label.SetSize({0, 0});
  label.SetText(name);
  const glm::vec2 size = label.TextSize();
  if (size.x > most) label.SetSize({most, size.y}), label.SetFit(Label::Fit::Shrink);
}
