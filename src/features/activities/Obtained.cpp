#include "features/activities/Obtained.h"

#include "ui/Awards.h"
#include "ui/ScreenNamed.h"

namespace {
constexpr int kFirstCard = 3000, kLastCard = 5000;
enum { kRole = 0, kPet = 2 };  // what the show is about

bool Show(const Award& award, const Callback<>& then) {
  ScreenNamed show("GetSingleRoleConroller");
  show.With("callBack", then).AsWindow();
  if (award.type == Award::TYPE_PET) return show.With("type", kPet).With("petId", award.itemId).OpenIfThere();
  return show.With("type", kRole).With("RoleId", award.itemId).OpenIfThere();
}
}  // namespace

int RoleOfCard(int itemId) { return itemId >= kFirstCard && itemId <= kLastCard ? (itemId - kFirstCard) / 10 : 0; }

void ShowObtained(const List<Award>& awards, Callback<> then) {
  const Rec<Award> somebody =
      awards.Find([](auto& award) { return award->type == Award::TYPE_PET || RoleOfCard(award->itemId); });
  if (!somebody || !Show(*somebody, then)) ShowAwards(awards, then);
}
