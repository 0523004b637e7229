/*
 * Shows a short animation of a power change: the old total, then the change beside a total that is
 * counted on, then a fade that ends in the callback and the panel's removal. The controller opens
 * the panel and starts the view's routine, which paces itself with waits.
 */
#include "ui/FightingPowerTextController.h"

#include "engine/ui/Label.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"

namespace {
constexpr glm::vec4 kGain{0.55f, 0.88f, 0.42f, 1}, kLoss{1, 0.48f, 0.53f, 1};
}

class FightingPowerTextView : public BaseView {
 public:
  FIELD(Label, lbTotalPower);
  FIELD(Label, lbAddPower);
  FIELD(Transform, up);    // the rising marker
  FIELD(Transform, down);  // the falling one
  OPTIONAL(Transform, effect);

  Routine Show(int total, int change, Callback<> back);

 private:
  void FadeIn(Label& label);
};
POPUP(FightingPowerTextView);

void FightingPowerTextView::FadeIn(Label& label) {
  auto fade = label.Add<TweenAlpha>();
  fade->from = 0, fade->to = 1, fade->duration = 0.3f;
  fade->PlayForward();
}

Routine FightingPowerTextView::Show(int total, int change, Callback<> back) {
  const bool gain = change > 0;
  lbTotalPower->SetText(total);
  // Empty for the first second, while only the old total shows.
  lbAddPower->SetText("");
  lbAddPower->SetColour(gain ? kGain : kLoss);
  up->SetActive(gain), effect->SetActive(gain), down->SetActive(!gain);
  co_await Seconds(1);

  const int size = std::abs(change), step = (size / 5 + size % 5) * (gain ? 1 : -1);
  lbAddPower->SetText(size);
  FadeIn(*lbAddPower), FadeIn(*lbTotalPower);
  // Five waits of 0.05 seconds: the total is rewritten over about a quarter of a second.
  for (int i = 1; i <= 5; ++i) {
    co_await Seconds(0.05);
    lbTotalPower->SetText(i < 5 ? total + i * step : total + change);
  }
  co_await Seconds(1);
  auto fade = Add<TweenAlpha>();
  fade->from = 1, fade->to = 0, fade->duration = 0.1f;
  // back runs before Destroy, while the view still exists.
  fade->onFinished.Add(On(this, [this, back] { back(), Object().Destroy(); }));
  fade->PlayForward();
}

void FightingPowerTextController::Show(int totalPower, int addPower, Callback<> back) {
  // Without a change nothing opens and back is not called.
  if (!addPower) return;
  if (auto text = UIManager::ShowPanel("Common/Prefab_FightingPowerText")) {
    auto view = text->Get<FightingPowerTextView>();
    view->StartRoutine(view->Show(totalPower, addPower, std::move(back)));
  }
}

namespace {
[[maybe_unused]] const bool registered = Hooks::ShowPowerChange.Set(
    [](int before, int change) { GlobalManager::instance->fightingPowerTextController->Show(before, change); });
}  // namespace
