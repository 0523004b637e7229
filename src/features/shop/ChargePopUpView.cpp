/*
 * Invites the player to a first charge and leads on to the window of FirstChargeController. Other
 * code reaches it through a hook; the controller then creates the view, requests its picture and
 * shows the window.
 */
#include "engine/ui/UITexture.h"
#include "features/gifts/FirstChargeController.h"
#include "features/shop/ChargePopUpController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "ui/Open.h"

class ChargePopUpView : public EasySmallView {
 public:
  FIELD(UITexture, uit);
  HANDLER(GotoCharge);
  HANDLER(Close);
};
POPUP(ChargePopUpView, AppearEffect(SHRINK, true));

namespace {
// Exists for the side effect of its initializer, which sets the hook at program start.
// GlobalManager::instance is read when the hook runs, not when it is set.
[[maybe_unused]] const bool registered =
    Hooks::ShowChargeOffer.Set([] { return GlobalManager::instance->ChargePopUpController->Show(), true; });
}  // namespace

void ChargePopUpController::Show() {
  CreateViewAysc("Common/Prefab_ChargePopup", [this](Ref<ChargePopUpView> view) {
    view->uit->mainTextureLaterNoCache(GameTool::GetBigBackground("1yuan"));
    ShowWindow();
  });
}
void ChargePopUpView::GotoCharge() {
  OpenWindow<FirstChargeController>();
  Close();
}
void ChargePopUpView::Close() { CloseWindow(); }
