#pragma once
#include "ui/EasySmallController.h"

class ChapterDescView;

// A new chapter introduces itself: its name, and a story that types itself.
class ChapterDescController : public EasySmallController<ChapterDescView> {
 public:
  // With an action the guide waits: the pop-up closes itself after the text, and the guide goes on.
  void Show(int seasonId, int chapterId, Callback<> action);
};
