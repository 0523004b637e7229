/*
 * Use sorts a thing by its kind and turns it into awards, a character, furniture, a garment or a
 * decoration. Packs with a choice go through Choose instead, and trial cards through Try, which
 * makes a helper. Requests are checked before the item is taken, and what it brings comes after
 * that; only a decoration is given first, behind a check of its own.
 */
#include "config/ItemIds.h"
#include "engine/Random.h"
#include "requests/ReqPack.h"
#include "requests/ReqRole.h"
#include "server/features/characters/Garments.h"
#include "server/features/formation/Helpers.h"
#include "server/features/pass/Pass.h"
#include "server/features/shop/Shop.h"
#include "server/features/social/Decorations.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

// The bag: things are used or sold. What comes out of one stands in the table AwardConfig.
namespace server {
namespace {
constexpr int kNoSuchThing = 20003, kBadRequest = 99001;

// Null for whatever is not a chest; Use and Choose build their decisions on that.
Rec<AwardConfig> ContentsOf(int itemId) {
  return Rows<AwardConfig>().Find(
      [itemId](auto& row) { return row->type == AwardConfig::TYPE_CHEST && row->id == itemId; });
}

void Add(List<Award>& all, const List<Award>& more) {
  for (auto& award : more) all.push_back(award);
}
List<Award> Unpack(Account& me, const AwardConfig& contents, int num) {
  const List<Award> some = ReadAwards(contents.randomLootInfo);
  List<Award> awards;
  for (int i = 0; i < num; ++i) {
    Add(awards, me.GiveText(contents.lootInfo));
    // Each piece draws for itself with equal chances: three chests bring the fixed loot three
    // times and three separate draws.
    if (!some.empty()) Add(awards, me.Give({some[Random::Int(0, some.size())]}));
  }
  return awards;
}

List<UseEffect> Effect(int type, const List<Award>& awards) {
  auto effect = New<UseEffect>();
  effect->type = type, effect->awards = awards;
  return {effect};
}

int SunshineIn(const AwardConfig& contents) {
  // Only the first such award counts. Zero means none, and Use must then skip its division.
  const auto found = ReadAwards(contents.lootInfo).Find([](auto& a) { return a->type == Award::TYPE_PERMIT_EXP; });
  return found ? found->num : 0;
}

List<UseEffect> Use(Account& me, int32_t itemId, int32_t num) {
  if (num < 1 || ItemIds::IsChoicePack(itemId)) throw Refused{kBadRequest, ""};
  const Rec<AwardConfig> contents = ContentsOf(itemId);
  const bool isRole = ItemIds::IsWholeRoleCard(itemId), isFurniture = ItemIds::IsFurniture(itemId),
             isGarment = ItemIds::IsGarment(itemId);
  // Contents go first: a thing that has a chest row is not looked up as a decoration.
  const Rec<DecorationConf> decoration = contents ? nullptr : Decorations::Find(itemId);
  if (!contents && !decoration && !isRole && !isFurniture && !isGarment) throw Refused{kBadRequest, ""};
  // These kinds are used one at a time, whatever number was asked for: a request for 5 takes 1.
  if (isRole || isGarment || decoration) num = 1;
  // The decoration is handed over before Take below, so Need has to stop whoever does not hold the
  // item.
  if (decoration) me.Need(Award::TYPE_ITEM, itemId, 1), Decorations::Give(me, *decoration);
  // Refused before Take, so he keeps the item of a garment that he owns already.
  if (isGarment && Garments::Has(me, itemId)) throw Refused{Garments::kOwned, ""};
  // The division rounds up, so the last bottle may be filled in only partly: with room for 250 and
  // 100 in each, (250 + 99) / 100 allows 3.
  if (const int sunshine = contents ? SunshineIn(*contents) : 0)  // no more bottles than the pass takes
    num = std::min(num, (Pass::NeedRoom(me) + sunshine - 1) / sunshine);
  me.Take(Award::TYPE_ITEM, itemId, num);
  if (decoration) return Effect(UseEffect::GET_DECORATION, {MakeAward(Award::TYPE_ITEM, itemId, 1)});
  if (isRole) return Effect(UseEffect::UNLOCK_PLAYER_ROLE, {me.Give(Award::TYPE_ROLE, itemId, 1)});
  if (isFurniture) return Effect(UseEffect::GET_HOUSE_ITEM, Shop::GiveThing(me, itemId, num));
  if (isGarment) return Effect(UseEffect::GET_GARMENT, Shop::GiveThing(me, itemId, 1));
  return Effect(UseEffect::GET_AWARD, Unpack(me, *contents, num));
}

bool Sell(Account& me, int32_t itemId, int32_t num) {
  const auto item = XmlSysConfig::ItemDict().find(itemId);
  if (num < 1 || item == XmlSysConfig::ItemDict().end() || !item->second->canSell) return false;
  me.Take(Award::TYPE_ITEM, itemId, num);
  // Widened before the product: 100000 pieces at 50000 gold are 5000000000, more than 32 bits
  // hold.
  me.Give(Award::TYPE_GOLD, 0, int64_t{item->second->sellGold} * num);
  return true;
}

// --- Packs with a choice

List<UseEffect> Choose(Account& me, int32_t packId, int32_t itemId, int32_t num, int32_t type, int32_t count) {
  const Rec<AwardConfig> pack = ContentsOf(packId);
  // Type, item and number come from the client and must match one choice of the pack exactly, so
  // that he cannot name an award of his own. The number is that of one pack, while count says how
  // many packs he opens.
  const bool isThere = pack && ItemIds::IsChoicePack(packId) && ReadAwards(pack->lootInfo).Find([&](auto& choice) {
    return choice->type == type && choice->itemId == itemId && choice->num == num;
  });
  if (!isThere || count < 1) throw Refused{kBadRequest, ""};
  me.Take(Award::TYPE_ITEM, packId, count);
  List<Award> awards;
  for (int i = 0; i < count; ++i) awards.push_back(me.Give(type, itemId, num));
  return Effect(UseEffect::GET_AWARD, awards);
}

// --- Characters on trial become helpers for some days

Rec<ExRoleCardConfig> TrialOf(int itemId) {
  return Rows<ExRoleCardConfig>().Find([itemId](auto& card) { return card->itemId == itemId; });
}
bool IsOnTrial(const Rec<FriendHelpInfo>& helper) { return helper->lastTime > 0; }

Rec<FriendHelpInfo> Try(Account& me, int32_t itemId, int32_t index) {
  const Rec<ExRoleCardConfig> card = TrialOf(itemId);
  if (!card || index < 1 || index > 3) throw Refused{kBadRequest, ""};
  me.Take(Award::TYPE_ITEM, itemId, 1);
  // Index 1 to 3 picks the days and the grade from the same place in both lists. Days::kDay is in
  // milliseconds and the helper gets seconds: 7 days become 604800.
  const int days[] = {card->lastTime1, card->lastTime2, card->lastTime3};
  const int grades[] = {card->quality1, card->quality2, card->quality3};
  return Helpers::OnTrial(me, card->roleId, grades[index - 1], static_cast<int>(days[index - 1] * (Days::kDay / 1000)));
}

const Feature bag([](Functions& f) {
  f.On(&ReqPack::Use, &Use);
  f.On(&ReqPack::Sold, &Sell);
  f.On(&ReqPack::GetAwardConfigInfor, [](Account&, int32_t itemId) {
    const Rec<AwardConfig> pack = ContentsOf(itemId);
    // Who asks about something that is not a chest gets false and an empty record, not null.
    return std::tuple(static_cast<bool>(pack), pack ? pack : New<AwardConfig>());
  });
  f.On(&ReqPack::UseSpecialPackMulti, &Choose);
  f.On(&ReqRole::HasRoleExperience, [](Account& me, int32_t itemId) {
    if (!TrialOf(itemId)) throw Refused{kNoSuchThing, std::to_string(itemId)};
    // The flag says whether a helper is on trial already, from whichever card.
    return std::tuple(static_cast<bool>(me.extra->helpList.Find(&IsOnTrial)), TrialOf(itemId));
  });
  f.On(&ReqRole::RoleExperience, &Try);
});
}  // namespace
}  // namespace server
