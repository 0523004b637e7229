#include "ui/ScreenNamed.h"

#include "engine/Report.h"
#include "ui/MsgToastController.h"
#include "ui/UIManager.h"

Rec<BaseController> ScreenNamed::Make() const {
  Rec<BaseController> screen = ScreenType::Make(name_);
  if (!screen) return {};
  if (window_) screen->type = MoudleType::window;
  for (auto& [field, value] : fields_) {
    auto& params = screen->Type().params;
    auto param = std::ranges::find(params, field, &ScreenParam::name);
    if (param == params.end()) Report(name_ + " names no PARAM(" + field + ")");
    else if (!param->set(*screen, value)) Report(name_ + "." + field + " takes another type");
  }
  return screen;
}

bool ScreenNamed::OpenIfThere() const { return static_cast<bool>(UIManager::NextMoudle(Make())); }

Rec<BaseController> ScreenNamed::MakeAfterTap() const {
  if (!ScreenType::Find(name_)) Toast("敬请期待");
  return Make();
}
bool ScreenNamed::Open() const { return static_cast<bool>(UIManager::NextMoudle(MakeAfterTap())); }
