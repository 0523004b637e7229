#pragma once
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
}  // namespace AwardPacks
