#pragma once
#include "features/characters/TempRole.h"
#include "ui/HeadIconItem.h"
#include "ui/PetHeadIcon.h"
#include "ui/PropItem.h"

struct HouseItem;
struct RoleGarmentConf;

// What is listed in the collection book, one class for each kind of cell. A tap opens the thing itself.

struct HandBookRoleItem : Component {
  FIELD(HeadIconItem, headIconItem);
  FIELD(SceneObject, iconMask);  // over what the player doesn't have
  FIELD(Label, label_Name);
  void Init(const Rec<TempRole>& role, const List<TempRole>& listed);  // the arrows of her screen step through the list
};

struct HandBookFitmentItem : Component {
  FIELD(PropItem, propItem);
  FIELD(SceneObject, iconMask);
  FIELD(Label, label_Name);
  void Init(const Rec<HouseItem>& item, bool isHave);
};

struct HandBookPetItem : Component {
  FIELD(PetHeadIcon, head);
  FIELD(Label, label_Name);
  void Init(const Rec<PetRoleData>& pet);
};

struct HandBookFashionItem : Component {
  FIELD(Sprite, selfBg);
  FIELD(PropItem, propItem);
  FIELD(Label, roleName);
  FIELD(Label, fashionName);
  FIELD(Label, face);
  FIELD(SceneObject, faceIcon);
  FIELD(Label, spInfo);
  void Init(const Rec<RoleGarmentConf>& garment, bool isHave, const List<TempRole>& roles);
};
