/*
 * Chooses the first screen of the start scene and plays the opening film. FirstScreen is handed to
 * ScreenHooks during static initialisation; when called, it prepares the login strategy and
 * returns the film's screen or the login panel. OPView moves on to the login panel whether or not
 * the film was played.
 */
#include "boot/login/LoadingButtonController.h"
#include "boot/login/OPController.h"
#include "boot/platform/LoginStrategy.h"
#include "boot/platform/Recording.h"
#include "engine/PerRun.h"
#include "engine/Settings.h"
#include "engine/ui/FilmView.h"
#include "net/Log.h"
#include "state/Global.h"
#include "ui/ScreenHooks.h"

class OPView : public EasyBaseView<OPController> {
 public:
  FIELD(FilmView, film);
  void InitView() override { StartRoutine(InitManager()); }

 private:
  Routine InitManager();
};
SCREEN(OPController, OPView, PrefabAttr("OP/Prefab_OP"), NoStaticTop, NoLoadingShow, AppearEffect(NONE), BeforeGame);

namespace {
PerRun<bool> opPlayed;

// A channel whose builds have no film of ours.
bool IsWithoutFilm() {
  const std::string build = Settings::Get("applicationId"), channel = Settings::Get("channelSuffix");
  // Every string ends with the empty one, so without the first test a missing suffix would turn
  // the film off everywhere.
  return !channel.empty() && build.ends_with(channel);
}

// The film opens the first start scene of a run; after a logout the login panel does.
Rec<BaseController> FirstScreen() {
  if (Settings::Get("platform") == "recording") Recording::Install();
  LoginStrategy::Current().Init();
  // Reads the old flag and sets it in one step, so later calls get the login panel.
  if (std::exchange(Global->ignoreOp, true)) return New<LoadingButtonController>();
  return New<OPController>();
}
[[maybe_unused]] const bool registered = ScreenHooks::firstScreen.Set(&FirstScreen);
}  // namespace

Routine OPView::InitManager() {
  co_await EndOfFrame();
  co_await EndOfFrame();
  // Marked as played, the film is passed over by the test below.
  if (IsWithoutFilm()) *opPlayed = true;
  if (!std::exchange(*opPlayed, true)) {
    Log::i(" Preparing PV");
    film->Play("pv.mp4");
    while (film->Playing()) co_await NextFrame();
    co_await Seconds(0.03);
  }
  co_await EndOfFrame();
  UIManager::NextMoudleImmediately(New<LoadingButtonController>());
}
