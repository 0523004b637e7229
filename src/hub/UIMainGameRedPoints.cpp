/*
 * Turns the flags in UserInstance's RedPoint and a few live checks into dots on buttons.
 * UpdateRedPointInfo is the centre: UpdateInfo calls it while the view is active, and it sets the
 * dots anew from whatever the flags say at that moment. Server replies and SetPassportRedPoint
 * change flags without drawing those dots themselves, so their effect appears with a later look.
 * DelayShowRedPoint runs once the stage has loaded and also decides whether the sign-in window
 * keeps its place in the popup queue.
 */
#include "entities/ActivityControl.h"
#include "entities/AwardPack.h"
#include "entities/GameWorldConfig.h"
#include "entities/PermitAwardInfo.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerPermit.h"
#include "entities/SevenDays.h"
#include "hub/UIMainGameView.h"
#include "net/RemoteContext.h"
#include "requests/ReqLogin.h"
#include "requests/ReqSevenDays.h"
#include "state/DayWatch.h"
#include "state/DisplayHelper.h"
#include "state/Global.h"
#include "state/PetRoleData.h"
#include "state/RoleRedPoint.h"
#include "state/TimeConfig.h"
#include "state/TimeHelper.h"

// The dots on the hub's buttons. Those that depend on flags alone stand in a table.
namespace {
using Flag = int RedPoint::*;
// Pointers to members let one constant table serve whichever view and RedPoint exist at the
// moment. A dot that depends on more than flags equal to 1 is drawn by hand in UpdateRedPointInfo.
struct Dot {
  Field<Button> UIMainGameView::* button;
  std::vector<Flag> flags;  // 1 in any of them shows it
};
const Dot kDots[] = {
    {&UIMainGameView::friendBtn, {&RedPoint::hasFriendApplied, &RedPoint::hasSOSFriend, &RedPoint::hasFriendEnergy}},
    {&UIMainGameView::mailBtn, {&RedPoint::hasNewMail, &RedPoint::hasNewRobRcord}},
    {&UIMainGameView::taskBtn, {&RedPoint::hasTaskAwardReceive, &RedPoint::hasAchieAwardReceive}},
    {&UIMainGameView::activityBtn,
     {&RedPoint::hasSignIn, &RedPoint::hasSevenDaysAward, &RedPoint::hasLevelAward, &RedPoint::hasFestivalAward}},
    {&UIMainGameView::shareBtn,
     {&RedPoint::hasEntryAward, &RedPoint::hasAssistanceAward, &RedPoint::hasSuperAward, &RedPoint::hasTogetherAward,
      &RedPoint::hasFamilyAward}},
    {&UIMainGameView::activityCenterBtn,
     {&RedPoint::hasFundAward, &RedPoint::hasTotalChargeAward, &RedPoint::hasTotalCostAward,
      &RedPoint::hasVipDaliyAward, &RedPoint::hasHotValueAward, &RedPoint::hasNewRoleAward, &RedPoint::hasExchangeAward,
      &RedPoint::hasInvitationAward, &RedPoint::hasChargeSign, &RedPoint::hasChargeGet,
      &RedPoint::haseGraduationRedPoint}},
    {&UIMainGameView::freeDiamondBtn, {&RedPoint::hasAdSign, &RedPoint::hasDailyGift, &RedPoint::hasAdLottery}},
    {&UIMainGameView::dollhouseBtn, {&RedPoint::hasSOSFriend}},
    {&UIMainGameView::leagueBtn, {&RedPoint::hasLeagueMemberCheck, &RedPoint::hasLeagueTask}},
};

void Show(const Ref<Button>& button, bool on) { DisplayHelper::ShowRedPoint(&button->Object(), on); }

PerLogin<DayWatch> today;
}  // namespace

// Who plays past midnight has what his next login would tell him.
void UIMainGameView::BeginDay() {
  // Set before the queries go out, so the quiz dot need not wait for a reply.
  UserInstance::instance->playerExtra->canAns = true;
  ReqLogin(SimpleContext::GetDefault()).QueryPlayerExtra(On(this, [this](const Rec<PlayerExtra>& fresh) {
    // Without a fresh record the old activity list stays in use. Otherwise the list is replaced
    // first, because the flags and buttons renewed below should reflect it.
    if (!fresh) return;
    UserInstance::instance->playerExtra->activityList = fresh->activityList;  // a new season, say
    RedPoint::SetActivityRedPoint();
    ShowOrHideTenYear();
    showOrHideBtns();
  }));
  ReqSevenDays().Query(On(this, [this](const List<AwardPack>&, int day) {
    // The record of the seven days may be absent; the position of the first-charge button is
    // checked either way.
    if (const auto& seven = UserInstance::instance->playerExtra->sevenDays) seven->dayMax = day;
    CheckAndSetFirstChargePosition();
  }));
}

