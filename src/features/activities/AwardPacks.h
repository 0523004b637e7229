#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"
#include "entities/Award.h"
#include "entities/AwardConfig.h"
#include "entities/AwardPack.h"
#include "features/activities/SortBy.h"
#include "net/List.h"
#include "state/AwardText.h"

// Packs of awards and where the player stands with them.
namespace AwardPacks {
// Of a row of the awards' table that pays when a number is reached.
inline Rec<AwardPack> Of(const AwardConfig& row, bool reached, const List<int>& taken) {
  auto pack = New<AwardPack>();
  pack->id = row.subType, pack->awards = AwardText::stringToAwardList(row.lootInfo);
  pack->status = !reached ? Award::CANNOT_GET : taken.Contains(row.subType) ? Award::ALEADY_GET : Award::CAN_GET;
  return pack;
}
inline bool AnyToTake(const List<AwardPack>& packs) {
  return !!packs.Find([](auto& pack) { return pack->status == Award::CAN_GET; });
}
// First what can be taken, then what is to come, last what was taken.
inline List<AwardPack> InOrder(List<AwardPack> packs) {
  SortBy(packs, [](auto& pack) {
    return pack->status == Award::CAN_GET ? 0 : pack->status == Award::ALEADY_GET ? 2 : 1;
  });
  return packs;
}
// The list begins at the first that can be taken.
inline void ScrollToFirst(const SceneObject& list, const List<AwardPack>& packs) {
  const auto first = std::ranges::find_if(packs, [](auto& pack) { return pack->status == Award::CAN_GET; });
  const Ref<Grid> grid = list.Get<Grid>();
  const Ref<ScrollView> scroll = list.GetInParents<ScrollView>();
  if (first == packs.end() || !grid || !scroll) return;
  grid->Reposition();
  const auto rows = grid->Shown();
  if (const auto at = static_cast<size_t>(first - packs.begin()); at < rows.size()) scroll->ScrollTo(*rows[at]);
}
}  // namespace AwardPacks
