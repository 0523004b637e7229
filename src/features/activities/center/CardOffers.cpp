/*
 * Lists the cards among the mall's goods and shows for each either the days that are left or a
 * button that leads to charging. Each Open asks the server; the answer is cut down to the goods
 * that kCards knows, and the end of each card is read from the Vip field that the table pairs with
 * its mall id.
 */
#include "entities/Mall.h"
#include "entities/Vip.h"
#include "features/activities/ActivityPanel.h"
#include "requests/ReqOrder.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/TimeConfig.h"
#include "ui/FillGrid.h"

namespace {
// Cards that pay every day for a while, and how long the player's own still do.
class CardOffers : public ActivityPanel {
 public:
  FIELD(SceneObject, chargeShowGrid);
  FIELD(SceneObject, chargeShowItem);
  void Open() override { ReqOrder().QueryOrderMall(On(this, &CardOffers::InitChargeShowGrid)); }

 private:
  void InitChargeShowGrid(const List<Mall>& malls, const Rec<Vip>& vip);
};
COMPONENT(CardOffers);

struct CardOffer : Component {
  FIELD(Label, LabelName);
  FIELD(UITexture, SpriteCard);
  FIELD(Label, LabelDesc);
  FIELD(Label, LabelDate1);
  FIELD(Button, BtnGo1);
};
COMPONENT(CardOffer);

constexpr int kForGood = 2;  // this one does not end
// A card must stand here to be shown at all. The order of the rows comes from the malls, not from
// this table.
constexpr std::pair<int, int64_t Vip::*> kCards[] = {{1, &Vip::monthCard},
                                                     {kForGood, &Vip::extremeCard},
                                                     {51, &Vip::redCard},
                                                     {52, &Vip::greenCard},
                                                     {53, &Vip::blueCard}};
auto CardOf(const Mall& mall) { return std::ranges::find(kCards, mall.mallId, &std::pair<int, int64_t Vip::*>::first); }

void CardOffers::InitChargeShowGrid(const List<Mall>& malls, const Rec<Vip>& vip) {
  List<Mall> cards = malls;
  // After this CardOf finds an entry for every card left, so the row code may follow its result
  // without a test.
  cards.RemoveIf([](auto& mall) { return CardOf(*mall) == std::end(kCards); });
  const DateTime tomorrow = TimeConfig::GetServerTime().Date() + TimeSpan::OfDays(1);
  FillGrid<CardOffer>(chargeShowGrid, chargeShowItem, cards, [&](CardOffer& row, const Rec<Mall>& mall) {
    // Whole dates are compared, starting from tomorrow: on the 10th, an end on the 15th gives 15 -
    // 11 = 4 days, and one on the 11th gives 0. Without a Vip record it is 0 as well.
    const int days = vip ? (GameTool::GetNowTime((*vip).*CardOf(*mall)->second).Date() - tomorrow).Days() : 0;
    row.LabelName->SetText(mall->name);
    row.LabelDesc->SetText(mall->giftContent);
    row.SpriteCard->mainTextureLateCache(GameTool::GetChargeIconByItemId(mall->mallId));
    row.LabelDate1->SetText(mall->mallId == kForGood
                                ? "[96724C]已领取[-]"
                                : "[96724C]剩余领取时间:[-][FF0000]" + std::to_string(days) + "天[-]");
    // The label and the button exclude each other. The card that does not end goes by the same
    // test, so its text too shows only while its date lies beyond tomorrow.
    row.LabelDate1->Object().SetActive(days > 0);
    row.BtnGo1->Object().SetActive(days <= 0);
    row.BtnGo1->onClick.Set([] { GlobalManager::GoToCharget(); });
  });
}
}  // namespace
