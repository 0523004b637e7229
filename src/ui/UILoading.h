#pragma once
#include "engine/Field.h"
#include "ui/BaseView.h"

// The wait mask: a full-screen cover with a spinner that takes all taps while the client waits for the server or loads
// a screen. Several parties open and close it without knowing of each other, so it carries a level: closing hides it
// only at the highest level that was raised since it was last hidden.
class UILoading {
 public:
  enum Level { REQUESTING, LOADINGRES, IMPORTANTREQ };
  static void Show(int level);
  static void Mask(int level) { Show(level); }
  static void MaskBoxllider();  // shows it without raising the level
  static void Close(int level);
  static void Begin();  // hides it in any case
  static int MaxLevel();
  static bool Showing();
};

class UIloadingView : public BaseView {
 public:
  FIELD(Transform, spMask);     // the cover
  FIELD(Transform, spLoading);  // the spinner
};