void UIMainGameView::UpdateRedPointInfo() {
  if (today->HasBegun()) BeginDay();
  const RedPoint& red = UserInstance::instance->RedPoint;
  UserInstance::UpdateTenLuckyDrawRedPoint();
  Show(magic, red.hasNormalOneFreeTime || red.hasPremiumOneFreeTime);
  for (const Dot& dot : kDots)
    Show(this->*dot.button, std::ranges::any_of(dot.flags, [&](Flag flag) { return red.*flag == 1; }));
  Show(chatBtn, red.hasNewPrivateTalk || red.hasNewServiceTalk || red.hasNewGlobalTalk || red.hasNewLeagueTalk);
  Show(challengeBtn, red.hasNewArenaRecord == 1 || red.hasBattleArenaCan);
  // The dot is touched only while the activity is open; outside it the button keeps the state it
  // had.
  if (RedPoint::ActivityOpen(ActivityControl::TYPE_通行证活动))
    Show(passportBtn, red.hasPassportAward == 1 || red.hasExchange == 1);
  if (auto hub = GetController()) Show(petRadarBtn, hub->isShowPetRadarRedPoint);
  Show(petBtn, static_cast<bool>(UserInstance::petData().Find([](auto& pet) { return pet->isNew; })));
  if (red.hasFirstChargeAward == 1 && Global->ShowCharge()) Show(firstCharge, true);
  ShowRoleRedPoint();
  ShowQuizTime();
  UserInstance::UpdateArenaRedPoint();  // shows with the next look
}

void UIMainGameView::ShowRoleRedPoint() {
  UserInstance::ReloadRedPoint(false);
  const auto& roles = UserInstance::instance->RoleRedPoint;
  // With no roles loaded the dot stays as it was instead of being switched off.
  if (!roles.empty()) Show(roleBtn, static_cast<bool>(roles.Find([](auto& role) { return role->isShowPoint(); })));
}

// The day's quiz: outside its hours the button tells when they are.
void UIMainGameView::ShowQuizTime() {
  const Rec<GameWorldConfig>& world = Global->gameWorldConfig;
  // A missing config is replaced by empty text here, so the pointer is not followed when it is
  // null.
  const auto start = TimeHelper::convertToDateTime(world ? world->dailyQuestionStart : "").TimeOfDay();
  const auto end = TimeHelper::convertToDateTime(world ? world->dailyQuestionEnd : "").TimeOfDay();
  const auto now = TimeConfig::GetServerTime().TimeOfDay();
  // Both bounds are exclusive and only times of day are compared: with 12:00 to 14:00 the quiz is
  // open at 13:00 but not at exactly 12:00 or 14:00. The start must therefore lie before the end
  // within one day.
  const bool open = start < now && now < end;
  answerQuestionLabel->SetText(DateTime{start.ms}.Format("HH:mm") + "-" + DateTime{end.ms}.Format("HH:mm"));
  answerQuestionLabel->Object().Parent()->SetActive(!open);
  Show(answerQuestionBtn, open && UserInstance::instance->playerExtra->canAns);
}

void UIMainGameView::SetPassportRedPoint(const Rec<PlayerPermit>& permit, const List<PermitAwardInfo>& top,
                                         const List<PermitAwardInfo>& bottom) {
  RedPoint& red = UserInstance::instance->RedPoint;
  auto claimable = [](const List<PermitAwardInfo>& track) {
    return static_cast<bool>(track.Find([](auto& award) { return award && award->status == 1; }));
  };
  // The second track counts only for a player with buySeniorMagicCard at 1. The exchange flag is
  // considered when no award can be claimed, and needs at least 10 petals: 9 leaves it alone, 10
  // sets it.
  if (claimable(top) || (permit && permit->buySeniorMagicCard == 1 && claimable(bottom))) red.hasPassportAward = 1;
  else if (permit && permit->totalPetal > 9) red.hasExchange = 1;
}

Routine UIMainGameView::DelayShowRedPoint() {
  co_await EndOfFrame();
  const RedPoint& red = UserInstance::instance->RedPoint;  // not kept over a frame: a logout ends it
  Show(magic, red.hasNormalOneFreeTime || red.hasPremiumOneFreeTime);
  co_await EndOfFrame();
  const UserInstance& me = *UserInstance::instance;
  const bool due = !me.isShowActivity && me.RedPoint.hasSignIn == 1;
  // The key survives only if the sign-in is due, its window has not been shown and no guide runs.
  // With hasSignIn at 1 and isShowActivity false it stays; with hasSignIn at 0 it goes, and the
  // keys behind it move up.
  RemoveShowQueueKey("Activity", !due || !UserInstance::Guider().IsNotInGuide());
}
