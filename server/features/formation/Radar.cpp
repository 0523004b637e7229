/*
 * Lets a player search for wild pets in three ways that end in Search: free within the day's
 * limit, for a price, or after sharing. The first two go through Counted, which raises the day's
 * count; sharing leaves it alone.
 */
#include "entities/DailyInfo.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqPet.h"
#include "server/features/WildPets.h"
#include "server/game/Deeds.h"
#include "server/game/Feature.h"
#include "server/game/Tables.h"

// The radar's searches: each brings wild pets to other gates. A few are free each day, by VIP level.
namespace server {
namespace {
constexpr int kNoneLeft = 31007;

Rec<PetPlace> Search(Account& me) {
  WildPets::Come(me);
  me.Did(Deed::SearchedPet);
  return me.extra->petPlace;
}
Rec<PetPlace> Counted(Account& me) {
  // Paid searches raise the same count that the free ones are measured against.
  ++me.extra->dailyInfo->searchPetCount;
  me.DailyChanged();
  return Search(me);
}

const Feature radar([](Functions& f) {
  f.On(&ReqPet::Search, [](Account& me) {
    const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
    // Without a row for his VIP level there are no free searches.
    if (!vip || me.extra->dailyInfo->searchPetCount >= vip->freeRefreshPet) throw Refused{kNoneLeft, ""};
    return Counted(me);
  });
  f.On(&ReqPet::DiamondSearch, [](Account& me) {
    const Rec<FuncMall> price = XmlSysConfig::ShowFuncMall(FuncMall::REFRESH_PET);
    if (price) me.Take(price->buyType, 0, price->price);
    return Counted(me);
  });
  f.On(&ReqDailyInviteInfo::SpiritPetShare, &Search);
});
}  // namespace
}  // namespace server
