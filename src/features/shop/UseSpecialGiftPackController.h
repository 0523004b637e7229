#pragma once
#include "net/List.h"
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"

struct AwardConfig;
struct UseEffect;
class UseSpecialGiftPack;

// The pop-up in which the player chooses what a gift pack holds, and how many packs are opened.
class UseSpecialGiftPackController : public EasySmallController<UseSpecialGiftPack> {
 public:
  Callback<const List<UseEffect>&> callBackWhitParam;  // gets what came of it; it ends with the pop-up
  void show(const Rec<AwardConfig>& config);
};
