#pragma once
#include "ui/BaseController.h"

// The hub of the daily challenges: what each of them still allows today, and the way into them.
struct ChallengeController : EasyBaseController<class ChallengeView> {
  int currGateId = -1;  // of the mode that was entered last

  void DoinitBack(Rec<BaseModel> back) override;  // enters that mode again
  void OnShow() override;

 private:
  bool entersAgain_ = false;
};
