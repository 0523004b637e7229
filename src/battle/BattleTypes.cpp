/*
 * Settles for every kind of battle how its waves are fetched, how it ends and which screens
 * follow. A row of kTypes points to a BattleDriver, whose function builds the request and sends
 * the reply's wave to Live::SetBattleField. Chain and rank data from the reply go to
 * BattleInstance instead. Everything is constant and found through BattleType::Of by the enum's
 * number, so a new kind needs an enumerator, a row at the same position and a driver whose Next
 * fits its request.
 */
#include "battle/BattleTypes.h"

#include "battle/BattleInstance.h"
#include "battle/Live.h"
#include "entities/ArenaTopChange.h"
#include "entities/BattleField.h"
#include "entities/PlayerStar.h"
#include "entities/SuperPvpBattleInfo.h"
#include "requests/ReqBattle.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqBattleRob.h"
#include "requests/ReqLeagueCopy.h"
#include "requests/ReqLeagueMonsterBattle.h"
#include "requests/ReqLeagueTask.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqPlayerStar.h"
#include "requests/ReqPVEChallenge.h"
#include "requests/ReqSuperBattle.h"

namespace {
using Wave = Rec<BattleField>;

// The reply's wave goes to the replay; what else came with it waits for the result screens.
auto TakeWave(Live& live) { return On(&live, &Live::SetBattleField); }
// For the battles that come three in a row. The wave is handed over first, so SetBattleField still
// finds the previous superPvpBattleInfo.
auto TakeChain(Live& live) {
  return On(&live, [&live](Wave wave, Rec<SuperPvpBattleInfo> chain) {
    live.SetBattleField(std::move(wave));
    BattleInstance::instance->superPvpBattleInfo = std::move(chain);
  });
}
// Like TakeChain, for a reply that brings a change of rank as well. Here too both are stored only
// after the wave has been handed over.
auto TakeChainAndRank(Live& live) {
  return On(&live, [&live](Wave wave, Rec<SuperPvpBattleInfo> chain, Rec<ArenaTopChange> rank) {
    live.SetBattleField(std::move(wave));
    BattleInstance::instance->superPvpBattleInfo = std::move(chain);
    BattleInstance::instance->arenaTopChane = std::move(rank);
  });
}

// The battle screen asks again by itself. The player is asked only while the replay has not reached that wave.
Rec<RemoteContext> Quiet(Live& live, int wave) {
  // Holds a Ref because the request may outlast the replay. Once that is gone, 1 << 30 lies above
  // any real wave number, so the wave counts as reached and the player is left alone. While wave 2
  // runs and 3 is asked for, 2 is below 3 and he may be asked.
  auto reached = [live = Ref<Live>(&live)] { return live ? live->currBattleFieldWave : 1 << 30; };
  return New<LiveRemoteContext>(reached, wave);
}

// This request has a parameter for the wave and one for the pet, so its driver must be WaveAndPet.
void AskMain(Live& live, int64_t id, int wave, int pet) {
  ReqBattle(Quiet(live, wave)).PveNext(TakeWave(live), id, wave, pet);
}
void AskChallenge(Live& live, int64_t id, int wave, int pet) {
  ReqPVEChallenge(Quiet(live, wave)).NextFight(TakeWave(live), id, wave, pet);
}
// The request takes no wave: that number serves Quiet alone, and the next wave's number arrives in
// pet, as WaveInsteadOfPet arranges. The reply puts a PlayerStar before the wave, which TakeWave
// would not accept; it is not used here.
void AskStar(Live& live, int64_t id, int wave, int pet) {
  auto take = [&live](Rec<PlayerStar>, Wave field) { live.SetBattleField(std::move(field)); };
  ReqPlayerStar(Quiet(live, wave)).NextFight(On(&live, take), id, pet);
}
// As with the star board, pet carries the next wave's number. The reply has a rank but no chain,
// so neither TakeWave nor TakeChainAndRank fits.
void AskArena(Live& live, int64_t id, int wave, int pet) {
  auto take = [&live](Wave field, Rec<ArenaTopChange> rank) {
    live.SetBattleField(std::move(field));
    BattleInstance::instance->arenaTopChane = std::move(rank);
  };
  ReqBattleArena(Quiet(live, wave)).NextFight(On(&live, take), id, pet);
}
// BattleDriver::ask is a plain function pointer, so the request's method is a template argument
// and each pair makes a function of its own. For Rob this becomes ReqBattleRob(Quiet(live,
// wave)).NextFight(TakeWave(live), id, pet). It suits only methods whose reply is the wave alone.
template <class Req, auto Function>  // with the id and the pet
void Ask(Live& live, int64_t id, int wave, int pet) {
  (Req(Quiet(live, wave)).*Function)(TakeWave(live), id, pet);
}
// Neither the wave nor the pet is sent. The reply must bring the wave and the chain's state, in
// this order.
template <class Req, auto Function>  // with the id alone
void AskPart(Live& live, int64_t id, int wave, int) {
  (Req(Quiet(live, wave)).*Function)(TakeChain(live), id);
}
// Stands apart from AskPart only because its reply has a rank as a third part. TrialC, also the
// last of three, gets none and uses AskPart.
void AskSuperC(Live& live, int64_t id, int wave, int) {
  ReqSuperBattle(Quiet(live, wave)).NextFightC(TakeChainAndRank(live), id);
}

using enum BattleDriver::Next;
using Mine = ReqLeagueMonsterBattle;
// The third value must match what the function does with pet. A wrong one still compiles, but
// sends a pet where a wave is expected, or the other way round.
constexpr BattleDriver Main{"Live", AskMain, WaveAndPet};
// The only driver that sets plainEnd.
constexpr BattleDriver Challenge{"LiveOfChallenge", AskChallenge, WaveAndPet, true};
// After wave 1, the function gets 2 as its pet, and the request sends that on.
constexpr BattleDriver Star{"LiveOfStar", AskStar, WaveInsteadOfPet};
constexpr BattleDriver Rob{"LiveOfRob", Ask<ReqBattleRob, &ReqBattleRob::NextFight>, WaveInsteadOfPet};
constexpr BattleDriver Arena{"LiveOfArena", AskArena, WaveInsteadOfPet};
constexpr BattleDriver Friend{"LiveOfFriend", Ask<ReqPlayerFriend, &ReqPlayerFriend::NextFight>, WaveInsteadOfPet};
// Patrol repeats the first request's arguments, while other methods of the same ReqLeagueTask want
// the wave's number. Next therefore goes by the method and not by the class.
constexpr BattleDriver Patrol{"LiveOfPatrol", Ask<ReqLeagueTask, &ReqLeagueTask::NextFight>, AsFirst};
constexpr BattleDriver LeagueFriend{"LiveOfLeagueFriendPvp", Ask<ReqLeagueTask, &ReqLeagueTask::PvpNextFight>,
                                    WaveInsteadOfPet};
constexpr BattleDriver Diplomatic{"LiveOfDiplomatic", Ask<ReqLeagueTask, &ReqLeagueTask::DiplomaticPvpNextFight>,
                                  WaveInsteadOfPet};
constexpr BattleDriver Territory{"LieveOfLeagueProtectTerritory",
                                 Ask<ReqLeagueTask, &ReqLeagueTask::TerritoryNextFight>, AsFirst};
constexpr BattleDriver LeagueBoss{"LiveOfLeagueBoss", Ask<ReqLeagueCopy, &ReqLeagueCopy::NextFight>, AsFirst};
constexpr BattleDriver MineMonster{"LiveOfMineMonster", Ask<Mine, &Mine::PvpNextFight>, WaveInsteadOfPet};
constexpr BattleDriver MineDefault{"LiveOfMineDefaultTeam", Ask<Mine, &Mine::NextFightDefaultArmy>, WaveInsteadOfPet};
constexpr BattleDriver MineTeam{"LiveOfMineTeam", Ask<Mine, &Mine::NextFightPlayertArmy>, WaveInsteadOfPet};
// AskPart drops the pet, so a wave number put in its place would be lost; the six drivers of the
// chains are all AsFirst.
constexpr BattleDriver SuperA{"LiveOfSuperArenaA", AskPart<ReqSuperBattle, &ReqSuperBattle::NextFightA>, AsFirst};
constexpr BattleDriver SuperB{"LiveOfSuperArenaB", AskPart<ReqSuperBattle, &ReqSuperBattle::NextFightB>, AsFirst};
constexpr BattleDriver SuperC{"LiveOfSuperArenaC", AskSuperC, AsFirst};
constexpr BattleDriver TrialA{"LiveOfLeagueTrialFightA", AskPart<ReqLeagueTrial, &ReqLeagueTrial::NextFightA>, AsFirst};
constexpr BattleDriver TrialB{"LiveOfLeagueTrialFightB", AskPart<ReqLeagueTrial, &ReqLeagueTrial::NextFightB>, AsFirst};
constexpr BattleDriver TrialC{"LiveOfLeagueTrialFightC", AskPart<ReqLeagueTrial, &ReqLeagueTrial::NextFightC>, AsFirst};

using enum RoleExecuteType;
using enum BattleType::Class;
using enum BattleType::Chain;
// These names stand for the bare true and false in the rows below, where three of them follow each
// other and could be swapped unnoticed.
constexpr bool Held = true, Asked = false;  // the first wave
constexpr bool Skip = true, Stay = false;   // may be skipped
constexpr bool Ads = true, NoAds = false;   // on the result screens
// Nothing is a null pointer, not an empty text, so afterVictory has to be tested before a string
// is made of it. PVE_HANGING and PVP_DEF have it; afterDefeat names a screen in every row.
constexpr const char *Nothing = nullptr, *Hub = "MainGameController";

// Fills the first two fields from one word, so that number and text cannot drift apart:
// TYPE(PVP_PK) becomes PVP_PK, "PVP_PK".
#define TYPE(name) name, #name
// The values follow the order of BattleType's fields. The class decides, not the name:
// PVP_LEAGUE_PROTECT_TERRITORY is PvE and PVE_LEAGUE_MINE_MONSTER is PvP. PvP together with Held
// makes OnlyReplays() true, which takes in PVP_MATCH; TEST and PVE_DREAM_TOWER are Held too, but
// their class keeps them out. In each chain A and B are Part and C is Last, and only C leads back
// to the chain's own screen.
constexpr BattleType kTypes[] = {
    // clang-format off
    {TYPE(NONE),                          NoClass, &Main,        Asked, Stay, NoAds, Single, 0, Hub, Hub},
    {TYPE(TEST),                          Test,    &Main,        Held,  Stay, NoAds, Single, 0, Hub, Hub},
    {TYPE(PVE_WAR),                       PvE,     &Main,        Asked, Skip, Ads,   Single, 1, "GateSlectController", "GateSlectController"},
    {TYPE(PVP_WAR),                       PvP,     &Main,        Asked, Stay, NoAds, Single, 0, "PVPSearchController", Hub},
    {TYPE(PVE_HANGING),                   NoClass, &Main,        Asked, Stay, NoAds, Single, 0, Nothing, Hub},
    {TYPE(PVE_PROP),                      PvE,     &Main,        Asked, Stay, NoAds, Single, 0, "GateLootController", "GateLootController"},
    {TYPE(PVE_PRO_REPAY),                 PvE,     &Main,        Asked, Stay, NoAds, Single, 0, Hub, Hub},
    {TYPE(PVE_CHALLENGE),                 PvE,     &Challenge,   Asked, Skip, Ads,   Single, 0, "GoldBattleController", "GoldBattleController"},
    {TYPE(PVE_STARPVE),                   PvE,     &Star,        Asked, Skip, Ads,   Single, 0, "StarpveController", "StarpveController"},
    {TYPE(PVP_DEF),                       NoClass, &Main,        Asked, Stay, NoAds, Single, 0, Nothing, Hub},
    {TYPE(PVP_PROP_DEF),                  NoClass, &Main,        Asked, Stay, NoAds, Single, 0, Hub, Hub},
    {TYPE(PVP_REV),                       PvP,     &Rob,         Asked, Skip, NoAds, Single, 0, "EmailController", "EmailController"},
    {TYPE(PVP_REPLAY),                    PvP,     &Main,        Held,  Skip, NoAds, Single, 4, "EmailController", "EmailController"},
    {TYPE(PVP_PK),                        PvP,     &Arena,       Asked, Skip, NoAds, Single, 2, "ArenaController", "ArenaController"},
    {TYPE(PVP_FREND_PK),                  PvP,     &Friend,      Asked, Skip, NoAds, Single, 4, "FriendsController", "FriendsController"},
    {TYPE(PVP_PK_REPLAY),                 PvP,     &Arena,       Held,  Skip, NoAds, Single, 4, "ArenaController", "ArenaController"},
    {TYPE(PVP_ROB),                       PvP,     &Rob,         Asked, Skip, NoAds, Single, 0, "RobPlayerController", "RobPlayerController"},
    {TYPE(PVP_MATCH),                     PvP,     &Arena,       Held,  Skip, NoAds, Single, 4, Hub, Hub},
    {TYPE(PVE_LEAGUE_PATROL),             PvE,     &Patrol,      Asked, Skip, NoAds, Single, 0, "LeagueTerritoryController", "LeagueTerritoryController"},
    {TYPE(PVP_LEAGUE_FRIEND),             PvP,     &LeagueFriend, Asked, Skip, NoAds, Single, 4, "LeagueTaskController", "LeagueTaskController"},
    {TYPE(PVP_LEAGUE_DIPLOMATIC),         PvP,     &Diplomatic,  Asked, Skip, NoAds, Single, 4, "LeagueTaskController", "LeagueTaskController"},
    {TYPE(PVP_LEAGUE_PROTECT_TERRITORY),  PvE,     &Territory,   Asked, Skip, NoAds, Single, 0, "LeagueTerritoryController", "LeagueTerritoryController"},
    {TYPE(PVP_LEAGUE_BOSS),               PvP,     &LeagueBoss,  Asked, Skip, NoAds, Single, 4, "LeagueBossBattleController", "LeagueBossBattleController"},
    {TYPE(PVE_LEAGUE_MINE_MONSTER),       PvP,     &MineMonster, Asked, Skip, NoAds, Single, 4, "LeagueSnatchMineController", "LeagueSnatchMineController"},
    {TYPE(PVP_LEAGUE_MINE_DEFAULT_TEAM),  PvP,     &MineDefault, Asked, Skip, NoAds, Single, 4, "LeagueSnatchMineController", "LeagueSnatchMineController"},
    {TYPE(PVP_LEAGUE_MINE_TEAM),          PvP,     &MineTeam,    Asked, Skip, NoAds, Single, 4, "LeagueSnatchMineController", "LeagueSnatchMineController"},
    {TYPE(SUPER_PVP_A),                   PvP,     &SuperA,      Asked, Skip, NoAds, Part,   2, Hub, Hub},
    {TYPE(SUPER_PVP_B),                   PvP,     &SuperB,      Asked, Skip, NoAds, Part,   2, Hub, Hub},
    {TYPE(SUPER_PVP_C),                   PvP,     &SuperC,      Asked, Skip, NoAds, Last,   2, "SuperPvpController", "SuperPvpController"},
    {TYPE(SUPER_PVP_REPLAY_A),            PvP,     &SuperA,      Held,  Skip, NoAds, Part,   4, Hub, Hub},
    {TYPE(SUPER_PVP_REPLAY_B),            PvP,     &SuperB,      Held,  Skip, NoAds, Part,   4, Hub, Hub},
    {TYPE(SUPER_PVP_REPLAY_C),            PvP,     &SuperC,      Held,  Skip, NoAds, Last,   4, "SuperPvpController", "SuperPvpController"},
    {TYPE(LEAGUE_TRIAL_PVP_A),            PvP,     &TrialA,      Asked, Skip, NoAds, Part,   2, Hub, Hub},
    {TYPE(LEAGUE_TRIAL_PVP_B),            PvP,     &TrialB,      Asked, Skip, NoAds, Part,   2, Hub, Hub},
    {TYPE(LEAGUE_TRIAL_PVP_C),            PvP,     &TrialC,      Asked, Skip, NoAds, Last,   2, "LeagueTrialController", "LeagueTrialController"},
    {TYPE(LEAGUE_TRIAL_PVP_REPLAY_A),     PvP,     &TrialA,      Held,  Skip, NoAds, Part,   4, Hub, Hub},
    {TYPE(LEAGUE_TRIAL_PVP_REPLAY_B),     PvP,     &TrialB,      Held,  Skip, NoAds, Part,   4, Hub, Hub},
    {TYPE(LEAGUE_TRIAL_PVP_REPLAY_C),     PvP,     &TrialC,      Held,  Skip, NoAds, Last,   4, "LeagueTrialController", "LeagueTrialController"},
    {TYPE(PVE_DREAM_TOWER),               PvE,     &Main,        Held,  Skip, NoAds, Single, 0, "DreamTowerController", "DreamTowerController"},
    // clang-format on
};
#undef TYPE
// Stops the build when a row is not at its enumerator's number: PVP_PK is 13 and must be
// kTypes[13]. It looks only at rows that exist, so an enumerator added at the end without a row
// passes, and Of answers with NONE's row for it.
static_assert(std::ranges::all_of(kTypes, [](const BattleType& t) { return &t - kTypes == static_cast<int>(t.type); }));
}  // namespace

// Any number is accepted. The last row is 38, so 39 and above get the row of NONE, and so does a
// negative one, which becomes huge as size_t. The row lives as long as the program, so the
// reference may be kept.
const BattleType& BattleType::Of(RoleExecuteType type) {
  const auto index = static_cast<size_t>(type);
  return kTypes[index < std::size(kTypes) ? index : 0];
}
