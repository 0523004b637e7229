#pragma once
#include "ui/BaseController.h"

struct ChallengeDefine;

// A daily challenge with ten difficulties that share their tries: for gold, or for experience. Its row says which.
struct GoldBattleController : EasyBaseController<class GoldBattleView> {
  Rec<ChallengeDefine> challengeDefine;
};
