#pragma once
#include <map>
#include <string>

#include "engine/Callback.h"
#include "engine/Component.h"

// The newbie guide's overlay, as the screens see it that it explains. A screen opens it and joins with what the lessons may
// press on it; the overlay itself knows no screen:
//   if (NewbieGuideView::Open())
//     NewbieGuideView::Join("gateView", this, {{"GuiderCallBack", &GateSlectView::GuiderCallBack}, {"MakeWar", &GateSlectView::MakeWar}});
// Until somebody shows the lessons, Open answers false and nothing waits for them.
class NewbieGuideView {
 public:
  static bool Open() { return overlay && overlay->Open(); }  // the guide shows, at the player's place
  static void Close() {
    if (overlay) overlay->Close();
  }
  static void ExecuteNext() {
    if (overlay) overlay->ExecuteNext();
  }  // what the row asks for was done on the screen itself
  static void ClickFinger() {
    if (overlay) overlay->ClickFinger();
  }  // as if the finger had been tapped
  static bool Shows() { return overlay && overlay->Shows(); }
  // True: the overlay takes every tap. False: taps reach the screen, which goes on by ExecuteNext.
  static void IsDisable(bool takesTaps) {
    if (overlay) overlay->IsDisable(takesTaps);
  }
  static void OnClick(Callback<> tapped) {
    if (overlay) overlay->OnClick(std::move(tapped));
  }  // in place of ExecuteNext

  // What the lessons may ask of a screen: methods, or lambdas that take the view, with up to two numbers.
  template <class View>
  struct Operation {
    template <class F>
    Operation(const char* name, F f) : name(name) {
      run = [f](View* view, int a, int b) {
        if constexpr (std::is_invocable_v<F, View*, int, int>) std::invoke(f, view, a, b);
        else if constexpr (std::is_invocable_v<F, View*, int>) std::invoke(f, view, a);
        else std::invoke(f, view);
      };
    }
    const char* name;
    std::function<void(View*, int, int)> run;
  };
  template <class View>
  static void Join(const char* slot, View* view, std::initializer_list<Operation<View>> operations) {
    Slot joined{Ref<Component>(view), {}};
    for (const Operation<View>& o : operations)
      joined.operations[o.name] = [view, run = o.run](int a, int b) { run(view, a, b); };
    Slots()[slot] = std::move(joined);
  }
  static void Leave(const char* slot) { Slots().erase(slot); }
  static void LeaveAll() { Slots().clear(); }
  // For the lessons. False: no such screen is there, or it knows no such thing; the lesson goes on without.
  static bool Press(const std::string& slot, const std::string& operation, int a = 0, int b = 0);
  static Ref<Component> Joined(const std::string& slot);

  // Who shows the lessons sets itself here.
  struct Overlay {
    virtual ~Overlay() = default;
    virtual bool Open() = 0;
    virtual void Close() = 0;
    virtual void ExecuteNext() = 0;
    virtual void ClickFinger() = 0;
    virtual bool Shows() = 0;
    virtual void IsDisable(bool takesTaps) = 0;
    virtual void OnClick(Callback<> tapped) = 0;
  };
  inline static Overlay* overlay = nullptr;

 private:
  struct Slot {
    Ref<Component> view;
    std::map<std::string, std::function<void(int, int)>> operations;
  };
  static std::map<std::string, Slot>& Slots();
};
