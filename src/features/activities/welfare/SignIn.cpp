/*
 * Draws the month's calendar and signs the player in for today or for a missed day. Load brings
 * the month, the day count and the missed days, from which ShowSignInPanel gives each cell its
 * state and its tap. A tap signs in directly when ads are closed, else it offers a plain or a
 * doubled award. These ways of signing in end in Load, so the cells are worked out again from the
 * server's answer.
 */
#include "entities/SignInConfig.h"
#include "features/activities/ADPlayHelper.h"
#include "features/activities/SignInItem.h"
#include "features/activities/welfare/WelfarePanel.h"
#include "features/shop/ChargeAndVIPController.h"
#include "requests/ReqSignIn.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MessageItemController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace {
// The month's calendar. Days that were missed can be made up.
class SignIn : public WelfarePanel {
 public:
  FIELD(Label, SingInTitle);
  FIELD(SceneObject, SingInGrid);
  FIELD(SceneObject, SingInItem);
  FIELD(SceneObject, RulePanel);
  HANDLER(OnClickTips);
  HANDLER(OnClickCloseTips);

  void Load() override { ReqSignIn().QuerySignIn(On(this, &SignIn::ShowSignInPanel)); }

 private:
  void ShowSignInPanel(const Rec<SignInConfig>& month, bool today, int count, const List<int>& missed);
  void OnClicSingInItem(int day);
  void OnClickSignInVipItem(int day);
  // Goes straight back to Load without showing the award, unlike CallBackAdSignIn. The 0 stands
  // where the ad's record id would go.
  void SignQuietly(int day) { ReqSignIn().SignIn(On(this, &SignIn::Load), day, 0); }
  void DailyDoubleAward(int day);
  void CallBackAdSignIn(const Rec<Award>& award) { ShowAwards({award}, On(this, &SignIn::Load)); }
  // Kept from the last reply, because the taps look up their day's award in it.
  Rec<SignInConfig> signInConfig;
};
COMPONENT(SignIn);

void SignIn::ShowSignInPanel(const Rec<SignInConfig>& month, bool today, int count, const List<int>& missed) {
  // Without a month loaded_ stays false, and the next Open asks again.
  if (!month) return;
  signInConfig = month, loaded_ = true;
  // The count includes the missed days: a count of 10 with 2 missed shows 8.
  SingInTitle->SetText("本月已积累签到[ff4e00]" + std::to_string(count - missed.size()) + "[-]天");
  const int vip = UserInstance::UserData()->vipLevel;
  bool any = false;
  FillGrid<SignInItem>(SingInGrid, SingInItem, month->award,
                       [&](SignInItem& cell, const Rec<SignInAward>& award, int i) {
                         const int day = i + 1;
                         // Missed is tested first because a missed day can also lie within count.
                         // With count 10, day 4 missed and today false, day 4 is Missed, day 9
                         // Signed, day 11 Today and day 12 Coming. Once today is true, day 11 is
                         // Coming as well.
                         const auto state = missed.Contains(day)         ? SignInItem::Missed
                                            : day <= count               ? SignInItem::Signed
                                            : day == count + 1 && !today ? SignInItem::Today
                                                                         : SignInItem::Coming;
                         // Stays empty for days to come and for signed days whose VIP level the
                         // player has reached.
                         Callback<int> tapped;
                         if (state == SignInItem::Missed || state == SignInItem::Today)
                           tapped = On(this, &SignIn::OnClicSingInItem), any = true;
                         else if (state == SignInItem::Signed && award->vipLevel > vip)
                           tapped = On(this, &SignIn::OnClickSignInVipItem);
                         cell.InitSignInItem(*award, day, state, tapped);
                       });
  Points().hasSignIn = any;
}

void SignIn::OnClicSingInItem(int day) {
  if (!ADPlayHelper::IsOpen()) return ReqSignIn().SignIn(On(this, &SignIn::CallBackAdSignIn), day, 0);
  // Days start at 1 and the list at 0, hence day - 1. The dialog gets its own copy of the award,
  // so the month's entry is not shared with it.
  GlobalManager::instance->messageItemController->ShowDoubleAward({New<Award>(*signInConfig->award[day - 1])},
                                                                  On(this, [this, day] { SignQuietly(day); }),
                                                                  On(this, [this, day] { DailyDoubleAward(day); }));
}
void SignIn::DailyDoubleAward(int day) {
  // The ad's record id goes along with the sign-in, where the ways without an ad send 0.
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_SING_IN_AD, On(this, [this, day](int64_t recordId) {
                             ReqSignIn().SignIn(On(this, &SignIn::CallBackAdSignIn), day, recordId);
                           }));
}

void SignIn::OnClickSignInVipItem(int day) {
  const std::string level = std::to_string(signInConfig->award[day - 1]->vipLevel);
  Dialog().OfferCharge("签到已领取过", "提示", "签到已领取过，升阶到VIP" + level + "可领取双倍", "确定",
                       [] { ::Open<ChargeAndVIPController>(); });
}

void SignIn::OnClickTips() { RulePanel->SetActive(true); }
void SignIn::OnClickCloseTips() { RulePanel->SetActive(false); }
}  // namespace
