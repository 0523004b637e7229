#pragma once
#include "engine/ui/Sprite.h"

// A countdown on an object: a sprite runs empty, then the callback comes and the component goes.
class MyInvoke : public Component {
 public:
  void InitView(float seconds, Callback<> back, Ref<Sprite> sprite = {});
  void Update() override;

 private:
  float seconds_ = 0, elapsed_ = 0;
  Callback<> back_;
  Ref<Sprite> sprite_;
};

// A call every so many seconds of game time, with a pause.
class MyInvokeRepeate : public Component {
 public:
  void Begin(Callback<> call, float every = 1);
  void stop() { running_ = false; }
  void close() { Destroy(); }
  void Update() override;

 private:
  bool running_ = false;
  float every_ = 1, elapsed_ = 0;
  Callback<> call_;
};
