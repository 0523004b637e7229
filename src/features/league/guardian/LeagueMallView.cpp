/*
 * Sells goods for contributions. The controller creates the view, lets it ask for the offers and
 * shows the window; the reply fills the balances and the grid. Buying goes from a row to the
 * shared pop-up that asks how many, then to the server, and back to Bought in the same row, which
 * refreshes the balances and shows what was won.
 */
#include "engine/Template.h"
#include "entities/Award.h"
#include "entities/Mall.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/league/guardian/LeagueMallController.h"
#include "features/league/guardian/LeagueMonsterMaterialController.h"
#include "requests/ReqLeagueMall.h"
#include "state/UserData.h"
#include "ui/View.h"

namespace {
class LeagueGoodsItem : public Component {
 public:
  FIELD(PropItem, propItem);
  FIELD(Label, goodsName);
  FIELD(Label, goodsPrice);
  FIELD(Label, goodsNum);
  FIELD(Sprite, typeIconSprite);
  HANDLER(OnClickBuy);
  void init(const Rec<Mall>& mall, Callback<> callBack);

 private:
  void Bought(const List<Award>& awards);
  Rec<Mall> mall;
  Callback<> refreshCallback;
};
COMPONENT(LeagueGoodsItem);

// The same pop-up that asks how much material the guardian gets; here it is given an offer instead
// of an item id.
LeagueMonsterMaterialController& CountPopUp() { return *GlobalManager::instance->leagueMonsterMaterialController; }
}  // namespace

class LeagueMallView : public EasySmallView {
 public:
  FIELD(Label, contributionLabel);
  FIELD(Label, personContributionLabel);
  FIELD(LeagueGoodsItem, goodsItem);
  FIELD(SceneObject, grid);
  HANDLER(Close);
  void InitData() override;

 private:
  void Fill(const List<Mall>& offers);
  void refreshContribution();
};
POPUP(LeagueMallView, AppearEffect(SHRINK, true));

void LeagueMallController::Show() {
  // The view is created asynchronously, so asking for data and showing the window have to wait for
  // this callback.
  CreateViewAysc("LeagueTerritory/Prefab_LeagueMallView", On(this, [this](Ref<LeagueMallView> view) {
                   view->InitData();
                   ShowWindow();
                 }));
}

void LeagueMallController::Close() { CloseWindow(); }

void LeagueMallView::InitData() { ReqLeagueMall().QueryMallList(On(this, &LeagueMallView::Fill)); }
void LeagueMallView::Fill(const List<Mall>& offers) {
  // The balances are drawn here as well, since otherwise they would first appear after a purchase.
  refreshContribution();
  FillGrid<LeagueGoodsItem>(grid, goodsItem, offers, [this](LeagueGoodsItem& item, const Rec<Mall>& offer) {
    item.init(offer, On(this, &LeagueMallView::refreshContribution));
  });
}
// Reads what UserData holds at that moment and sends no request, so a purchase shows only once
// UserData has changed.
void LeagueMallView::refreshContribution() {
  contributionLabel->SetText(UserInstance::UserData()->leagueContribution);
  personContributionLabel->SetText(UserInstance::UserData()->personContribution);
}
void LeagueMallView::Close() { CloseWindow(); }

// --- One offer

void LeagueGoodsItem::init(const Rec<Mall>& offer, Callback<> callBack) {
  mall = offer, refreshCallback = std::move(callBack);
  propItem->InitTexture(mall->goodsId);
  goodsName->SetText(mall->name);
  goodsNum->SetText(fmt::format("X{}", mall->num));
  // The sprite is named after the cost type with its sign turned: -3 gives "3".
  typeIconSprite->SetName(std::to_string(-mall->costType));
  const std::string price = std::to_string(mall->cost);
  goodsPrice->SetText(price);
  if (price.size() > 2) {  // long prices begin further left
    glm::vec3 place = goodsPrice->Object().LocalPosition();
    // Five units to the left for each digit: a price of 250 is placed at -10 and one of 1200 at
    // -15. One or two digits leave the place alone.
    place.x = 5.f - 5.f * static_cast<float>(price.size());
    goodsPrice->Object().SetLocalPosition(place);
  }
}

void LeagueGoodsItem::OnClickBuy() {
  // The number is known only when the pop-up answers, so the purchase is sent from its callback.
  CountPopUp().Show(mall, On(this, [this](int count) {
                      ReqLeagueMall().BuyMall(On(this, &LeagueGoodsItem::Bought), mall->mallId, count);
                    }));
}
void LeagueGoodsItem::Bought(const List<Award>& awards) {
  // An empty list means that nothing was bought. The pop-up stays open, as it is closed further
  // down.
  if (awards.empty()) return Toast("购买失败");
  refreshCallback();
  CountPopUp().Close();
  const Award& first = *awards[0];
  // The first award decides for the whole list. A role or a dollhouse item opens a screen of its
  // own with just that award; otherwise the full list is shown.
  if (first.type != Award::TYPE_ROLE && first.type != Award::TYPE_DOLLHOUSEITEM) return ShowAwards(awards);
  Open<GetSingleRoleConroller>([&](auto& show) {
    show.type = first.type == Award::TYPE_ROLE ? GetSingleType::ROLE : GetSingleType::FITMENT;
    // Holds the itemId in both cases; type tells the screen how to read it.
    show.RoleId = first.itemId;
  });
}
