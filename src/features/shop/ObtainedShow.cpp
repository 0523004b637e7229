/*
 * Opens the screen for an obtained thing by its name, passing parameters by name too, so a
 * misspelt one is not caught by the compiler.
 */
#include "features/shop/ObtainedShow.h"

#include "entities/PetAward.h"
#include "entities/RoleGarmentConf.h"
#include "ui/ScreenNamed.h"

bool ObtainedShow::Open(const What& what, Callback<> then) {
  ScreenNamed show("GetSingleRoleConroller");
  show.With("type", what.type).With("RoleId", what.roleId);
  if (then) show.With("callBack", then);
  if (what.roleConf) show.With("roleConf", what.roleConf);
  if (what.petAward) show.With("petAward", what.petAward);
  return show.AsWindow().OpenIfThere();
}
