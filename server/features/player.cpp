/*
 * Fills a new account from a table of starting values and stores the steps of the guide that the
 * client reports. Prepare runs ahead of the other features' own preparation, and for accounts that
 * don't start as New it also closes the guide through EndGuide. UpdateStep tells the lessons of
 * single features from the main guide by kSubGuides, and ends everything once the main one has
 * reached its last step.
 */
#include "requests/ReqGuide.h"
#include "server/game/Feature.h"
#include "server/game/Rules.h"

// What a player begins with, and the progress of his guide.
namespace server {
namespace {
// kGuideEnd is a step of the main guide, kDone the progress that marks the lesson of a single
// feature as finished.
constexpr int kGuideEnd = 40, kDone = -1;
// The guides of single features: their lesson, and where their progress is kept.
constexpr std::pair<int, int32_t PlayerGuide::*> kSubGuides[] = {
    {PlayerGuide::BIG_RADAR, &PlayerGuide::radar},         {PlayerGuide::BIG_COMBINE, &PlayerGuide::combine},
    {PlayerGuide::BIG_ARENA, &PlayerGuide::arena},         {PlayerGuide::BIG_DOLLHOUSE, &PlayerGuide::dollhouse},
    {PlayerGuide::BIG_HOUSEITEM, &PlayerGuide::houseItem}, {PlayerGuide::BIG_EXPFB, &PlayerGuide::expFb},
    {PlayerGuide::BIG_GOLDFB, &PlayerGuide::goldFb},       {PlayerGuide::BIG_STARFB, &PlayerGuide::starFb},
    {PlayerGuide::BIG_RELATION, &PlayerGuide::relation}};

struct Start {
  int level, vip, gold, diamond, power;
};
// Indexed by the value of Prepared, so there must be a row for each value, in the same order.
constexpr Start kStart[] = {{1, 0, 10000, 100, 0},
                            {60, 6, 8'000'000, 30000, 480000},
                            {60, 6, 8'000'000, 30000, 480000},
                            {120, 9, 30'000'000, 60000, 900000}};

void EndGuide(PlayerGuide& guide) {
  guide.bigStep = kGuideEnd, guide.smallStep = 0;
  // The lessons of the single features end together with the main guide.
  for (auto [lesson, progress] : kSubGuides) guide.*progress = kDone;
}

void Prepare(Account& me, Prepared as) {
  const Start& start = kStart[static_cast<int>(as)];
  Player& p = *me.player;
  // The level is set first, because the energy and the experience needed below are computed from
  // it.
  p.level = start.level, p.vipLevel = start.vip, p.gold = start.gold, p.diamond = start.diamond;
  p.power = start.power;
  p.serverId = 1, p.head = 1, p.friendCountMax = 50;
  p.energy = Rules::MaxEnergy(p.level), p.engeryRecover = Rules::kEnergySeconds;
  p.lastEnergyRecoverTime = p.serverTime = World::Now();
  p.levelMaxExp = Rules::ExpOfLevel(p.level);

  PlayerExtra& x = *me.extra;
  // Gives the line-ups their six places from the start.
  x.playerDefaultRole->rIds.resize(6), x.playerDefaultRole->gIds.resize(6);
  x.playerDefendRole->rIds.resize(6);
  x.gameWorldConfig->vitNormal = 6, x.gameWorldConfig->vitElite = 12, x.gameWorldConfig->eliteDaily = 3;
  x.gameWorldConfig->dailyQuestionStart = "2020-01-01 12:00:00";
  x.gameWorldConfig->dailyQuestionEnd = "2020-01-01 20:00:00";
  if (as != Prepared::New) EndGuide(*x.playerGuide);
}

const Feature player(
    [](Functions& f) {
      f.On(&ReqGuide::UpdateStep, [](Account& me, int bigStep, int smallStep) {
        PlayerGuide& guide = *me.extra->playerGuide;
        // A lesson of a single feature changes only its own progress and returns; the steps of the
        // main guide stay where they are.
        for (auto [lesson, progress] : kSubGuides)
          if (lesson == bigStep) return guide.*progress = smallStep, true;
        guide.bigStep = bigStep, guide.smallStep = smallStep;
        // Step 40 or any later one is brought to the same end: big step 40, small step 0, every
        // lesson done.
        if (bigStep >= kGuideEnd) EndGuide(guide);
        me.world.Changed(me), me.world.Save();  // on the disk before he hears it: nobody plays the beginning twice
        return true;
      });
    },
    Prepare, -100);  // the features build on it
}  // namespace
}  // namespace server
