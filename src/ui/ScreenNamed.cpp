/*
 * Makes a controller by its registered name, hands it the collected fields through the screen's
 * params and opens it.
 */
#include "ui/ScreenNamed.h"

#include "engine/Report.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

Rec<BaseController> ScreenNamed::Make() const {
  Rec<BaseController> screen = ScreenType::Make(name_);
  if (!screen) return {};
  for (auto& [field, value] : fields_) {
    auto& params = screen->Type().params;
    auto param = std::ranges::find(params, field, &ScreenParam::name);
    // A field that is unknown or of another type is reported and skipped; the screen is still
    // returned with the others set.
    if (param == params.end()) Report(name_ + " names no PARAM(" + field + ")");
    else if (!param->set(*screen, value)) Report(name_ + "." + field + " takes another type");
  }
  return screen;
}

bool ScreenNamed::OpenIfThere() const { return OpenScreen(Make(), window_); }

Rec<BaseController> ScreenNamed::MakeAfterTap() const {
  if (!ScreenType::Find(name_)) Toast("敬请期待");
  return Make();
}
bool ScreenNamed::Open() const { return OpenScreen(MakeAfterTap(), window_); }
