/*
 * Decides which buttons the top row of the hub shows and keeps the row's layout in step. The
 * methods read the player's data in playerExtra, switch a button or its red dot, and leave it to
 * ResetTopActivityPosition to space what is left showing. Some answers come only with a reply or
 * the end of a countdown, and those callbacks lay the row out again. A new path that shows or
 * hides a button of the row needs that call too, or gaps and overlaps remain.
 */
#include "engine/Texts.h"
#include "entities/ActivityControl.h"
#include "entities/Award.h"
#include "entities/AwardPack.h"
#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"
#include "entities/SevenDays.h"
#include "entities/Vip.h"
#include "hub/UIMainGameView.h"
#include "requests/ReqActivity.h"
#include "requests/ReqPlayerPermit.h"
#include "state/DataHelper.h"
#include "state/DisplayHelper.h"
#include "state/Global.h"
#include "state/TimeHelper.h"
#include "ui/Countdown.h"
#include "ui/ScreenNamed.h"

// The row of activity buttons at the top: which of them show, their countdowns, and the next of the seven days' rewards.
namespace {
constexpr float kCell = 106, kRow = 700;  // a button's room, and what the whole row may take
constexpr int kSevenDays = 127;           // all seven taken, one bit for each
enum { kFirstChargeReady = 1, kFirstChargeTaken = 2 };

Rec<ActivityControl> Activity(int id) {
  // The list may hold null entries, hence the test before the id is read.
  return UserInstance::instance->playerExtra->activityList.Find([=](auto& a) { return a && a->id == id; });
}
bool Suspended(int id) {  // it is in the list, but does not run
  // An activity that is not listed at all does not count as suspended.
  Rec<ActivityControl> activity = Activity(id);
  return activity && !activity->isActive;
}
void Show(const Ref<Button>& button, bool on) { button->Object().SetActive(on); }
void Dot(const Ref<Button>& button, bool on) { DisplayHelper::ShowRedPoint(&button->Object(), on); }
}  // namespace

// The row ends at the right edge; many buttons stand closer. While the list of activities is suspended there is none,
// whatever would show a button of its own.
void UIMainGameView::ResetTopActivityPosition() {
  if (Suspended(ActivityControl::TYPE_显示活动列表))
    for (auto& button : activityGrid->Object().Children()) button->SetActive(false);
  const auto buttons = activityGrid->Shown().size();
  if (!buttons) return;
  // Six buttons keep 106 each. Ten get 70, and the row's origin then lies at -665, nine and a half
  // cells to the left.
  activityGrid->cell.x = std::min(kCell, kRow / static_cast<float>(buttons));
  SceneObject& row = activityGrid->Object();
  row.SetLocalPosition({-activityGrid->cell.x * (static_cast<float>(buttons) - .5f), row.LocalPosition().y, 0});
  activityGrid->Reposition();
}

// --- First charge, and the button that takes its place

void UIMainGameView::ShowOrHideFirstChargeBtn() {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra || !extra->vip) return;
  const int state = extra->vip->firstCharge;
  const bool offered = state != kFirstChargeTaken && Global->ShowCharge();
  // The dot is set only for a first charge that is ready, and cleared only when the button goes
  // and no award is marked; otherwise it stays as it was.
  if (offered && state == kFirstChargeReady) Dot(firstCharge, true);
  if (!offered && UserInstance::instance->RedPoint.hasFirstChargeAward == 0) Dot(firstCharge, false);
  Show(firstCharge, offered);
  ResetTopActivityPosition();  // the share button is its neighbour and moves up
}

void UIMainGameView::HideFirstCharge() {
  Show(firstCharge, false);
  ResetTopActivityPosition();
}

void UIMainGameView::CheckAndSetFirstChargePosition() {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (Suspended(ActivityControl::TYPE_显示活动列表)) {
    Show(chargeBtn, Global->ShowCharge());  // this one stays
  } else if (extra->sevenDays && extra->sevenDays->status < kSevenDays && !Suspended(ActivityControl::SEVEN_DAYS)) {
    // Reached only with sevenDays present, which CallBackSevenDaysAward relies on when it reads
    // the days without a test.
    SetTomorrowGet();
  } else {
    Show(goTomorrowGet, false);
  }
  ResetTopActivityPosition();
}

// --- The next of the seven days' rewards

void UIMainGameView::SetTomorrowGet() {
  // All three are switched off first, because the reply switches on only the one that fits the
  // award.
  for (FramedIcon* icon : std::initializer_list<FramedIcon*>{TomorrowGetRoleHead.get(), petHead.get(), itemIcon.get()})
    icon->Object().SetActive(false);
  DataHelper::GetSevenDay(On(this, &UIMainGameView::CallBackSevenDaysAward));
}

