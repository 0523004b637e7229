/*
 * Keeps a player's standing in a season of 49 days and pays the rewards of its levels. Gain turns
 * experience into levels, StatusAt and CanClaim decide from the level and the lists of claimed
 * levels what is open, and ClaimOne and ClaimAll pay it through Claim. The activity `season` ties
 * in Owed and Begin: Owed reads the state that Begin wipes, so it has to be asked first.
 * Offers.cpp and Tasks.cpp work on the same state through Pass::Of.
 */
#include "server/features/pass/Pass.h"

#include "requests/ReqPlayerPermit.h"
#include "server/features/activities/Packs.h"
#include "server/game/Activities.h"

// The levels of the season pass, and what they pay.
namespace server {
namespace {
// kBought is the key under which Offers.cpp counts purchases.
constexpr const char *kPass = "pass", *kBought = "pass.bought";
constexpr int kMilestones = 10;  // each so many levels pay more
constexpr int64_t kSeason = 7 * 7 * Days::kDay;
// The values are used as numbers: as the index into a level's awards, and as the choice between
// the two lists in Claimed.
enum Track { Ordinary, Magic };

// The levels whose reward was taken, one list for each track, kept apart from the PlayerPermit.
List<int>& Claimed(Account& me, int track) { return me.kept.Get<List<int>>(track ? "pass.magic" : "pass.ordinary"); }

void Begin(Account& me);
List<Award> Owed(Account& me);
const Activity season({.id = ActivityControl::TYPE_通行证活动, .name = "花园通行证", .lasts = kSeason}, &Begin, &Owed);

// --- Rewards

// What a level pays: an award on each track.
Rec<Award> RewardOf(const AwardConfig& level, int track) { return ReadAwards(level.lootInfo)[track]; }

// Looks only at the level and the claimed list. On the magic track a level can therefore show as
// open though the track was not bought; CanClaim adds that condition.
int StatusAt(Account& me, int level, int track) {
  return StatusOf(Pass::Of(me).level >= level, Claimed(me, track).Contains(level));
}

List<PermitAwardInfo> Rewards(Account& me, int track) {
  List<PermitAwardInfo> rewards;
  for (const Rec<AwardConfig>& level : AwardRows(AwardConfig::TYPE_通行证活动)) {
    const Rec<Award> award = RewardOf(*level, track);
    auto reward = New<PermitAwardInfo>();
    reward->type = award->type, reward->itemId = award->itemId, reward->count = award->num;
    // Levels 10, 20, 30 and so on are marked as big.
    reward->lv = level->subType, reward->isBigAward = level->subType % kMilestones == 0;
    reward->status = StatusAt(me, level->subType, track);
    rewards.push_back(reward);
  }
  return rewards;
}

bool CanClaim(Account& me, int level, int track) {
  return StatusAt(me, level, track) == Award::CAN_GET && (track == Ordinary || Pass::Of(me).buySeniorMagicCard);
}
// Checks nothing itself, so callers must have asked CanClaim. The level is entered as claimed
// before its award is given.
Rec<Award> Claim(Account& me, const AwardConfig& level, int track) {
  Claimed(me, track).push_back(level.subType);
  const Rec<Award> award = RewardOf(level, track);
  return me.Give(award->type, award->itemId, award->num);
}

// Each level that he has reached, with its rewards that can be claimed.
template <class Take>
void ForClaimable(Account& me, Take take) {
  // Each reward is checked right before it is handed to `take`, so `take` may claim it on the
  // spot, as ClaimAll does, or only look at it, as Owed does.
  for (const Rec<AwardConfig>& level : AwardRows(AwardConfig::TYPE_通行证活动))
    for (int track : {Ordinary, Magic})
      if (CanClaim(me, level->subType, track)) take(*level, track);
}

List<Award> ClaimOne(Account& me, int level, int track) {
  const Rec<AwardConfig> row = AwardRow(AwardConfig::TYPE_通行证活动, level);
  // The track comes from the client and serves as an index, so its range is checked before it is
  // used.
  if (!row || track < Ordinary || track > Magic) throw Refused{Pass::NotYet, ""};
  if (StatusAt(me, level, track) == Award::ALEADY_GET) throw Refused{Pass::Taken, ""};
  if (StatusAt(me, level, track) == Award::CANNOT_GET) throw Refused{Pass::NotYet, ""};
  // Reached and not yet taken, so the only reason left is that the magic track was not bought.
  if (!CanClaim(me, level, track)) throw Refused{Pass::NoMagicTrack, ""};
  return {Claim(me, *row, track)};
}
// Of the same kind several become one.
List<Award> ClaimAll(Account& me) {
  List<Award> all;
  ForClaimable(me, [&](const AwardConfig& level, int track) {
    const Rec<Award> award = Claim(me, level, track);
    // Two awards of 5 and 3 of the same thing are answered as one of 8; each was already given by
    // itself.
    const auto same = all.Find([&](auto& a) { return a->type == award->type && a->itemId == award->itemId; });
    if (same) same->num += award->num;
    else all.push_back(award);
  });
  if (all.empty()) throw Refused{Pass::NotYet, ""};
  return all;
}

// --- A season ends, and the next one begins

List<Award> Owed(Account& me) {
  List<Award> owed;
  // Only lists what is open and marks nothing as claimed.
  ForClaimable(me, [&](const AwardConfig& level, int track) { owed.push_back(RewardOf(level, track)); });
  return owed;
}
void Begin(Account& me) {
  // Copied before the drop, which takes the whole pass with it. Level, experience and the magic
  // track start anew, and only the petals are carried over.
  const int petals = Pass::Of(me).totalPetal;  // they are sold for money, too
  me.kept.Drop(kPass), me.kept.Drop(kBought);
  Pass::Of(me).totalPetal = petals;
  // These lists have keys of their own, so dropping kPass does not touch them.
  Claimed(me, Ordinary).clear(), Claimed(me, Magic).clear();
  Pass::BeginTasks(me);
}

Rec<PlayerPermit> Shown(Account& me) {
  // The offer is put into a new object, so that it doesn't end up in the kept pass.
  auto shown = New<PlayerPermit>(Pass::Of(me));
  shown->mall = Pass::MagicTrack();
  return shown;
}

// Who begins with everything is in the middle of a season.
void Prepare(Account& me, Prepared as) {
  if (as == Prepared::New) return;
  constexpr int kLevel = 23, kClaimedTo = 20;
  const auto running = me.extra->activityList.Find([](auto& a) { return a->id == ActivityControl::TYPE_通行证活动; });
  // The season ends just before midnight at the end of the twelfth day from today and lasts 49
  // days, so it began 36 days ago.
  running->endTime = Days::At(Days::Today() + 13) - 1, running->startTime = running->endTime + 1 - kSeason;
  PlayerPermit& pass = Pass::Of(me);
  pass.level = kLevel, pass.exp = 40, pass.totalPetal = 36;
  for (int level = 1; level <= kClaimedTo; ++level) Claimed(me, Ordinary).push_back(level);
  // At level 23, with 1 to 20 and 22 claimed, the ordinary rewards of 21 and 23 are left to claim.
  Claimed(me, Ordinary).push_back(22);
}

const Feature pass(
    [](Functions& f) {
      // Petals are counted in the pass itself. The cast is needed because the callback gets a
      // const Account while Pass::Of may have to create the pass.
      Account::OnCount(Award::TYPE_PERMIT_PERTAL, Pass::TooFewPetals,
                       [](const Account& me) -> int32_t& { return Pass::Of(const_cast<Account&>(me)).totalPetal; });
      // Experience given as an award, bought or otherwise, goes through Gain and so raises levels.
      Account::OnGive(Award::TYPE_PERMIT_EXP, [](Account& me, Award& award) { Pass::Gain(me, award.num); });
      f.On(&ReqPlayerPermit::GetUserPermitInfo, &Shown);
      f.On(&ReqPlayerPermit::QueryPermitAward,
           [](Account& me) { return std::tuple(Shown(me), Rewards(me, Ordinary), Rewards(me, Magic)); });
      f.On(&ReqPlayerPermit::ReceiveAward, &ClaimOne);
      f.On(&ReqPlayerPermit::ReceiveAllAward, &ClaimAll);
    },
    &Prepare);
}  // namespace

// Makes a fresh pass at level 1 on first use and after Begin has dropped the old one. The
// reference must not be used beyond such a drop.
PlayerPermit& Pass::Of(Account& me) {
  auto& kept = me.kept.Get<Rec<PlayerPermit>>(kPass);
  if (!kept) {
    kept = New<PlayerPermit>();
    kept->playerId = me.id, kept->level = 1, kept->totalExp = kExpOfLevel;
  }
  return *kept;
}

int Pass::NeedRoom(Account& me) {
  const PlayerPermit& pass = Of(me);
  if (pass.level >= PlayerPermit::MAX_LEVEL) throw Refused{Full, ""};
  // At level 23 with 40 experience, and if the highest level were 50, it is 27 * 100 - 40 = 2660.
  return (PlayerPermit::MAX_LEVEL - pass.level) * kExpOfLevel - pass.exp;
}

void Pass::Gain(Account& me, int64_t exp) {
  PlayerPermit& pass = Of(me);
  // Works on the sum of level and experience, so one gain can raise several levels: 23 with 40,
  // plus 75, is 2415, which is level 24 with 15.
  const int64_t all = int64_t{pass.level} * kExpOfLevel + pass.exp + exp, most = PlayerPermit::MAX_LEVEL * kExpOfLevel;
  pass.level = static_cast<int32_t>(std::min(all, most) / kExpOfLevel);
  // At the highest level the bar stays full at 100 instead of going back to 0, and anything beyond
  // is cut off.
  pass.exp = all >= most ? kExpOfLevel : static_cast<int32_t>(all % kExpOfLevel);
}
}  // namespace server
