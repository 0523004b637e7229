#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "ui/AnsweredView.h"

// The pop-up of things obtained, on the screen. Its controller fills it.
class MessageItemView : public AnsweredView {
 public:
  FIELD(Sprite, bg);  // grows with the second row
  FIELD(Transform, btnOK);
  FIELD(Transform, btnDouble);
  FIELD(ScrollView, list);  // can be dragged from the third row on
  FIELD(Transform, grid);
  FIELD(Transform, goItem);
  FIELD(Label, adLabel);  // how many advertisements can be left out

  Callback<> actionOK, actionDouble;

  void Show(const List<Award>& awards, bool canDouble);
  HANDLER(ClickOK);
  HANDLER(ClickDouble);
};
