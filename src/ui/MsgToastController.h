#pragma once
#include "ui/EasySmallController.h"

// A short text that rises into the middle of the screen, stays for a moment and fades away. Each call makes its own, so
// toasts never wait for each other.
class MsgToastController : public Living {
 public:
  void Show(const std::string& content);
};

inline void Toast(const std::string& content) { MsgToastController().Show(content); }
