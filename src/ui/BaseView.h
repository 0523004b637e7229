#pragma once
#include "engine/Component.h"
#include "engine/Field.h"

class BaseController;

// What sits on a screen's scene object and holds the screen's logic and widgets.
class BaseView : public Component {
 public:
  Rec<BaseController> controller;  // set by whoever loads the view

  virtual void InitView() {}  // once: widgets, listeners, first data
  virtual void InitData() {}  // on every show: refresh
  virtual void InitViewExtend() { InitView(); }

  virtual HANDLER(ClickBack);  // click="ClickBack": the back button
  virtual HANDLER(ClickHome);
  HANDLER(NoFunctionOnClick);  // for buttons of features that are not available yet

  void InitBack();  // the top bar for this screen, then InitData
};

// The view of a screen on the stack.
template <class Controller>
class EasyBaseView : public BaseView {
 public:
  // The controller with the fields that the screen was opened with.
  Controller* GetController() const { return controller ? &dynamic_cast<Controller&>(*controller) : nullptr; }
  void InitViewExtend() override { InitView(), InitBack(); }
};
