#pragma once
#include "engine/Field.h"

class PreFightView;

// The newbie guide on the line-up: shows over and over how a character is dragged onto the stage, until the player has
// done it. Two drags, then he saves; or a single one, long after.
class PreFightGuider : public Component {
 public:
  enum Step { kSingle = -1, Step_1, Step_2, Step_3, kSaved };  // drag, drag, save
  FIELDS(SceneObject, guiderActionList);                       // the demonstrations: one for each drag
  FIELDS(SceneObject, boxColliderList);                        // keep the rest of the screen from being tapped

  struct Drag {
    int roleId = 0, place = 0;
  };
  const Drag* Awaited() const;  // none: nobody is to be dragged
  int GetGuiderStep() const { return step; }

  void Init(PreFightView& view, bool single);
  void Begin();  // the player has begun to drag: the finger shows where to
  void Undo();   // it went wrong: once more
  void Done();   // it was the right place
  void Saved();

 private:
  void Demonstrate(bool on);
  void SetBoxColliderByStep(int blocked);
  int step = Step_1;
  Drag single_;
  Ref<PreFightView> view_;
  Ref<SceneObject> obj_moveAni;
};
