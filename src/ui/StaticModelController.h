#pragma once
#include "ui/BaseController.h"

// The bar over the feature screens: back, home, gold, diamonds and one more resource. There is one for the whole screen
// stack. It comes and goes with the marks of the screens that show (NoStaticTop); a screen only says which resource it
// is about, in InitData:
//   StaticModelController::SetLabelState(StaticModelController::FRIENDSHIP);
class StaticModelController {
 public:
  enum Resource { NONE = -1, ENERY, FRIENDSHIP, LEAGUECONTRI, LINGXIPOWER, LIONPOWER };
  static void SetLabelState(Resource resource);  // also of a bar that is still on its way

  static void CheckHideTop(const BaseController& bc);   // for the screen that shows, or for one that changes itself
  static void DoChangeDisplayType(StaticTopType type);  // which of its two designs shows next
  static void ShowStaticMoudle();
  static void HideStaticMoudle();
};
