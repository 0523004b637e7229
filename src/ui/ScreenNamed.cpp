#include "ui/ScreenNamed.h"

#include "engine/Report.h"
#include "ui/MsgToastController.h"
#include "ui/UIManager.h"

void ScreenNamed::Set(const char* field, std::any value) {
  if (!controller_) return;
  for (auto& [name, set] : controller_->Type().params)
    if (name == field) {
      if (!set(*controller_, value)) Report(name_ + "." + field + " takes another type");
      return;
    }
  Report(name_ + " names no PARAM(" + field + ")");
}

ScreenNamed& ScreenNamed::AsWindow() {
  if (controller_) controller_->type = MoudleType::window;
  return *this;
}

bool ScreenNamed::OpenIfThere() { return controller_ && UIManager::NextMoudle(controller_); }

bool ScreenNamed::Open() {
  if (!controller_) Toast("敬请期待");
  return OpenIfThere();
}
