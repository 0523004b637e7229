/*
 * Merges three sources into the dots kept in UserInstance: the server's point message, the
 * activity data fetched for the player, and the reply about invited players. A server message is
 * taken over first and then leads into a pass over the activity rows, where a table of rules picks
 * the test for each row type. That pass needs the player's extra data and does nothing until it
 * has arrived. Most tests can raise a dot but not lower it, so what an earlier source has raised
 * survives.
 */
#include "state/RedPoint.h"

#include <algorithm>
#include <array>
#include <unordered_map>

#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "entities/ActivityControl.h"
#include "entities/AwardConfig.h"
#include "entities/AwardPack.h"
#include "entities/FullActivityInfo.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFund.h"
#include "entities/PlayerInvitation.h"
#include "entities/RedPointInfo.h"
#include "entities/Vip.h"
#include "requests/ReqInvitationCode.h"
#include "state/AwardText.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/TimeConfig.h"
#include "state/UserInstance.h"

namespace {
using Flag = int RedPoint::*;

// Pairs a dot with the server's field for it, since several names differ. SetRedPointData walks
// these pairs, so a server field without an entry here isn't copied to a dot by that loop.
const std::pair<Flag, int RedPointInfo::*> fromServer[] = {
    {&RedPoint::hasFriendApplied, &RedPointInfo::hasNewFriendAccost},
    {&RedPoint::hasFriendEnergy, &RedPointInfo::hasFriendEnergy},
    {&RedPoint::hasNewRobRcord, &RedPointInfo::hasNewRobRecord},
    {&RedPoint::hasNewArenaRecord, &RedPointInfo::hasNewArenaRecord},
    {&RedPoint::hasNewMail, &RedPointInfo::hasNewMail},
    {&RedPoint::hasTaskAwardReceive, &RedPointInfo::hasQuestDailyAward},
    {&RedPoint::hasAchieAwardReceive, &RedPointInfo::hasQuestAward},
    {&RedPoint::hasSevenDaysAward, &RedPointInfo::hasSevenDaysAward},
    {&RedPoint::hasSignIn, &RedPointInfo::hasSignIn},
    {&RedPoint::hasLevelAward, &RedPointInfo::hasLevelAward},
    {&RedPoint::hasFestivalAward, &RedPointInfo::hasFestivalAward},
    {&RedPoint::hasFirstChargeAward, &RedPointInfo::hasFirstChargeAward},
    {&RedPoint::hasChargeGet, &RedPointInfo::hasChargeFeedback},
    {&RedPoint::hasChargeSign, &RedPointInfo::hasChargeLogin},
    {&RedPoint::hasSOSFriend, &RedPointInfo::hasSOSFriend},
    {&RedPoint::hasLeagueTask, &RedPointInfo::hasLeagueTask},
    {&RedPoint::hasLeagueMemberCheck, &RedPointInfo::hasLeagueMemberCheck},
    {&RedPoint::hasTeacherRedPoint, &RedPointInfo::hasTeacherRedPoint},
    {&RedPoint::haseReturnBackRedPoint, &RedPointInfo::haseReturnBackRedPoint},
    {&RedPoint::hasSecondAwardRedPoint, &RedPointInfo::hasSecondAwardRedPoint},
    {&RedPoint::haseGraduationRedPoint, &RedPointInfo::haseGraduationRedPoint},
    {&RedPoint::hasOnLineRedPoint, &RedPointInfo::hasOnLine},
    {&RedPoint::hasAdLottery, &RedPointInfo::hasAdLottery},
    {&RedPoint::hasAdSign, &RedPointInfo::hasAdSign},
    {&RedPoint::hasDailyGift, &RedPointInfo::hasDailyGift},
};

// ResetRedPointData sets these to 0. A dot that isn't listed keeps its value through the reset.
const Flag clearedAtLogin[] = {
    &RedPoint::hasTaskAwardReceive,  &RedPoint::hasAchieAwardReceive, &RedPoint::hasNewMail,
    &RedPoint::hasNewRobRcord,       &RedPoint::hasFriendEnergy,      &RedPoint::hasFriendApplied,
    &RedPoint::hasNewArenaRecord,    &RedPoint::hasSevenDaysAward,    &RedPoint::hasSignIn,
    &RedPoint::hasLevelAward,        &RedPoint::hasFestivalAward,     &RedPoint::hasFirstChargeAward,
    &RedPoint::hasFundAward,         &RedPoint::hasTotalChargeAward,  &RedPoint::hasTotalCostAward,
    &RedPoint::hasVipDaliyAward,     &RedPoint::hasHotValueAward,     &RedPoint::hasExchangeAward,
    &RedPoint::hasNewRoleAward,      &RedPoint::newDropActivity,      &RedPoint::hasLeagueTask,
    &RedPoint::hasLeagueMemberCheck, &RedPoint::hasOnLineRedPoint,
};

// One look through the activity data. Each kind of reward row has its rule.
struct Activities {
  // These are references to live data, not copies, so the object is meant for one pass. The order
  // matters: info is initialised through extra and must stand after it. The initialiser
  // dereferences extra and fullActivityInfo unchecked, so SetActivityRedPoint tests them before it
  // builds the object.
  RedPoint& points = UserInstance::instance->RedPoint;
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  const Rec<UserData>& user = UserInstance::UserData();
  const FullActivityInfo& info = *extra->fullActivityInfo;

