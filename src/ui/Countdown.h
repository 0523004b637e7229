#pragma once
#include "engine/ui/Label.h"
#include "state/GameTool.h"

// Shows on a label how long it is until a moment of server time, and tells when it has come:
//   Countdown::Until(label_time, activity->endTime, On(this, &ActivityView::Over));
//   Countdown::For(label_time, 30, On(this, &ShopView::Unlock), [](TimeSpan left) { return "刷新 " + …; });
// It counts to a point in time, so it is right again after the screen was covered, and `over` also comes meanwhile. A new
// one on the same label takes the place of the old.
class Countdown : public Component {
 public:
  using Format = std::function<std::string(TimeSpan)>;
  static void Until(const Ref<Label>& label, int64_t serverMs, Callback<> over = {},
                    Format format = &GameTool::DisplayTimeCountdown);
  static void For(const Ref<Label>& label, double seconds, Callback<> over = {},
                  Format format = &GameTool::DisplayTimeCountdown);
  static void Stop(const Ref<Label>& label);

 private:
  void Tick();
  int64_t end_ = 0;
  Callback<> over_;
  Format format_;
};
