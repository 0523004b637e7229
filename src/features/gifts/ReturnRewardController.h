#pragma once
#include "entities/Records.h"
#include "ui/BaseController.h"

// Greets somebody who comes back after a while, with the free part of what has waited for him.
struct ReturnRewardController : EasyBaseController<class ReturnRewardView> {
  Rec<PlayerRebackAwards> playerReback;
  int days = 0;  // left of his make-up card
  Rec<Mall> mall;
};
