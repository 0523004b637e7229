#pragma once
#include "server/game/Feature.h"

// Packs of awards that a player claims: at a level, for a number of days, from somebody's table.
namespace server {
struct AwardRow {
  int at;  // the threshold, and the pack's id
  const char* awards;
};

// 0 below it, 1 it can be taken, 2 it was.
inline int StatusOf(bool reached, bool taken) {
  return taken ? Award::ALEADY_GET : reached ? Award::CAN_GET : Award::CANNOT_GET;
}
inline Rec<AwardPack> MakePack(int id, std::string_view awards, int status, std::string extra = "") {
  auto pack = New<AwardPack>();
  pack->id = id, pack->awards = ReadAwards(awards), pack->status = status, pack->extra = std::move(extra);
  return pack;
}
inline bool AnyToTake(const List<AwardPack>& packs) {
  return !!packs.Find([](auto& pack) { return pack->status == Award::CAN_GET; });
}
// The pack of that id, if it can be taken; else the call is refused. The caller marks it as taken.
inline const List<Award>& ToTake(const List<AwardPack>& packs, int id, int below, int taken) {
  const Rec<AwardPack> pack = packs.Find([&](auto& p) { return p->id == id; });
  if (!pack || pack->status == Award::CANNOT_GET) throw Refused{below, ""};
  if (pack->status == Award::ALEADY_GET) throw Refused{taken, ""};
  return pack->awards;
}
}  // namespace server
