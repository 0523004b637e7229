#pragma once
#include "ui/BaseController.h"

class Live;

// The screen over a battle. See BattleHud for what the battle asks of it.
struct BattleController : EasyBaseController<class BattleView> {
  Ref<Live> live;
};
