#pragma once
#include "engine/ui/Button.h"
#include "entities/SignInAward.h"
#include "ui/PropItem.h"

// A day of a sign-in calendar.
class SignInItem : public Component {
 public:
  FIELD(Sprite, paper);
  FIELD(Label, signInTitleDays);
  FIELD(PropItem, signInpropIcon);
  FIELD(SceneObject, signInCheckMark);  // it is signed
  FIELD(SceneObject, signInVip);
  FIELD(Label, signInlbVip);  // from which level on it gives twice

  enum State { Coming, Signed, Today, Missed };  // the last two can be signed
  void InitSignInItem(const SignInAward& award, int day, State state, Callback<int> tapped);
};
