/*
 * Runs a tree that grows by water and fertiliser and yields gold after four hours of farming.
 * Handlers wrap an account in a short-lived Tree, whose references write straight into what the
 * owner keeps. Farming goes from idle to ripe by the clock alone and back to idle with the
 * harvest. Growth is apart from that, but its level sets the gold. Watering somebody else's tree
 * changes both accounts: his tree and count of help received, and the helper's list, count and
 * medals.
 */
#include "server/features/house/CoinTree.h"

#include "entities/DollHouseTreeInfo.h"
#include "entities/TinyDollHouseTreeInfo.h"
#include "requests/ReqDollHouseEvent.h"
#include "server/features/house/Events.h"
#include "server/features/house/HouseLog.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"

namespace server {
namespace {
enum State { Idle = 1, Farming, Ripe };
enum Code { Farms = 150005, NotYet = 150006, NoFertiliser = 150007, NoMoreWater = 150008, WateredAlready = 150009 };
constexpr int kLevels = 20, kLevelsOfALook = 4, kGold = 800, kExp = 60;
constexpr int kFertiliser = 75, kExpOfFertiliser = 50, kExpOfWater = 20, kMedalsOfWater = 5;
constexpr int kMostHelps = 5, kMostHelped = 10;
constexpr int64_t kFarming = 4 * Days::kHour, kForADiamond = 10 * Days::kMinute;
constexpr const char *kWatered = "tree.watered", *kHelps = "tree.helps", *kHelped = "tree.helped";

int GoldAt(int level) { return kGold * level; }
int ExpAt(int level) { return kExp * level; }
// Four levels share a look: 1 to 4 give 1, 5 gives 2, and 20 gives 5.
int LookAt(int level) { return (level - 1) / kLevelsOfALook + 1; }

struct Tree {
  explicit Tree(Account& owner)
      : owner(owner),
        level(owner.kept.Get<int32_t>("tree.level")),
        exp(owner.kept.Get<int32_t>("tree.exp")),
        ripeAt(owner.kept.Get<int64_t>("tree.ripeAt")) {
    // A level of 0 means that none was set yet. Accounts for which Others::Is holds begin by their
    // player's level: 57 gives 11, and 3 gives 0, raised to 1. The rest begin at 1.
    if (!level) level = Others::Is(owner.id) ? std::clamp(owner.player->level / 5, 1, kLevels) : 1;
    HouseEvents::BeginDay(owner);
  }
  Account& owner;
  int32_t &level, &exp;
  int64_t& ripeAt;  // 0: it has not been started

  // Worked out from the clock at each call, so nothing has to run when the time is up. At ripeAt
  // itself it is Ripe.
  State Now() const { return !ripeAt ? Idle : World::Now() < ripeAt ? Farming : Ripe; }
  int64_t Left() const { return Now() == Farming ? ripeAt - World::Now() : 0; }
  // One diamond for each ten minutes begun: the full four hours cost 24, 61 minutes cost 7, and
  // with nothing left it is 0.
  int Price() const { return static_cast<int>((Left() + kForADiamond - 1) / kForADiamond); }

  void Grow(int by) {
    // Each level's cost is taken off before the level rises, and what is over carries on. At level
    // 1 with 50, 20 more make 70: 60 are spent, leaving 10 at level 2. One call can raise several
    // levels.
    for (exp += by; level < kLevels && exp >= ExpAt(level); ++level) exp -= ExpAt(level);
    // The top level keeps no experience, which also makes ExpToTheTop 0 there.
    if (level == kLevels) exp = 0;
    owner.world.Changed(owner);
  }
  // Begins below zero by what he has already. Level 19 with 100 lacks 1140 - 100 = 1040.
  int ExpToTheTop() const {
    int missing = -exp;
    for (int l = level; l < kLevels; ++l) missing += ExpAt(l);
    return missing;
  }

