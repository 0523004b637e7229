/*
 * Turns a battle record into readable log lines. Dump writes the left line-up first, then a
 * heading for each new round and one text per record line, joined from what Actor, Effect and
 * Defender return. The winner comes last. Nothing in the battle is changed, and all output goes
 * through Log::e.
 */
#include "not_used_yet/LiveHelper.h"

#include "engine/Texts.h"
#include "entities/AttackEffect.h"
#include "entities/Attacker.h"
#include "entities/AttackerSnap.h"
#include "entities/BattleField.h"
#include "entities/BattleLine.h"
#include "entities/BattleRecord.h"
#include "entities/BattleResult.h"
#include "entities/BattleTeam.h"
#include "entities/RoleBuffEffect.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/TinyRole.h"
#include "net/Log.h"

namespace {
const char* Side(bool left) { return left ? "True" : "False"; }
const char* Fallen(const AttackerSnap& unit) { return unit.isAlive ? "" : "[挂了]"; }

// A line without an attacker gives an empty text, so its log entry begins with the effects.
// Doubled braces print a brace, so 120 hit points appear as HP={120}.
std::string Actor(const BattleLine& line) {
  if (!line.attacker) return "";
  const AttackerSnap& a = *line.attacker;
  std::string text = "[BUFF";
  for (const auto& buff : a.buff) text += fmt::format("({})", buff->effectType);
  text += fmt::format("]{}{}{} HP={{{}}} anger={{{}}}", Fallen(a), Side(a.isLeft), a.roleId, a.hp, a.anger);
  for (const auto& sub : line.subAttacker)
    text += fmt::format(" 协同 {}{}{} HP={{{}}}", Fallen(*sub), Side(sub->isLeft), sub->roleId, sub->hp);
  return text + fmt::format(" 使用了技能【{}】 ，造成 ", a.skillId);
}

// All hits of one effect stay together: values 30 and 45 print as [30,45].
std::string Effect(const AttackEffect& e) {
  std::string buffs;
  for (const auto& buff : e.buff) buffs += std::to_string(buff->effectType);
  return fmt::format("{}{}受到魔法{}攻击效果为[{}]伤害为[{}]怒气值为??  BUFF[{}]", Side(e.defencerLeft),
                     e.defenceRoleId, e.magicId, e.attackType, fmt::join(e.hp, ","), buffs);
}

std::string Defender(const AttackerSnap& d) {
  std::string text = "[BUFF ";
  for (const auto& buff : d.buff) text += fmt::format("({}|{}|{})", buff->effectType, buff->ups, buff->downs);
  return text + fmt::format("]{}{}{}{}   剩余HP{{{}}}   和    ", d.isHurt ? "[受伤]" : "[没受伤]", Fallen(d),
                            Side(d.isLeft), d.roleId, d.hp);
}
}  // namespace

void LiveHelper::Dump(const BattleField& bf) {
  std::string lineUp = "[左边上阵：";
  if (bf.left)
    for (const auto& unit : bf.left->attackerSnap) lineUp += std::to_string(unit->roleInfo->modelId) + ",";
  Log::e(lineUp + "]\n");
  // Starts below any round counted from zero, so that the first line gets its heading too.
  int round = -1;
  for (const auto& line : bf.record->list) {
    // The assignment inside the call prints the round and remembers it, so following lines of the
    // same round add no heading.
    if (line->round != round) Log::e(fmt::format("ROUND:{}\n", round = line->round));
    std::string text = Actor(*line);
    int killed = 0;
    for (const auto& effect : line->list) text += Effect(*effect);
    // Counts the defenders that this line shows as fallen, for the separate kill entry below.
    for (const auto& unit : line->defencers) text += Defender(*unit), killed += !unit->isAlive;
    Log::e(text);
    if (killed) Log::e("[击杀]" + std::to_string(killed));
  }
  // The left side is named only when a result exists and says so; every other case prints the
  // right side.
  Log::e(bf.result && bf.result->leftWin ? "左边胜" : "右边胜");
}
