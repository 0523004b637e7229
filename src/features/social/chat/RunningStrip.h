#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"

// The strip in which words run evenly from right to left. Each kind of screen has a place for it where nothing is covered,
// behind windows. Only one runs at a time: the others wait, unseen, as does one without a place.
class RunningStrip : public Component {
 public:
  FIELD(Sprite, bar);
  FIELD(SceneObject, icon);
  FIELD(Panel, window);  // in which the words are seen
  FIELD(SceneObject, words);
  FIELD(Label, label_name);
  FIELD(Label, content);

  // So many seconds long, and longer for words of more than 1000 units. The name shows as it is, the text its colours.
  void Run(const std::string& name, const std::string& text, float seconds, Callback<> done);
  void Awake() override;
  void Update() override;

 private:
  bool TakePlace();  // false: it has to wait
  double looked_ = -1;
  float length_ = 0, seconds_ = 0, speed_ = 0, gone_ = 0;
  Callback<> done_;
};
