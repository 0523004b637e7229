#pragma once
#include <functional>
#include <optional>

#include "state/GuiderInfoLinked.h"

struct PlayerGuide;

// A place in the newbie guide: the lesson, the stage in it, and the step in that stage. Below 0: not in the guide.
struct PlayerGuiderInfo {
  int currentBig = -1, currentSmall = -1, tiny = 0;
  bool operator==(const PlayerGuiderInfo&) const = default;
};

// Where the player stands in the newbie guide. It only knows the place: the overlay shows the step, and whoever runs the
// steps tells the server.
class PlayerGuiderInstance {
 public:
  static constexpr int kFinished = 40;  // the big step of a guide that is over

  int BigStep() const { return current_.currentBig; }
  int SmallStep() const { return current_.currentSmall; }
  int TinyStep() const { return current_.tiny; }
  const PlayerGuiderInfo& Current() const { return current_; }

  bool IsStep(int big, int small) const { return BigStep() == big && SmallStep() == small; }
  bool IsBigStep(int big) const { return BigStep() == big; }
  bool IsNotInGuide() const { return (BigStep() < 0 && SmallStep() < 0) || BigStep() >= kFinished; }
  bool IsNewFunctionAppend() const { return BigStep() >= 10 && !IsStep(20, 2); }  // only single features are guided
  bool IsNewGuideHelpBattle() const { return BigStep() >= 0 && BigStep() < 20; }  // helpers are the guide's own

  void Reset() { current_ = {}; }
  void Init(const PlayerGuide& saved);
  void Next(int big, int small);                 // to where the guide goes on after this saved place
  bool Next(const GuiderInfo& row);              // one step forward; true: to the forced place instead
  void ForceNext(int big, int small, int tiny);  // where the next step forward leads, whatever its row
  void ResetSmallStep();                         // back to the lesson's beginning
  static GuiderInfoLinked* NextSmall(int big, int small, int tiny);  // the first row there; any tiny step for 0

  // Of a feature's own guide: remembers how far the player came. Whoever runs the steps calls it after each one.
  std::function<void(int small)> AfterNext;

 private:
  void MoveTo(PlayerGuiderInfo place);
  PlayerGuiderInfo current_;
  std::optional<PlayerGuiderInfo> forced_;
};
