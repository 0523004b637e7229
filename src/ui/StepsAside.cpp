#include "ui/UIManager.h"

namespace {
// A pop-up that makes room for a screen that opens from it, and is there again when that has closed:
//   <window class="OtherPlayerInfoView" …><StepsAside/> …
class StepsAside : public Component {
 public:
  void Awake() override { Invoke(&StepsAside::Look, kLook, kLook); }
  void OnEnable() override { under_ = UIManager::getCurrUIController(), aside_ = false; }

 private:
  static constexpr float kLook = .05f;  // seconds
  void Look() {
    const bool isFree = UIManager::getCurrUIController() == under_;
    if (Object().ActiveSelf() && !isFree) aside_ = true, Object().SetActive(false);
    else if (aside_ && isFree) Object().SetActive(true);
  }
  Rec<BaseController> under_;
  bool aside_ = false;  // hidden by this, not by the pop-up itself
};
COMPONENT(StepsAside);
}  // namespace
