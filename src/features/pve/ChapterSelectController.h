#pragma once
#include "ui/BaseController.h"

// The chapters of a season.
struct ChapterSelectController : EasyBaseController<class ChapterSelectView> {
  int curSeaonID = 1;
  int lastChapter = 0;  // entered last; 0: none

  static Rec<ChapterSelectController> Live();  // the one on the stack, seen or not
};
