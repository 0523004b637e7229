#pragma once
#include "ui/UIManager.h"

class LandLoadingView;

// The loading screen, for whatever takes long: a scene change, a screen that needs much. Its owner sets the work and
// what comes next, and tells LoadingManager how far it is.
//   auto loading = New<LandLoadingController>();
//   loading->asyncLoadingStart = [](Ref<LandLoadingView> view) { return LoadAll(view); };  // ends by LoadingAsyncFinish
//   loading->nextModule = New<MainGameController>();
//   UIManager::NextMoudle(loading);
struct LandLoadingController : EasyBaseController<LandLoadingView> {
  float subStart = 0, subEnd = 1;                                  // the part of the whole bar that it fills
  Callback<> startLoading;                                         // the work, if it only has to be set going
  std::function<Routine(Ref<LandLoadingView>)> asyncLoadingStart;  // the work as a routine of the view
  Callback<> onComplete;                                           // when that has ended
  bool autoFinish = true;                                          // and then the loading screen goes by itself
  bool isVersion = false;                                          // the bar of a version update
  Rec<BaseController> nextModule;                                  // opened when the work is done
  Callback<> AfterComplete;                                        // when the loading screen has gone
};
