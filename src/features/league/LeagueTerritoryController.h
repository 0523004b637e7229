#pragma once
#include "ui/BaseController.h"

// The league's home: its guardian, the monsters of its tasks, and the ways to all that a league does.
struct LeagueTerritoryController : EasyBaseController<class LeagueTerritoryView> {
  void DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) override;
};
