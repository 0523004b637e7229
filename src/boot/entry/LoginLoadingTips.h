#pragma once
#include "engine/Clock.h"
#include "engine/ui/Label.h"
#include "state/DbArchive.h"

// Tells on the server choice what is being loaded, beside a turning wheel.
class LoginLoadingTips : public LoadingInfo {
 public:
  FIELD(Label, loadingText);
  FIELD(Transform, loadingIcon);
  VALUE(float, loadingIconSpeed, -240);  // degrees per second

  void ShowLoadingInfo(const std::string& text) override {
    loadingText->SetText(text);
    Object().SetActive(!text.empty());
  }
  void FadeLoadingInfo() override {
    if (auto tween = Get<TweenAlpha>()) tween->PlayReverse();
  }
  void Update() override {
    const glm::vec3 turn{0, 0, loadingIconSpeed * Clock::Delta()};
    loadingIcon->SetLocalAngles(loadingIcon->LocalAngles() + turn);
  }
};
