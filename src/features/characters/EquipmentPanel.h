#pragma once
#include "engine/ui/Button.h"
#include "features/characters/EquipBuyPanel.h"
#include "features/characters/EquipSlot.h"
#include "features/characters/Growth.h"
#include "ui/Replies.h"

class PlayerProperty;
struct RoleEquip;

// One of the six things that a character wears: what its next level brings and takes.
class EquipmentPanel : public Component {
 public:
  FIELD(Label, equName);
  FIELD(Label, equLevel);
  FIELD(EquipSlot, equFrame);
  FIELDS(Sprite, attribIcon);  // of the two attributes, now and next
  FIELDS(Label, attribNum);    // the same
  FIELDS(PropItem, materialList);
  FIELD(Label, costLabel);
  FIELD(EquipBuyPanel, buyPanel);
  HANDLER(OnClickUpLevel);
  HANDLER(OnClickUpLevelAll);
  HANDLER(OnClickClose);
  HANDLER(OnClickBuyButton);

  void Init(PlayerProperty& tab, int type);
  int Type() const { return type_; }
  void Awake() override;

 private:
  void UpdatePanel();
  void UpdateMaterials();
  void UpLevelAll();
  void Raised(const List<RoleEquip>& equips);
  Routine SoundSoon();

  Ref<PlayerProperty> tab_;
  int type_ = 0, roleId_ = 0;
  bool isMaterialEnough_ = false;
  Newest hers_;
};
