/*
 * Shows a long list with a few page objects. initBase comes first: it stores the page size and the
 * template and removes the old pages. resetLoopScrollView then sets the range of indices, clones
 * the pages it needs and measures one; the Initialize callback fills them, usually by way of
 * PageItem::refreshPageChild.
 */
#include "ui/LoopScrollView.h"

#include "ui/FillGrid.h"

namespace {
COMPONENT(PageItem);
COMPONENT(LoopScrollView, a("itemSize", &LoopScrollView::itemSize));
}  // namespace

Ref<SceneObject> PageItem::createChildNode() { return grid->AddRow(*childItem); }

void PageItem::refreshPageChild(int elementCount, Callback<int, int> callback) {
  detail::ClearGrid(grid, childItem);
  // The last page may be short: with 23 items and 10 to a page, page 2 starts at 20 and gets 3
  // cells. A page past the end gets 0.
  const int start = pageIndex * pageChildCount;
  const int count = std::clamp(elementCount - start, 0, pageChildCount.value);
  for (int i = 0; i < count; ++i) createChildNode();
  grid->Reposition();
  callback(start, count);
}

void LoopScrollView::initBase(const Ref<ScrollView>& scrollView, int pageItemCount,
                              const Ref<SceneObject>& loopPageItem) {
  pageItemCount_ = std::max(pageItemCount, 1), loopPageItem_ = loopPageItem;
  onInitializeItem.Clear();
  // A template that is a child of this object would be destroyed with the old pages below, so it
  // moves out first.
  if (loopPageItem->Parent() == &Object()) loopPageItem->SetParent(Object().Parent());
  loopPageItem->SetActive(false);
  Object().DestroyChildren();
  if (!scrollView) return;
  scrollView->Stop();
  scrollView->ResetPosition();
}

int LoopScrollView::resetLoopScrollView(int totalCount, Initialize initializeItem) {
  onInitializeItem.Set(std::move(initializeItem));
  if (totalCount <= 0) return 0;
  // Rounded up: 23 items at 10 to a page make 3 pages. Page p has index -p, so the range runs from
  // -2 to 0.
  const int pages = (totalCount + pageItemCount_ - 1) / pageItemCount_;
  minIndex = 1 - pages, maxIndex = 0;
  Object().SetActive(true);
  for (int i = 0; i < std::min(pages, PagesNeeded()); ++i) loopPageItem_->Clone(&Object());
  SortChildren();
  // Looks at the first child, so it needs the clones made above; a positive totalCount gives at
  // least one.
  MeasurePage();
  if (!View()) return pages;
  if (pages == 1) View()->GetPanel()->onClipMove.Clear();  // the only page stays where it is
  View()->ResetPosition();
  return pages;
}

// As many as fill the view wherever it stands. Around a page's rows there is some free room.
int LoopScrollView::PagesNeeded() {
  constexpr float kFree = 20;
  if (!View()) return 2;
  const Box view = View()->Area();
  const float length = Horizontal() ? view.Width() : view.Height();
  // One page more than covers the view: a length of 1000 with an itemSize of 600 gives ceil(980 /
  // 600) = 2, and so 3 pages.
  return 1 + std::max(1, static_cast<int>(std::ceil((length - kFree) / itemSize)));
}

// A page's rows begin at its place, or stand around it: as its template likes.
void LoopScrollView::MeasurePage() {
  const auto rows = ContentOf(*Object().Children().front());
  // With an itemSize of 600, vertical rows whose top is at 0 give -300, and rows centred on their
  // page, with the top at 300, give 0.
  if (rows) middle_ = Horizontal() ? rows->left + itemSize / 2 : rows->top - itemSize / 2;
}

void LoopScrollView::hideLoopScrollViewItem() {
  for (const auto& page : Object().Children()) page->SetActive(false);
  Object().SetActive(false);
}
