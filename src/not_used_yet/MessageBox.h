#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/BaseView.h"

// A small question that stands by itself: each has a box of its own, and its answer tells which button was tapped. It
// shows in scenes that name its template (UIManager's messageBoxPath). Screens use MessageController.
//   MessageBox::Show("离开房间？", MessageBox::ButtonType::OKCancel, [](MessageBox::ClickType answer) { … });
class MessageBox : public BaseView {
 public:
  enum class ButtonType { OK, OKCancel, Close, OKClose, OkCancelClose };
  enum class ClickType { OK, Cancel, Close };
  static void Show(const std::string& message, ButtonType type = ButtonType::OK, Callback<ClickType> callback = {},
                   const std::string& title = "");

  FIELD(Label, title);
  FIELD(Label, message);
  FIELD(Button, ok);
  FIELD(Button, cancel);
  FIELD(Button, close);
  FIELDS(Transform, poss);  // where OK stands alone, OK beside cancel, and cancel
  HANDLER(ClickOK);
  HANDLER(ClickCancel);
  HANDLER(ClickClose);

 private:
  void SetButtons(ButtonType type);
  void Answer(ClickType answer);
  Callback<ClickType> eventcallback;
};
