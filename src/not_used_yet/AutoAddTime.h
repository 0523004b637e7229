#pragma once
#include <string>

#include "engine/SceneObject.h"

// A clock that counts up on its object's label: "01:05".
class AutoAddTime : public Component {
 public:
  void Begin(Callback<int, std::string> back);  // gets the seconds and their text, once a second
  void Pause(bool isPasue) { isBeginCount = !isPasue; }
  void Update() override;

 private:
  bool isBeginCount = false;
  float tempTime = 0;
  int curTime = 0;
  Callback<int, std::string> back_;
};
