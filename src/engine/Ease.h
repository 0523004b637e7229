#pragma once
#include <string_view>

// Curves from 0 to 1 that give a movement its character. All are exact at both ends.
enum class Ease {
  Default,
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InExpo,
  OutExpo,
  InBack,
  OutBack,
  InOutBack,
  OutElastic,
  OutBounce,
};
float Eased(Ease ease, float t);
void SetDefaultEase(Ease ease);  // for the whole program, also for what is under way; quadratic out at start
bool FromText(std::string_view text, Ease& ease);  // "OutQuad"
