/*
 * Ties a pop-up to two hub events: one hides it, the other shows it again or destroys it if its
 * screen has gone.
 */
#include "features/shop/BehindCharge.h"

#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

void HideBehindCharge(EasySmallView& popup) {
  EventController& hub = *GlobalManager::instance->eventController;
  EasySmallView* const view = &popup;
  // Captured at the call, so call this while the pop-up's own screen is still the current one.
  const Rec<BaseController> under = UIManager::getCurrUIController();
  hub.PushHideEasySmallViewEvent.Add(On(view, [view] { view->Object().SetActive(false); }));
  hub.PushShowEasySmallViewEvent.Add(On(view, [view, under] {
    if (std::ranges::count(UIManager::UIList(), under)) view->Object().SetActive(true);
    else view->Object().Destroy();
  }));
}
