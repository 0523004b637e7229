#include "entities/PlayerGuide.h"
#include "requests/ReqExchangeMall.h"
#include "requests/ReqSuperArenaMall.h"
#include "server/features/guide/Guide.h"
#include "server/features/shop/Exchange.h"
#include "server/game/Feature.h"

// The shops of both arenas.
namespace server {
namespace {
constexpr Exchange::Kind kArena{"arena", 85001, 85999, Award::TYPE_SCORE},
    kSuper{"superArena", 86001, 86999, Award::TYPE_SUPER_SCORE};
constexpr int kGuided = 1;        // the offer that the guide presses
constexpr int kGuidedStage = 20;  // of the arena's lesson, from which on it is about this shop

// The guide chooses the first thing for him, so it costs nothing.
List<Award> BuyArena(Account& me, int id) {
  Exchange shop(me, kArena);
  const List<Mall> shelf = std::get<0>(shop.Shelf());
  int32_t& lesson = me.extra->playerGuide->arena;
  const bool isGuided = lesson >= kGuidedStage && shelf.size() > kGuided && shelf[kGuided]->mallId == id;
  const List<Award> first = isGuided ? shop.GiveFirst(kGuided) : List<Award>();
  if (first.empty()) return shop.Buy(id);
  lesson = Guide::kDone;  // whoever is cut off now would find it sold out
  return first;
}

const Feature shops([](Functions& f) {
  f.On(&ReqExchangeMall::QueryArenaList, [](Account& me) { return Exchange(me, kArena).Shelf(); });
  f.On(&ReqExchangeMall::BuyArena, &BuyArena);
  f.On(&ReqExchangeMall::FirstBuyArena, [](Account& me) { return Exchange(me, kArena).GiveFirst(kGuided); });
  f.On(&ReqExchangeMall::RefreshArena, [](Account& me) { return Exchange(me, kArena).Refresh(); });
  f.On(&ReqSuperArenaMall::QuerySuperArenaList, [](Account& me) { return Exchange(me, kSuper).Shelf(); });
  f.On(&ReqSuperArenaMall::BuySuperArena, [](Account& me, int id) { return Exchange(me, kSuper).Buy(id); });
  f.On(&ReqSuperArenaMall::RefreshSuperArena, [](Account& me) { return Exchange(me, kSuper).Refresh(); });
});
}  // namespace
}  // namespace server
