#pragma once
#include "ui/ToastQueue.h"

enum class ToastDirection { up, down };
struct ToastInfoModel {
  std::string content;
  ToastDirection direction;
};

// Toasts at the upper or lower edge of the screen, one after another.
class ToastController : public ToastQueue<ToastInfoModel, class ToastView> {
 public:
  ToastController();
  void Show(const std::string& content, ToastDirection direction = ToastDirection::down);
};
