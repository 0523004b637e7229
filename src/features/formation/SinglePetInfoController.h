#pragma once
#include "state/PetRoleData.h"
#include "ui/BaseController.h"

// The card of one pet, a window over any screen. Source: where it can be caught; Details: what it gives.
struct SinglePetInfoController : EasyBaseController<class SinglePetInfoView> {
  enum PetInfoType { Source, Details };
  Rec<PetRoleData> petRoleData;
  PetInfoType gotoPanelType = Details;

  static void Show(const Rec<PetRoleData>& pet, PetInfoType page = Details);
};
