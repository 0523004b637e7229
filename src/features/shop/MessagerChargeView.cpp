/*
 * Follows an order until the server reports it paid, and shows the progress in a small dialog.
 * Show creates an OpenOrder, puts it into the shared list open and starts it, then loads the
 * window separately. The order alternates between Wait, which sets a timer, and Ask, whose result
 * comes back to Answer. Answer either starts the next wait, gives up with a notice, or removes the
 * order from the list and runs the caller's action.
 */
#include "boot/BootHooks.h"
#include "boot/platform/VqSDKController.h"
#include "engine/PerRun.h"
#include "engine/ui/Label.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "features/shop/MessageChargeController.h"
#include "net/RemoteContext.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqOrder.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"

class MessagerChargeView : public EasySmallView {
 public:
  FIELD(Label, lbcontent);
  HANDLER(Close);
};
POPUP(MessagerChargeView, OverAll, AppearEffect(SHRINK, 0.25f, 1.1f, true));
void MessagerChargeView::Close() { CloseWindow(); }

namespace {
struct Attempt {
  const char* text;
  float wait;  // seconds, before the server is asked
};
// The waits add up to 5 + 10 + 15 = 30 seconds, besides the time the server takes to reply. The
// text is shown during the wait of the same row.
constexpr Attempt kAttempts[] = {{"正在处理订单，请稍候", 5},
                                 {"正在等待对方服务器返回结果，请稍候", 10},
                                 {"服务器处理有些网络延迟，请耐心等候", 15}};

// An order that nobody knows to be paid. The server is asked after it whether its window is still open or not, and once
// the attempts are used up, whenever a payment has arrived or the connection is back.
class OpenOrder : public Living {
 public:
  OpenOrder(int64_t id, Callback<> paid) : id_(id), paid_(std::move(paid)) {}
  void Begin();
  // The window may load after Begin has already started the first wait, so the current text is set
  // here once more.
  void ShowIn(const Ref<MessagerChargeView>& window) { window_ = window, ShowState(); }

 private:
  // A timeout and a refused request both call failed_, which leads to NotYet, so a lost reply uses
  // up an attempt just as an unpaid one does.
  struct Quietly : SimpleContext {
    explicit Quietly(Callback<> failed) : failed_(std::move(failed)) {}
    void OnTimeout(const Rec<OutMessage>&) override { failed_(); }
    void OnManagedFailed(const Rec<BizException>&) override { failed_(); }
    Callback<> failed_;
  };
  bool GivenUp() const { return attempt_ >= std::size(kAttempts); }
  void Wait();
  void ShowState() {
    if (window_) window_->lbcontent->SetText(kAttempts[attempt_].text);
  }
  void Ask();
  // While attempts remain, a timer or a running request already moves the order on, so the hooks
  // start an extra query after giving up and not before.
  void AskAgain() {
    if (GivenUp()) Ask();
  }
  void Answer(bool paid, int mallId);
  void NotYet() { Answer(false, 0); }
  void CloseItsWindow() {
    if (window_) window_->CloseWindow();
  }

  int64_t id_;
  Callback<> paid_;
  size_t attempt_ = 0;
  Ref<MessagerChargeView> window_;
};
// Holds the open orders by Rec, so closing the dialog does not end the asking. Several orders can
// be followed at once.
PerLogin<std::vector<Rec<OpenOrder>>> open;

void OpenOrder::Begin() {
  SessionHooks::RefreshChargeScreens.Add(On(this, &OpenOrder::AskAgain));
  SessionHooks::LoggedInAgain.Add(On(this, &OpenOrder::AskAgain));
  Wait();
}
void OpenOrder::Wait() {
  ShowState();
  PersistInstance::DelayExecute(kAttempts[attempt_].wait, On(this, &OpenOrder::Ask));
}
void OpenOrder::Ask() {
  ReqOrder(New<Quietly>(On(this, &OpenOrder::NotYet))).QueryOrderStatus(On(this, &OpenOrder::Answer), id_);
}
// Traced with unpaid replies: attempt_ goes 0 to 1 and waits 10 seconds, 1 to 2 and waits 15, then
// 2 to 3, which closes the window and shows the notice. Later unpaid replies return silently, so
// the notice is not repeated.
void OpenOrder::Answer(bool paid, int mallId) {
  if (!paid) {
    if (GivenUp()) return;
    ++attempt_;
    if (!GivenUp()) return Wait();
    CloseItsWindow();
    return Dialog().Show("暂时未查询到订单信息，请耐心等候服务器处理");
  }
  // The erase drops the list's reference. Without self the object could be destroyed there, while
  // window_ and paid_ are still needed below.
  const Rec<OpenOrder> self(this);
  std::erase(*open, self);
  CloseItsWindow();
  // An offer that is not in mallInfo still counts as paid, but gets the general text without a
  // name.
  auto mall = UserInstance::instance->playerExtra->mallInfo.Find([&](auto& row) { return row->mallId == mallId; });
  Dialog().Show(mall ? "您已成功购买" + mall->name : "充值成功");
  paid_();
}

[[maybe_unused]] const bool registered = BootHooks::ShowOrderDialog.Set(
    [](Callback<> paid) { GlobalManager::instance->messageChargeController->Show(std::move(paid)); });
}  // namespace

// An older window is replaced, but its order stays in the list and goes on. RecentOrderId is read
// now, because the order must keep its own id when a newer one is made.
void MessageChargeController::Show(Callback<> actionOK) {
  if (goView) goView->Object().Destroy();
  auto order = New<OpenOrder>(VqSDKController::ins()->RecentOrderId, std::move(actionOK));
  open->push_back(order);
  order->Begin();
  CreateViewAysc("Common/Prefab_Messager_Charge", [this, order](Ref<MessagerChargeView> view) {
    UIManager::BringForward(view->Object(), UIManager::kMaskDepth);
    ShowWindow();
    order->ShowIn(view);
  });
}
