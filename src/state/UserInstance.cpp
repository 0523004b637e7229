/*
 * Keeps one player's state in a per-login instance and answers questions about it through static
 * methods. Bag, line-up, pets and daily values are read from playerExtra, so before that has been
 * loaded the lookups give null, an empty list, 0 or -1 instead of failing. Server time is the
 * device clock plus a stored offset, and the red points for the arena and free draws are worked
 * out from it. The guide methods steer one guider, for the main guide or for a feature's own.
 */
#include "state/UserInstance.h"

#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "entities/ChallengeDefine.h"
#include "entities/DailyArenaInfo.h"
#include "entities/DailyInfo.h"
#include "entities/LastingInfo.h"
#include "entities/Pack.h"
#include "entities/Player.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "entities/PlayerRole.h"
#include "entities/RoleGarmentMallConf.h"
#include "requests/ReqRoleGarment.h"
#include "requests/ReqZubChat.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/GuideEnd.h"
#include "state/Hooks.h"
#include "state/PetRoleData.h"
#include "state/RoleRedPoint.h"

PerLogin<UserInstance> UserInstance::instance;

void UserInstance::Reset() {
  Resettable::ResetLogin();
  Global->ForgetPlayer();
}

void UserInstance::SetUserData(Rec<::UserData> data) {
  // The time has to be read here, because the next line moves the record away. Null data leaves
  // the clock as it is and makes isLogin false.
  if (data && data->player) SetServerTime(data->player->serverTime);
  instance->USER_DATA = std::move(data);
}

Rec<::PlayerCareer> UserInstance::PlayerCareer() {
  return instance->playerExtra ? instance->playerExtra->career : nullptr;
}
void UserInstance::SetPlayerCareer(Rec<::PlayerCareer> career) {
  if (instance->playerExtra) instance->playerExtra->career = std::move(career);
}
Rec<::DailyInfo> UserInstance::DailyInfo() {
  return instance->playerExtra ? instance->playerExtra->dailyInfo : nullptr;
}
void UserInstance::SetDailyInfo(Rec<::DailyInfo> daily) {
  if (!instance->playerExtra) return;
  // The new record must be in place before the two updates, since both read it back through
  // playerExtra.
  instance->playerExtra->dailyInfo = std::move(daily);
  UpdateTenLuckyDrawRedPoint();
  UpdateArenaRedPoint();
}

// --- Bag

Rec<Pack> UserInstance::GetPack(int goodsId) {
  // The index creates an empty entry for unknown goods, so a miss is searched again at the next
  // call. A cached stack with count 0 is also looked up afresh, as the bag may hold another record
  // for the same goods by then. The search does not touch packCache, so the reference stays valid.
  Rec<Pack>& cached = instance->packCache[goodsId];
  if (!cached || cached->goodsCount == 0) cached = FindPackByGoodsId(goodsId);
  return cached;
}
Rec<Pack> UserInstance::FindPackByGoodsId(int goodsId) {
  if (!instance->playerExtra) return {};
  return instance->playerExtra->packList.Find([=](auto& pack) { return pack && pack->goodsId == goodsId; });
}
int UserInstance::GetCountInPack(int goodsId) {
  Rec<Pack> pack = GetPack(goodsId);
  return pack ? pack->goodsCount : 0;
}

// --- Characters, line-up, pets

namespace {
const List<int>& LineUp() {
  // The result is a reference, so an empty list that outlives the call stands in while no line-up
  // is loaded.
  static const List<int> none;
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  return extra && extra->playerDefaultRole ? extra->playerDefaultRole->rIds : none;
}
}  // namespace

Rec<PlayerRole> UserInstance::MyRole(int roleId) {
  if (!instance->playerExtra) return {};
  return instance->playerExtra->fighters.Find([=](auto& role) { return role && role->roleId == roleId; });
}

// The roles come in the order of the fighters list, not in that of the line-up.
List<PlayerRole> UserInstance::OnBattleRoles() {
  List<PlayerRole> roles;
  if (instance->playerExtra)
    for (const Rec<PlayerRole>& role : instance->playerExtra->fighters)
      if (role && LineUp().Contains(role->roleId)) roles.push_back(role);
  return roles;
}

int UserInstance::GetOnBattleRoleRebirth(int roleId) {
  Rec<PlayerRole> role = MyRole(roleId);
  return role && LineUp().Contains(roleId) ? role->rebirth : -1;
}

// A line-up being edited wins over the saved one; the result can be null before playerExtra is
// loaded.
Rec<PlayerDefaultRole> UserInstance::TempPlayerDefaultRole() {
  if (Rec<PlayerDefaultRole> edited = Hooks::EditedLineUp()) return edited;
  return instance->playerExtra ? instance->playerExtra->playerDefaultRole : nullptr;
}

