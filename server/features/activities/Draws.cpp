/*
 * Runs two draws from pools of twelve weighted things. The only thing kept is a list of the places
 * won, and the price, the count, what is left and whether one can draw follow from it. Draw takes
 * the price, picks a place, adds it to the list and then reads the state anew for the reply. A
 * type other than kOnce is treated as the repeated draw throughout.
 */
#include "engine/Random.h"
#include "requests/ReqActivity.h"
#include "server/features/activities/Centre.h"

// Two draws for diamonds: from a pool in which each award is there once, and from one that never changes.
namespace server {
using namespace Centre;
namespace {
using A = ActivityControl;
constexpr int kOnce = 1, kNoPool = 130003, kReset = 100;

const Activity once({.id = A::TYPE_仙境礼包,
                     .name = "仙境礼包",
                     .lasts = 14 * Days::kDay,
                     .type = kCentre,
                     .order = 13,
                     .description = "每件宝物只能抽到一次，抽完以后换上新的一池。"},
                    [](Account& me) { me.kept.Drop("draw.once"); });
const Activity repeated({.id = A::TYPE_人间礼包,
                         .name = "人间礼包",
                         .lasts = 14 * Days::kDay,
                         .type = kCentre,
                         .order = 14,
                         .description = "每次抽取都有好礼，VIP等级越高，价格越低。"},
                        [](Account& me) { me.kept.Drop("draw.repeated"); });

struct Thing {
  const char* award;
  int weight;
};
// Saved lists hold places in this pool, so moving an entry would change what players are shown to
// have won.
constexpr Thing kOncePool[] = {{"8,3240,1", 1},   {"0,18,1", 6},   {"0,17,2", 10}, {"0,14,5", 12},
                               {"0,13,10", 15},   {"0,96,200", 4}, {"0,47,3", 8},  {"0,89,5", 12},
                               {"3,0,50000", 15}, {"4,0,60", 15},  {"0,22,2", 12}, {"0,33,1", 3}};
constexpr Thing kRepeatedPool[] = {{"8,3270,1", 1},   {"0,18,1", 5},   {"0,17,1", 15}, {"0,14,3", 12},
                                   {"0,13,5", 18},    {"0,12,10", 20}, {"0,45,3", 12}, {"0,89,2", 15},
                                   {"3,0,20000", 20}, {"4,0,30", 18},  {"0,46,5", 14}, {"0,32,1", 6}};

// The places of what was won, in their order.
List<int>& Won(Account& me, int type) { return me.kept.Get<List<int>>(type == kOnce ? "draw.once" : "draw.repeated"); }
// Returns a reference to an array of exactly twelve, so both pools must keep that length for this
// to compile.
const Thing (&Pool(int type))[12] { return type == kOnce ? kOncePool : kRepeatedPool; }

Rec<ActivityInfo> State(Account& me, int type) {
  auto state = New<ActivityInfo>();
  const int won = Won(me, type).size();
  state->count = type == kOnce ? won + 1 : won;  // the number of the next draw, or how many there were
  // The one-time pool grows dearer with each win, from 60 for the first draw to 280 for the
  // twelfth.
  state->price = type == kOnce ? 60 + 20 * won : 80;
  // Two percent off for each VIP level, up to 30 at level 15, rounded down: 60 at level 4 becomes
  // 55.
  state->vipPrice = state->price * (100 - 2 * std::min(me.player->vipLevel, 15)) / 100;
  state->canDraw = type != kOnce || won < static_cast<int>(std::size(kOncePool));
  return state;
}

Rec<ActivityInfo> Show(Account& me, int type) {
  Rec<ActivityInfo> state = State(me, type);
  for (int i = 0; const Thing& thing : Pool(type)) {
    const Rec<Award> award = ReadAwards(thing.award)[0];
    if (type == kOnce && Won(me, type).Contains(i)) award->num = -award->num;  // it was won
    state->pool.push_back(award);
    ++i;
  }
  return state;
}

int Pick(Account& me, int type) {
  std::vector<int> places;
  for (int i = 0; const Thing& thing : Pool(type)) {
    // Each place is put in as often as its weight, so an even pick among them follows the weights.
    // In a full one-time pool these add up to 113, which gives its first thing 1 chance in 113;
    // the chances of the rest rise as things are won.
    if (type != kOnce || !Won(me, type).Contains(i)) places.insert(places.end(), thing.weight, i);
    ++i;
  }
  return places.at(Random::Int(0, static_cast<int>(places.size())));
}

Rec<ActivityInfo> Draw(Account& me, int type) {
  if (!Activity::Runs(me, type == kOnce ? A::TYPE_仙境礼包 : A::TYPE_人间礼包)) throw Refused{kNoPool, ""};
  // The price has to be read before the win is recorded, since the list's length sets it.
  me.Take(Award::TYPE_DIAMOND, 0, State(me, type)->vipPrice);
  const int place = Pick(me, type);
  Won(me, type).push_back(place);
  Rec<ActivityInfo> state = State(me, type);
  const Rec<Award> award = ReadAwards(Pool(type)[place].award)[0];
  state->award = me.Give(award->type, award->itemId, award->num);
  // The state was read before the list is emptied, so the reply to the twelfth draw still says
  // that no more can be drawn; the next query shows the full pool at 60 again.
  if (!state->canDraw) Won(me, type).clear();  // a new pool
  return state;
}

const Feature draws([](Functions& f) {
  f.On(&ReqActivity::GetActivityDraw, &Show);
  f.On(&ReqActivity::Draw, &Draw);
  f.On(&ReqActivity::ResetDraw, [](Account& me) {
    // Returns before the payment, so a reset of an untouched pool costs nothing.
    if (Won(me, kOnce).empty()) return false;  // nothing has been drawn from it
    me.Take(Award::TYPE_DIAMOND, 0, kReset);
    Won(me, kOnce).clear();
    return true;
  });
});
}  // namespace
}  // namespace server
