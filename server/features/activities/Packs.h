#pragma once
#include "entities/AwardConfig.h"
#include "server/game/Feature.h"
#include "server/game/Tables.h"

// Packs of awards that a player claims: at a level, for a number of days, from somebody's table.
namespace server {
// Rows of the awards' table that are of this kind: subType is the threshold, and the pack's id.
inline List<AwardConfig> AwardRows(int type) {
  List<AwardConfig> rows;
  for (const Rec<AwardConfig>& row : Rows<AwardConfig>())
    if (row->type == type) rows.push_back(row);
  return rows;
}

inline Rec<AwardConfig> AwardRow(int type, int subType) {
  return Rows<AwardConfig>().Find([&](auto& row) { return row->type == type && row->subType == subType; });
}

// The row that pays a place on a board: its subType is the first place × 100 + the last one. None: it pays nothing.
inline Rec<AwardConfig> PlaceRow(int type, int place) {
  return AwardRows(type).Find([&](auto& row) { return row->subType / 100 <= place && place <= row->subType % 100; });
}

// 0 below it, 1 it can be taken, 2 it was.
inline int StatusOf(bool reached, bool taken) {
  return taken ? Award::ALEADY_GET : reached ? Award::CAN_GET : Award::CANNOT_GET;
}
inline Rec<AwardPack> MakePack(int id, std::string_view awards, int status, std::string extra = "") {
  auto pack = New<AwardPack>();
  pack->id = id, pack->awards = ReadAwards(awards), pack->status = status, pack->extra = std::move(extra);
  return pack;
}
// A pack for each row, as the player stands with it.
template <class Status>
List<AwardPack> MakePacks(int type, Status status) {
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : AwardRows(type))
    packs.push_back(MakePack(row->subType, row->lootInfo, status(row->subType)));
  return packs;
}
inline bool AnyToTake(const List<AwardPack>& packs) {
  return !!packs.Find([](auto& pack) { return pack->status == Award::CAN_GET; });
}
// What he could take and has not, of all of them.
inline List<Award> AllToTake(const List<AwardPack>& packs) {
  List<Award> all;
  for (const Rec<AwardPack>& pack : packs)
    if (pack->status == Award::CAN_GET) all.Add(pack->awards);
  return all;
}
// The pack of that id, if it can be taken; else the call is refused. The caller marks it as taken.
inline List<Award> ToTake(const List<AwardPack>& packs, int id, int below, int taken) {
  const Rec<AwardPack> pack = packs.Find([&](auto& p) { return p->id == id; });
  if (!pack || pack->status == Award::CANNOT_GET) throw Refused{below, ""};
  if (pack->status == Award::ALEADY_GET) throw Refused{taken, ""};
  return pack->awards;
}
}  // namespace server
