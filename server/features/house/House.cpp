/*
 * Answers what the client asks about doll houses: what can be placed, how the rooms stand, visits,
 * decorating, and moving on to the next address. Placing a piece does not change houseItemList, so
 * a decoration is checked by counting what it uses against AllItems. Buy and UseCard differ in
 * price and share Move, which replaces the rooms by empty ones. Charm looks at the account again
 * after a request has changed its rooms. Prepared accounts and the server's own players get their
 * first rooms from Rooms.
 */
#include "entities/DollHouse.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseAddressConfig.h"
#include "entities/HouseDecorateInfo.h"
#include "entities/HouseItem.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqGuide.h"
#include "server/features/house/Furniture.h"
#include "server/features/house/Rooms.h"
#include "server/game/Charm.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"

// Doll houses: who owns which furniture, and how it stands.
namespace server {
namespace {
constexpr int kFirstCard = 40000, kLargest = 3, kNoAddress = 120010;

// All that can be put into the house: furniture, the player's characters, and what every house is covered with.
List<DollHouseItem> AllItems(const Account& me) {
  List<DollHouseItem> all;
  auto add = [&](int id, int count) {
    all.push_back(New<DollHouseItem>());
    // The count is cut to 255 before it goes into its small field, where a larger one would wrap
    // round.
    all.back()->itemId = static_cast<int16_t>(id), all.back()->num = static_cast<uint8_t>(std::min(count, 255));
  };
  for (auto& own : me.extra->houseItemList) {
    const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(own->itemId);
    // Default coverings are skipped here because the loop over the table below adds each of them
    // once, whether owned or not.
    if (!row || row->category == DollHouseItem::IVRA || Rooms::IsDefaultCovering(*row)) continue;
    all.push_back(New<DollHouseItem>(*own));
  }
  for (auto& role : me.extra->fighters) add(role->roleId, 1);
  for (auto& row : XmlSysConfig::houseItem())
    if (Rooms::IsDefaultCovering(*row)) add(row->id, 1);
  return all;
}

// Adds up what the given rooms use and compares it with what is there: a sofa that stands in two
// of them needs num 2. An id without a row, a third covering in one room, or more poses than
// guests also give false.
bool OwnsAll(const Account& me, const List<HouseDecorateInfo>& rooms) {
  constexpr int kCoverings = 2;  // of a room: its wallpaper and its floor
  std::map<int, int> used;
  for (auto& room : rooms) {
    int coverings = 0;
    for (auto& item : room->items) {
      const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(item->itemId);
      if (!row) return false;
      const bool covering = row->category == DollHouseItem::WALLPAPER || row->category == DollHouseItem::FLOOR;
      if ((covering && ++coverings > kCoverings) || item->slotPose.size() > item->slotInfo.size()) return false;
      covering ? void(used[row->id] = 1) : void(++used[row->id]);  // one covers all rooms
      // Guests count like items of their own, so a character who sits on a sofa cannot stand in
      // another of these rooms as well.
      for (int guest : item->slotInfo) ++used[guest];
    }
  }
  const List<DollHouseItem> own = AllItems(me);
  return std::ranges::all_of(used, [&](auto& one) {
    const Rec<DollHouseItem> item = own.Find([&](auto& o) { return o->itemId == one.first; });
    return item && item->num >= one.second;
  });
}

// The rooms stay those that he has.
bool Decorate(Account& me, const List<HouseDecorateInfo>& rooms) {
  List<DollHouse>& own = me.extra->dollHouseList;
  // Finds the player's own room by house and address together. An empty entry finds none, so it is
  // refused below before OwnsAll would read it.
  auto his = [&](const Rec<HouseDecorateInfo>& info) {
    return own.Find([&](auto& r) { return info && r->houseId == info->houseId && r->addressId == info->addressId; });
  };
  if (rooms.empty() || rooms.size() > own.size() ||
      !std::ranges::all_of(rooms, [&](auto& info) { return his(info) != nullptr; }))
    return false;
  if (!OwnsAll(me, rooms)) return false;
  // Written after the checks, so a refused request leaves the house as it was. Rooms that were not
  // sent stay untouched, and nothing but the items is taken over from the others.
  for (auto& info : rooms) his(info)->items = info->items;
  Charm::Look(me);
  me.Did(Deed::Decorated);
  return true;
}

// Into the house after this one: empty, with all furniture back in the store.
List<DollHouse> Move(Account& me, int address) {
  // The owned furniture is a separate list that stays as it is, so dropping the old rooms is
  // enough to free the pieces.
  me.extra->dollHouseList = Rooms::Empty(me.id, address);
  Charm::Look(me);
  return me.extra->dollHouseList;
}
// The rooms of a house share one address, so the first tells it; there must be at least one room.
int NextAddress(const Account& me) { return me.extra->dollHouseList[0]->addressId + 1; }
List<DollHouse> Buy(Account& me, int leaves) {
  const int next = NextAddress(me);
  const Rec<HouseAddressConfig> row =
      XmlSysConfig::houseAddressConfig().Find([&](auto& r) { return r->addressId == next; });
  // The client names the address that it leaves. From address 1, a request with 1 leads to 2; if
  // it arrives a second time, next is 3 and it is refused instead of being paid for again.
  if (!row || leaves != next - 1) throw Refused{kNoAddress, ""};
  // Paid before the move, so that the decorated rooms are still there if Take refuses.
  me.Take(Award::TYPE_DIAMOND, 0, row->price);
  return Move(me, next);
}
List<DollHouse> UseCard(Account& me, int itemId) {
  const int next = NextAddress(me);
  // The id of a card holds the address that it leads to: 40020 for 2 and 40030 for 3. A card thus
  // fits a single step and cannot skip one.
  if (itemId != kFirstCard + 10 * next || next > kLargest) throw Refused{kNoAddress, ""};
  me.Take(Award::TYPE_ITEM, itemId, 1);
  return Move(me, next);
}

const List<DollHouse>& RoomsOf(Account& me, int64_t playerId) {
  // Static, because a reference is returned and the empty list for an unknown player has to
  // outlive the call.
  static const List<DollHouse> none;
  const Account* other = playerId == me.id ? &me : me.world.Find(playerId);
  return other && other->extra ? other->extra->dollHouseList : none;
}
List<PlayerRoleGarment> GarmentsOf(const Account& who) {
  List<PlayerRoleGarment> worn;
  for (auto& role : who.extra->fighters) {
    worn.push_back(New<PlayerRoleGarment>());
    worn.back()->roleId = static_cast<int16_t>(role->roleId), worn.back()->suit = static_cast<uint8_t>(role->suit);
  }
  return worn;
}
std::tuple<List<DollHouse>, List<PlayerRoleGarment>> Visit(Account& me, int64_t playerId) {
  const Account* other = me.world.Find(playerId);
  // An unknown player gives two empty lists and no refusal. Looking at one's own house is answered
  // too, but is not counted as a visit.
  if (!other || !other->extra) return {};
  if (playerId != me.id) me.Did(Deed::VisitedHouse);
  return {other->extra->dollHouseList, GarmentsOf(*other)};
}

List<int> DollsOf(const Account& me, int most) {
  List<int> dolls;
  for (auto& role : me.extra->fighters)
    if (dolls.size() < most) dolls.push_back(role->roleId);
  return dolls;
}

const Feature house(
    [](Functions& f) {
      f.On(&ReqDollHouse::QueryAllHouseItems, [](Account& me) { return AllItems(me); });
      f.On(&ReqDollHouse::QueryAllHouses, [](Account& me) { return me.extra->dollHouseList; });
      f.On(&ReqDollHouse::QueryActiveDollHouse, [](Account& me, int64_t id) { return RoomsOf(me, id); });
      f.On(&ReqDollHouse::QueryOthersHouses, &Visit);
      f.On(&ReqDollHouse::QueryOthersHouseItems, [](Account& me, int64_t id) {
        const Account* other = me.world.Find(id);
        return other && other->extra ? other->extra->houseItemList : List<DollHouseItem>();
      });
      f.On(&ReqDollHouse::Buy, &Buy);
      f.On(&ReqDollHouse::UseCard, &UseCard);
      f.On(&ReqDollHouse::Decorate, [](Account& me, const List<HouseDecorateInfo>& rooms) {
        const bool good = Decorate(me, rooms);
        // The rooms that were sent go back as confirmation; after a refusal the list is empty.
        return std::tuple(good, good ? rooms : List<HouseDecorateInfo>());
      });
      f.On(&ReqDollHouse::FirstDecorate, [](Account& me, const Rec<HouseDecorateInfo>& room) {
        // Decorate refuses furniture that is not owned, so the sofa has to be there before it
        // runs.
        if (!me.extra->houseItemList.Find([](auto& own) { return own->itemId == Furniture::kGuidesSofa; }))
          me.Give(Award::TYPE_DOLLHOUSEITEM, Furniture::kGuidesSofa, 1);
        const bool good = Decorate(me, {room});
        return std::tuple(good, good ? me.extra->dollHouseList[0] : Rec<DollHouse>());
      });
      // This goes through Visit, so looking at the sample house counts as a visit.
      f.On(&ReqGuide::QueryGmHouse, [](Account& me) { return Visit(me, Others::kSampleHouse); });
    },
    [](Account& me, Prepared as) {
      // The dolls grow with the address: up to 6 + 4 * 3 = 18 for the league and 10 at address 1.
      // They come from fighters, which must be filled before this runs.
      const int address = as == Prepared::League ? 3 : 1;
      me.extra->dollHouseList = as == Prepared::New ? Rooms::Empty(me.id, address)
                                                    : Rooms::Furnished(me.id, address, DollsOf(me, 6 + 4 * address));
    });

// The sample house is the largest; the others' houses grow with their level, and some have hardly anything in them.
const Others::Have houses([](Account& other) {
  const int level = other.player->level;
  // Up to level 40 it is address 1, from 41 to 70 address 2, and from 71 on address 3.
  const int address = other.id == Others::kSampleHouse || level > 70 ? 3 : level > 40 ? 2 : 1;
  // Ids that divide by four, such as 8 or 12, keep empty rooms.
  const bool furnished = other.id == Others::kSampleHouse || other.id % 4 != 0;
  other.extra->dollHouseList =
      furnished ? Rooms::Furnished(other.id, address, DollsOf(other, 12)) : Rooms::Empty(other.id, address);
  for (auto& room : other.extra->dollHouseList)
    for (auto& item : room->items)
      if (item->itemId >= 9000 &&
          !other.extra->houseItemList.Find([&](auto& own) { return own->itemId == item->itemId; })) {
        // What stands in the rooms is entered as owned too, since visitors can ask for the list of
        // items separately. An id gets one record, however often it stands there.
        other.extra->houseItemList.push_back(New<DollHouseItem>());
        other.extra->houseItemList.back()->itemId = item->itemId, other.extra->houseItemList.back()->num = 1;
      }
});
}  // namespace
}  // namespace server
