#pragma once
#include "engine/ui/Bounds.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/Widget.h"

// Where a scroll view stands: a thumb on a track, as long as the part that is in sight.
class ScrollBar : public Widget {
 public:
  void Show(const Box& view, float value, float part);
  void SetTrack(std::string_view sprite);  // "scroll_night": its thumb is scroll_thumb_night
  void Paint(Painter& painter) override;

 private:
  std::string track_, thumb_;
  float value_ = 0, part_ = 1;
};

// A window onto content that is larger than it: a clipping panel that moves with the finger, goes on for a while, and
// springs back when its content's end has come inside. The content is whatever is below it; grids in it need no link.
class ScrollView : public TapArea, public DragTaker {
 public:
  enum Way { Vertical, Horizontal, Both };
  Way way = Vertical;

  // Back to the content's start. Grids that wait to be laid out are so first.
  void ResetPosition();
  // Where it stands: 0 at the content's start, 1 at its end; 0 when everything fits.
  float Value() const;
  void SetValue(float value);
  void ScrollTo(const SceneObject& child, bool smoothly = false);  // as far as needed to see all of it
  void MoveBy(glm::vec2 by);                                       // the content, as it is: nothing holds it
  void GlideBy(glm::vec2 by);                                      // the same, smoothly
  void Stop();
  bool AtEnd() const;           // the end of the content is in sight: the time to load more
  glm::vec2 PastEdges() const;  // how far it must move so that nothing beyond its content is seen

  Event<> onDragStarted, onDragFinished;  // `finished` comes when the finger lets go
  Event<> onMomentumMove;                 // in each frame that it goes on by itself
  Event<> onStopped;                      // it stands still after that

  Ref<Panel> GetPanel() const { return Object().GetOrAdd<Panel>(); }
  void SetSize(glm::vec2 size) { GetPanel()->SetClipSize(size); }
  void SetEdges(std::string_view edges) { GetPanel()->SetEdges(edges); }
  void SetDepth(int depth) { GetPanel()->SetDepth(depth); }
  std::string bar;       // "scroll": the sprite of a bar at its edge that shows where it stands
  glm::vec2 padding{0};  // free room at the content's ends

  Box Area() const override;
  bool TakeDrag(const Pointer& pointer) override;
  void Drag(const Pointer& pointer) override;
  void EndDrag(const Pointer& pointer) override;
  void PressedBelow(bool down) override;
  bool Wheel(float steps) override;
  void Awake() override { GetPanel(); }
  void Start() override { ResetPosition(); }
  void LateUpdate() override;

 private:
  Box Content() const;
  bool IsContent(const SceneObject& child) const { return !bar_ || &bar_->Object() != &child; }
  glm::vec2 Along(glm::vec2 v) const;  // only the ways that it scrolls
  void Slide();
  void ShowBar();
  bool dragged_ = false, held_ = false, moving_ = false;
  glm::vec2 speed_{0}, glide_{0};
  Ref<ScrollBar> bar_;
  mutable std::optional<Box> content_;
  mutable uint64_t measured_ = 0;
};
bool FromText(std::string_view text, ScrollView::Way& way);

// Lets a finger on this object drag a scroll view that is not above it; without a name the nearest one above.
class DragLink : public Component, public DragTaker {
 public:
  Ref<ScrollView> scrollView;
  std::string to;
  bool TakeDrag(const Pointer& p) override { return Find() && Find()->TakeDrag(p); }
  void Drag(const Pointer& p) override {
    if (scrollView) scrollView->Drag(p);
  }
  void EndDrag(const Pointer& p) override {
    if (scrollView) scrollView->EndDrag(p);
  }
  void PressedBelow(bool down) override {
    if (Find()) scrollView->PressedBelow(down);
  }

 private:
  Ref<ScrollView> Find();
};
