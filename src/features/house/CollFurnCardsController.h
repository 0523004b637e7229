#pragma once
#include "ui/BaseController.h"

// Six pictures of rooms that the player's furniture fills piece by piece. Each full one brings an award, one after another.
struct CollFurnCardsController : EasyBaseController<class CollFurnCardsView> {
  bool isGuirder = false;  // the guide has opened it: pieces are no buttons yet
  void DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) override;
};
