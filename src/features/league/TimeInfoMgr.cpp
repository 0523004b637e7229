/*
 * Turns a text of daily hours into a state and a label. initTimeInfo reads the windows, picks the
 * state from the server's time, then shows either fixed text or a running countdown. Set type and
 * timeOverAction before calling it, as both are used during the call.
 */
#include "features/league/TimeInfoMgr.h"

#include "engine/Texts.h"
#include "state/TimeConfig.h"
#include "state/TimeHelper.h"
#include "ui/Countdown.h"

namespace {
COMPONENT(TimeInfoMgr);

struct Window {  // of a day
  std::string text;
  DateTime start, end;
  bool Holds(DateTime now) const { return start <= now && now <= end; }
  bool OpensSoon(DateTime now) const { return now < start && start.Hour() - now.Hour() < 2; }
};
// The first two that are written there; a later one is never shown.
std::vector<Window> Read(const std::string& times) {
  // A piece without exactly two ends is skipped, so an empty result is possible and the caller
  // checks for it.
  std::vector<Window> windows;
  for (const std::string& text : Texts::Split(times, ";")) {
    const auto ends = Texts::Split(text, "-");
    if (ends.size() == 2 && windows.size() < 2)
      windows.push_back({text, TimeHelper::convertToDateTime(ends[0]), TimeHelper::convertToDateTime(ends[1])});
  }
  return windows;
}
}  // namespace

void TimeInfoMgr::initTimeInfo(const std::string& times) {
  const DateTime now = TimeConfig::GetServerTime();
  const std::vector<Window> windows = Read(times);
  // Stopped first, or an earlier countdown would go on writing over the fixed texts below.
  Countdown::Stop(timeLabel);
  state = Closed;
  if (windows.empty()) return timeLabel->SetText("");
  if (std::ranges::any_of(windows, [&](auto& w) { return w.OpensSoon(now); })) state = Wait;
  // Checked after Wait, so an open window wins over one that is about to open.
  if (std::ranges::any_of(windows, [&](auto& w) { return w.Holds(now); })) state = Open;

  // With 12:00-13:00;20:00-21:00, 15:00 shows the second window, and 22:00 shows the first again.
  const bool second = windows.size() > 1 && now > windows[0].end && now <= windows[1].end;
  const Window& shown = windows[second];
  const bool card = type == CounterPartItem;
  if (state == Closed) return timeLabel->SetText(shown.text + (card ? "开启" : ""));
  auto text = [card, open = state == Open](TimeSpan left) -> std::string {
    if (!card) return GameTool::DisplayTimeCountdown(left);
    return open ? "已开启" : "还有" + GameTool::DisplayTimeCountdown(left) + "开启";
  };
  const TimeSpan left = (state == Open ? shown.end : shown.start) - now;
  Countdown::For(timeLabel, static_cast<double>(left.ms) / 1000, timeOverAction, text);
}
