/*
 * Shows a text on a panel of its own that moves up, fades and destroys itself, each step started
 * by the end of the tween before it. The text is logged first, even if no panel can be made.
 */
#include "ui/MsgToastController.h"

#include "engine/ui/Label.h"
#include "net/Log.h"
#include "state/Hooks.h"

namespace {
constexpr float kBelow = -250, kRise = 0.3f, kStay = 1, kFade = 0.2f;

// Exists for its initialiser, which hands Toast to the hook before the program's main work starts.
[[maybe_unused]] const bool registered = Hooks::Toast.Set(&Toast);
}  // namespace

class MsgToastView : public BaseView {
 public:
  FIELD(Label, lbContent);

  void Show(const std::string& content) {
    lbContent->SetText(content);
    const float z = Object().LocalPosition().z;
    auto rise = Add<TweenPosition>();
    rise->from = {0, kBelow, z}, rise->to = {0, 0, z}, rise->duration = kRise;
    rise->onFinished.Add(On(this, &MsgToastView::Fade));
    rise->PlayForward();
  }

 private:
  void Fade() {
    auto fade = Add<TweenAlpha>();
    // The delay is the time the text stays readable. The panel is destroyed at 0.1, before it is
    // fully transparent.
    fade->from = 1, fade->to = 0.1f, fade->delay = kStay, fade->duration = kFade;
    fade->onFinished.Add(On(this, [this] { Object().Destroy(); }));
  }
};
POPUP(MsgToastView);

void MsgToastController::Show(const std::string& content) {
  Log::b(content);
  if (auto toast = UIManager::ShowPanel("Common/Prefab_Messager_Toast")) toast->Get<MsgToastView>()->Show(content);
}
