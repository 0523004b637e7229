#pragma once
#include "engine/ui/ScrollView.h"
#include "features/formation/LineUpStage.h"

// A head in a list from which a figure can be pulled onto the stage. At first the finger scrolls the list; once it has gone
// far enough it holds the figure, and the list stands still.
class DragItem : public Component, public DragTaker {
 public:
  Ref<LineUpStage> stage;
  float showsAfter = 0;                  // seconds that the figure takes to show
  OPTIONAL(SceneObject, loadPetEffect);  // at the finger until then

  void CancelDrag();  // until the finger is lifted

  bool TakeDrag(const Pointer& pointer) override;
  void Drag(const Pointer& pointer) override;
  void EndDrag(const Pointer& pointer) override;
  void Update() override;
  void OnDisable() override { CancelDrag(); }

 protected:
  virtual int Model() const = 0;
  virtual float Scale() const { return 1; }
  virtual bool MayStart() { return true; }
  virtual bool FarEnough(const Pointer& pointer) const = 0;
  virtual void Dropped(int place) = 0;  // -1: beside all places. This item may be gone afterwards
  virtual void NotPulled() {}           // it was dragged, but no figure came

 private:
  Routine Pull();
  bool scrolls_ = false, holds_ = false, cancelled_ = false;
  double since_ = 0;
  Ref<SceneObject> role;
};
