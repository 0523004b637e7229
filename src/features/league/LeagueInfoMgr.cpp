/*
 * Holds the league that the screens share and answers questions about leagues from the config
 * tables. Enter is registered with Hooks::SetLeague, so a league set through that hook replaces
 * the shared one here.
 */
#include "features/league/LeagueInfoMgr.h"

#include "config/XmlSysConfig.h"
#include "entities/LeaguePlayer.h"
#include "entities/OpenLevelDefine.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

PerLogin<LeagueInfoMgr> LeagueInfoMgr::Instacne;

namespace {
// Another league has another notice.
void Enter(const Rec<League>& league) {
  constexpr double kLongAgo = -150;
  // Compared before the assignment below, as LeagueId reads the league that is about to be
  // replaced. The same league again, or none, leaves the notice time alone.
  if (league && league->id != LeagueInfoMgr::Instacne->LeagueId()) UserInstance::instance->cachingNoticeTime = kLongAgo;
  LeagueInfoMgr::Instacne->League = league;
}
[[maybe_unused]] const bool registered = Hooks::SetLeague.Set(&Enter);
}  // namespace

bool LeagueInfoMgr::IsOpen(int openLevelId) {
  const auto row = XmlSysConfig::ShowOpenLeavelDefineById(openLevelId);
  // Whole hundreds count as league levels: 300 needs level 3, while 99 or a missing row gives 0
  // and is open even without a league.
  const int needed = row ? row->level / 100 : 0;
  if (!needed || (Instacne->League && Instacne->League->level >= needed)) return true;
  Hooks::Toast("家族" + std::to_string(needed) + "级开放该功能");
  return false;
}

std::string LeagueInfoMgr::PositionName(int position) {
  static constexpr const char* kNames[] = {"", "族长", "副族长", "长老", "堂主", "族员"};
  return position > 0 && position <= LeaguePlayer::LEAGUE_MEMBER ? kNames[position] : "";
}

Rec<LeagueLevel> LeagueInfoMgr::LevelOf(const ::League& league) {
  return XmlSysConfig::LeagueLevelConfig().Find([&](auto& row) { return row->level == league.level; });
}

std::string LeagueInfoMgr::Members(const ::League& league) {
  const auto level = LevelOf(league);
  return std::to_string(league.playerCount) + (level ? "/" + std::to_string(level->maxPlayer) : "");
}

bool LeagueInfoMgr::IsFull(const ::League& league) {
  const auto level = LevelOf(league);
  // A level without a row has no known limit and so doesn't count as full.
  return level && league.playerCount >= level->maxPlayer;
}
