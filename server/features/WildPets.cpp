/*
 * Keeps a player's wild pets as one PetPlace in me.extra. Places is the way to it: it has Come
 * draw a new set when there is none or the old one has run out, and At, Wait and Take go through
 * it. Each change to the set is pushed to the client. Catch leaves the set alone and turns a place
 * into an owned pet or gold; removing the place is the work of Take.
 */
#include "server/features/WildPets.h"

#include "engine/Random.h"
#include "requests/ReqPet.h"
#include "server/game/Feature.h"
#include "server/game/Tables.h"
#include "server/game/World.h"

namespace server {
namespace {
constexpr int kPets = 4;
// Come indexes this list with numbers below kPets, so kPets must not grow beyond its entries.
constexpr std::pair<int, int> kOnRadar[] = {{-96, 62}, {88, 84}, {120, -40}, {-30, -110}, {-130, -50}, {20, 130}};

// A small pet, or one of those that belong to the gate.
int PetOf(const GateDefine& gate) {
  if (!gate.canDropPet.empty()) return gate.canDropPet[Random::Int(0, gate.canDropPet.size())];
  std::vector<int> small;
  for (const auto& [id, pet] : XmlSysConfig::PetConfigDict())
    if (!pet->isBoss) small.push_back(id);
  // Sorting keeps the pick independent of the dictionary's iteration order.
  std::ranges::sort(small);
  return small.empty() ? 0 : small[static_cast<size_t>(Random::Int(0, static_cast<int>(small.size())))];
}
}  // namespace

// Replaces the whole set, including pets added by Wait. With fewer than kPets gates won there are
// fewer places, with none an empty set.
void WildPets::Come(Account& me) {
  std::vector<int> won;
  for (const Rec<SectionInfo>& gate : me.extra->career->careerInfo) won.push_back(gate->gateId);
  auto places = New<PetPlace>();
  places->refreshTime = World::Now();
  for (int i = 0; i < kPets && !won.empty(); ++i) {
    // Most of them where he plays now, the others anywhere.
    const int last = static_cast<int>(won.size()), from = i < 2 ? std::max(0, last - 10) : 0;
    const auto at = won.begin() + Random::Int(from, last);
    auto place = New<PlaceInfo>();
    place->gateId = *at;
    place->petId = PetOf(*XmlSysConfig::SingleGateDefine(*at));
    place->x = kOnRadar[i].first, place->y = kOnRadar[i].second;
    place->quality = Random::Int(0, 4);
    places->petInfoList.push_back(place);
    // Keeps a gate from being drawn twice. It also invalidates the iterator, so the gate is read
    // before.
    won.erase(at);
  }
  me.extra->petPlace = places;
  me.pushes.PushPetPlace(places);
}

PetPlace& WildPets::Places(Account& me) {
  const Rec<PetPlace>& places = me.extra->petPlace;
  if (!places || World::Now() >= places->refreshTime + PetConfig::REFRESH_TIME) Come(me);
  return *me.extra->petPlace;
}

Rec<PlaceInfo> WildPets::At(Account& me, int gateId) {
  return Places(me).petInfoList.Find([&](auto& place) { return place->gateId == gateId; });
}

void WildPets::Wait(Account& me, int gateId, int petId) {
  List<PlaceInfo>& places = Places(me).petInfoList;
  // The same pet is not added twice at one gate, but a different one can join it there.
  if (places.Find([&](auto& p) { return p->gateId == gateId && p->petId == petId; })) return;
  auto place = New<PlaceInfo>();
  place->gateId = gateId, place->petId = petId;
  places.push_back(place);
  me.pushes.PushPetPlace(me.extra->petPlace);
}
Rec<PlaceInfo> WildPets::Take(Account& me, int gateId, int petId) {
  List<PlaceInfo>& places = Places(me).petInfoList;
  // A petId of 0, which PetOf gives when it finds no pet, matches nothing.
  Rec<PlaceInfo> taken = places.Find([&](auto& p) { return petId && p->gateId == gateId && p->petId == petId; });
  if (!taken) return nullptr;
  places.Remove(taken);
  me.pushes.PushPetPlace(me.extra->petPlace);
  return taken;
}

Rec<PetAward> WildPets::Catch(Account& me, const PlaceInfo& place) {
  constexpr int kGoldForGrowth = 500, kGrowthOfQuality = 10;
  const int petId = place.petId;
  Rec<PlayerPet> own = me.extra->petList.Find([&](auto& p) { return p->petId == petId; });
  auto found = New<PetAward>();
  found->petId = petId;
  found->newgot = New<PlayerPet>();
  found->newgot->petId = petId, found->newgot->quality = place.quality;
  found->newgot->growth = kGrowthOfQuality * place.quality + Random::Int(1, 20);
  if (!own) {
    // The player owns a copy, so later growth does not change the answer.
    me.extra->petList.push_back(New<PlayerPet>(*found->newgot));
    me.pushes.PushPlayerPet(found->newgot);
  } else {
    found->old = New<PlayerPet>(*own);
    found->isBetter = found->newgot->growth > own->growth;
    // Must be worked out before own->growth is overwritten: 35 found against 20 owned gives 500 *
    // 20 = 10,000 gold, and own rises to 35. At equal growth the owned pet stays as it is.
    found->money = kGoldForGrowth * std::min(found->newgot->growth, own->growth);
    if (found->isBetter) {
      own->growth = found->newgot->growth, own->quality = std::max(own->quality, found->newgot->quality);
      me.pushes.PushPlayerPet(own);
    }
    me.Give(Award::TYPE_GOLD, 0, found->money);
  }
  me.Did(Deed::CaughtPet, 1, petId);
  return found;
}

namespace {
const Feature pets([](Functions& f) {
  f.On(&ReqPet::Show, [](Account& me) { return Rec<PetPlace>(&WildPets::Places(me)); });
  f.On(&ReqPet::QueryGateInfo, [](Account& me, int gateId) { return WildPets::At(me, gateId); });
});
}  // namespace
}  // namespace server
