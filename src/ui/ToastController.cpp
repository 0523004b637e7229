/*
 * Two kinds of toast, each a queue with its own view. Show adds to the queue, which hands the
 * front entry to a new view; the view slides in, stays, destroys its object and calls back, and
 * that call lets the next toast come. A view that never called back would hold up its queue.
 */
#include "ui/ToastController.h"

#include "engine/ui/Label.h"
#include "engine/ui/UIRoot.h"
#include "ui/ToastTaskContrller.h"

namespace {
// In seconds. A plain toast lasts 0.5 + 1 = 1.5, a task toast 2, as it also slides out.
constexpr float kShowTime = 1, kAppearTime = 0.5f;

Ref<WidgetTween> Slide(SceneObject& o, glm::vec3 from, glm::vec3 to) {
  auto slide = o.Add<TweenPosition>();
  slide->from = from, slide->to = to, slide->duration = kAppearTime;
  slide->PlayForward();
  return slide;
}
}  // namespace

class ToastView : public BaseView {
 public:
  FIELD(Label, lbContent);
  VALUE(float, height, 44);  // the toast's own
  VALUE(float, space, 50);   // how far it comes in

  void Show(const ToastInfoModel& info, Callback<> back) {
    lbContent->SetText(info.content);
    back_ = std::move(back);
    const float side = info.direction == ToastDirection::up ? 1 : -1;
    // The origin is the middle of the canvas. At a height of 540 the upper toast starts at 270 -
    // 22 = 248 and stops at 198; the lower one mirrors this.
    const float edge = side * (UIRoot::Canvas().y / 2 - height / 2);
    Slide(Object(), {0, edge, 0}, {0, edge - side * space, 0})->onFinished.Add(On(this, [this] {
      // The showing time counts from the end of the slide.
      Invoke(&ToastView::hide, kShowTime);
    }));
  }

 private:
  void hide() {
    Object().Destroy();
    back_();
  }
  Callback<> back_;
};
POPUP(ToastView);

ToastController::ToastController() : ToastQueue("Common/Prefab_Toast") {}
void ToastController::Show(const std::string& content, ToastDirection direction) { Add({content, direction}); }

class ToastTaskView : public BaseView {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbContent);
  FIELD(Transform, panel);  // what moves

  void Show(const ToastTaskModel& info, Callback<> back) {
    lbTitle->SetText(info.title), lbContent->SetText(info.content);
    StartRoutine(Move(std::move(back)));
  }

 private:
  Routine Move(Callback<> back) {
    // Comes in 130 from the right, then leaves 114 downwards.
    constexpr glm::vec3 posStart{350, -436, 0}, posHold{220, -436, 0}, posEnd{220, -550, 0};
    Slide(*panel, posStart, posHold);
    // Covers the slide in as well as the rest, since Slide returns at once.
    co_await RealSeconds(kAppearTime + kShowTime);
    Slide(*panel, posHold, posEnd);
    co_await RealSeconds(kAppearTime);
    Object().Destroy();
    back();
  }
};
POPUP(ToastTaskView);

ToastTaskContrller::ToastTaskContrller() : ToastQueue("Common/Prefab_ToastTask") {}
void ToastTaskContrller::Show(const std::string& content, const std::string& title) { Add({content, title}); }
