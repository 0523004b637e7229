#pragma once
#include "entities/LeagueCopyDefine.h"
#include "ui/BaseController.h"

// The boss that all members of the league wear down together.
struct LeagueBossBattleController : EasyBaseController<class LeagueBossBattleView> {
  Rec<LeagueCopyDefine> leagueCopyDefine;  // its row; after a fight nobody sets it, and it is looked up
};
