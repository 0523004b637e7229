/*
 * Keeps one battle for each account on its shelf and fights it wave by wave. Begin overwrites the
 * line-ups, the rules and the last wave; a RunningBattle made later binds references to these
 * entries and refuses if the kind or id differs. Next and Revive decide whether a fight is
 * allowed, and both end in Play, which fights, stores the wave and calls `ended` when the last
 * wave is over or one is lost. As the members are references, whatever changes in them is kept
 * with the account.
 */
#include "server/game/RunningBattle.h"

#include "server/game/World.h"

namespace server {
namespace {
constexpr int kNoSuchBattle = 30001, kNoRevival = 31007;
// Places in the list that Begin fills in this same order. Each boost takes three, for attack,
// defence and speed: kBoost is 4, kEnemyBoost 7, kAlly 10 and kRules 11.
enum Rule { kEnemy, kEnemyPet, kLongest, kRevivals, kBoost, kEnemyBoost = kBoost + 3, kAlly = kEnemyBoost + 3, kRules };

// The hit points were raised in the line-up.
auto Favour(const List<int64_t>& rules, int first) {
  // Holds the list by reference, so it must not outlive it. A boost of 20 makes 180 of an attack
  // of 150.
  return [&rules, first](int, PlayerRoleAttr& attr, int&) {
    auto raise = [&](int& value, int kind) { value += value * static_cast<int>(rules[first + kind]) / 100; };
    raise(attr.attack, 0), raise(attr.defence, 1), raise(attr.speed, 2);
  };
}
}  // namespace

Rec<BattlePosInfo> RunningBattle::Begin(Account& me, const Setup& setup) {
  auto lineUps = New<BattlePosInfo>();
  lineUps->progressId = NewId(me.world);
  lineUps->left.push_back(setup.own);
  lineUps->right = setup.waves;
  lineUps->enemyPetId = setup.enemyPet;
  me.kept.Get<std::string>("battle.kind") = setup.kind;
  me.kept.Get<Rec<BattlePosInfo>>("battle.lineUps") = lineUps;
  me.kept.Get<List<int64_t>>("battle.what") = setup.what;
  me.kept.Get<List<int64_t>>("battle.rules") = {setup.enemy ? setup.enemy->id : 0,
                                                setup.enemyPet,
                                                setup.longest,
                                                setup.revives,
                                                setup.boost.attack,
                                                setup.boost.defence,
                                                setup.boost.speed,
                                                setup.enemyBoost.attack,
                                                setup.enemyBoost.defence,
                                                setup.enemyBoost.speed,
                                                setup.ally ? setup.ally->id : 0};
  // Done once, on the line-up that every wave uses; in Play it would be added again with each
  // wave.
  Battle::Toughen(*setup.own, setup.boost.hp);
  for (const Rec<TeamPosInfo>& wave : setup.waves) Battle::Toughen(*wave, setup.enemyBoost.hp);
  // Otherwise Next would take the last wave of the battle before for one of this battle.
  me.kept.Get<Rec<BattleField>>("battle.wave") = nullptr;
  return lineUps;
}

int64_t RunningBattle::NewId(World& world) { return ++world.kept.Get<int64_t>("battle.last"); }

RunningBattle::RunningBattle(Account& me, const std::string& kind, int64_t progressId)
    : me_(me),
      lineUps_(me.kept.Get<Rec<BattlePosInfo>>("battle.lineUps")),
      what_(me.kept.Get<List<int64_t>>("battle.what")),
      rules_(me.kept.Get<List<int64_t>>("battle.rules")),
      wave_(me.kept.Get<Rec<BattleField>>("battle.wave")) {
  if (!lineUps_ || lineUps_->progressId != progressId || me.kept.Get<std::string>("battle.kind") != kind)
    throw Refused{kNoSuchBattle, ""};
  // A shorter list is filled up with zeros, which mean no boost and no ally, so each Rule can be
  // read.
  rules_.resize(kRules);
}

RunningBattle::RunningBattle(Account& me, const std::string& kind)
    : RunningBattle(me, kind, [&] {
        // Takes the id from the battle itself, so that only the kind is compared. Without a battle
        // the other constructor refuses.
        const Rec<BattlePosInfo>& lineUps = me.kept.Get<Rec<BattlePosInfo>>("battle.lineUps");
        return lineUps ? lineUps->progressId : 0;
      }()) {}

TeamPosInfo& RunningBattle::Own() const { return *lineUps_->left[0]; }
TeamPosInfo& RunningBattle::Enemies(int wave) const { return *lineUps_->right[wave - 1]; }

Rec<BattleField> RunningBattle::Next(int wave, int petId, const Ended& ended) {
  // After wave 1, asking for 1 gives the kept field, 2 is fought if 1 was won, and 3 is refused.
  const int last = wave_ ? wave_->wave : 0;
  if (wave == last) return wave_;  // the answer was lost: the same battle again
  if (wave != last + 1 || wave > lineUps_->right.size() || (last && !wave_->record->leftWin))
    throw Refused{kNoSuchBattle, ""};
  return Play(wave, petId, ended);
}

Rec<BattleField> RunningBattle::Revive(const Ended& ended) {
  if (!wave_ || !wave_->revive) throw Refused{kNoRevival, ""};
  // Cleared before Play, which reads it to say whether a loss may be fought again.
  rules_[kRevivals] = 0;
  Battle::Heal(Own());
  return Play(wave_->wave, 0, ended);
}

Rec<BattleField> RunningBattle::Play(int wave, int petId, const Ended& ended) {
  // Ids are kept instead of pointers, which would not outlive the server. 0 stands for monsters.
  const Account* enemy = rules_[kEnemy] ? me_.world.Find(rules_[kEnemy]) : nullptr;
  const Account* own = rules_[kAlly] ? me_.world.Find(rules_[kAlly]) : &me_;
  Rec<BattleField> field =
      Battle::Fight({lineUps_->left[0], own, petId, Favour(rules_, kBoost)},
                    {lineUps_->right[wave - 1], enemy, static_cast<int>(rules_[kEnemyPet]),
                     grown_.favour ? grown_.favour : Favour(rules_, kEnemyBoost), grown_.skillLevel},
                    static_cast<int>(rules_[kLongest]));
  field->wave = wave, field->progressId = lineUps_->progressId;
  field->terminal = wave == lineUps_->right.size();
  field->revive = !field->record->leftWin && rules_[kRevivals];
  // The kept record is the one that `ended` fills in, so a repeated answer has the awards too.
  wave_ = field;
  if (field->terminal || !field->record->leftWin) {
    ended(*field);
    me_.Did(field->record->leftWin ? Deed::WonFight : Deed::LostFight);
  }
  return field;
}
}  // namespace server
