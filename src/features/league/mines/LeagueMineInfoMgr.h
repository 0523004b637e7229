#pragma once
#include "engine/PerRun.h"
#include "entities/LeagueMine.h"
#include "entities/LeagueMineConf.h"
#include "net/List.h"

// The mines for which the leagues fight, as the server last told of them, and the one that the player looks at. That one is
// the list's own entry until the defenders' reply brings another record. When a countdown ends the screens move all mines on
// by themselves; the server's next word replaces that.
class LeagueMineInfoMgr {
 public:
  static PerLogin<LeagueMineInfoMgr> leagueMineInfoMgr;

  List<::LeagueMine> LeagueMines;  // empty until the map has asked for them
  Rec<::LeagueMine> LeagueMine;

  static void refresLeagueMines(const Rec<::LeagueMine>& mine);  // one has changed
  void resetLeagueMines(int status);
  void resetLeagueMinesStatus(int status);  // to what follows this one

  enum Role { Onlooker, Attacker, Defender };
  static Role RoleIn(const ::LeagueMine& mine);

  static constexpr int kOwn = 1;                // the type of the league's own mine, for which nobody fights
  static Rec<LeagueMineConf> Conf(int mineId);  // none: there is no such mine
  static constexpr const char* kHarvest = "21:00";
  static std::string ProductionEnd(const LeagueMineConf& row);  // a time of day
  static std::string WindowEnd(
      const LeagueMineConf& row);  // on a Sunday; each day the end of the own mine's production
};