  void Look() {
    if (RedPoint::ActivityOpen(ActivityControl::TYPE_邀请奖励) && Texts::ToInt(info.canReceiveInviteAward) == 1)
      points.hasInvitationAward = 1;
    for (const Rec<AwardConfig>& row : info.list)
      if (row) LookAt(*row);
    if (user->vipLevel != 0 && info.vipInfo && DailyVipIsDue(*info.vipInfo)) points.hasVipDaliyAward = 1;
  }

 private:
  // A row's subType is both the threshold and the mark left in the received list. With subType 10,
  // reached 12 and received {5} the answer is true; once 10 is in the list it is false. A row with
  // subType 0 or less isn't looked up there, so it stays takeable however often it was received.
  static bool CanTake(const AwardConfig& row, const List<int>& received, int reached) {
    return reached >= row.subType && !(row.subType > 0 && received.Contains(row.subType));
  }

  void LookAt(const AwardConfig& row) {
    struct Rule {
      int type, activity;
      void (*look)(Activities&, const AwardConfig&);
    };
    using A = Activities;
    using R = const AwardConfig&;
    // A rule applies when the row has its type and its activity is open. The lambdas capture
    // nothing, so that they convert to plain function pointers; that is why the pass comes in as a
    // parameter. A new kind of reward needs one entry here.
    static const Rule rules[] = {
        {AwardConfig::TYPE_个人基金, ActivityControl::TYPE_开服基金,
         [](A& a, R row) {
           // Both fund rules raise the same dot. They set 1 and never write 0, or a later row
           // without a reward would hide what an earlier one found.
           if (a.info.pf && CanTake(row, a.info.pf->receiveSelfLevels, a.user->level)) a.points.hasFundAward = 1;
         }},
        {AwardConfig::TYPE_全服基金, ActivityControl::TYPE_全民福利,
         [](A& a, R row) {
           if (a.info.pf && CanTake(row, a.info.pf->receiveServerLevels, a.user->level)) a.points.hasFundAward = 1;
         }},
        {AwardConfig::TYPE_累计充值, ActivityControl::TYPE_充值有礼,
         [](A& a, R row) {
           if (CanTake(row, a.info.receiveChargeLevels, a.info.totalCharge)) a.points.hasTotalChargeAward = 1;
         }},
        {AwardConfig::TYPE_累计消费, ActivityControl::TYPE_消费返利,
         [](A& a, R row) {
           if (CanTake(row, a.info.receiveCostLevels, a.info.totalCost)) a.points.hasTotalCostAward = 1;
         }},
        {AwardConfig::TYPE_充值回馈, ActivityControl::TYPE_充值回馈,
         [](A& a, R) { a.points.hasChargeGet = a.info.canReceiveChargeFeedback; }},
        {AwardConfig::TYPE_充值登陆, ActivityControl::TYPE_充值登陆,
         [](A& a, R) { a.points.hasChargeSign = a.info.canReceiveChargeLogin; }},
        {AwardConfig::TYPE_本期橙色, ActivityControl::TYPE_橙色角色,
         [](A& a, R) {
           // Find can't come back empty here: this rule runs for a row of that very type out of
           // the same list. If there are several, the first one counts.
           auto current = a.info.list.Find([](auto& r) { return r && r->type == AwardConfig::TYPE_本期橙色; });
           if (a.info.roleId != current->subType) a.points.hasNewRoleAward = 1;
         }},
        {AwardConfig::TYPE_全民兑换规则, ActivityControl::TYPE_节日活动,
         [](A& a, R row) {
           if (a.CanExchange(row)) a.points.hasExchangeAward = 1;
         }},
        {ActivityControl::TYPE_掉落翻倍, ActivityControl::TYPE_掉落翻倍,
         [](A& a, R) {
           if (a.DropActivityIsNew()) a.points.newDropActivity = 1;
         }},
    };
    for (const Rule& rule : rules)
      if (rule.type == row.type && RedPoint::ActivityOpen(rule.activity)) rule.look(*this, row);
  }

