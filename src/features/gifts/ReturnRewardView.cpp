/*
 * Greets a returning player with the free part of the waiting rewards and claims it on one button.
 * The data is not asked for here but comes in through the controller's parameters. If
 * advertisements are open, one has to call back before the claim is sent. The awards are then
 * shown and the screen closes.
 */
#include "entities/AdConfig.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRebackAwards.h"
#include "features/activities/ADPlayHelper.h"
#include "features/gifts/ReturnRewardController.h"
#include "requests/ReqReback.h"
#include "ui/AwardStrip.h"
#include "ui/View.h"

class ReturnRewardView : public EasyBaseView<ReturnRewardController> {
 public:
  FIELD(AwardStrip, grid);
  FIELD(UITexture, Bg);
  FIELD(Label, days);
  FIELD(SceneObject, adSprite);
  HANDLER(OnClickComfirm);
  void InitView() override;

 private:
  void GetAwards();
  void CallBackGet(const List<Award>& awards);
};
SCREEN(ReturnRewardController, ReturnRewardView, Window, PrefabAttr("ReturnReward/Prefab_ReturnRewardView", REMOTE),
       NoStaticTop, PARAM(playerReback), PARAM(days), PARAM(mall));

void ReturnRewardView::InitView() {
  Bg->mainTextureLaterNoCache(GameTool::GetBigBackground("Rep/ReturnBg"));
  adSprite->SetActive(ADPlayHelper::IsOpen());
  const Rec<PlayerRebackAwards>& state = GetController()->playerReback;
  // Without a record the background and the advertisement's sign are set, but the awards and days
  // stay as the layout has them.
  if (!state) return;
  grid->Show(state->moreAwards);
  days->SetText(std::to_string(state->freeDays));
}

void ReturnRewardView::OnClickComfirm() {
  // Both ways end in GetAwards; the advertisement only delays it. The sign set in InitView follows
  // the same IsOpen test.
  if (!ADPlayHelper::IsOpen()) return GetAwards();
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_RETURN_REWARD_AD, On(this, &ReturnRewardView::GetAwards));
}
void ReturnRewardView::GetAwards() {
  // Claims the free part alone. The card's part is not taken here, which is why the red point may
  // have to stay on afterwards.
  ReqReback().GetRebackAwards(
      On(this, [this](const Rec<PlayerRebackAwards>&, const List<Award>& awards) { CallBackGet(awards); }),
      PlayerRebackAwards::GET_TYPE_70);
}
void ReturnRewardView::CallBackGet(const List<Award>& awards) {
  // With 0 or more card days the point stays on; with -1 there is no card and it goes out.
  UserInstance::instance->RedPoint.haseReturnBackRedPoint = GetController()->days >= 0;  // the other part waits
  ShowAwards(awards);
  ClickBack();
}
