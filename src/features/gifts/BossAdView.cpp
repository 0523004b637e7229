/*
 * Offers a gate's reward in a popup that the player can decline or earn with an advertisement. The
 * controller creates the view, fills it and then shows the window. Declining runs the cancelled
 * callback; watching yields a record id, which is sent with the claim, and the awards then lead to
 * the rewarded callback. The view keeps its own Offer because each of these later steps reads from
 * it.
 */
#include "battle/AutoClickController.h"
#include "config/XmlSysConfig.h"
#include "entities/AdConfig.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "features/activities/ADPlayHelper.h"
#include "features/gifts/BossAdController.h"
#include "requests/ReqCareer.h"
#include "ui/AwardStrip.h"
#include "ui/View.h"

class BossAdView : public EasySmallView {
 public:
  FIELD(AwardStrip, grid);
  FIELD(UITexture, icon);
  FIELD(Label, nameLabel);
  FIELD(Label, contentLabel);
  FIELD(Label, adLabel);
  HANDLER(OnClickPlay);
  HANDLER(OnClickCannel);
  void Fill(const BossAdController::Offer& offer);

 private:
  void AdCallback(int64_t recordId);
  void GetAwardCallBack(const List<Award>& awards);
  BossAdController::Offer offer_;
};
POPUP(BossAdView, AppearEffect(SHRINK, true));

void BossAdController::Show(Offer offer) {
  // The view arrives later, so the offer is captured by value. Fill comes before ShowWindow so
  // that the popup does not open with empty fields.
  CreateViewAysc("AD/Prefab_BossAdView", On(this, [this, offer](Ref<BossAdView> view) {
                   view->Fill(offer);
                   ShowWindow();
                 }));
}

void BossAdView::Fill(const BossAdController::Offer& offer) {
  *AutoClickController::isAutoClick = false;
  offer_ = offer;
  icon->mainTextureLater(GameTool::GetHeadIconByItemId(offer.roleId));
  const Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(offer.roleId);
  // A role without a config entry gets an empty name instead of a null access.
  nameLabel->SetText(role ? role->name : "");
  contentLabel->SetText(offer.content);
  adLabel->SetText(std::to_string(UserInstance::GetCountInPack(ADPlayHelper::kTicket)));
  grid->Show(offer.awards);
}

void BossAdView::OnClickPlay() {
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_GATA_BOSS_AD, On(this, &BossAdView::AdCallback));
}
void BossAdView::AdCallback(int64_t recordId) {
  // Notes the gate in the player's record of its mode. Gate 12 added to "3;7" gives "3;7;12", and
  // to an empty record ";12". The lambda copies the two values it needs and does not touch the
  // view.
  auto note = [elite = offer_.isElite, gateId = offer_.gateId](const List<Award>&) {
    PlayerCareer& career = *UserInstance::instance->playerExtra->career;
    (elite ? career.elitelAdRecord : career.normalAdRecord) += ";" + std::to_string(gateId);
  };
  ReqCareer().TranscriptAdAward(On(this, note, &BossAdView::GetAwardCallBack),
                                offer_.isElite ? PlayerCareer::MODE_ELITE : PlayerCareer::MODE_NORMAL, offer_.gateId,
                                static_cast<int32_t>(recordId));
}
void BossAdView::GetAwardCallBack(const List<Award>& awards) {
  ShowAwards(awards);
  // The callback is a member of this view's offer, so it runs before the window is closed. The
  // longer Show passes one action for both outcomes, so such a caller goes on in the same way
  // whichever button was tapped.
  offer_.rewarded();
  CloseWindow();
}
void BossAdView::OnClickCannel() {
  offer_.cancelled();
  CloseWindow();
}
