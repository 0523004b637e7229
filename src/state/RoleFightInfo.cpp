/*
 * Turns a character's figures into one power number and applies bond bonuses to them. Construction
 * and each merge end in checkFighting, so the power matches the figures afterwards; whoever
 * changes a field directly has to call it.
 */
#include "state/RoleFightInfo.h"

#include <algorithm>
#include <limits>

#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RelationConf.h"

namespace {
// Clamped first, because converting a double outside the int32 range is undefined. The fraction is
// dropped: 12.9 gives 12.
int32_t Whole(double value) {
  using Limits = std::numeric_limits<int32_t>;
  return static_cast<int32_t>(std::clamp<double>(value, Limits::min(), Limits::max()));
}
// Rates are in ten-thousandths on top of the whole. Single precision, as everywhere where power is compared.
int32_t Grown(float value, int64_t rate) { return Whole(value * static_cast<float>(rate + 10000) / 10000.f); }
}  // namespace

RoleFightInfo::RoleFightInfo(const PlayerRole& role) {
  if (role.attr) {
    const PlayerRoleAttr& a = *role.attr;
    attack = a.attack, defence = a.defence, maxhp = a.maxhp, speed = a.speed;
    hit = a.hit, hitRes = a.hitRes, crit = a.crit, critRes = a.critRes;
  }
  checkFighting();
}

void RoleFightInfo::checkFighting() {
  float body = static_cast<float>(attack) / 3.f + static_cast<float>(defence) / 7.f;
  body += static_cast<float>(maxhp) / 80.f;
  body += static_cast<float>(speed) / 3.f;
  // Attack 300, defence 70, maxhp 800 and speed 30 give 100 + 10 + 10 + 10 = 130. Starting in
  // double keeps the integer sums from overflowing.
  fighting = Whole(std::max(static_cast<double>(hit) + body + hitRes + crit + critRes, 1.0));
}

void RoleFightInfo::multiplyMerge(const RelationConf& relationConf) {
  if (const Rec<PlayerRoleAttr>& bonus = relationConf.attr) {
    // Bonds compound: 1000 with a rate of 500 gives 1050, and a second such bond 1102.
    attack = Grown(static_cast<float>(attack), bonus->attack);
    defence = Grown(static_cast<float>(defence), bonus->defence);
    maxhp = Grown(static_cast<float>(maxhp), bonus->maxhp);
    speed = Grown(static_cast<float>(speed), bonus->speed);
    // These four are added as plain amounts, not as rates.
    hit += bonus->hit, hitRes += bonus->hitRes, crit += bonus->crit, critRes += bonus->critRes;
  }
  checkFighting();
}