int UserInstance::GetTotalFighting() { return instance->totalFighting = Hooks::TeamPower(LineUp()); }

// The first call after isFirstGetFighting was set just takes the current power as the base. While
// a battle is open the old value is kept, so the change is not lost: from 1000 to 1200 during a
// battle shows nothing, and the next call after it shows +200 from 1000.
void UserInstance::SetFightingText() {
  UserInstance& user = *instance;
  user.curTotalFighting = Hooks::TeamPower(LineUp());
  if (user.isFirstGetFighting) {
    user.isFirstGetFighting = false;
    user.oldTotalFighting = user.curTotalFighting;
  } else if (int change = user.curTotalFighting - user.oldTotalFighting; change && !Hooks::BattleIsOpen()) {
    Hooks::ShowPowerChange(user.oldTotalFighting, change);
    user.oldTotalFighting = user.curTotalFighting;
  }
}

List<PetRoleData>& UserInstance::petData() {
  // A call before playerExtra arrives returns the empty list and leaves the flag unset, so that a
  // later call still builds it. The flag, not the list's size, marks it as built, so a player
  // without pets is not gone through again.
  if (!instance->petsBuilt && instance->playerExtra) {
    instance->petsBuilt = true;
    for (const Rec<PlayerPet>& pet : instance->playerExtra->petList)
      if (pet) instance->pets.push_back(New<PetRoleData>(pet));
  }
  return instance->pets;
}

// --- Server time

int64_t UserInstance::GetServerTime() { return instance->Delta_T + GameTool::TimeStamp() * 1000; }
DateTime UserInstance::GetServerDateTime() { return GameTool::GetNowTime(GetServerTime()); }
void UserInstance::SetServerTime(int64_t ms) {
  // Zero or a negative time counts as not given and keeps the earlier offset.
  if (ms > 0) instance->Delta_T = ms - GameTool::TimeStamp() * 1000;
}

// --- Red points

void UserInstance::ReloadRedPoint(bool forceReload) {
  List<::RoleRedPoint>& points = instance->RoleRedPoint;
  // Existing points are kept unless a reload is forced; an empty list is built again at each call.
  if (!instance->playerExtra || (!points.empty() && !forceReload)) return;
  points.clear();
  for (const Rec<PlayerRole>& role : instance->playerExtra->fighters) {
    if (!role) continue;
    auto point = New<::RoleRedPoint>();
    // The role must be set before UpdateAll. GetRoleRedPoint also relies on it, as it reads each
    // point's role without a test.
    point->role = role;
    point->UpdateAll();
    points.push_back(point);
  }
}

Rec<::RoleRedPoint> UserInstance::GetRoleRedPoint(int roleId) {
  ReloadRedPoint(false);
  return instance->RoleRedPoint.Find([=](auto& point) { return point->role->roleId == roleId; });
}

// The table row with gateId 0 carries the level at which the arena opens; without such a row it is
// 10.
static int ArenaOpensAtLevel() {
  auto arena = XmlSysConfig::ChallengeDefineList().Find([](auto& row) { return row && row->gateId == 0; });
  return arena ? arena->enterLimit : 10;
}

void UserInstance::UpdateArenaRedPoint() {
  Rec<::DailyInfo> daily = DailyInfo();
  // Without these records the flag keeps its last value.
  if (!daily || !daily->dailyArenaInfo || !UserData()) return;
  const DailyArenaInfo& arena = *daily->dailyArenaInfo;
  // waitTime is compared in whole seconds: at 61999 ms the left side is 61, so a waitTime of 62
  // has not been reached yet.
  instance->RedPoint.hasBattleArenaCan = GetServerTime() / 1000 >= arena.waitTime && arena.count < arena.countMax &&
                                         UserData()->level >= ArenaOpensAtLevel();
}
void UserInstance::UpdateArenaRedPointOnUpgrade(const Rec<Player>& player) {
  // The level comes from the record passed in, not from UserData, and this can raise the flag but
  // not lower it.
  if (player && player->level >= ArenaOpensAtLevel()) instance->RedPoint.hasBattleArenaCan = true;
}

void UserInstance::UpdateTenLuckyDrawRedPoint() {
  constexpr int kFreeDrawsADay = 5;
  const Rec<PlayerExtra>& extra = instance->playerExtra;
  if (!extra) return;
  int64_t now = GetServerTime();
  // Here the times are compared in milliseconds, without the division used for the arena. The two
  // flags depend on separate records, so either can be updated while the other record is absent.
  if (extra->dailyInfo)
    instance->RedPoint.hasNormalOneFreeTime =
        now >= extra->dailyInfo->normalOneFreeTime && extra->dailyInfo->normalOneNum < kFreeDrawsADay;
  if (extra->lastingInfo) instance->RedPoint.hasPremiumOneFreeTime = now >= extra->lastingInfo->premiumOneFreeTime;
}

