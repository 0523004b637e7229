/*
 * Shows a question box from the template that UIManager names, arranges its buttons and passes the
 * tapped one to the callback. Without a manager, a template path or a MessageBox on the panel,
 * Show returns quietly and the callback is not called.
 */
#include "not_used_yet/MessageBox.h"

#include "ui/UIManager.h"

POPUP(MessageBox);

void MessageBox::Show(const std::string& message, ButtonType type, Callback<ClickType> callback,
                      const std::string& title) {
  auto manager = UIManager::instance();
  auto panel =
      manager && !manager->messageBoxPath.value.empty() ? UIManager::ShowPanel(manager->messageBoxPath) : nullptr;
  auto box = panel ? panel->Get<MessageBox>() : nullptr;
  if (!box) return;
  UIManager::BringForward(*panel, UIManager::kMessageDepth);
  box->message->SetText(message);
  box->title->SetText(title);
  box->title->Object().SetActive(!title.empty());
  box->SetButtons(type);
  box->eventcallback = std::move(callback);
}

void MessageBox::SetButtons(ButtonType type) {
  using enum ButtonType;
  const bool cancels = type == OKCancel || type == OkCancelClose;
  ok->Object().SetActive(type != Close);
  cancel->Object().SetActive(cancels);
  close->Object().SetActive(type == Close || type == OKClose || type == OkCancelClose);
  // OK moves to its place beside cancel only when cancel shows; OKClose therefore keeps it at
  // poss[0].
  ok->Object().SetLocalPosition(poss[cancels ? 1 : 0]->LocalPosition());
  cancel->Object().SetLocalPosition(poss[2]->LocalPosition());
}

void MessageBox::Answer(ClickType answer) {
  // Keeps the box alive through the callback, since Destroy comes first.
  Keep<MessageBox> hold(this);
  Object().Destroy();
  eventcallback(answer);
}
void MessageBox::ClickOK() { Answer(ClickType::OK); }
void MessageBox::ClickCancel() { Answer(ClickType::Cancel); }
void MessageBox::ClickClose() { Answer(ClickType::Close); }
