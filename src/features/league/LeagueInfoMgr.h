#pragma once
#include "engine/PerRun.h"
#include "entities/League.h"
#include "entities/LeagueLevel.h"

// The player's league as the server last told it. All screens of the league read it, and replace it as a whole:
//   LeagueInfoMgr::Instacne->League = reply;
class LeagueInfoMgr {
 public:
  static PerLogin<LeagueInfoMgr> Instacne;

  Rec<::League> League;  // none until the first reply that carries one
  int64_t WeekContribution = 0;
  int LeagueMonsterId = 0;  // the guardian's shape: a LeagueMonsterConfig
  int64_t LeagueId() const { return League ? League->id : -1; }

  // Whether the league's level opens a feature, by its OpenLevelDefine; says so to the player if not.
  static bool IsOpen(int openLevelId);
  static std::string PositionName(int position);            // "族长" …
  static Rec<LeagueLevel> LevelOf(const ::League& league);  // none: no such level
  static std::string Members(const ::League& league);       // "20/30"
  static bool IsFull(const ::League& league);
};

// The key words by which tasks and dungeons of the league name where they lead.
namespace LeagueCollection {
constexpr const char *Patrol = "patrol", *PvpSame = "pvp_same", *PvpOther = "pvpOther";
constexpr const char *LeagueBoss = "leagueBoss", *LeagueTrial = "leagueTrial", *None = "None";
constexpr const char *NormalCp = "normal_cp", *EliteCp = "elite_cp", *DollHouse = "dollhouse";
constexpr const char *LeagueTerr = "leagueTerr", *Territory = "territory", *LeagueMine = "leagueMine",
                     *LeagueMons = "LeagueMons";
}  // namespace LeagueCollection