void UIMainGameView::CallBackSevenDaysAward(const List<AwardPack>& list) {
  const SevenDays& days = *UserInstance::instance->playerExtra->sevenDays;
  // Status 7 has three bits set, so three rewards are taken and list[3], the fourth, is next; this
  // counts on the days being taken in order. With dayMax 4 it can be had now, with dayMax 3 the
  // title says tomorrow.
  const int taken = std::popcount(static_cast<unsigned>(days.status));
  // A list that ends early, or an entry without awards, hides the button instead of being indexed
  // below.
  const bool more = taken < 7 && taken < list.size() && !list[taken]->awards.empty();
  Show(goTomorrowGet, more);
  if (more) {
    const bool now = taken < days.dayMax;
    spTomorrowGetTitle->SetName(now ? "Click_to_receive" : "Tomorrow");
    Dot(goTomorrowGet, now);
    const Rec<Award> award = list[taken]->awards[0];
    if (award->itemId >= 3000 && award->itemId <= 5000) {  // a character's card
      // Ten ids share one head: 3050 to 3059 all give 5.
      TomorrowGetRoleHead->SetHeadIcon((award->itemId - 3000) / 10);
      TomorrowGetRoleHead->Object().SetActive(true);
    } else if (award->type == Award::TYPE_PET) {
      petHead->InitPetHeadIcon(award);
      petHead->Object().SetActive(true);
    } else {
      itemIcon->InitTexture(award);
      itemIcon->num->SetText("");  // no room for it
      itemIcon->Object().SetActive(true);
    }
  }
  ResetTopActivityPosition();
}

void UIMainGameView::OnClickTomorrowGet() {
  ScreenNamed("ActivityController").With("isShowSevenDaysFirst", true).Open();
}

// --- Season pass, limited offers, charging

void UIMainGameView::showOrHideBtns() {
  const int type = UserInstance::instance->playerExtra->returnBackType;
  // The key stays in the queue only while the activity is open and the type is 0 or 1.
  RemoveShowQueueKey("ReBackAward",
                     !RedPoint::ActivityOpen(ActivityControl::TYPE_回归奖励) || (type != 0 && type != 1));
  CheckDisplayPassportAcitvity();
  CheckDisplayLimitAcitvity();
  if (Global->ShowCharge()) Show(chargeBtn, true);
  Show(freeDiamondBtn, RedPoint::ActivityOpen(ActivityControl::TYPE_广告福利));
  ResetTopActivityPosition();
}

void UIMainGameView::CheckDisplayPassportAcitvity() {
  const Rec<ActivityControl> pass = Activity(ActivityControl::TYPE_通行证活动);
  const bool runs = pass && pass->isActive && TimeHelper::getTotalSeconds(pass->endTime) > 0;
  Show(passportBtn, runs);
  if (!runs) return;
  // When the time runs out, the button goes and the others close up without another visit to the
  // hub.
  Countdown::Until(passportTimeLabel, pass->endTime, On(this, [this] {
                     Show(passportBtn, false);
                     ResetTopActivityPosition();
                   }));
  ReqPlayerPermit().QueryPermitAward(On(this, &UIMainGameView::SetPassportRedPoint));
}

void UIMainGameView::CheckDisplayLimitAcitvity() {
  const Rec<LastingInfo> offer = UserInstance::instance->playerExtra->lastingInfo;
  const bool runs = offer && offer->limitTimes > 0;
  Show(limitBtnObj, runs);
  if (!runs) return;
  auto over = [this, offer] {
    // With zero left, the next check here and the one in viewActivityTipsInfo both see the offer
    // as over. The lambda holds its own reference, so this is the offer whose countdown ran.
    offer->limitTimes = 0;
    Show(limitBtnObj, false);
    ResetTopActivityPosition();
  };
  Countdown::Until(limitLabel, offer->limitTimes, On(this, over),
                   [](TimeSpan left) { return "限时:" + GameTool::DisplayTimeCountdown(left); });
}

void UIMainGameView::viewActivityTipsInfo() {
  constexpr int kGamePush = 2;
  const Rec<LastingInfo>& offer = UserInstance::instance->playerExtra->lastingInfo;
  if (offer && offer->limitTimes > 0 && offer->hasGmLimitPush)
    ScreenNamed("LimitTimeActivityTipsController").With("packageType", kGamePush).OpenIfThere();
}

// --- Festival sign-in

void UIMainGameView::ShowOrHideTenYear() {
  if (RedPoint::ActivityOpen(ActivityControl::TYPE_节日福利))
    ReqActivity().QueryFestivalAward(On(this, &UIMainGameView::ShowFestival));
}

void UIMainGameView::ShowFestival(const List<AwardPack>& packs) {
  const Rec<ActivityControl> festival = Activity(ActivityControl::TYPE_节日福利);
  // Only a pack of status 0 or 1 brings the button back, so an empty list or one with other
  // statuses leaves it hidden.
  Show(SignIn, false);  // goes with the last gift
  for (const Rec<AwardPack>& pack : packs) {
    if (pack->status == 1) Dot(SignIn, true);
    if (!festival || (pack->status != 0 && pack->status != 1)) continue;
    Show(SignIn, true);
    // Takes what follows the last comma: "x,y" gives "y". Without a comma rfind returns npos,
    // which wraps to 0 when 1 is added, and the whole text is taken.
    const std::string address = festival->description.substr(festival->description.rfind(',') + 1);
    if (auto picture = SignIn->Object().GetInChildren<UITexture>(); picture && address.find("://") != address.npos)
      picture->mainTextureWebLateCache(address);  // in place of the pictogram
  }
  ResetTopActivityPosition();
}
