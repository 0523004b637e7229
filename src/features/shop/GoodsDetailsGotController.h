#pragma once
#include "engine/ui/TapArea.h"
#include "state/EventController.h"
#include "ui/EasySmallController.h"

class GoodsDetailsGotView;

// Where an item can be got, with the way there: any icon opens it, its parameter being the item's id.
//   area->parameter = 3201, area->onClick.Set(On(sources, &GoodsDetailsGotController::ShowDetails));
//   GlobalManager::instance->goodsDetailsGotController->GuiderShowDetails(3201);
class GoodsDetailsGotController : public EasySmallController<GoodsDetailsGotView> {
 public:
  void ShowDetails(TapArea& icon) { GuiderShowDetails(icon.Parameter<int>()); }
  void GuiderShowDetails(int itemId, int have = -1);  // the guide says how many he has

  // The window has closed: screens that show how many they have look again, or set their top bar.
  HubEvent<> Closed;
  // The open compound screen robs others for this item, or lets the guide do it; it sets both while it shows.
  Callback<int> rob;
  Callback<> guiderRob;
  void GuiderGoToRob();  // as the guide presses it, on the open window

  void ForgetPlayer() {}  // these end with the screens that set them
};
