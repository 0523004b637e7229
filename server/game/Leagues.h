#pragma once
#include <fmt/format.h>

#include "entities/League.h"
#include "entities/LeaguePlayer.h"
#include "server/game/World.h"

// The leagues, which all players of the world share. At first there are eight, of the server's own players.
//   const Rec<League> mine = Leagues::Need(me);                      // refuses who has none
//   Leagues::Need(me, LeaguePlayer::LEAGUE_DEPUTY_OWNER);            // and who has a lower office
//   for (auto& member : Leagues::Present(me.world, mine->id)) Account& who = *me.world.Find(member->playerId); …
//   auto& wounds = Leagues::Kept<int64_t>(me.world, mine->id, "boss.wounds");   // whatever else a feature keeps of a league
//   Leagues::Tell(me.world, mine->id, "星野击败了首领");                 // a line of its news
//   me.Give(Award::TYPE_LEAGUE_CONTRIBUTION, 0, 30);                 // counts for his and the league's week as well
namespace server::Leagues {
constexpr int kFromLevel = 18, kFoundFromLevel = 30;  // of a player who may join one, or found one
constexpr int kFoundingDiamonds = 500, kFoundingGold = 100000;

List<League>& All(World& world);
Rec<League> Find(World& world, int64_t league);  // none: there is no such league
Rec<League> Of(const Account& who);              // none: he has no league
Rec<League> Need(Account& me, int office = LeaguePlayer::LEAGUE_MEMBER);
// As clients see it: with its members counted and their power added up.
Rec<League> Shown(World& world, const Rec<League>& league);

List<LeaguePlayer>& Members(World& world, int64_t league);  // also those whose files are missing or cannot be read
List<LeaguePlayer> Present(World& world, int64_t league);   // without these
Rec<LeaguePlayer> Member(const Account& who);               // what his league keeps of him; none without one
int Holding(World& world, int64_t league, int office);
int Room(const League& league);  // how many members it may have
int64_t& WeekContribution(World& world, int64_t league);
void Tell(World& world, int64_t league, const std::string& news);
enum Opponent { Monsters, Mates, OtherLeagues };  // what Deed::FoughtLeagueTask tells

std::string Name(World& world, int64_t league, const std::string& what);  // on the world's shelf, until the league ends
template <class T>
T& Kept(World& world, int64_t league, const std::string& what) {
  return world.kept.Get<T>(Name(world, league, what));
}

// --- Membership. Who is concerned hears it at once: his league, its name and his office belong to what a login hands out.
void NeedName(World& world, const std::string& name);  // refuses one that is taken, too long or only of blanks
Rec<League> Found(Account& chief, const std::string& name, const std::string& slogan, int guardian);
void Join(Account& who, const League& league, int office = LeaguePlayer::LEAGUE_MEMBER);
void Appoint(Account& who, int office);
void Leave(Account& who);  // after a chief the next in rank leads the league; the last one ends it
void HandOver(World& world, const League& league);  // to the next in rank; the chief stays as a member
void Rename(World& world, League& league, const std::string& name);
void Disband(World& world, int64_t league);
void Complete(Account& me);  // at the login: his league may have changed while his file could not be read
void GiveHistory(World& world, const League& league);  // as if its members had been there for long
}  // namespace server::Leagues