  Rec<DollHouseTreeInfo> Seen() const {
    auto info = New<DollHouseTreeInfo>();
    info->ownerId = owner.id, info->level = level, info->maxLevel = kLevels, info->modelId = LookAt(level);
    info->exp = exp, info->levelExp = ExpAt(level);
    info->gold = GoldAt(level), info->nextLevelGold = GoldAt(std::min(level + 1, kLevels));
    // Seconds are rounded up, so a tree that still farms doesn't show 0.
    info->state = Now(), info->farmLastTime = static_cast<int32_t>((Left() + 999) / 1000);
    info->helpCount = owner.kept.Get<int32_t>(kHelps), info->maxHelpCount = kMostHelps;
    info->helpedCount = owner.kept.Get<int32_t>(kHelped), info->maxHelpedCount = kMostHelped;
    info->muckNum = static_cast<int32_t>(owner.Count(Award::TYPE_ITEM, kFertiliser)), info->muckExp = kExpOfFertiliser;
    return info;
  }
};

Account& OwnerOf(Account& me, int64_t id) {
  // His own account is used directly; only other ids are looked up in the world.
  Account* owner = id == me.id ? &me : me.world.Find(id);
  if (!owner || !owner->player) throw Refused{120001, ""};
  return *owner;
}

std::tuple<Rec<DollHouseTreeInfo>, Rec<Award>> Water(Account& me, int64_t id) {
  Account& owner = OwnerOf(me, id);
  Tree tree(owner);
  HouseEvents::BeginDay(me);
  // CanWater checks this too, but its plain false could not tell the client which of the two
  // reasons it was.
  if (me.kept.Get<List<int64_t>>(kWatered).Contains(id)) throw Refused{WateredAlready, ""};
  if (!CoinTree::CanWater(me, owner)) throw Refused{NoMoreWater, ""};
  me.kept.Get<List<int64_t>>(kWatered).push_back(id);
  const int before = tree.level;
  tree.Grow(kExpOfWater);
  me.Did(Deed::WateredTree);
  Rec<Award> award;
  // Watering his own tree uses up no help on either side and brings no medals; the award then
  // stays empty.
  if (id != me.id) {
    ++me.kept.Get<int32_t>(kHelps), ++owner.kept.Get<int32_t>(kHelped);
    award = me.Give(Award::TYPE_FRIENDSHIP_MEDAL, 0, kMedalsOfWater);
    HouseLog::Note(me, owner, {.kind = HouseLog::Watered, .helped = award});
  }
  if (tree.level > before) HouseLog::Note(me, owner, {.kind = HouseLog::TreeGrew, .treeLevel = tree.level});
  return {tree.Seen(), award};
}

const Feature coinTree(
    [](Functions& f) {
      f.On(&ReqDollHouseEvent::GetTree, [](Account& me, int64_t id) {
        List<TinyDollHouseTreeInfo> levels;
        for (int level = 1; level <= kLevels; ++level) {
          levels.push_back(New<TinyDollHouseTreeInfo>());
          levels.back()->level = level, levels.back()->gold = GoldAt(level), levels.back()->modelId = LookAt(level);
        }
        return std::tuple(Tree(OwnerOf(me, id)).Seen(), levels);
      });
      f.On(&ReqDollHouseEvent::StartFarm, [](Account& me) {
        Tree tree(me);
        // A ripe tree is refused as well: it must be harvested first, or its gold would be lost to
        // the new start.
        if (tree.Now() != Idle) throw Refused{Farms, ""};
        tree.ripeAt = World::Now() + kFarming;
        return tree.Seen();
      });
      f.On(&ReqDollHouseEvent::EndFarm, [](Account& me) {
        Tree tree(me);
        if (tree.Now() != Ripe) throw Refused{NotYet, ""};
        tree.ripeAt = 0;
        me.Did(Deed::Farmed);
        // Paid by the level at harvest, so what the tree grew while farming counts.
        return std::tuple(tree.Seen(), me.Give(Award::TYPE_GOLD, 0, GoldAt(tree.level)));
      });
      f.On(&ReqDollHouseEvent::GetStopFarmDiamondNum, [](Account& me) { return Tree(me).Price(); });
      f.On(&ReqDollHouseEvent::StopFarm, [](Account& me, int shown) {
        Tree tree(me);
        if (tree.Now() == Farming) {  // time has gone on since the price was shown: now it is that or less
          if (tree.Price() > shown) throw Refused{99001, ""};
          // Paid while ripeAt still holds the old time, as the price depends on it. If this
          // throws, the tree farms on.
          me.Take(Award::TYPE_DIAMOND, 0, tree.Price());
          // Makes it ripe at once; the gold still has to be fetched with EndFarm.
          tree.ripeAt = World::Now();
        }
        return tree.Seen();
      });
      f.On(&ReqDollHouseEvent::UseMuck, [](Account& me, int num) {
        Tree tree(me);
        // Takes no more than the top level needs, rounded up: 1040 missing are 21 pieces, even if
        // 50 were asked for. At the top it is 0.
        const int useful = std::min(num, (tree.ExpToTheTop() + kExpOfFertiliser - 1) / kExpOfFertiliser);
        // Only the useful pieces must be there, so asking for more than he has is fine if fewer
        // are enough.
        if (num <= 0 || me.Count(Award::TYPE_ITEM, kFertiliser) < useful) throw Refused{NoFertiliser, ""};
        me.Take(Award::TYPE_ITEM, kFertiliser, useful);
        const int before = tree.level;
        tree.Grow(useful * kExpOfFertiliser);
        if (tree.level > before) HouseLog::Note(me, me, {.kind = HouseLog::TreeGrew, .treeLevel = tree.level});
        return tree.Seen();
      });
      f.On(&ReqDollHouseEvent::Wartering, &Water);
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::New) return;
      // Ripe for an hour, and 420 is below the 660 that level 11 needs.
      me.kept.Get<int32_t>("tree.level") = 11, me.kept.Get<int32_t>("tree.exp") = 420;
      me.kept.Get<int64_t>("tree.ripeAt") = World::Now() - Days::kHour;
    });
}  // namespace

bool CoinTree::CanWater(Account& me, Account& owner) {
  HouseEvents::BeginDay(me), HouseEvents::BeginDay(owner);
  if (me.kept.Get<List<int64_t>>(kWatered).Contains(owner.id)) return false;
  // His own tree is free of both limits, though still once by the list above. For another's, the
  // helper must have helped fewer than 5 times and the owner been helped fewer than 10.
  return owner.id == me.id ||
         (me.kept.Get<int32_t>(kHelps) < kMostHelps && owner.kept.Get<int32_t>(kHelped) < kMostHelped);
}
}  // namespace server
