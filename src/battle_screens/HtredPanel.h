#pragma once
#include "battle/Charactor.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/UITexture.h"

struct Attacker;

// One unit with a value: its head, the number, and a bar against the largest one of its side.
class HtredItem : public Component {
 public:
  FIELD(ProgressBar, htredBar);
  FIELD(Label, label_htredValue);
  FIELD(UITexture, headIco);
  FIELD(SceneObject, die);

  int64_t HtredValue() const { return value_; }
  void SetHtredValue(int64_t value);
  void Show(const TinyRole& looks, float size, bool left);  // the right side's is a mirror image, which can be read
  // Its bar against the largest value, as roots: so small ones can still be seen.
  void SetbarValue(int64_t largest);

 private:
  int64_t value_ = 0;
};

// Ranks the units of each side by the threat they are: who is struck first.
class HtredPanel : public Component {
 public:
  FIELD(HtredItem, htredItem);
  FIELD(SceneObject, headItems);
  FIELDS(SceneObject, leftList);  // places, the best first
  FIELDS(SceneObject, rightList);
  HANDLER(Close);
  void Init();  // from the running wave

 private:
  std::vector<Ref<HtredItem>> Add(const List<Attacker>& units);
  static void Sort(std::vector<Ref<HtredItem>>& heads, const FieldList<SceneObject>& places);
  std::vector<Ref<HtredItem>> left_, right_;
};
