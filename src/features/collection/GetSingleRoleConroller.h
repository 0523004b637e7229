#pragma once
#include "entities/DollHouseTreeInfo.h"
#include "entities/PetAward.h"
#include "entities/RoleGarmentConf.h"
#include "ui/BaseController.h"

enum class GetSingleType {
  ROLE,     // a character, also in a garment that she has just got
  FITMENT,  // a piece of furniture
  PET,
  GOTROLE,  // a character who was there already: her card became a name card
  Tree,     // the coin tree has grown into another shape
};

// Shows one thing that the player has just got. Whoever gives it sets the fields of its kind and opens this, as a full
// screen or as a window:
//   OpenWindow<GetSingleRoleConroller>([&](auto& show) { show.RoleId = 3000 + 10 * roleId; });
struct GetSingleRoleConroller : EasyBaseController<class GetSingleRoleView> {
  GetSingleType type = GetSingleType::ROLE;
  int RoleId = 0;                                     // characters: of her card; furniture: its own
  Rec<RoleGarmentConf> roleConf;                      // the garment in which the character shows
  Rec<PetAward> petAward;                             // the pet, with what the player had before …
  int petId = 0;                                      // … or only its kind
  Rec<DollHouseTreeInfo> old_dhTreeInfo, dhTreeInfo;  // the tree before and now
  Callback<> callBack;                                // once, when the show closes
  bool isEnable = true;                               // false: the guide has opened it
};
