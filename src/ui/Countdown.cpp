/*
 * Compares a stored end time with server time every 0.2 seconds and writes the rest on the label;
 * a label has one Countdown, which later calls reuse.
 */
#include "ui/Countdown.h"

#include "state/UserInstance.h"

void Countdown::Until(const Ref<Label>& label, int64_t serverMs, Callback<> over, Format format) {
  auto c = label->Object().GetOrAdd<Countdown>();
  c->end_ = serverMs, c->over_ = std::move(over), c->format_ = std::move(format);
  c->CancelInvokes();
  // Started before Tick: for an end already past, Tick must be able to cancel it.
  c->Invoke(&Countdown::Tick, 0.2f, 0.2f);
  c->Tick();
}
void Countdown::For(const Ref<Label>& label, double seconds, Callback<> over, Format format) {
  const auto ms = static_cast<int64_t>(seconds * 1000);
  Until(label, UserInstance::GetServerTime() + ms, std::move(over), std::move(format));
}
void Countdown::Stop(const Ref<Label>& label) {
  if (auto c = label->Get<Countdown>()) c->CancelInvokes();
}

void Countdown::Tick() {
  const int64_t left = end_ - UserInstance::GetServerTime();
  Get<Label>()->SetText(format_({std::max<int64_t>(left, 0)}));
  if (left > 0) return;
  CancelInvokes();  // first: `over` may start the next countdown here
  // over_ is emptied first, so a countdown that the callback starts keeps its own.
  std::exchange(over_, {})();
}
