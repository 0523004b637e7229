/*
 * Fills a pet's display data from two sources: Show copies the table row, and Own adds the
 * player's growth and quality. Each constructor starts from what it is given and looks up the rest
 * by id. A missing source leaves the defaults in place.
 */
#include "state/PetRoleData.h"

#include "config/XmlSysConfig.h"
#include "entities/PetConfig.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerPet.h"
#include "state/UserInstance.h"

static Rec<PlayerPet> OwnPet(int id) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra) return {};
  return extra->petList.Find([=](auto& pet) { return pet && pet->petId == id; });
}

PetRoleData::PetRoleData(int petId) : id(petId) {
  Rec<PetConfig> row = XmlSysConfig::FindPetConfigById(petId);
  Show(row);
  // An id without a table row stays unowned, even if the player has a record of it.
  if (row) Own(OwnPet(petId));
}
PetRoleData::PetRoleData(const Rec<PlayerPet>& own) : id(own->petId) {
  Show(XmlSysConfig::FindPetConfigById(id));
  Own(own);
}
PetRoleData::PetRoleData(const Rec<PetConfig>& row) : id(row->id) {
  Show(row);
  Own(OwnPet(id));
}

void PetRoleData::Show(const Rec<PetConfig>& row) {
  if (!row) return;
  name = row->name, introduce = row->description, attackIntroduce = row->skillDesc;
  modelId = row->modelId, element = row->element;
  isBoss = row->isBoss > 0;
  // A zoomRate of 150 gives a scale of 1.5 on each axis.
  petScale = GetScale(row->zoomRate);
}
void PetRoleData::Own(const Rec<PlayerPet>& own) {
  isHave = static_cast<bool>(own);
  if (own) growth = own->growth, quality = own->quality;
}
