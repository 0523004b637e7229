#pragma once
#include "ui/BaseController.h"

// The chapters of a season. Others open it to be led straight on to the chapter where the player stands.
struct ChapterSelectController : EasyBaseController<class ChapterSelectView> {
  int curSeaonID = 1;
  int lastChapter = 0;                                                           // entered last; 0: none
  bool isAutoSelectGate = false;                                                 // goes on to the gates by itself, once
  bool isElite = false;                                                          // and there to the elite ones
  bool navFromTask = false, navFromLeagueTask = false, navFromPassport = false;  // where back leads from the gates

  static Rec<ChapterSelectController> Live();  // the one on the stack, seen or not
};
