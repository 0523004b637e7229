/*
 * Shows the update message in a pop-up whose content and download address come from LoginHelper.
 * The controller makes the panel, keeps its view in goView and fills it; the three buttons close
 * the client, open customer service or open the download page.
 */
#include "boot/account/LoginHelper.h"
#include "boot/entry/MessagerUpdateController.h"
#include "boot/platform/Browser.h"
#include "engine/Settings.h"
#include "engine/ui/Label.h"
#include "engine/Window.h"
#include "ui/MsgToastController.h"

class MessagerUpdateView : public EasySmallView {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbcontent);

  void show() { lbTitle->SetText("更新提示"), lbcontent->SetText(LoginHelper->content); }
  HANDLER(onClickQuitGame);
  HANDLER(onClickContactCustomerService);
  HANDLER(onClickGoToDownload);
};
POPUP(MessagerUpdateView, OverAll, AppearEffect(SHRINK, true));

void MessagerUpdateController::Show() {
  // While the view exists a further call only refreshes its texts, so no second panel is stacked.
  if (goView) return goView->show();
  auto panel = UIManager::ShowPanel("Common/Prefab_Messager_Update");
  if (!panel) return;
  panel->SetLocalPosition({0, 0, UIManager::kMaskDepth});
  goView = panel->Get<MessagerUpdateView>();
  goView->show();
  ShowWindow();
}

void MessagerUpdateView::onClickQuitGame() { Window::Close(); }
void MessagerUpdateView::onClickContactCustomerService() {
  const std::string address = Settings::Get("customerService");
  address.empty() ? Toast("敬请期待") : Browser::Open(address);
}
void MessagerUpdateView::onClickGoToDownload() { Browser::Open(LoginHelper->updateUrl); }
