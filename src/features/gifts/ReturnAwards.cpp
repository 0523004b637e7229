/*
 * Fills the welfare page for returning players with a free part and a part for card holders. Load
 * decides whether there is anything to show and asks for it; the reply fills both items and sets
 * the red point. After a claim the awards are shown and Load runs again, so the taken marks come
 * from a fresh reply and are not set by hand.
 */
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRebackAwards.h"
#include "features/activities/welfare/WelfarePanel.h"
#include "features/gifts/ReplenishmentItem.h"
#include "requests/ReqReback.h"
#include "state/GameTool.h"
#include "ui/Awards.h"

namespace {
// The welfare screen's page for who comes back after a while: both parts of what has waited for him.
class ReturnAwards : public WelfarePanel {
 public:
  FIELD(SceneObject, returned);
  FIELD(SceneObject, noReward);
  FIELD(Label, ReturnDays);
  FIELD(UITexture, Banner);
  FIELDS(ReplenishmentItem, replenishmentItems);
  void Load() override;

 private:
  void showReturnPanel(const Rec<PlayerRebackAwards>& award, int days, const Rec<Mall>& mall);
  Callback<> Claim(int part);
};
COMPONENT(ReturnAwards);

void ReturnAwards::Load() {
  Banner->mainTextureLaterNoCache(GameTool::GetBigBackground("Rep/ReturnBanner"));
  // A returnBackType of 0 already counts as a return; only negative values show noReward, and then
  // no request is sent.
  const bool any = UserInstance::instance->playerExtra->returnBackType >= 0;
  returned->SetActive(any);
  noReward->SetActive(!any);
  if (any) ReqReback().QueryRebackAwards(On(this, &ReturnAwards::showReturnPanel));
}

void ReturnAwards::showReturnPanel(const Rec<PlayerRebackAwards>& award, int days, const Rec<Mall>& mall) {
  // Both items get the same status, since each one tests its own bit in it.
  replenishmentItems[0]->Init(award->moreAwards, award->status, Claim(PlayerRebackAwards::GET_TYPE_70));
  replenishmentItems[1]->InitAll(award->lessAwards, award->status, days, mall, Claim(PlayerRebackAwards::GET_TYPE_30),
                                 On(this, &ReturnAwards::Load));
  // Must follow both calls above, because Show sets this sprite according to whether
  // advertisements are open.
  for (auto& item : replenishmentItems) item->adSprite->SetActive(false);  // these go without one
  // The longer of the two spans is shown: 3 free days and 5 card days give "5".
  ReturnDays->SetText(std::to_string(std::max(award->freeDays, award->vipDays)));
  Points().haseReturnBackRedPoint =
      std::ranges::any_of(replenishmentItems, [](auto& item) { return item->CanBeTaken(); });
  loaded_ = true;
}

// Sends nothing yet: it builds the callback for a button, with the part copied into it. The awards
// window gets Load as its own callback, so the page is refreshed through that.
Callback<> ReturnAwards::Claim(int part) {
  return On(this, [this, part] {
    ReqReback().GetRebackAwards(
        On(this, [this](const Rec<PlayerRebackAwards>&,
                        const List<Award>& awards) { ShowAwards(awards, On(this, &ReturnAwards::Load)); }),
        part);
  });
}
}  // namespace
