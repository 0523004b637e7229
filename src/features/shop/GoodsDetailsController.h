#pragma once
#include "engine/ui/TapArea.h"
#include "ui/EasySmallController.h"

class GoodsDetailsView;

// What an item or a character is, as long as a finger lies on its icon, whose parameter is the id.
//   area->parameter = 3201, area->onPress.Set(On(details, &GoodsDetailsController::ShowDetails));
class GoodsDetailsController : public EasySmallController<GoodsDetailsView> {
 public:
  void ShowDetails(TapArea& icon, bool pressed) { Details(icon, pressed, false); }
  void ShowRoleDetails(TapArea& icon, bool pressed) { Details(icon, pressed, true); }

 private:
  void Details(TapArea& icon, bool pressed, bool isRole);
};
