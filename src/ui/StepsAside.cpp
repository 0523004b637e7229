#include "ui/UIManager.h"

namespace {
// A pop-up that makes room for a screen that opens from it, and is there again when that has closed:
//   <window class="OtherPlayerInfoView" …><StepsAside/> …
class StepsAside : public Component {
 public:
  void Awake() override {
    under_ = UIManager::getCurrUIController();
    Invoke(&StepsAside::Look, kLook, kLook);
  }

 private:
  static constexpr float kLook = .05f;  // seconds
  void Look() { Object().SetActive(UIManager::getCurrUIController() == under_); }
  Rec<BaseController> under_;
};
COMPONENT(StepsAside);
}  // namespace
