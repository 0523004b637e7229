/*
 * Fades the splash picture in over one second, applies the graphics settings and loads BeginGame,
 * unless consent has yet to be given.
 */
#include "boot/login/BeginScenceInit.h"

#include "assets/ABHelper.h"
#include "engine/Clock.h"
#include "engine/Preferences.h"
#include "engine/Settings.h"
#include "engine/Template.h"
#include "state/GameTool.h"
#include "state/Global.h"

COMPONENT(BeginScenceInit);

Routine BeginScenceInit::Boot() {
  Global->customType = Settings::Get("customType");
  for (float t = 0; t < 1;) {
    co_await EndOfFrame();
    t += Clock::Delta();
    // The last frame may overshoot: 0.98 + 0.05 makes 1.03, which is cut to 1.
    texture->SetAlpha(std::min(t, 1.f));
  }
  GameTool::LoadGraphicSetting(-1);
  GameTool::SetTargetFrame(-100);
  const bool asks = Global->customType == "WeChat" || Global->customType == "google";
  // PrivacyView::Confirm stores this key.
  if (asks && Preferences::GetString("privacy").empty()) {
    privacyGo->SetActive(true);  // it leads on
    co_return;
  }
  co_await Seconds(2);
  co_await ABHelper::LoadLevelAsync("BeginGame");
}
