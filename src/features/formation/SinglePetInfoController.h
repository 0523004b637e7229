#pragma once
#include "state/PetRoleData.h"
#include "ui/BaseController.h"

// The card of one pet, a window over any screen. Source: where it can be caught; Details: what it gives.
struct SinglePetInfoController : EasyBaseController<class SinglePetInfoView> {
  enum PetInfoType { Source, Details };
  Rec<PetRoleData> petRoleData;
  PetInfoType gotoPanelType = Details;
  bool isMine = true;
  int charmLevel = 0;  // of another player, whose pet it is; 0: not known

  static void Show(const Rec<PetRoleData>& pet, PetInfoType page = Details);
  // What it gives him, or, of a kind that the player has none of, where that can be caught.
  static void ShowOthers(const Rec<PetRoleData>& pet, int charmLevel = 0);
};
