#pragma once
#include "server/game/Account.h"

// What a character can do follows from all that her player has of her: level and grade, equipment, ring, strengthening, the
// golden lion's slots, and the skills that work by themselves. After changing any of it by hand say Look: it works her
// attributes out anew and tells the player.
namespace server::Growth {
Rec<PlayerRole> RoleOf(const Account& me, int roleId);  // none: he hasn't got her
PlayerRole& NeedRole(Account& me, int roleId);          // refuses without her
void Look(Account& me, PlayerRole& role);
void Join(Account& me, const Rec<PlayerRole>& role);  // somebody new, with what everybody wears from the start
void Train(Account& me, PlayerRole& role);            // equipment and skills as they usually are at her level
Rec<LevelAndExp> GainExp(Account& me, PlayerRole& role, int64_t exp);  // up to the player's level; tells what it did
void Complete(Account& me);                                            // what players stored by an earlier server lack

// What she can do beside these: bonds make those stronger who stand together.
Rec<PlayerRoleAttr> Beside(const PlayerRole& role, const List<int32_t>& team);
int Power(const Account& who, const List<int32_t>& team);  // of them together, as clients show it

// --- Skills, by their places from 0 on
constexpr int kSkills = 4;
bool SkillOpen(const PlayerRole& role, int place);
int& SkillLevel(PlayerRole& role, int place);
int SkillId(const PlayerRole& role, int place);
int HealingPercent(const PlayerRole& role);  // how much more she heals in battles

// --- Equipment, kinds 1 to 6
constexpr int kKinds = 6;
RoleEquip& Equip(Account& me, int roleId, int kind);

// --- Ring
constexpr int kHoles = 6;
List<RingPassiveSkill>& Ring(Account& me, int roleId);
List<RingPassiveSkill> SeenRing(const Account& who, int roleId);  // keeps nothing: for others, who ask for anybody
double RingChance(const Account& me, int roleId,
                  int effectId);  // of a condition that she brings upon whom she hits; 0 to 1

// --- Strengthening, and the golden lion
Rec<RoleStrengthenConf> Strengthening(int level);
List<RoleLionData>& Lion(Account& me, const PlayerRole& role);  // three slots, as her level and grade open them
int LionLevel(Account& me, PlayerRole& role);                   // that a step gives now: equipment and skills together
Rec<PlayerRoleAttr> OfLion(int level);
}  // namespace server::Growth
