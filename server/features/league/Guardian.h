#pragma once
#include "entities/League.h"
#include "entities/LeagueMonster.h"
#include "entities/LeagueMonsterEquip.h"
#include "server/game/World.h"

// The guardian of a league, which all its members raise.
//   Guardian guardian(me.world, me.player->leagueId);
//   guardian.Monster()->level
namespace server {
class Guardian {
 public:
  Guardian(World& world, int64_t league);  // a league that has none yet gets it here

  const Rec<LeagueMonster>& Monster() const { return monster_; }
  List<LeagueMonsterEquip>& Equips() const { return equips_; }  // kinds 7 to 10, in this order
  Rec<LeagueMonsterEquip> Equip(int type) const;                // refuses another kind
  void Wear(const LeagueMonsterConfig& look);                   // its level, its skills' levels and its powers stay
  void Look() const;                                            // after a change by hand: works out anew what it can do

  // The one of no league: it guards the mines that nobody holds.
  static Rec<LeagueMonster> Wild(List<LeagueMonsterEquip>& equips);

 private:
  Guardian(World& world, const Rec<League>& of);
  Rec<LeagueMonster>& monster_;
  List<LeagueMonsterEquip>& equips_;
};
}  // namespace server
