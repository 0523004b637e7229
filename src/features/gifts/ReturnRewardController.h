#pragma once
#include "ui/BaseController.h"

struct Mall;
struct PlayerRebackAwards;

// Greets somebody who comes back after a while, with the free part of what has waited for him.
struct ReturnRewardController : EasyBaseController<class ReturnRewardView> {
  Rec<PlayerRebackAwards> playerReback;
  int days = 0;  // left of his make-up card
  Rec<Mall> mall;
};
