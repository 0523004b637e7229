#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/LeagueMonsterRing.h"

// One of the guardian's four magical powers, as it helps the members: on the summary and on a character's card.
//   <include template="UIPrefab/LeagueMonster/MagicalPowerItem" field="magicalItem" at="-80,20"/>
class MagicalPowerItem : public Component {
 public:
  FIELD(Sprite, magicalAttriSprite);
  FIELD(Label, magicalLevel);
  FIELD(Label, magicalInfo);
  FIELD(SceneObject, magicalLock);
  void init(const Rec<LeagueMonsterRing>& ring);

  static bool Locked(const LeagueMonsterRing& ring) { return ring.level < 1; }
  static std::string Title(const LeagueMonsterRing& ring);  // its level, or what it strengthens while it is locked
  static std::string Gives(const LeagueMonsterRing& ring);
};
