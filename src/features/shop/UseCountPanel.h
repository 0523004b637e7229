#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "ui/FastCountInputer.h"

// How many of a thing are used or sold.
class UseCountPanel : public Component {
 public:
  FIELD(Label, title);
  FIELD(Label, lbHave);
  FIELD(Label, lbHint);
  FIELD(FastCountInputer, inputer);
  FIELD(Button, plusTen);
  FIELD(Button, minusTen);

  // A price makes it a sale. The action gets the count.
  void Show(const Rec<Pack>& pack, int sellGold, Callback<int> confirmed);
  HANDLER(OnClickConfirm);
  HANDLER(OnClickCancelButton);
  void Awake() override;

 private:
  void ShowCount(int count);
  Callback<int> confirmed_;
  int sellGold_ = 0;
};
