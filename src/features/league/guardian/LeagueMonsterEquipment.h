#pragma once
#include "engine/ui/ProgressBar.h"
#include "features/characters/EquipSlot.h"
#include "features/league/guardian/GuardianPanel.h"

// One piece that the guardian wears: what it gives now and at the next level.
class LeagueMonsterEquipment : public Component {
 public:
  FIELD(EquipSlot, equipmentFrame);
  FIELD(Label, equipmentName);
  FIELD(Label, equipmentLv);
  FIELDS(Sprite, attributeIcon);  // both of now, both of the next level
  FIELDS(Label, attributeLabel);
  FIELD(GuardianMaterial, materialIcon);
  FIELD(ProgressBar, expProgress);
  FIELD(Label, expLabel);
  HANDLER(OnClickPour);

  void init(int touchEqumentType);

 private:
  void Fill();
  void Raised(const Rec<LeagueMonster>& monster, const Rec<LeagueMonsterEquip>& equip);
  Rec<LeagueMonsterEquip> leagueMonsterEquip;
};
