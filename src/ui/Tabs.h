#pragma once
#include "engine/ui/Button.h"
#include "ui/ObjectOf.h"

// Tabs of a screen: a button, the panel that it shows, and what loads it. In InitView:
//   tabs.Set(this, {{btnBag, bagPanel, &BagView::LoadBag},
//                   {btnSuits, suitsPanel, &BagView::LoadSuits, Tabs::Once, suitsDot}});
// The chosen button shows the sprite of its name with "_on" behind it. Tabs may share a panel.
class Tabs {
 public:
  enum Loads { EachTime, Once };
  template <class View>
  struct Tab {
    Ref<Button> button;
    ObjectOf panel = {};
    void (View::*load)() = nullptr;
    Loads loads = EachTime;
    ObjectOf dot = {};  // the red point that goes when the tab is chosen
  };

  Tabs() = default;
  Tabs(const Tabs&) {}  // a copied view sets its own

  template <class View>
  void Set(View* view, std::initializer_list<Tab<View>> tabs, int first = 0) {
    entries_.clear();
    chosen_ = -1;
    for (const Tab<View>& tab : tabs) {
      Entry e{tab.button, tab.panel, tab.dot, {}, tab.loads == Once};
      if (tab.load) e.load = On(view, tab.load);
      Add(std::move(e));
    }
    Choose(first);
  }
  void Choose(int index);  // as a tap does; the chosen one again loads again
  int Chosen() const { return chosen_; }
  void Forget(int index) { entries_.at(index).loaded = false; }  // loads at the next choice, though it loads once

 private:
  struct Entry {
    Ref<Button> button;
    ObjectOf panel, dot;
    Callback<> load;
    bool once = false, loaded = false;
    std::string sprite = {};
  };
  void Add(Entry entry);
  std::vector<Entry> entries_;
  int chosen_ = -1;
};
