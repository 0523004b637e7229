/*
 * Adds up one charm figure from suits, furniture, garments, characters, decorations and pets, then
 * keeps the player's charm fields in step with it. Of starts with the sum of OfSuits and adds the
 * rest; most things are valued by their configuration row, and one without a row adds nothing.
 * Look is the part that writes: it turns the sum into a charm level and reports a change only when
 * there is one.
 */
#include "server/game/Charm.h"

#include <fmt/format.h>

#include "server/game/Tables.h"

namespace server {
namespace {
int Price(const char* key, int number) {
  Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(key + std::to_string(number));
  return row ? row->price : 0;
}
int OfPiece(const DollHouseItem& piece) {
  auto item = XmlSysConfig::ItemDict().find(piece.itemId);
  if (item == XmlSysConfig::ItemDict().end()) return 0;
  const int quality = item->second->quality;
  // With a start price of 10 and an increase of 2 for its quality, a piece at level 3 is worth 10
  // + 3 * 2 = 16.
  return Price(FuncMall::RARE_START_FACE, quality) + piece.level * Price(FuncMall::RARE_INCREASE_FACE, quality);
}
}  // namespace

int Charm::OfSuits(const Account& me) {
  // Holds the pieces in the rooms and also the ids in their slots, so a thing put on another piece
  // counts towards a suit as well. Further copies of a piece change nothing.
  std::set<int> stands;
  for (const Rec<DollHouse>& room : me.extra->dollHouseList)
    for (const Rec<DollHouseItem>& piece : room->items) {
      stands.insert(piece->itemId);
      for (int on : piece->slotInfo) stands.insert(on);
    }
  int sum = 0;
  for (const Rec<SuitConf>& suit : XmlSysConfig::suitConfig()) {
    const int pieces[] = {suit->itemId1, suit->itemId2, suit->itemId3, suit->itemId4, suit->itemId5, suit->itemId6};
    // A 0 stands for no piece, so a suit may have fewer than six. A whole suit pays once, however
    // many copies of it stand there.
    if (std::ranges::all_of(pieces, [&](int id) { return id == 0 || stands.contains(id); })) sum += suit->face;
  }
  return sum;
}

int Charm::Of(const Account& me) {
  const PlayerExtra& x = *me.extra;
  int sum = OfSuits(me);
  for (const Rec<DollHouseItem>& piece : x.houseItemList)
    if (piece->itemId >= 9000) sum += OfPiece(*piece);
  for (const Rec<RoleGarment>& worn : x.roleGarmentList)
    if (auto row = XmlSysConfig::FindRoleGarmentConfByGarmentId(worn->garmentId); row && row->roleId == worn->roleId)
      sum += row->face;
  for (const Rec<PlayerRole>& role : x.fighters)
    if (role->rebirth >= PlayerRole::MAX_REBIRTH) sum += kHighestGrade;
  for (const Rec<PlayerDecoration>& own : x.playerDecorationList)
    if (auto row = XmlSysConfig::DecorationList().Find([&](auto& d) { return d->id == own->decorationId; }))
      sum += row->faceAdd;
  // Pets below quality 5 add nothing, those of quality 5 their row's charm once, and those from 6
  // on twice.
  for (const Rec<PlayerPet>& pet : x.petList)
    if (auto row = XmlSysConfig::FindPetConfigById(pet->petId))
      sum += row->face * (pet->quality >= 6 ? 2 : pet->quality >= 5 ? 1 : 0);
  return sum;
}

void Charm::Look(Account& me) {
  const List<FaceConst>& levels = XmlSysConfig::faceConst();
  Player& p = *me.player;
  const int charm = Of(me);
  // With rows of 100, 300 and 600, a charm of 350 leaves the first two: the bar begins at 300, is
  // 300 long and has 50 filled. Exactly 300 also gives the third row. The last row is not left, so
  // beyond it the filled part can exceed the bar.
  int at = 0;  // a row's charm is where its level is left
  while (at + 1 < levels.size() && charm >= levels[at]->face) ++at;
  const int from = at > 0 ? levels[at - 1]->face : 0;
  const int level = levels.empty() ? 0 : levels[at]->lv, most = levels.empty() ? 0 : levels[at]->face - from;
  if (p.face == charm && p.faceLevel == level && p.levelMaxFace == most) return;
  p.face = charm, p.faceLevel = level, p.levelFace = charm - from, p.levelMaxFace = most;
  me.PlayerChanged();
}
}  // namespace server
