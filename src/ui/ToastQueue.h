#pragma once
#include <deque>

#include "ui/UIManager.h"

// Toasts that wait for each other, each shown by its own view: View::Show(info, back) calls back when it has gone. One
// that cannot be shown, as the scene has no interface, stays in the queue until the next try.
template <class Info, class View>
class ToastQueue : public Living {
 public:
  explicit ToastQueue(const char* path) : path_(path) {}
  void CheckDelayToast() {  // shows the next one
    if (shown_ || waiting_.empty()) return;
    auto toast = UIManager::ShowPanel(path_);
    if (!toast) return;
    shown_ = toast->Get<View>();
    shown_->Show(waiting_.front(), On(this, &ToastQueue::ShowBack));
  }

 protected:
  void Add(Info info) {
    waiting_.push_back(std::move(info));
    CheckDelayToast();
  }

 private:
  void ShowBack() {
    waiting_.pop_front();
    shown_ = nullptr;
    CheckDelayToast();
  }
  const char* path_;
  std::deque<Info> waiting_;
  Ref<View> shown_;
};
