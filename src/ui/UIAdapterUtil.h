#pragma once
#include "engine/draw/Screen.h"
#include "engine/Field.h"

// Screens that are wider than 16:9.
struct UIAdapterUtil {
  static constexpr double baseRate() { return 1.7777778; }
  static double DeviceRate() { return Screen::Height() ? static_cast<double>(Screen::Width()) / Screen::Height() : 0; }
  static bool IsExceedBaseRate() { return DeviceRate() > baseRate(); }
};

// Something that only such a screen has room for.
class HideBorder : public Component {
 public:
  void Awake() override;
};

// Widens its object on such a screen.
class SummonBgAdapter : public Component {
 public:
  VALUE(float, factor, 0);
  void Start() override;
};

// Grows a picture until it fills the screen, whatever its shape. Where it does so already, it keeps its size.
class CoverScreen : public Component {
 public:
  void Update() override;
};
