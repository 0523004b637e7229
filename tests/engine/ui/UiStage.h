#pragma once
#include <gtest/gtest.h>

#include "engine/draw/Screen.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/Report.h"
#include "engine/Template.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/UIRoot.h"

// A canvas of 960×540 on a screen of one pixel for each unit, without a device.
class UiStage : public testing::Test {
 protected:
  void SetUp() override {
    Loop::Reset();
    Screen::SetSize(960, 540);
  }
  void TearDown() override {
    EXPECT_EQ(ReportCount(), 0) << LastReport();
    Loop::Reset();
  }
  Ref<SceneObject> Show(const std::string& xml) {
    Rec<SceneObject> page = Template::Parse("<uIRoot>" + xml + "</uIRoot>", "test");
    Ref<SceneObject> root = page->Clone(nullptr);
    Loop::Step(1 / 60.);
    return root;
  }
  static glm::vec2 Pixel(float x, float y) { return {480 + x, 270 + y}; }
  static void Tap(float x, float y) {
    Input::Down(0, Pixel(x, y));
    Input::Up(0, Pixel(x, y));
    Loop::Steps(3);
  }
  // The name of what a tap there meets.
  static std::string At(float x, float y) {
    TapArea* tap = UIRoot::Current()->Pick({x, y});
    return tap ? tap->Object().name : "";
  }
};
