/*
 * Copies a player record into the flat values that screens read. The constructor fills them
 * through Renew, as a push does, then sets playerId and corrects two values.
 */
#include "state/UserData.h"

#include "entities/Player.h"

// The record must not be null. Renew comes first because both corrections test what it has just
// filled in.
UserData::UserData(const Rec<Player>& p) {
  Renew(p);
  playerId = p->playerId;
  if (energy < 0) energy = 0;
  if (leagueName.empty()) leagueName = "暂未加入家族";
}

void UserData::Renew(const Rec<Player>& p) {
  player = p;
  id = p->playerId;
  name = p->name;
  sex = p->sex;
  head = p->head, headPlus = p->headPlus, titlePlus = p->titlePlus;
  level = p->level, exp = p->exp, levelMaxExp = p->levelMaxExp;
  vipLevel = p->vipLevel;
  energy = p->energy, engeryRecover = p->engeryRecover;
  // The recovery span is in seconds, so it is scaled to milliseconds; the 64-bit factor keeps the
  // product from overflowing an int.
  nextRecoverEnegryTime = p->lastEnergyRecoverTime + int64_t{1000} * p->engeryRecover;
  diamond = p->diamond, gold = p->gold;
  arenaScore = p->score, pvpMatchToken = p->pvpMatchToken, friendShip = p->friendshipMedal;
  face = p->face, faceLevel = p->faceLevel, levelFace = p->levelFace, levelMaxFace = p->levelMaxFace;
  itemLockState = p->itemLockState;
  maxFriendCount = p->friendCountMax;
  power = p->power;
  leagueId = p->leagueId, leagueName = p->leagueName, title = p->title;
  leagueContribution = p->leagueContribution, personContribution = p->personContribution;
  servertime = p->serverTime;
}
