#pragma once
#include "engine/ui/ScrollView.h"
#include "features/activities/ActivityPanel.h"

// Pages of the welfare screen ask the server for their rows when they are first opened, and after each claim.
class WelfarePanel : public ActivityPanel {
 public:
  OPTIONAL(ScrollView, list);
  void Open() override {
    if (loaded_) list->ResetPosition();
    else Load();
  }
  void Forget() override { loaded_ = false; }
  virtual void Load() = 0;

 protected:
  bool loaded_ = false;  // set by the reply: a refused request is made again
};
