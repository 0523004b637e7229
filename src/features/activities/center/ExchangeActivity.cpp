/*
 * Draws a strip of materials with the number the player holds, and a grid of exchange rules with
 * their costs, award and exchanges left. Open works all of it out again from the config rows, the
 * pack and Info().receiveExchange. A click asks for confirmation, then sends the rule's subType to
 * the server. The reply's receiveExchange has to be stored before Open runs again, since the
 * counts left are read from it.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/ItemBase.h"
#include "entities/PlayerActivity.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/AwardPacks.h"
#include "requests/ReqActivity.h"
#include "state/DataHelper.h"
#include "ui/Awards.h"
#include "ui/AwardStrip.h"
#include "ui/FillGrid.h"
#include "ui/GotoHelper.h"
#include "ui/MessageController.h"

namespace {
// Battles drop things for a while; here they are given for others, each rule only so often.
class ExchangeActivity : public ActivityPanel {
 public:
  FIELD(Label, description);
  FIELD(AwardStrip, dropGrid);
  FIELD(SceneObject, exchangeGrid);
  FIELD(SceneObject, exchangeitemPrefab);
  HANDLER(OnClickGotoTransBtn);
  void Open() override;

 private:
  void OnClickExchangeItemBtn(const Rec<AwardConfig>& rule);
  void DoExchangeConfirm(int rule);
};
COMPONENT(ExchangeActivity);

struct ExchangeRow : Component {
  FIELD(AwardStrip, costs);
  FIELD(PropItem, award);
  FIELD(Label, countLabel);
  FIELD(Button, btnExchange);
};
COMPONENT(ExchangeRow);

// The first number of numInfo is the limit, and used holds pairs of a rule's subType and a count.
// With a limit of 5 and a pair 3, 2, rule 3 has 5 - 2 = 3 left.
int LeftOf(const AwardConfig& rule, const std::string& used) {
  const auto limit = Texts::Ints(rule.numInfo);
  int left = limit.empty() ? 0 : limit[0];
  for (const std::vector<int>& entry : Texts::IntRows(used))
    if (entry.size() >= 2 && entry[0] == rule.subType) left -= entry[1];
  return left;
}
// Only the first award of the text counts. A blank Award stands in when there is none, so callers
// can read its fields without a null check.
Rec<Award> AwardOf(const AwardConfig& rule) {
  const List<Award> awards = AwardText::stringToAwardList(rule.randomLootInfo);
  return awards.empty() ? New<Award>() : awards[0];
}

void ExchangeActivity::Open() {
  description->SetText(activity->description);
  List<Award> materials;
  for (const Rec<AwardConfig>& row : Rows(AwardConfig::TYPE_WORLD_LOOT))
    materials = AwardText::stringToAwardList(row->lootInfo);
  for (const Rec<Award>& material : materials) material->num = 0;
  dropGrid->Show(materials);
  for (const Ref<PropItem>& item : dropGrid->Items()) item->SetCount(UserInstance::GetCountInPack(item->itemId));

  bool any = false;
  auto show = [&](ExchangeRow& row, const Rec<AwardConfig>& rule) {
    const List<Award> costs = AwardText::stringToAwardList(rule->lootInfo);
    const int left = LeftOf(*rule, Info().receiveExchange);
    // With no costs all_of is true, so the count left decides alone.
    const bool can = left > 0 && std::ranges::all_of(costs, &DataHelper::CheckAwardCostEnough);
    any = any || can;
    row.costs->Show(costs);
    const auto icons = row.costs->Items();
    // Each cost is marked by itself, which shows the player the one that is short. Icons and costs
    // are matched by index.
    for (int i = 0; i < costs.size(); ++i) icons[i]->SetThisEnough(DataHelper::CheckAwardCostEnough(costs[i]));
    row.award->Show(AwardOf(*rule));
    row.countLabel->SetText(std::to_string(left) + "/" + Texts::Split(rule->numInfo, ",")[0]);
    row.btnExchange->SetEnabled(can);
    // The rule is captured by value because the click comes long after this loop has ended.
    row.btnExchange->onClick.Set(On(this, [this, rule] { OnClickExchangeItemBtn(rule); }));
  };
  FillGrid<ExchangeRow>(exchangeGrid, exchangeitemPrefab, Rows(AwardConfig::TYPE_全民兑换规则), show);
  Points().hasExchangeAward = any;
}

void ExchangeActivity::OnClickGotoTransBtn() { GotoHelper(this).OnTranscriptClick(); }

void ExchangeActivity::OnClickExchangeItemBtn(const Rec<AwardConfig>& rule) {
  const Rec<Award> award = AwardOf(*rule);
  const auto item = XmlSysConfig::ItemDict().find(award->itemId);
  // An item that the dictionary does not know leaves the name empty, and the question is asked
  // without it.
  const std::string name =
      item == XmlSysConfig::ItemDict().end() ? "" : " " + item->second->name + "x" + std::to_string(award->num) + " ";
  Dialog().Show("", "确定要兑换" + name + "吗？", On(this, [this, id = rule->subType] { DoExchangeConfirm(id); }), {});
}

void ExchangeActivity::DoExchangeConfirm(int rule) {
  auto keep = [](const Rec<PlayerActivity>& mine) { Info().receiveExchange = mine->receiveExchange; };
  ReqActivity().ReceiveExchange(On(this, keep,
                                   [this](const Rec<PlayerActivity>&, const List<Award>& awards) {
                                     Open();
                                     ShowAwards(awards);
                                   }),
                                rule);
}
}  // namespace
