#pragma once
#include "engine/Field.h"
#include "net/List.h"
#include "ui/PropItem.h"

// Awards side by side, with tips when they are tapped:
//   <awardStrip field="awards" at="0,20" size="74"/>         awards->Show(row->awards);
// It is centred at its place, or begins there with align="left"; perLine="4" makes more lines of many.
class AwardStrip : public Component {
 public:
  VALUE(float, size, 74);
  VALUE(float, gap, 12);
  VALUE(int, perLine, 0);
  VALUE(bool, named, false);
  VALUE(std::string, times, "×");
  VALUE(TextLayout::Align, align, TextLayout::Center);

  void Show(const List<Award>& awards);
  void Show(std::string_view text);  // "kind,id,count;kind,id,count"
  std::vector<Ref<PropItem>> Items() const;
};
