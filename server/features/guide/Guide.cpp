#include "server/features/guide/Guide.h"

#include "config/Newcomer.h"
#include "requests/ReqGuide.h"
#include "server/features/house/Furniture.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "server/game/Tables.h"

namespace server {
namespace {
constexpr int kEnd = 40;
constexpr int kFirstOfFeatures = 10;  // beyond the main guide
// The guides of single features: their lesson, and where their progress is kept.
constexpr std::pair<int, int32_t PlayerGuide::*> kFeatures[] = {
    {PlayerGuide::BIG_RADAR, &PlayerGuide::radar},         {PlayerGuide::BIG_COMBINE, &PlayerGuide::combine},
    {PlayerGuide::BIG_ARENA, &PlayerGuide::arena},         {PlayerGuide::BIG_DOLLHOUSE, &PlayerGuide::dollhouse},
    {PlayerGuide::BIG_HOUSEITEM, &PlayerGuide::houseItem}, {PlayerGuide::BIG_EXPFB, &PlayerGuide::expFb},
    {PlayerGuide::BIG_GOLDFB, &PlayerGuide::goldFb},       {PlayerGuide::BIG_STARFB, &PlayerGuide::starFb},
    {PlayerGuide::BIG_RELATION, &PlayerGuide::relation}};

constexpr int kDraws = 2, kProtector = 3, kHealer = 2;
constexpr int Card(int role) { return 3000 + 10 * role; }

PlayerGuide& Of(const Account& me) { return *me.extra->playerGuide; }
void EndFeatures(PlayerGuide& guide) {
  for (auto [lesson, progress] : kFeatures) guide.*progress = Guide::kDone;
}

// --- Who joins

Rec<Award> Join(Account& me, int role) {
  if (!Growth::RoleOf(me, role)) return me.Give(Award::TYPE_ROLE, Card(role), 1);
  return MakeAward(Award::TYPE_ROLE, Card(role), 1);  // asked again after a new login: she has come already
}
List<Award> Draw(Account& me, int role) {
  if (!Growth::RoleOf(me, role)) me.Did(Deed::Drew);
  return {Join(me, role)};
}
void JoinFirstTeam(Account& me) {
  for (int role : {kProtector, kHealer}) Join(me, role);
}

// --- What lessons spend is given before them, once

void GiveForLevels(Account& me, const List<Award>& upgrade) {
  for (const Rec<Award>& thing : upgrade) me.Give(thing->type, thing->itemId, thing->num);
}
void GiveForEquipment(Account& me) { GiveForLevels(me, XmlSysConfig::RoleEquip(1, 1)->upgrade); }
void GiveForSkill(Account& me) { me.Give(Award::TYPE_GOLD, 0, 2000); }
void GiveForDress(Account& me) { me.Give(Award::TYPE_DIAMOND, 0, 500); }
void GiveForNewcomer(Account& me) {
  constexpr int kBottle = 13, kExp = 500, kLevels = 5;
  int exp = 0;
  for (int level = 1; level <= kLevels; ++level) exp += Rules::ExpOfRoleLevel(level);
  me.Give(Award::TYPE_ITEM, kBottle, exp / kExp + 1);
  for (int kind = 1; kind <= Growth::kKinds; ++kind) GiveForLevels(me, XmlSysConfig::RoleEquip(kind, 1)->upgrade);
  me.Give(Award::TYPE_GOLD, 0, 5000);
}
constexpr std::pair<int, void (*)(Account&)> kGifts[] = {
    {4, &GiveForEquipment}, {6, &GiveForSkill}, {8, &GiveForDress}, {kEnd, &GiveForNewcomer}};

// Its screen tells that the lesson begins, and shows what came with the answer.
void GiveForFurniture(Account& me) {
  const int stage = Of(me).houseItem;
  if (stage == Guide::kDone || stage >= Guide::kFurnitureRaised) return;
  if (!std::exchange(me.kept.Get<bool>("guide.furniture"), true)) Furniture::GiveForLesson(me);
}

void GiveUpTo(Account& me, int lesson, int from = 0) {
  int32_t& given = me.kept.Get<int32_t>("guide.gifts");
  for (auto [before, give] : kGifts)
    if (before > std::max<int>(given, from) && before <= lesson) give(me), given = before;
}

// --- Progress

void End(Account& me) {
  PlayerGuide& guide = Of(me);
  if (guide.bigStep >= kEnd) return;
  guide.bigStep = kEnd, guide.smallStep = 0;
  JoinFirstTeam(me);
}

bool EndsChain(int lesson, int stage) {
  return static_cast<bool>(XmlSysConfig::GuiderInfo().Find(
      [=](auto& row) { return row->bigid == lesson && row->smallid == stage && row->nextStep.empty(); }));
}

bool UpdateStep(Account& me, int lesson, int stage) {
  PlayerGuide& guide = Of(me);
  const auto feature = std::ranges::find(kFeatures, lesson, &std::pair<int, int32_t PlayerGuide::*>::first);
  if (feature != std::end(kFeatures)) {
    int32_t& progress = guide.*feature->second;  // what has ended stays so: its fights cost nothing
    if (lesson == PlayerGuide::BIG_HOUSEITEM) GiveForFurniture(me);
    if (progress != Guide::kDone) progress = EndsChain(lesson, stage) ? Guide::kDone : std::max(progress, stage);
  } else if (lesson >= kEnd) {
    constexpr int kKnowsTheGame = 4;  // whoever declines the guide before that wants no other lessons either
    if (guide.bigStep < kKnowsTheGame) EndFeatures(guide);
    End(me);
  } else if (lesson >= guide.bigStep &&
             (lesson < kFirstOfFeatures || (Newcomer::IsLesson(lesson) && Newcomer::IsLesson(guide.bigStep)))) {
    Guide::Reach(me, lesson);
    guide.smallStep = stage;
  }
  me.world.Changed(me), me.world.Save();  // on the disk before he hears it: nobody plays the beginning twice
  return true;
}

// The first victory at her gate brings the newcomer, or her card to who has her, and the lesson about her.
void BringNewcomer(Account& me) {
  if (me.kept.Get<int32_t>("guide.gifts") >= kEnd || me.extra->career->maxGateId > Newcomer::kGate) return;
  me.Give(Award::TYPE_ROLE, Card(Newcomer::kRole), 1);
  GiveUpTo(me, kEnd, kEnd - 1);
  Of(me).bigStep = Newcomer::kFirstLesson, Of(me).smallStep = 0;
}

// Whoever is cut off in a battle that he has won goes on after it.
const Hears gates([](Account& me, Deed deed, int64_t, int gate) {
  if (deed != Deed::WonGate) return;
  if (gate >= 1 && gate <= 3) Guide::Reach(me, 2 + 2 * gate);
  if (gate == 4 && Guide::Leads(me)) End(me);
  if (gate == Newcomer::kGate) BringNewcomer(me);
});

const Feature guide(
    [](Functions& f) {
      f.On(&ReqGuide::UpdateStep, &UpdateStep);
      f.On(&ReqGuide::PhaseOneEnd, [](Account&) { return true; });
      f.On(&ReqGuide::NewbieBattleOneEnd, [](Account& me) { return Guide::Reach(me, 1), true; });
      f.On(&ReqGuide::MagicShopBuy1, [](Account& me) { return Draw(me, kProtector); });
      f.On(&ReqGuide::MagicShopBuy2, [](Account& me) { return Draw(me, kHealer); });
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::New) return;
      Of(me).bigStep = kEnd, Of(me).smallStep = 0;
      EndFeatures(Of(me));
    },
    -95);
}  // namespace

void Guide::Reach(Account& me, int lesson) {
  PlayerGuide& guide = Of(me);
  if (guide.bigStep >= lesson) return;
  guide.bigStep = lesson, guide.smallStep = 0;
  GiveUpTo(me, lesson);
  me.world.Changed(me);
}
bool Guide::IsIn(const Account& me, int lesson) { return Of(me).bigStep == lesson; }
bool Guide::Leads(const Account& me) { return Of(me).bigStep < kFirstOfFeatures; }
void Guide::Complete(Account& me) {
  if (Of(me).bigStep >= kDraws) JoinFirstTeam(me);
}
RunningBattle::Boost Guide::Enemy(Account& me, const std::string& lesson) {
  constexpr int kFights = 5;
  if (me.kept.Get<int32_t>("guide.fights." + lesson)++ >= kFights) return {};
  return {.attack = -85, .defence = -85, .hp = -85};
}
}  // namespace server
