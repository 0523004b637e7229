/*
 * Keeps the shared list of mines and the chosen one in step with what the server pushes, and moves
 * all mines on when a countdown ends. A push swaps whole records, while a local step writes a new
 * status into the existing ones, so that every holder of the same record sees it. The remaining
 * functions answer questions about one mine: the player's role in it, its table row and its times
 * of day.
 */
#include "features/league/mines/LeagueMineInfoMgr.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "net/session/PushedData.h"
#include "state/UserData.h"
#include "state/UserInstance.h"

PerLogin<LeagueMineInfoMgr> LeagueMineInfoMgr::leagueMineInfoMgr;

namespace {
const PushedData mines([](PushDefault& pushes) { pushes.PushLeagueMine(&LeagueMineInfoMgr::refresLeagueMines); });

std::string TimeOf(const LeagueMineConf& row, size_t index) {
  // With "12:00;20:00", index 0 gives "12:00" and index 1 "20:00"; an index behind the last part
  // gives an empty text.
  const auto times = Texts::Split(row.snatcTime, ";");
  return index < times.size() ? times[index] : "";
}
}  // namespace

void LeagueMineInfoMgr::refresLeagueMines(const Rec<::LeagueMine>& mine) {
  LeagueMineInfoMgr& all = *leagueMineInfoMgr;
  // Until the list is filled a push is dropped, even if it concerns the chosen mine.
  if (!mine || all.LeagueMines.empty()) return;
  if (all.LeagueMine && all.LeagueMine->mineId == mine->mineId) all.LeagueMine = mine;
  for (auto& entry : all.LeagueMines)
    if (entry->mineId == mine->mineId) entry = mine;
}

void LeagueMineInfoMgr::resetLeagueMines(int status) {
  for (auto& mine : LeagueMines) mine->status = status;
}
void LeagueMineInfoMgr::resetLeagueMinesStatus(int status) {
  using Mine = ::LeagueMine;
  switch (status) {
    case Mine::LEAGUE_MINE_STAUS_IN_PRODUCTION: return resetLeagueMines(Mine::LEAGUE_MINE_STAUS_WAITING_SNATCING);
    case Mine::LEAGUE_MINE_STAUS_WAITING_SNATCING:
    // Waiting and fighting share one successor, so a mine that nobody attacked is settled together
    // with the others.
    case Mine::LEAGUE_MINE_STAUS_SNATCING: return resetLeagueMines(Mine::LEAGUE_MINE_STAUS_FINISH);
    case Mine::LEAGUE_MINE_STAUS_FINISH: return resetLeagueMines(Mine::LEAGUE_MINE_STAUS_IN_PRODUCTION);
    default: return;
  }
}

LeagueMineInfoMgr::Role LeagueMineInfoMgr::RoleIn(const ::LeagueMine& mine) {
  const int64_t league = UserInstance::UserData()->leagueId;
  return mine.leagueId == league ? Defender : mine.attackLeagueId == league ? Attacker : Onlooker;
}

Rec<LeagueMineConf> LeagueMineInfoMgr::Conf(int mineId) {
  return XmlSysConfig::LeagueMineConfs().Find([=](auto& row) { return row->id == mineId; });
}
std::string LeagueMineInfoMgr::ProductionEnd(const LeagueMineConf& row) { return TimeOf(row, 0); }
std::string LeagueMineInfoMgr::WindowEnd(const LeagueMineConf& row) { return TimeOf(row, 1); }
