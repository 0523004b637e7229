#pragma once
#include "ui/UIManager.h"

// The view of a pop-up, which is not on the screen stack. It comes and goes with the effect of its class, or a fade.
//
// It belongs to the screen that it was opened over: it hides while a later one covers that, is there again with it, and
// closes when it closes. What is said to the player wherever he is belongs to none: POPUP(BroadcastView, OverAll).
class EasySmallView : public BaseView {
 public:
  void Awake() override { BelongToScreen(); }
  void InitWindow();
  void CloseWindow();
  bool BelongsToScreen() const { return static_cast<bool>(under_); }
  virtual void AfterWindowClosed() {}  // by the player, by itself or with its screen

 private:
  friend class UIManager;
  void BelongToScreen();
  void FollowScreen();
  Rec<BaseController> under_;  // none: it belongs to no screen, or is closing
  bool aside_ = false;         // hidden by a later screen, not by itself
  Ref<WidgetTween> oldEffect;
};

// Opens a pop-up; usually lives longer than what it opens. A pop-up's own controller has a method that does
//   CreateViewAysc("Friend/Prefab_Ask", On(this, [this] { goView->Fill(…), ShowWindow(); }));
template <class View>
class EasySmallController : public Living {
 public:
  Ref<View> goView;  // the newest one; none when it was closed for good

  // Loads the template below UIPrefab/ and calls back with the view; not at all when there is no such template, or when
  // a newer call or a scene change came first.
  void CreateViewAysc(const std::string& path, Callback<Ref<View>> afterDone = {}) {
    auto manager = UIManager::instance();
    if (!manager) return;
    const int load = ++load_;
    auto made = [this, load, afterDone, manager](Rec<SceneObject> prototype) {
      if (!prototype || !manager || load != load_) return;
      auto panel = UIManager::AddPanel(prototype, typeid(View));
      UIManager::BringForward(*panel, UIManager::kObtainedDepth);  // over the screens, their top bar and other pop-ups
      goView = panel->template Get<View>();
      afterDone(goView);
    };
    UIManager::LoadRemotePanel(path, On(this, made));
  }
  void ShowWindow() {
    if (goView) goView->InitWindow();
  }
  void CloseWindow() {
    if (goView) goView->CloseWindow();
  }

 private:
  int load_ = 0;
};
