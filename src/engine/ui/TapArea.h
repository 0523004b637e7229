#pragma once
#include <any>

#include "engine/draw/Painter.h"
#include "engine/Template.h"

// A finger or the mouse on the canvas.
struct Pointer {
  int64_t id = 0;
  glm::vec2 at{0}, moved{0}, begin{0};  // in canvas units; `moved` since the last frame
  Ref<SceneObject> over;                // what can be tapped there now
};

// Where a finger or the mouse meets an object: as large as the object's widget, or as what shows below an object
// without one, or of a size of its own. Without any handler it still catches taps, so a large one blocks what lies
// behind it.
// A release comes before its click, and also when the finger has left the area or something opened over it.
class TapArea : public Component {
 public:
  Event<TapArea&> onClick;
  Event<TapArea&, bool> onPress;  // pressed, released
  std::any parameter;             // whatever the handlers need: a number, a text, a record
  template <class T>
  T Parameter() const {  // T() when it is none or of another type
    const T* value = std::any_cast<T>(&parameter);
    return value ? *value : T();
  }
  std::string click, press;  // names of handlers of the nearest view above; templates set them
  std::string param;         // a text for them

  void SetCollider(bool on) { collider_ = on; }  // off: the tap goes to what lies behind, though the rest stays on
  bool Collider() const { return collider_; }
  bool CanBePicked() const { return collider_ && ActiveAndEnabled(); }
  double Since() const { return since_; }  // when it came, by the real clock
  virtual Box Area() const;
  void SetSize(glm::vec2 size) { size_ = size; }  // 0: its widget's, or its content's
  void SetCenter(glm::vec2 center) { center_ = center; }
  int depth = 0;  // on an object without a widget

  // What happens to it; subclasses add their own ways. The object may be gone after any of these.
  virtual void Pressed(bool down, const Pointer& pointer);
  virtual void Clicked(const Pointer& pointer);
  virtual void Chosen(bool on) {}  // it was tapped last: text is typed into it

  void OnEnable() override;
  void OnDisable() override;

  template <class T>
  static void DescribeArea(Attributes<T>& a) {
    a("click", &T::click), a("press", &T::press), a("param", &T::param);
    a("collider", &T::SetCollider), a("area", &TapArea::SetSize), a("areaCenter", &TapArea::SetCenter);
  }

 protected:
  void CallView(const std::string& handler, bool on = false) { CallView(handler, {&Object(), on, 0, param}); }
  void CallView(const std::string& handler, const UiEvent& event);

 private:
  bool collider_ = true;
  double since_ = 0;
  glm::vec2 size_{0}, center_{0};
};

// Whoever takes drags: scroll views, things that are carried. When a finger that was pressed moves far enough, the
// pressed object and those above it are asked in turn; a finger that is taken clicks nothing any more.
class DragTaker {
 public:
  virtual ~DragTaker() = default;
  virtual bool TakeDrag(const Pointer& pointer) = 0;
  virtual void Drag(const Pointer& pointer) = 0;
  virtual void EndDrag(const Pointer& pointer) = 0;
  virtual void PressedBelow(bool down) {}            // a finger lies on something inside: moving lists stop
  virtual bool Wheel(float steps) { return false; }  // true when it was for this one
};
