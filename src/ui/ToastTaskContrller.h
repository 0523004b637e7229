#pragma once
#include "ui/ToastQueue.h"

struct ToastTaskModel {
  std::string content, title;
};

// Toasts with a title, which slide in and out again one after another: a task is done.
class ToastTaskContrller : public ToastQueue<ToastTaskModel, class ToastTaskView> {
 public:
  ToastTaskContrller();
  void Show(const std::string& content, const std::string& title);
};
