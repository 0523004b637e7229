/*
 * Sets up each scene that has screens and leads the player out of the game. Start prepares the
 * root, the taps and the music before the stack opens a screen, then begins the heartbeat. The
 * ways to log out meet in BackMainMenuAfter, which undoes the session step by step and loads the
 * start scene. The rolls run as routines of the manager, and a flag for each keeps it from
 * starting twice.
 */
#include "assets/ABHelper.h"
#include "assets/TemplateLoaders.h"
#include "engine/Clock.h"
#include "engine/Report.h"
#include "engine/Scenes.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"
#include "net/RemoteContext.h"
#include "requests/ReqLogin.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/ClickEffect.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/SoundPlayer.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

// What each scene with screens starts, and the way out of the game.

namespace {
constexpr double kHeartbeat = 100;  // seconds

// Battles and the login have music of their own, and so have some screens, which open after this.
void PlayMusic() {
  const std::string& scene = Scenes::Current();
  if (scene == "Main" || scene.starts_with("DollHouse")) SoundPlayer::PlayBGM("Main_background");
}
}  // namespace

void UIManager::Start() {
  ScreenHooks::sceneStarts();
  if (auto root = UIRoot::Current()) root->Fit();
  PersistInstance::Instance();
  Object().GetOrAdd<ClickEffect>();
  PlayMusic();
  InitUIList();
  StartRoutine(MakeHearBeat());
}

Routine UIManager::MakeHearBeat() {
  for (;;) {
    // The wait comes first, so a new scene sends nothing for 100 seconds; a beat without login or
    // connection is left out.
    co_await Seconds(kHeartbeat);
    if (UserInstance::isLogin() && ScreenHooks::connected()) ReqLogin(EmptyContext::GetDefault()).HeartBeat(nullptr);
  }
}

// --- Logout

void UIManager::BackMainMenu() {
  // False means that no channel takes over the logout, so the game goes on by itself.
  if (!ScreenHooks::channelLogout()) BackMainMenuAfter();
}

bool UIManager::NotAlreadyEnterGame() {
  auto top = getCurrUIController();
  // An empty stack, or a bottom entry without a controller, counts as not yet in the game.
  return !top || top->Type().beforeGame;
}

void UIManager::QuickBackMainOK() {
  if (NotAlreadyEnterGame()) return BackMainMenuAfter();
  // The same way out goes to the context and to the answer's callback.
  ReqLogin(New<IgnoreStateContext>(&UIManager::BackMainMenuAfter)).Logout([] { BackMainMenuAfter(); });
}

// Whatever happens to one step, the next ones follow: nobody is left between two scenes.
void UIManager::BackMainMenuAfter() {
  constexpr std::pair<const char*, void (*)()> steps[] = {
      {"logout: time", [] { Clock::SetScale(1); }},
      {"logout: leaving", [] { ScreenHooks::loggingOut(); }},  // chat, guide: while the player is still known
      {"logout: player", [] { UserInstance::Reset(); }},
      {"logout: opening video", [] { Global->ignoreOp = true; }},
      {"logout: routines", &StopAllCoroutineAndNotice},
      {"logout: connection", [] { ScreenHooks::loggedOut(); }},
      {"logout: screens",
       [] {
         // Leaves the two lowest entries: of five screens three go, from the top. The local
         // reference keeps each one alive after Remove has taken it off the list.
         while (UIList().size() > 2) {
           Rec<BaseController> top = UIList().back();
           Remove(top);
           if (top) top->DoDestoryImmediately();
         }
       }},
  };
  for (auto& [name, step] : steps) Guarded(name, step);
  // Hides the mask whatever level was raised, since those who raised it may never close it now.
  UILoading::Begin();
  LoadLevel("BeginGame");
}

void UIManager::ClearAsset(bool isBack) {
  const auto& list = UIList();
  // With four screens the lower three lose their views, but their controllers stay on the stack.
  // Adding 1 on the left keeps an empty list from wrapping around below zero.
  for (size_t i = 0; !isBack && i + 1 < list.size(); ++i)
    if (list[i]) list[i]->DoDestoryImmediately();
  ABHelper::Clear();
  GameTool::CleanMemory();
}

// --- The rolls above all screens

void UIManager::ShowRollNotice() {
  auto manager = instance();
  // The flag is set in the same step as it is read, so a second call in this scene starts no
  // second roll.
  if (manager && !std::exchange(manager->showNoticeStart, true)) manager->StartRoutine(ScreenHooks::rollNotice());
}
void UIManager::ShowUserSpeak() {
  auto manager = instance();
  if (manager && !std::exchange(manager->showUserSpeakSrart, true)) manager->StartRoutine(ScreenHooks::rollUserSpeak());
}
void UIManager::StopAllCoroutineAndNotice() {
  auto manager = instance();
  if (!manager) return;
  // This ends the heartbeat too, so the flags must be cleared for the rolls to start again.
  manager->StopRoutines();
  manager->showNoticeStart = manager->showUserSpeakSrart = false;
}

// --- Small services

glm::vec3 UIManager::ShowGeneralPopupTips(SceneObject* pressingObject, SceneObject* tipsObject) {
  // Something pressed at (100, 50) puts the tips at (70, 30), towards the middle.
  const glm::vec3 pressed = getGameObject()->ToLocal(pressingObject->Position());
  const bool right = pressed.x >= 0, upper = pressed.y >= 0;
  const glm::vec3 at{pressed.x + (right ? -30 : 30), pressed.y + (upper ? -20 : 20), pressed.z};
  tipsObject->SetLocalPosition(at);
  auto base = tipsObject->Child("base");
  if (auto widget = base ? base->Get<Widget>() : nullptr) {
    const int width = static_cast<int>(widget->Width()), height = static_cast<int>(widget->Height());
    // For a base of 200 by 100 that is x = -110 and y = -15 at the upper right, but x = 110 and y
    // = 135 at the lower left.
    base->SetLocalPosition(
        {(right ? -width - 20 : width + 20) / 2, upper ? -15 : height + 35, base->LocalPosition().z});
  }
  return at;
}

void UIManager::PayVerificateForIos(const UiEvent& e) { Toast("支付验证:" + std::string(e.text)); }
void UIManager::IOSIAPCaLLback(const UiEvent& e) { Toast("支付回调:" + std::string(e.text)); }
