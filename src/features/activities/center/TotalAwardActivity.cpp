/*
 * Pays awards when a running sum reaches thresholds, with one panel class for both charging and
 * spending. The activity's id picks a row of kTotals, which names the sum, the lists of taken
 * thresholds, the red point, the texts and the way to raise the sum. Open builds and draws the
 * packs from it. A claim copies the taken list from the reply into Info() and then calls Open
 * again, which depends on that copy.
 */
#include "entities/PlayerActivity.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/AwardPacks.h"
#include "features/shop/ChargeAndVIPController.h"
#include "features/shop/TenLuckyDrawController.h"
#include "requests/ReqActivity.h"
#include "state/GlobalManager.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/Open.h"

namespace {
// What is summed up while the activity runs, and pays at thresholds: diamonds charged, or spent.
struct Total {
  int activity, type;
  const char *verb, *gives;
  int FullActivityInfo::* sum;
  List<int> FullActivityInfo::* taken;
  List<int> PlayerActivity::* nowTaken;
  int RedPoint::* point;
  void (*way)();  // to the screen on which the sum grows
};
// Members are named by pointer, so the code below needs no branch for most differences. Ads and
// Claim still test the id themselves, so a further total needs a look at both.
const Total kTotals[] = {
    {ActivityControl::TYPE_充值有礼, AwardConfig::TYPE_累计充值, "累计充值", "即可获得", &FullActivityInfo::totalCharge,
     &FullActivityInfo::receiveChargeLevels, &PlayerActivity::receiveChargeLevels, &RedPoint::hasTotalChargeAward,
     &ChargeAndVIPController::ToCharge},
    {ActivityControl::TYPE_消费返利, AwardConfig::TYPE_累计消费, "累计消费", "即可领取", &FullActivityInfo::totalCost,
     &FullActivityInfo::receiveCostLevels, &PlayerActivity::receiveCostLevels, &RedPoint::hasTotalCostAward,
     [] { ::Open<TenLuckyDrawController>(); }},
};

class TotalAwardActivity : public ActivityPanel {
 public:
  FIELD(Label, heading);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, item);
  void Open() override;

 private:
  // The result of the search is used at once, so the panel's id must be one of those in kTotals.
  const Total& Of() const { return *std::ranges::find(kTotals, id.value, &Total::activity); }
  List<AwardPack> Packs() const;
  bool Ads() const;
  void OnClickClaim(int threshold);
  void Claim(int threshold);
};
COMPONENT(TotalAwardActivity);

List<AwardPack> TotalAwardActivity::Packs() const {
  const Total& total = Of();
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : Rows(total.type))
    packs.push_back(AwardPacks::Of(*row, Info().*total.sum >= row->subType, Info().*total.taken));
  // Rows without awards are dropped before sorting, so they neither show nor light the red point.
  packs.RemoveIf([](auto& pack) { return pack->awards.empty(); });
  return AwardPacks::InOrder(packs);
}

// Only what spending pays may ask for an advertisement.
bool TotalAwardActivity::Ads() const {
  return id == ActivityControl::TYPE_消费返利 && ADPlayHelper::IsOpen() &&
         UserInstance::instance->playerExtra->rebateOpen;
}

void TotalAwardActivity::Open() {
  const Total& total = Of();
  const List<AwardPack> packs = Packs();
  heading->SetText(activity->name);
  FillGrid<ActivityItem>(grid, item, packs, [&](ActivityItem& row, const Rec<AwardPack>& pack) {
    const std::string target = std::to_string(pack->id);
    row.InitItem(
        "[956A44]" + std::string(total.verb) + "[-][FF0000]" + target + "钻石[-][956A44]" + total.gives + "[-]", "领取",
        "前往", pack, On(this, &TotalAwardActivity::OnClickClaim), Ads());
    row.progressText->SetText("进度:" + std::to_string(Info().*total.sum) + "/" + target);
    // A threshold not yet reached offers the screen where the sum grows.
    if (pack->status == Award::CANNOT_GET) row.ShowWay("前往", total.way);
  });
  Points().*total.point = AwardPacks::AnyToTake(packs);
}

void TotalAwardActivity::OnClickClaim(int threshold) {
  // Asked again at the click, so the state at that moment decides and not the one when the row was
  // drawn.
  if (!Ads()) return Claim(threshold);
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_SPEND_AWARD_AD, On(this, [this, threshold] { Claim(threshold); }));
}
void TotalAwardActivity::Claim(int threshold) {
  // The table outlives the panel, so the reply can use this pointer whenever it comes. The list
  // moves from the reply's PlayerActivity into the FullActivityInfo that Packs reads.
  auto keep = [total = &Of()](const Rec<PlayerActivity>& mine) { Info().*total->taken = (*mine).*total->nowTaken; };
  auto done = On(this, keep, [this](const Rec<PlayerActivity>&, const List<Award>& awards) {
    Open();
    ShowAwards(awards);
  });
  if (id == ActivityControl::TYPE_充值有礼) ReqActivity().ReceiveTotalChargeBounus(done, threshold);
  else ReqActivity().ReceiveTotalCostBounus(done, threshold);
}
}  // namespace
