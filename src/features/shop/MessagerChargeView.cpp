#include "boot/BootHooks.h"
#include "boot/platform/VqSDKController.h"
#include "engine/ui/Label.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "features/shop/MessageChargeController.h"
#include "requests/ReqOrder.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"

class MessagerChargeView : public EasySmallView {
 public:
  FIELD(Label, lbcontent);
  HANDLER(Close);
  void Show(Callback<> paid);

 private:
  void Wait();
  void Ask();
  void ChargeSuccess(bool paid, int mallId);
  Callback<> actionOK;
  int retryCount = 0;
};
POPUP(MessagerChargeView, OverAll, AppearEffect(SHRINK, 0.25f, 1.1f, true));

namespace {
struct Attempt {
  const char* text;
  float wait;  // seconds, before the server is asked
};
constexpr Attempt kAttempts[] = {{"正在处理订单，请稍候", 5},
                                 {"正在等待对方服务器返回结果，请稍候", 10},
                                 {"服务器处理有些网络延迟，请耐心等候", 15}};

[[maybe_unused]] const bool registered = BootHooks::ShowOrderDialog.Set(
    [](Callback<> paid) { GlobalManager::instance->messageChargeController->Show(std::move(paid)); });
}  // namespace

void MessageChargeController::Show(Callback<> actionOK) {
  if (goView) goView->Object().Destroy();
  CreateViewAysc("Common/Prefab_Messager_Charge", [this, actionOK](Ref<MessagerChargeView> view) {
    UIManager::BringForward(view->Object(), UIManager::kMaskDepth);
    ShowWindow();
    view->Show(actionOK);
  });
}

void MessagerChargeView::Show(Callback<> paid) {
  actionOK = std::move(paid);
  Wait();
}
void MessagerChargeView::Wait() {
  lbcontent->SetText(kAttempts[retryCount].text);
  Invoke(&MessagerChargeView::Ask, kAttempts[retryCount].wait);
}
void MessagerChargeView::Ask() {
  ReqOrder().QueryOrderStatus(On(this, &MessagerChargeView::ChargeSuccess), VqSDKController::ins()->RecentOrderId);
}

void MessagerChargeView::ChargeSuccess(bool paid, int mallId) {
  if (!paid && ++retryCount < static_cast<int>(std::size(kAttempts))) return Wait();
  Close();
  if (!paid) return Dialog().Show("暂时未查询到订单信息，请耐心等候服务器处理");
  auto mall = UserInstance::instance->playerExtra->mallInfo.Find([&](auto& row) { return row->mallId == mallId; });
  Dialog().Show(mall ? "您已成功购买" + mall->name : "充值成功");
  actionOK();
}
void MessagerChargeView::Close() { CloseWindow(); }
