#pragma once
#include "engine/Rec.h"

struct RedPointInfo;

// The notification dots of the logged-in player: UserInstance::instance->RedPoint.hasNewMail. The server, the activity
// data and the screens raise them; only screens lower them, as the player looks.
struct RedPoint {
  static void SetRedPointData(const Rec<RedPointInfo>& info);  // takes over what the server has to show
  static void ResetRedPointData();                             // at login, before the first of these
  static void SetActivityRedPoint();                           // looks through the activities for rewards to take
  static void SetShareRedPoint();                              // asks the server about invited players
  static bool ActivityOpen(int id);

  bool hasNormalOneFreeTime = false, hasPremiumOneFreeTime = false;  // a free draw
  bool hasNewPrivateTalk = false, hasNewServiceTalk = false, hasNewLeagueTalk = false, hasNewGlobalTalk = false;
  bool hasBattleArenaCan = false;  // an arena fight is possible

  // 1 shows the dot, 0 hides it.
  int hasTaskAwardReceive = 0, hasAchieAwardReceive = 0;
  int hasNewMail = 0, hasNewRobRcord = 0, hasNewArenaRecord = 0;
  int hasFriendEnergy = 0, hasFriendApplied = 0, hasSOSFriend = 0;
  int hasSevenDaysAward = 0, hasSignIn = 0, hasLevelAward = 0, hasFestivalAward = 0, hasFirstChargeAward = 0;
  int hasEntryAward = 0, hasAssistanceAward = 0, hasSuperAward = 0, hasTogetherAward = 0, hasFamilyAward = 0;
  int hasFundAward = 0, hasTotalChargeAward = 0, hasTotalCostAward = 0, hasVipDaliyAward = 0, hasHotValueAward = 0;
  int hasExchangeAward = 0, hasNewRoleAward = 0, newDropActivity = 0, hasInvitationAward = 0;
  int hasTeacherRedPoint = 0, haseGraduationRedPoint = 0, hasChargeGet = 0, hasChargeSign = 0;
  int hasFairlyBag = 0, hasPeopleBag = 0;
  int hasLeagueTask = 0, hasLeagueMemberCheck = 0;
  int haseReturnBackRedPoint = 0, hasSecondAwardRedPoint = 0, hasOnLineRedPoint = 0;
  int hasAdLottery = 0, hasAdSign = 0, hasDailyGift = 0;
  int hasPassportAward = 0, hasExchange = 0;
};
