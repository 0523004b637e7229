#include "features/formation/SinglePetInfoController.h"
#include "hub/MainGameController.h"
#include "program/Pictures.h"
#include "ui/UIManager.h"

// Line-ups, pets and helpers.

PICTURE(pet_card, "level60", 2) {
  UIManager::NextMoudle(New<MainGameController>());
  SinglePetInfoController::Show(New<PetRoleData>(21));
}
PICTURE(pet_source, "level60", 2) {
  UIManager::NextMoudle(New<MainGameController>());
  SinglePetInfoController::Show(New<PetRoleData>(4), SinglePetInfoController::Source);
}
