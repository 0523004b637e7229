#pragma once
#include "engine/PerRun.h"
#include "engine/Rec.h"

// Somebody outside the program whom the game talks to: a channel, an app. The class itself stands for nobody being
// there: its functions do nothing. Whoever brings the real one derives from it and puts it in place.
//   WeChat::Current().SetClipboard(text);
//   WeChat::Use(New<MiniGame>());
template <class T>
class Party : public Counted {
 public:
  static T& Current() {
    if (!*current) Use(New<T>());
    return **current;
  }
  static void Use(Rec<T> party) { *current = std::move(party); }

 private:
  inline static PerRun<Rec<T>> current;
};
