/*
 * Shows the mall's tabs and the rows of the chosen one. A reply is split into groupItemDic by tab,
 * and UpdateProp rebuilds the grid from the group of cutItemType, so changing tabs sends no
 * request. The cursor `next` runs through that group: UpdateProp sets it to zero, AddItemToGrid
 * moves it on, and a drag that stops at the end adds a page on tabs that have pages. The rows
 * themselves call ReqGoods, UpdateProp and IsGone.
 */
#include "features/shop/ShopMallView.h"

#include "engine/Texts.h"
#include "entities/MallConst.h"
#include "features/shop/ShopItem.h"
#include "requests/ReqMall.h"
#include "state/UserInstance.h"
#include "ui/StaticModelController.h"

SCREEN(ShopMallController, ShopMallView, PrefabAttr("ShopMall/Prefab_ShopMall", REMOTE, NEW), PARAM(type));

namespace {
// kAll is the page size for tabs without pages.
constexpr int kPage = 12, kAll = 100000;
constexpr int kSpecialOffers = 8;  // the list ends with them
constexpr int kFirstSpecial = 80000, kLastSpecial = 83999;
constexpr float kRefreshRoom = 64;

bool IsSpecialOffer(const Mall& mall) { return mall.mallId >= kFirstSpecial && mall.mallId <= kLastSpecial; }
bool IsCanBuy(const Mall& mall) {
  // A limited offer whose limit is zero is not listed, whatever was bought. An offer still counts
  // as open at the exact moment of its end time.
  if (mall.limitType != MallConst::LIMIT_NIL && mall.limitNum == 0) return false;
  return !mall.hasLimitTime || mall.limitEndTime >= UserInstance::GetServerTime();
}
}  // namespace

void ShopMallView::InitView() {
  cutItemType = GetController()->type;
  // Kept once, because UpdateProp moves the grid. Measuring from this value keeps the shift for
  // the refresh button from adding up.
  gridTop = grid->Object().LocalPosition().y;
  for (auto& tab : tabs) tab->SetQuietly(tab->param == std::to_string(cutItemType));
  scrollView->onDragFinished.Add(On(this, &ShopMallView::OnDragFinished));
  ReqGoods();
}

void ShopMallView::InitData() {
  StaticModelController::SetLabelState(cutItemType == ShopMallController::FURNITURE ? StaticModelController::FRIENDSHIP
                                                                                    : StaticModelController::ENERY);
}

void ShopMallView::OnClickTab(const UiEvent& e) {
  if (!e.on) return;
  cutItemType = Texts::ToInt(e.source->Get<Toggle>()->param);
  InitData();
  UpdateProp();
}

// --- The offers

void ShopMallView::ReqGoods() { ReqMall().QueryMallGoods(On(this, &ShopMallView::GetMallList)); }
void ShopMallView::RefreshShopMall() { ReqMall().RefreshMallGoodsWithDiamond(On(this, &ShopMallView::GetMallList)); }

void ShopMallView::GetMallList(List<Mall> list) {
  // An empty reply leaves the present groups and rows as they are.
  if (list.empty()) return;
  groupItemDic.clear();
  // Has to run before the sort, since special offers are recognised partly by their place in the
  // reply.
  TakeSpecialOffers(list);
  // Offers of equal rank are ordered by mallId, so their order does not depend on the reply.
  std::ranges::sort(list, {}, [](auto& mall) { return std::pair(mall->goodRank, mall->mallId); });
  for (auto& mall : list) groupItemDic[mall->goodType].push_back(mall);
  UpdateProp();
}

void ShopMallView::TakeSpecialOffers(List<Mall>& list) {
  List<Mall> others;
  for (int i = 0; i < list.size(); ++i) {
    // Both place and id must fit. Of 20 offers, indexes 12 to 19 are looked at; with fewer than
    // eight the bound is negative and every index passes. An id in the range that stands earlier
    // stays with the other offers.
    const bool special = i >= list.size() - kSpecialOffers && IsSpecialOffer(*list[i]);
    (special ? groupItemDic[ShopMallController::SPECIAL] : others).push_back(list[i]);
  }
  list = others;
}

// --- The rows

bool ShopMallView::HasPages() const {
  using enum ShopMallController::ShopMallType;
  return cutItemType == MATERAIL || cutItemType == LOVE || cutItemType == FURNITURE;
}

bool ShopMallView::IsGone(const Mall& mall) const {
  const bool isOut = mall.limitType != MallConst::LIMIT_NIL && mall.buyNum >= mall.limitNum;
  return isOut && !(IsSpecial() && mall.limitType == MallConst::LIMIT_PLAYER);
}

void ShopMallView::UpdateProp() {
  refresh->SetActive(IsSpecial());
  grid->Object().SetLocalPosition({grid->Object().LocalPosition().x, gridTop - (IsSpecial() ? kRefreshRoom : 0), 0});
  // AddItemToGrid only appends, so the old rows have to go first and the cursor back to zero.
  grid->Object().DestroyChildren();
  next = 0;
  AddItemToGrid();
  scrollView->ResetPosition();
}

void ShopMallView::AddItemToGrid() {
  // A tab without offers gets an empty group here, which yields no rows.
  const List<Mall>& offers = groupItemDic[cutItemType];
  // With 30 offers and next at 24, a page would reach 36 and is cut to 30.
  const int end = std::min(offers.size(), next + (HasPages() ? kPage : kAll));
  for (; next < end; ++next) {
    const Rec<Mall>& mall = offers[next];
    // Skipped offers still move the cursor, so a page can show fewer than twelve rows. Special
    // offers are not checked for their end time or a zero limit.
    if (IsGone(*mall) || (!IsSpecial() && !IsCanBuy(*mall))) continue;
    Ref<SceneObject> row = shopItem->Clone(&grid->Object());
    row->SetActive(true);
    row->Get<ShopItem>()->Init(mall);
  }
  grid->Reposition();
}

void ShopMallView::OnDragFinished() {
  if (HasPages() && scrollView->AtEnd()) AddItemToGrid();
}
