#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"

struct Pack;

// Picks a count between 1 and a maximum, with a minus and a plus button that repeat while they are held.
//   <include template="UIPrefab/Common/CountPicker" field="inputer" at="0,-40"/>
class FastCountInputer : public Component {
 public:
  FIELD(Label, useCountLabel);
  FIELD(SceneObject, addOneBtn);
  FIELD(SceneObject, minusOneBtn);

  Rec<Pack> curPack;  // the goods whose number is the maximum; none: the one given
  int useCount = 1;
  Callback<int> OnUseCountChanged;  // also told when a step changed nothing

  void Init(int goodsId);  // the player's stack of these goods
  void InitMaxCount(int maxCount) { maxCount_ = maxCount; }
  int maxCount() const;
  void DoReset();
  void OnClickPlusButtonByCount(int count);

  HANDLER(OnClickMinusButton);  // for further buttons: plus and minus themselves step when they are pressed
  HANDLER(OnClickPlusButton);
  HANDLER(DoNothing);

  void Awake() override;

 private:
  void Step(int by);
  int maxCount_ = 0;
};
