#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/WrapContent.h"

// One page of a long list: a grid that it fills with cells.
class PageItem : public Component {
 public:
  FIELD(Grid, grid);
  FIELD(SceneObject, childItem);
  VALUE(int, pageChildCount, 10);
  int pageIndex = 0, totalPage = 0;

  void setBaseConfig(int total, int currentIndex) { totalPage = total, pageIndex = currentIndex; }
  // New cells; the callback fills them: the list's index of the first, and how many. None beyond the list's end.
  void refreshPageChild(int elementCount, Callback<int, int> callback);
  Ref<SceneObject> createChildNode();
};

// A list of any length with the cells of a few pages only, which are used again while it scrolls. It stands in a scroll
// view, with a hidden PageItem as the page's template; itemSize is a page's height.
//   <scrollView size="400,300"><loopScrollView field="friends" itemSize="600"/></scrollView>
//   friends->Show<FriendRow>(page, list.size(), [this](FriendRow& row, int index) { row.Show(list[index]); });
class LoopScrollView : public WrapContent {
 public:
  template <class Cell, class F>
  int Show(const Ref<PageItem>& page, int count, F fill);  // returns the number of pages

  // What it consists of, for screens that fill their pages in another way.
  using Initialize = Callback<SceneObject&, int, int>;  // page object, its place among them, real index: page p has -p
  void initBase(const Ref<ScrollView>& scrollView, int pageItemCount, const Ref<SceneObject>& loopPageItem);
  int resetLoopScrollView(int totalCount, Initialize initializeItem);
  void hideLoopScrollViewItem();

  bool isOnlyOne() const { return minIndex == 0; }
  void Start() override {}  // there is nothing to show before it is set up

 private:
  void MeasurePage();
  int PagesNeeded();
  Ref<SceneObject> loopPageItem_;
  int pageItemCount_ = 1;
};

template <class Cell, class F>
int LoopScrollView::Show(const Ref<PageItem>& page, int count, F fill) {
  initBase(View(), page->pageChildCount, &page->Object());
  return resetLoopScrollView(count, On(this, [this, count, fill](SceneObject& object, int, int realIndex) {
                               auto shown = object.Get<PageItem>();
                               shown->setBaseConfig(1 - minIndex, std::abs(realIndex));
                               shown->refreshPageChild(count, [shown, fill](int start, int cells) {
                                 const auto& children = shown->grid->Object().Children();
                                 const size_t first = children.size() - static_cast<size_t>(cells);
                                 for (int i = 0; i < cells; ++i)
                                   fill(*children[first + static_cast<size_t>(i)]->template Get<Cell>(), start + i);
                               });
                             }));
}