// --- Newbie guide

void UserInstance::SetPlayerGuide(const Rec<PlayerGuide>& guide) {
  instance->localPlayerGuideMirror = guide;
  // The reset comes before the null test, so that a null guide also ends whatever was running.
  Guider().Reset();
  if (!guide) return;
  GuideEnd::Check(*guide);
  Guider().Init(*guide);
  Guider().Next(guide->bigStep, guide->smallStep);
}

void UserInstance::ResumeGuide() {
  // Cleared before the main guide goes on, because the callback set by CheckSubGuide writes steps
  // into a feature's own field.
  Guider().AfterNext = nullptr;
  instance->guiderCurrent = nullptr;
  Guider().Reset();
  if (const Rec<PlayerGuide>& saved = instance->localPlayerGuideMirror) Guider().Next(saved->bigStep, saved->smallStep);
}

void UserInstance::CheckSubGuide(int module) {
  // Pairs each module with the field that holds its progress, so that one loop can read and write
  // any of them.
  static const std::pair<int, int PlayerGuide::*> guides[] = {
      {PlayerGuide::BIG_DOLLHOUSE, &PlayerGuide::dollhouse}, {PlayerGuide::BIG_HOUSEITEM, &PlayerGuide::houseItem},
      {PlayerGuide::BIG_RADAR, &PlayerGuide::radar},         {PlayerGuide::BIG_GOLDFB, &PlayerGuide::goldFb},
      {PlayerGuide::BIG_EXPFB, &PlayerGuide::expFb},         {PlayerGuide::BIG_STARFB, &PlayerGuide::starFb},
      {PlayerGuide::BIG_ARENA, &PlayerGuide::arena},         {PlayerGuide::BIG_COMBINE, &PlayerGuide::combine},
      {PlayerGuide::BIG_RELATION, &PlayerGuide::relation},
  };
  constexpr int kArenaIsOver = 29;
  Rec<PlayerGuide> saved = instance->localPlayerGuideMirror;
  for (auto [big, progress] : guides) {
    if (big != module || !saved) continue;
    // Progress 29 still resumes the lesson; from 30 on nothing is started.
    if (big == PlayerGuide::BIG_ARENA && saved->arena > kArenaIsOver) return;
    // The callback holds the record itself, so steps go to the record the lesson began with even
    // if the mirror is replaced meanwhile.
    Guider().AfterNext = [saved, progress = progress](int small) { (*saved).*progress = small; };
    return Guider().Next(big, (*saved).*progress);
  }
  // Reached for a module without a guide of its own, or when no guide is saved.
  Guider().AfterNext = nullptr;
}

// --- League notice, costume shop, first login

void UserInstance::DoCacheLeagueNotice(std::string notice) {
  instance->cachingNotice = std::move(notice);
  instance->cachingNoticeTime = Clock::Real();
}
// The initial time of -150 makes a fresh login count as not cached: with the clock at 0 the
// difference is 150, which is not below 150. A notice stored at 40 holds until just before 190.
bool UserInstance::IsLeagueNoticeCached() { return Clock::Real() - instance->cachingNoticeTime < 150; }

void UserInstance::SetRoleGarmentMallConfList(const List<RoleGarmentMallConf>& rows) {
  instance->RoleGarmentMallConfList = rows;
  // If two rows share a garmentId, the later one is what the lookup by id finds.
  for (const Rec<RoleGarmentMallConf>& row : rows)
    if (row) instance->RoleGarmentMallConfDict[row->garmentId] = row;
}
Rec<RoleGarmentMallConf> UserInstance::GetRoleGarmentMallConfById(int garmentId) {
  // Uses find rather than the index, so asking for an unknown id adds no empty entry.
  auto found = instance->RoleGarmentMallConfDict.find(garmentId);
  return found == instance->RoleGarmentMallConfDict.end() ? nullptr : found->second;
}

void UserInstance::DoFirstLoginLoad() {
  // Sets the flag and tests its old value in one step, so later calls in the same login return
  // here.
  if (std::exchange(instance->firstLoginLoad, true)) return;
  DoLoadMallConfData();
  // Login() owns the callback, so an answer that comes after the logout does not reach the next
  // player.
  ReqZubChat().QueryShieldPlayers(
      On(Login(), [](const List<SuperPlayerInfo>& players) { Hooks::SetShieldPlayers(players); }));
}
void UserInstance::DoLoadMallConfData() {
  // An empty answer leaves the list empty, so the next call asks again.
  if (instance->RoleGarmentMallConfList.empty())
    ReqRoleGarment().QuerayMallGarment(On(Login(), &UserInstance::SetRoleGarmentMallConfList));
}
