#pragma once
#include "engine/Field.h"
#include "engine/PerRun.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

// The player lets battles run by themselves: each wave is skipped, pets are chosen, and the next gate begins. The component
// sits on the victory screen: it switches this on, and while it is on counts down to the next gate. It ends when the guide has something to say.
class AutoClickController : public Component {
 public:
  inline static PerLogin<bool> isAutoClick;
  static bool Runs();  // the running battle: only the story goes on by itself

  FIELD(Toggle, UIToggle);
  FIELD(Label, countdown);
  Callback<> next;
  HANDLER(IsChange);
  void Start() override;

 private:
  Routine CountDown();
};
