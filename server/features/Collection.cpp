#include "server/features/social/Decorations.h"
#include "server/game/Charm.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

// What a player collects: characters, furniture and pets, given as awards or owned from the start.
namespace server {
namespace {
constexpr int kFirstRole = 1;  // the guide brings those who come next
constexpr int kSomeOfEach = 50;
constexpr int kFirstCard = 3000;  // a card of a character: ten numbers for each, the first is the card
// The first team has reached the player's level, the others can still be raised.
Rec<PlayerRole> Level60(int id) { return Rules::MakeRole(id, id <= 6 ? 60 : 60 - id % 20, 5); }
struct Level120 {  // all grades from orange on, half of them strengthened; every seventh character is still missing
  static bool Missing(int id) { return id % 7 == 0; }
  static Rec<PlayerRole> Make(int id) {
    Rec<PlayerRole> role = Rules::MakeRole(id, 120, 5 + id * 5 % 17);
    role->strengthen = id % 2 ? 24 : 0;
    return role;
  }
};

void GiveRole(Account& me, Award& award) {
  const int id = award.itemId >= kFirstCard ? (award.itemId - kFirstCard) / 10 : award.itemId;
  award.itemId = kFirstCard + 10 * id;  // clients know her by her card
  if (me.extra->fighters.Find([&](auto& role) { return role->roleId == id; })) {
    award.type = Award::TYPE_ITEM;
    me.Give(award.type, award.itemId, award.num);
    return;
  }
  Rec<PlayerRole> role = Rules::MakeRole(id, 1);
  if (!role) return;
  Growth::Join(me, role);
  me.Did(Deed::GotRole, 1, id);
}

void GiveFurniture(Account& me, Award& award) {
  List<DollHouseItem>& own = me.extra->houseItemList;
  Rec<DollHouseItem> item = own.Find([&](auto& i) { return i->itemId == award.itemId; });
  if (!item) {
    item = New<DollHouseItem>();
    item->itemId = award.itemId;
    own.push_back(item);
  }
  item->num = static_cast<uint8_t>(std::min(item->num + award.num, 255));
  me.pushes.PushDollHouseItemUpdate({item});
  if (me.playing) Charm::Look(me);  // a login looks by itself
}

void GivePet(Account& me, Award& award) {
  Rec<PlayerPet> pet = me.extra->petList.Find([&](auto& p) { return p->petId == award.itemId; });
  if (!pet) {
    pet = New<PlayerPet>();
    pet->petId = award.itemId, pet->quality = 1;
    me.extra->petList.push_back(pet);
  }
  pet->growth += award.num;
  me.pushes.PushPlayerPet(pet);
}

void Prepare(Account& me, Prepared as) {
  PlayerExtra& x = *me.extra;
  if (as == Prepared::New) {
    if (auto role = Rules::MakeRole(kFirstRole, 1)) Growth::Join(me, role);
  } else {
    for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList())
      if (row->display && (as != Prepared::Level120 || !Level120::Missing(row->id)))
        Growth::Join(me, as == Prepared::Level120 ? Level120::Make(row->id) : Level60(row->id));
    for (const Rec<PlayerRole>& role : x.fighters) Growth::Train(me, *role);
    for (const Rec<ItemBase>& item : XmlSysConfig::ItemList())
      if (item->id > 0 && !Decorations::Find(item->id))
        me.Give(Award::TYPE_ITEM, item->id, as == Prepared::Level120 ? 20 * kSomeOfEach : kSomeOfEach);
    for (const Rec<HouseItem>& item : XmlSysConfig::houseItem()) me.Give(Award::TYPE_DOLLHOUSEITEM, item->id, 2);
    for (const Rec<PetConfig>& pet : XmlSysConfig::PetConfig())
      me.Give(Award::TYPE_PET, pet->id, 10 + pet->id * 17 % 50);
    for (const Rec<PlayerPet>& pet : x.petList) pet->quality = pet->petId * 3 % 8;
  }
  const int placed = as == Prepared::New ? 1 : 6;  // the guide ends with the new player's first team
  for (int i = 0; i < std::min(x.fighters.size(), placed); ++i) {
    x.playerDefaultRole->rIds[i] = x.playerDefendRole->rIds[i] = x.fighters[i]->roleId;
    if (as != Prepared::New) x.fighters[i]->shapeShifting = true, x.fighters[i]->angerMax = PlayerRole::MAX_ANGER;
  }
}

const Feature collection(
    [](Functions&) {
      Account::OnGive(Award::TYPE_ROLE, &GiveRole);
      Account::OnGive(Award::TYPE_DOLLHOUSEITEM, &GiveFurniture);
      Account::OnGive(Award::TYPE_PET, &GivePet);
    },
    Prepare, -90);
}  // namespace
}  // namespace server
