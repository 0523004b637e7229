/*
 * Shows what was won: the first pet or character card gets a window of its own, and the list pops
 * up as a whole when there is none or that window does not open.
 */
#include "features/activities/Obtained.h"

#include "config/ItemIds.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "ui/Awards.h"
#include "ui/Open.h"

namespace {
bool Show(const Award& award, const Callback<>& then) {
  return static_cast<bool>(OpenWindow<GetSingleRoleConroller>([&](auto& show) {
    show.callBack = then;
    if (award.type == Award::TYPE_PET) show.type = GetSingleType::PET, show.petId = award.itemId;
    else show.RoleId = award.itemId;
  }));
}
}  // namespace

// The 0 for other items also serves as a "no" in the search below.
int RoleOfCard(int itemId) { return ItemIds::IsWholeRoleCard(itemId) ? ItemIds::RoleOfCard(itemId) : 0; }

void ShowObtained(const List<Award>& awards, Callback<> then) {
  const Rec<Award> somebody =
      awards.Find([](auto& award) { return award->type == Award::TYPE_PET || RoleOfCard(award->itemId); });
  if (!somebody || !Show(*somebody, then)) ShowAwards(awards, then);
}
