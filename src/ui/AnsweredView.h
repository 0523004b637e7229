#pragma once
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "ui/EasySmallController.h"
#include "ui/Guard.h"

// A pop-up that waits for an answer. Figures on the screen behind it hide meanwhile.
class AnsweredView : public EasySmallView {
 public:
  bool MessageEnabled = true;  // false: it is closing, and is not used again

 protected:
  void Open(float depth) {
    const glm::vec3 at = Object().LocalPosition();
    Object().SetLocalPosition({at.x, at.y, depth});
    pressed_.Open();
    InitWindow();
    GlobalManager::instance->eventController->hideHenshinModelEvent();
  }
  // Closes it, then the action runs; a hasty second press is ignored. It counts as closed before the action runs, so a
  // pop-up of the same kind that the action shows gets a view of its own.
  void Answer(Callback<> action) {
    if (!pressed_.Pass()) return;
    MessageEnabled = false;
    CloseWindow();
    GlobalManager::instance->eventController->showHenshinModelEvent();
    action();
  }

  void Withdraw() { pressed_.Open(), Answer({}); }  // there is nothing to ask any more
  void Hesitate() { pressed_.Pass(); }  // a tap beside the buttons is no answer, nor is the next one right behind it

 private:
  Guard pressed_{0.5};
};
