#pragma once
#include "ui/LandLoadingView.h"

// Drives the bar of the loading screen, for the work behind it and for the screen that comes next. Without a loading
// screen all of it does nothing.
//   LoadingManager::XMove(0.25f);                                  this step's work is a quarter done
//   view->StartRoutine(LoadingManager::FinishLoading(view));       the next screen is ready: fill the bar, then go
class LoadingManager {
 public:
  static void XMove(float to);                  // within the part of the bar that this step covers
  static void SubLoad(float start, float end);  // which part that is
  static void EasyMove(float to = 0.98f);       // a little nearer to that point: for work in many small steps
  static void SetValue(float value);            // of the whole bar
  // The end of the loading screen that shows now, whatever opens meanwhile and whoever asks for it.
  static Routine FinishLoading(Ref<Component> mb);
  static void Finish(Component* mb);  // fills the bar and takes the loading screen away
  static void FinishNoSetValue(Component* mb);

  // The pictures behind the bar: one is chosen when the run first asks, and the next one follows after some minutes.
  static void ChangeNextIndex();
  static void ReloadCache();  // time for the next picture
  static void SetLoadingBg(UITexture* texture);
  static void SetLoadingBg(const Ref<UITexture>& texture) { SetLoadingBg(texture.get()); }

  // For the loading screen itself
  static void SetLoadingView(Ref<LandLoadingView> view, Ref<LoadingPanel> panel);
  static void StartLoading();
  static void StopMove();

 private:
  static Routine AutoMove();
  static void EndAfter(double seconds);
  static Routine NextPicture();
};
