#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/Award.h"
#include "net/List.h"
#include "ui/AnsweredView.h"

// The message box on the screen. Its controller fills it.
class MessagerView : public AnsweredView {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbcontent);
  FIELD(Button, btnOK);  // of two
  FIELD(Button, btnCancel);
  FIELD(Button, btnKnow);  // the only one
  FIELD(Button, btnSweep);
  FIELD(Transform, list);  // in place of the text: awards
  FIELD(Transform, grid);
  FIELD(Transform, goItem);
  OPTIONAL(Transform, defaultPrompt);

  int level = 0;
  Callback<> actionOK, actionCancel;

  void InitView() override;
  void SetTexts(const std::string& title, const std::string& content);
  void SetPrompt(bool on);  // the fixed picture for functions that are not open yet, in place of texts
  void SetAwards(const List<Award>& awards);
  void SetButtons(int count);
  using AnsweredView::Withdraw;

  HANDLER(ClickOK);
  HANDLER(ClickNot);
  HANDLER(ClickCancel);
  HANDLER(ClickSweep);
  HANDLER(ClickOut);  // beside the box
};
