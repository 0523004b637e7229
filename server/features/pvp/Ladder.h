#pragma once
#include "server/game/World.h"

// The two arenas. Both have a ladder with everybody in the order of his rank, and the same rules over it.
namespace server {
struct Ladder {
  const char* name;                        // under which things are kept
  Rec<DailyArenaInfo> DailyInfo::* today;  // fights, purchases and the pause after a fight
  const char* awards;                      // the rows of FuncMall for the ranks
  int coin;                                // the currency that fights bring
  int attacked, defended;                  // the types of reports
  Deed fought, won;
  bool super;  // three teams against three

  static const Ladder kArena, kSuper;
};

// The ladder as one player sees it.
class Arena {
 public:
  Arena(Account& me, const Ladder& ladder) : me_(me), ladder_(ladder) {}

  List<int64_t> Order() const;  // from the first on, without those who are gone
  int Rank(int64_t id) const;   // who is new stands at the end
  Rec<ArenaTopInfo> Seen(int64_t id) const;
  Rec<ArenaTopInfo> Own() const { return Seen(me_.id); }
  List<ArenaTopInfo> Opponents() const;  // ten, around and above him
  List<ArenaTopInfo> Top3() const;

  DailyArenaInfo& Today() const { return *((*me_.extra->dailyInfo).*ladder_.today); }
  void MayFight() const;  // refuses while he has to wait, and without a fight left
  void CountFight();
  // What it brings stands in the result afterwards. The stored battle is the first one of three; then the second has a name too.
  Rec<ArenaTopChange> Ended(int64_t enemy, bool won, BattleResult& result, int64_t replay,
                            const std::string& second = {});
  bool ClearWait();  // false: there is none
  std::tuple<bool, Rec<DailyInfo>> BuyFights(int count);

  List<PvpArenaRecord>& Reports() const;  // the newest first
  void BeAttacked(int64_t by);            // by one of the server's own players
  void BeginDay(int days);       // the rank pays for the days since he was here, and some have attacked meanwhile
  void StandAt(int rank) const;  // for prepared players

 private:
  List<int64_t>& Everybody() const;  // also those who are gone: they may come back to their places
  bool Exists(int64_t id) const;
  void Change(int64_t winner, int64_t loser) const;
  Rec<ArenaTopChange> Since(int oldRank) const;
  int32_t& Best() const;
  bool TakesPart() const;
  void Report(int type, int64_t other, bool won, const Rec<ArenaTopChange>& change, int64_t replay,
              const std::string& second);
  void WasAttacked(Account& by, int oldRank, bool won, int64_t replay, const std::string& second);
  Account& me_;
  const Ladder& ladder_;
};
}  // namespace server