  // "rule,times;rule,times": how often the player has exchanged by each rule.
  bool CanExchange(const AwardConfig& rule) const {
    // With "7,2;9,1" and a rule whose subType is 7, taken becomes 2. A rule without an entry stays
    // at 0, and entries with fewer than two numbers are passed over.
    int taken = 0;
    for (const std::vector<int>& entry : Texts::IntRows(info.receiveExchange))
      if (entry.size() >= 2 && entry[0] == rule.subType) taken = entry[1];
    // The first number is the limit: at 3, two exchanges leave one more, while a third ends it.
    // Without a number there the rule shows nothing.
    auto limit = Texts::Ints(rule.numInfo);
    if (limit.empty() || taken >= limit[0]) return false;
    // Each cost must be covered. An empty cost list passes, so such a rule shows its dot as long
    // as exchanges remain.
    return std::ranges::all_of(AwardText::stringToAwardList(rule.lootInfo), &DataHelper::CheckAwardCostEnough);
  }

  // Each start of the activity shows its dot until the player has opened it: then its screen stores "hadLook".
  bool DropActivityIsNew() const {
    auto drop =
        extra->activityList.Find([](auto& a) { return a && a->vtype == 2 && a->id == ActivityControl::TYPE_掉落翻倍; });
    if (!drop) return false;
    // The start time in the key gives a new run of the activity a fresh entry, and the player's id
    // keeps accounts on one device apart.
    std::string key = Texts::Format("{0}_{1}_{2}", user->playerId, drop->id, drop->startTime);
    // No entry means that this run is new here, so "notLook" is written and the comparison below
    // succeeds. A stored "hadLook" isn't overwritten and gives false.
    if (Preferences::GetString(key).empty()) Preferences::SetString(key, "notLook");
    return Preferences::GetString(key) == "notLook";
  }

  // Due when the last receipt lies on another server day, or was made at another level: who took
  // it at level 3 and reaches 4 on the same day has it due again.
  bool DailyVipIsDue(const Vip& vip) const {
    return GameTool::GetNowTime(vip.receiveDailyVipTime).Date() != TimeConfig::GetServerTime().Date() ||
           vip.receiveDailyVipLevel != user->vipLevel;
  }
};
}  // namespace

void RedPoint::SetRedPointData(const Rec<RedPointInfo>& info) {
  if (!info) return;
  RedPoint& points = UserInstance::instance->RedPoint;
  // A dot that is already up isn't lowered by a 0 from the server, and POINT_HOLD leaves the dot
  // as it is. So own 1 with server 0 stays 1, and own 0 with server 1 becomes 1.
  for (auto [own, servers] : fromServer)
    if (points.*own == 0 && (*info).*servers != RedPointInfo::POINT_HOLD) points.*own = (*info).*servers;
  // The copy fetched at login knows nothing of charges since.
  if (const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra; extra && extra->fullActivityInfo) {
    // The two charge rules in Activities assign their dots from these fields instead of just
    // raising them. Without this update the pass below would put the older values back over those
    // just received.
    FullActivityInfo& known = *extra->fullActivityInfo;
    if (info->hasChargeFeedback != RedPointInfo::POINT_HOLD) known.canReceiveChargeFeedback = info->hasChargeFeedback;
    if (info->hasChargeLogin != RedPointInfo::POINT_HOLD) known.canReceiveChargeLogin = info->hasChargeLogin;
  }
  // Has to come last, as it reads the fields updated above.
  SetActivityRedPoint();
}

void RedPoint::ResetRedPointData() {
  for (Flag flag : clearedAtLogin) UserInstance::instance->RedPoint.*flag = 0;
}

bool RedPoint::ActivityOpen(int id) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  // The active flag is part of the search, so an inactive entry doesn't hide an active one with
  // the same id. Before the extra data has arrived, every activity counts as closed.
  return extra && extra->activityList.Find([=](auto& a) { return a && a->id == id && a->isActive; });
}

void RedPoint::SetActivityRedPoint() {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (extra && extra->fullActivityInfo && UserInstance::UserData()) Activities().Look();
}

void RedPoint::SetShareRedPoint() {
  ReqInvitationCode().QueryAccountInvitationInfo(
      On(UserInstance::Login(),
         [](const List<int>& taken, const List<PlayerInvitation>& players, const List<AwardPack>& packs) {
           // The packs lie in tiers of five. A pack is for so many invited players who have come back often enough.
           constexpr struct {
             int days;
             Flag flag;
           } tiers[] = {{1, &RedPoint::hasEntryAward},
                        {2, &RedPoint::hasAssistanceAward},
                        {3, &RedPoint::hasSuperAward},
                        {5, &RedPoint::hasTogetherAward},
                        {7, &RedPoint::hasFamilyAward}};
           // The bound of 25 keeps i / 5 within the five tiers; further packs are ignored.
           for (int i = 0; i < std::min(packs.size(), 25); ++i) {
             const auto& tier = tiers[i / 5];
             auto players_ = std::ranges::count_if(players, [&](auto& p) { return p && p->loginDays >= tier.days; });
             // The last two digits of a pack's id say how many players it needs. A pack at index 7
             // with id 203 belongs to the second tier and needs three players with at least 2
             // login days.
             if (packs[i] && players_ >= packs[i]->id % 100 && !taken.Contains(packs[i]->id))
               UserInstance::instance->RedPoint.*tier.flag = 1;
           }
         }));
}
