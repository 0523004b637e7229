#pragma once
#include "ui/BaseController.h"

// A screen that lets another one of the line-up take its place: its view, with the stage behind it, goes as soon as that
// one has covered it.
template <class View>
struct LineUpController : EasyBaseController<View> {
  bool replaced = false;
  void DoHide(bool isWin) override {
    EasyBaseController<View>::DoHide(isWin);
    if (replaced && !isWin) this->DoDestoryImmediately();
  }
  void DoInit() override {
    replaced = false;
    EasyBaseController<View>::DoInit();
  }
};
