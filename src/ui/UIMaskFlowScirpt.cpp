/*
 * Runs as one routine that starts a screen's controller, lets an optional cover fade out and then
 * ends itself; the cover is destroyed later, by its own onFinished handler.
 */
#include "ui/UIMaskFlowScirpt.h"

Routine UIMaskFlowScirpt::Show(Rec<BaseController> controller) {
  co_await NextFrame();
  co_await NextFrame();
  if (UIManager::Has(controller.get())) controller->BeforDoinit(nullptr);
  const std::string& path = UIManager::instance()->maskPath;
  if (auto cover = path.empty() ? nullptr : UIManager::ShowPanel(path)) {
    auto fade = cover->Add<TweenAlpha>();
    if (auto shown = cover->Get<Fading>()) fade->from = shown->Alpha();
    fade->to = 0;
    fade->onFinished.Add(On(cover.get(), [cover] { cover->Destroy(); }));
    fade->PlayForward();
  }
  Destroy();
}
