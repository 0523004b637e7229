#pragma once
#include "engine/Callback.h"
#include "entities/Records.h"

// The show of somebody or something just obtained, as a window over the current screen.
namespace ObtainedShow {
enum Type { ROLE, FITMENT, PET, GOTROLE, Tree };
struct What {
  Type type = ROLE;
  int roleId = 0;                   // the character's card, or furniture
  Rec<RoleGarmentConf> roleConf{};  // what she wears
  Rec<PetAward> petAward{};
};
// What follows runs when it has closed. False: there is no such show, and nothing runs.
bool Open(const What& what, Callback<> then = {});
}  // namespace ObtainedShow
