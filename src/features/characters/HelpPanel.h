#pragma once
#include "engine/Field.h"
#include "ui/AppearEffect.h"

// Explains something on a tab: grows in, and shrinks away at the next tap.
//   <window class="HelpPanel" field="helpPanel" active="false" outside="Close">
class HelpPanel : public Component {
 public:
  void Open() { AppearEffect(AppearType::SHRINK).EasyTurnIn(Object(), tween_); }
  HANDLER(Close);

 private:
  Ref<WidgetTween> tween_;
};
