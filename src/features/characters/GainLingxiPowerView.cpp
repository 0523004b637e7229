/*
 * Lets the player trade character cards and gold for power. The bag is unrolled into single cards,
 * the left grid shows them by page and the right grid those chosen, and the exchange sends the ids
 * of the chosen ones. The choice is kept as places in cards_, so selected_ must be emptied before
 * that list is built anew with other contents. After a reply the same InitView draws everything
 * again.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Button.h"
#include "entities/Award.h"
#include "entities/ExchangeRoleCardConf.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "entities/PlayerExtra.h"
#include "features/characters/Growth.h"
#include "requests/ReqRoleStrengthen.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/BaseController.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"

// Turns cards of characters that the player needs no more into Lingxi power, up to ten at a time.
struct GainLingxiPowerController : EasyBaseController<class GainLingxiPowerView> {};

class GainLingxiPowerView : public EasyBaseView<GainLingxiPowerController> {
 public:
  FIELD(SceneObject, grid_Left);  // the cards,
  FIELD(SceneObject, item_left);
  FIELD(SceneObject, grid_right);  // and those that were put in
  FIELD(SceneObject, item_right);
  FIELD(Label, exchangeTipsLabel);
  FIELD(Label, costLabel);
  FIELD(Label, nameCardLabel);
  FIELD(SceneObject, pageLeftBtn);
  FIELD(SceneObject, pageRightBtn);
  FIELD(SceneObject, empty);
  FIELD(SceneObject, rulePanel);
  FIELD(SceneObject, ruleGrid);
  FIELD(SceneObject, ruleItem);
  HANDLER(OnClickPageLeft);
  HANDLER(OnClickPageRight);
  HANDLER(OnClickQuickPutCardsMiddleButton);
  HANDLER(OnClickExchange);
  HANDLER(OnClickRule);
  HANDLER(ColseRulePanel);

  void InitView() override;
  void OnClickFurCardsItem(int place);

 private:
  void getOwnRoleCards();
  void getCurRoleCardList();
  void initUpgradeSelectCards();
  void CallBackExchange(int power);
  int Pages() const;
  int CostGold() const;
  bool IsSelected(int place) const { return selected_.Contains(place); }

  List<ExchangeRoleCardConf> cards_;  // one for each single card, rare ones first
  List<int> selected_;                // their places in that list, in the order in which they were put in
  int currentPage_ = 0;
};

namespace {
SCREEN(GainLingxiPowerController, GainLingxiPowerView, Window,
       PrefabAttr("GainLingxiPower/Prefab_GainLingxiPower", REMOTE));

constexpr int kPage = 50, kMost = 10;

Rec<ExchangeRoleCardConf> Exchange(int itemId) {
  return XmlSysConfig::ExchangeRoleCardConfs().Find([=](auto& row) { return row->id == itemId; });
}
}  // namespace

void GainLingxiPowerView::InitView() {
  getOwnRoleCards();
  getCurRoleCardList();
  initUpgradeSelectCards();
}

// Takes ids from 3000 to 3999, the range in which Growth::CardOf counts. The test of
// GetItemBaseById lets the sort below read quality without a check.
void GainLingxiPowerView::getOwnRoleCards() {
  constexpr int kFirstCard = 3000, kLastCard = 3999, kCardType = 1;
  List<Pack> stacks;
  for (const Rec<Pack>& pack : UserInstance::instance->playerExtra->packList)
    if (pack->goodsId >= kFirstCard && pack->goodsId <= kLastCard && pack->goodsType == kCardType &&
        Global->GetItemBaseById(pack->goodsId))
      stacks.push_back(pack);
  // Quality is negated to sort it downwards while ids go up: 3020 and 3010 of quality 5 and 3000
  // of quality 4 come out as 3010, 3020, 3000.
  std::ranges::sort(stacks, {}, [](const Rec<Pack>& pack) {
    return std::pair(-Global->GetItemBaseById(pack->goodsId)->quality, pack->goodsId);
  });
  cards_.clear();
  // A stack of 3 becomes three entries that share one record, so each can be chosen alone; an item
  // without an exchange row is left out.
  for (const Rec<Pack>& pack : stacks)
    if (auto exchange = Exchange(pack->goodsId))
      for (int i = 0; i < pack->goodsCount; ++i) cards_.push_back(exchange);
}

// --- The cards, page by page

int GainLingxiPowerView::Pages() const { return (cards_.size() + kPage - 1) / kPage; }

void GainLingxiPowerView::getCurRoleCardList() {
  const int pages = Pages();
  // The page buttons step without a check and rely on this clamp; an exchange can also leave fewer
  // pages. 120 cards make (120 + 49) / 50 = 3 pages, and with none the page stays 0.
  currentPage_ = std::clamp(currentPage_, 0, std::max(pages - 1, 0));
  pageLeftBtn->SetActive(pages > 1), pageRightBtn->SetActive(pages > 1);
  nameCardLabel->SetText(pages > 1 ? fmt::format("名片({}/{})", currentPage_ + 1, pages) : "名片");
  // Places and not ids go into the grid, because equal cards have the same id; page index 2 of 120
  // cards holds places 100 to 119.
  std::vector<int> places;
  for (int i = currentPage_ * kPage; i < std::min((currentPage_ + 1) * kPage, cards_.size()); ++i) places.push_back(i);
  FillGrid<PropItem>(
      grid_Left, item_left, places,
      [this](PropItem& item, int place) {
        item.Show(cards_[place]->id);
        item.OnTap(On(this, [this, place] { OnClickFurCardsItem(place); }));
        item.SetChosen(IsSelected(place));
      },
      empty);
}
void GainLingxiPowerView::OnClickPageLeft() { --currentPage_, getCurRoleCardList(); }
void GainLingxiPowerView::OnClickPageRight() { ++currentPage_, getCurRoleCardList(); }

// --- Putting them in

int GainLingxiPowerView::CostGold() const {
  int gold = 0;
  for (int place : selected_) gold += cards_[place]->consumGold;
  return gold;
}

void GainLingxiPowerView::OnClickFurCardsItem(int place) {
  // Remove tells whether the card was in, so a second tap takes it out and skips both checks.
  if (!selected_.Remove(place)) {
    if (UserInstance::UserData()->gold < CostGold() + cards_[place]->consumGold) return Toast("金币不足，无法继续放入");
    if (selected_.size() >= kMost) return Toast("可放置的角色卡数量已满");
    selected_.push_back(place);
  }
  // The grid holds the current page alone: place 63 is child 13 of page index 1.
  grid_Left->Child(place % kPage)->Get<PropItem>()->SetChosen(IsSelected(place));
  initUpgradeSelectCards();
}

// Fills up from the current page only: with 7 in, the first 3 not yet chosen there follow. Gold is
// not compared until OnClickExchange.
void GainLingxiPowerView::OnClickQuickPutCardsMiddleButton() {
  if (cards_.empty()) return Toast("没有可放入的角色卡!!!");
  if (selected_.size() >= kMost) return Toast("角色卡已满，无法放入!!!");
  for (int i = currentPage_ * kPage; i < std::min((currentPage_ + 1) * kPage, cards_.size()); ++i)
    if (selected_.size() < kMost && !IsSelected(i)) {
      selected_.push_back(i);
      grid_Left->Child(i % kPage)->Get<PropItem>()->SetChosen(true);
    }
  initUpgradeSelectCards();
}

// Both totals are summed anew from selected_ at each change, so they cannot drift from the grid.
void GainLingxiPowerView::initUpgradeSelectCards() {
  int power = 0;
  for (int place : selected_) power += cards_[place]->power;
  FillGrid<PropItem>(grid_right, item_right, selected_,
                     [this](PropItem& item, int place) { item.Show(cards_[place]->id); });
  exchangeTipsLabel->SetText(selected_.empty() ? "请放入角色卡：" : fmt::format("当前角色卡可替换灵犀之力：{}", power));
  costLabel->SetText(GameTool::DisplayValue(CostGold()));
}

// --- The exchange

void GainLingxiPowerView::OnClickExchange() {
  // With nothing chosen the cost is 0, which leaves that case to the next check.
  if (UserInstance::UserData()->gold < CostGold()) return Growth::OfferGold("金币不足，是否前往购买金币？", "前往");
  if (selected_.empty()) return Toast("请放入角色卡！");
  // Two equal cards send their id twice.
  List<int32_t> ids;
  for (int place : selected_) ids.push_back(cards_[place]->id);
  ReqRoleStrengthen().ExchangeRolePower(On(this, &GainLingxiPowerView::CallBackExchange), 0, ids);
}

void GainLingxiPowerView::CallBackExchange(int power) {
  auto award = New<Award>();
  award->type = Award::TYPE_POWER, award->num = power;
  ShowAwards(List<Award>{award});
  // Cleared before InitView rebuilds cards_, for old places could point to other cards or past the
  // end.
  selected_.clear();
  InitView();
}

void GainLingxiPowerView::OnClickRule() {
  List<ExchangeRoleCardConf> rows = XmlSysConfig::ExchangeRoleCardConfs();
  // Weakest cards first; equal power goes by id.
  std::ranges::sort(rows, {}, [](auto& row) { return std::pair(row->power, row->id); });
  rulePanel->SetActive(true);
  FillGrid<PropItem>(ruleGrid, ruleItem, rows,
                     [](PropItem& item, const Rec<ExchangeRoleCardConf>& row) { item.Show(row->id, row->power); });
}
void GainLingxiPowerView::ColseRulePanel() { rulePanel->SetActive(false); }
