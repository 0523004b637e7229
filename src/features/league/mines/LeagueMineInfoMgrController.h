#pragma once
#include "entities/LeagueMineConf.h"
#include "ui/BaseController.h"

// One mine: its yield, its guardian and its defenders. It is the one that LeagueMineInfoMgr names.
struct LeagueMineInfoMgrController : EasyBaseController<class LeagueMineInfoMgrView> {
  Rec<LeagueMineConf> conf;
  std::string spriteName;  // its picture
  std::string mineName;
};
