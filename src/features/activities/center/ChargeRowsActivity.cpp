/*
 * Serves two activities with one page: Single() decides by the page's id which request is sent,
 * how the rows read and which red point is set. Open loads only when nothing has been loaded,
 * InitChargeData fills the rows from the answer, and Claim passes Load on so that the rows can be
 * fetched anew after it.
 */
#include "engine/Texts.h"
#include "entities/FullActivityInfo.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/AwardPacks.h"
#include "features/activities/SortBy.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqActivity.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"

namespace {
// What a single charge of some size pays, and what charging on many days does. The server counts.
class ChargeRowsActivity : public ActivityPanel {
 public:
  FIELD(Label, heading);
  FIELD(Label, label_descChargeGet);
  FIELD(SceneObject, grid_chargeGet);
  FIELD(SceneObject, item_chargeGet);
  void Open() override;
  // Only the flag is dropped: the old rows stay until the answer to the next load replaces them.
  void Forget() override { loaded_ = false; }
  // The hook goes straight to Load, past the test of loaded_ in Open, since a charge changes the
  // counts of rows that are already there.
  void Start() override { SessionHooks::RefreshChargeScreens.Add(On(this, &ChargeRowsActivity::Load)); }

 private:
  bool Single() const { return id == ActivityControl::TYPE_充值回馈; }
  void Load();
  void InitChargeData(const List<AwardPack>& packs);
  void ShowRow(ActivityItem& row, const Rec<AwardPack>& pack);
  void Claim(int id);
  bool loaded_ = false;
};
COMPONENT(ChargeRowsActivity);

void ChargeRowsActivity::Open() {
  heading->SetText(activity->name);
  label_descChargeGet->SetText(activity->description);
  if (!loaded_) Load();
}
void ChargeRowsActivity::Load() {
  auto show = On(this, &ChargeRowsActivity::InitChargeData);
  if (Single()) ReqActivity().GetChargeFeedback(show);
  else ReqActivity().GetChargeLogin(show);
}

void ChargeRowsActivity::InitChargeData(const List<AwardPack>& packs) {
  // Set when the answer comes, not when it is asked for, so an Open in between asks once more.
  loaded_ = true;
  List<AwardPack> sorted = packs;
  SortBy(sorted, [](auto& pack) { return pack->id; });
  FillGrid<ActivityItem>(grid_chargeGet, item_chargeGet, sorted,
                         [this](ActivityItem& row, const Rec<AwardPack>& pack) { ShowRow(row, pack); });
  const bool any = AwardPacks::AnyToTake(packs);
  FullActivityInfo& known = *UserInstance::instance->playerExtra->fullActivityInfo;
  // Written on every answer, false included, so the red point goes out once nothing is left to
  // take.
  if (Single()) Points().hasChargeGet = known.canReceiveChargeFeedback = any;
  else Points().hasChargeSign = known.canReceiveChargeLogin = any;
}

void ChargeRowsActivity::ShowRow(ActivityItem& row, const Rec<AwardPack>& pack) {
  const std::string number = std::to_string(pack->id);
  const auto progress = Texts::Split(pack->extra, "/");  // of a day: what was charged, and what is needed
  // An extra of "30/60" gives 60. Without a slash there is no second part, and the text stays
  // empty.
  const std::string needed = progress.size() > 1 ? progress[1] : "";
  // The false at the end keeps the advertisement mark off the button, whatever the default would
  // say.
  row.InitItem(Single() ? "[956A44]单笔充值[-][FF0000]" + number + "钻石[-][956A44]即可领取[-]"
                        : "[956A44]第" + number + "天充值[-][FF0000]" + needed + "钻石[-]",
               "领取", "前往", pack, On(this, &ChargeRowsActivity::Claim), false);
  row.progressText->SetText((Single() ? "可领取次数:" : "进度:") + pack->extra);
  // Must follow InitItem, which has just greyed this button; now it leads to charging.
  if (pack->status == Award::CANNOT_GET) row.ShowWay("前往", [] { GlobalManager::GoToCharget(); });
}

// The number is the id of the tapped row's pack: the size of the charge in one activity, the day
// in the other.
void ChargeRowsActivity::Claim(int pack) {
  if (Single()) ReqActivity().ReceiveChargeFeedback(Claimed(this, &ChargeRowsActivity::Load), pack);
  else ReqActivity().ReceiveChargeLogin(Claimed(this, &ChargeRowsActivity::Load), pack);
}
}  // namespace
