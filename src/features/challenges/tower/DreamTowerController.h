#pragma once
#include "ui/BaseController.h"

struct ChallengeDefine;

// The dream tower: fifteen floors with a boss each, in which wounds stay.
struct DreamTowerController : EasyBaseController<class DreamTowerView> {
  Rec<ChallengeDefine> challengeDefine;  // its row of the challenge hub
};
