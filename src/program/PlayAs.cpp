/*
 * Starts a game server inside the process, logs a prepared player in on it, and steps the loop
 * until his data has come. The login is a chain of answers: the server version leads to LogIn,
 * that to Entered, and that to Arrive. They share `here`, which holds the server and the login, so
 * PlayAs fills it before it sends the first request. EnterMain sets the tables, then loads the
 * scene, then plays.
 */
#include "program/PlayAs.h"

#include <cstdio>

#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"
#include "engine/Zip.h"
#include "entities/PlayerExtra.h"
#include "net/Route.h"
#include "net/session/ServerObjectView.h"
#include "requests/ReqLogin.h"
#include "server/game/LocalServer.h"
#include "server/game/Secrets.h"
#include "state/PlayerArrives.h"
#include "state/UserInstance.h"

namespace {
struct Here {
  server::LocalServer server{"", 0};  // with pictures from its web address
  GameLogin login;
};
PerRun<std::unique_ptr<Here>> here;

void Arrive(const Rec<PlayerExtra>& extra, const Rec<LeagueDyamicInfo>& league) {
  PlayerArrives(extra, league);
  UserInstance& me = *UserInstance::instance;
  me.isShowActivity = me.isShowActivityCenter = me.isShowPromotion = me.isShowReturnReward =
      true;  // no windows over the hub
}
void Entered(int, int64_t, const Rec<Player>& player) {
  ServerObjectView::LoginCompleted();
  UserInstance::SetUserData(New<UserData>(player));
  ReqLogin().QueryPlayerExtra(&Arrive);
}
void LogIn(int version) {
  Complex::sysVersion = version;
  const GameLogin& who = (*here)->login;
  ReqLogin().FastEnterGame(&Entered, 1, who.serverId, who.accountId, who.token, "", "", "", "", "");
}
}  // namespace

// Valid once PlayAs has found its account, because `here` and the account are dereferenced
// unchecked.
server::Account& PlayedAccount() { return *(*here)->server.world.Find((*here)->login.accountId); }

bool PlayAs(const std::string& player) {
  *here = std::make_unique<Here>();
  server::Account* account = (*here)->server.world.Prepare(player);
  if (!account) return false;
  (*here)->login = {account->id, server::Secrets::NewToken(*account), "", "1", 1};
  // Captures nothing and looks into `here` at the time of the call, so it gives the login stored
  // last.
  Route::login = [] { return (*here)->login; };
  ServerObjectView::Start(server::LocalServer::kInner);
  Loop::StepFor(0.5);
  ReqLogin().ShowServerVersion(&LogIn, 1, "1", "", "", "", "", "");
  // Up to 100 steps of 1/60 s, about 1.7 seconds of game time, and fewer when playerExtra comes
  // sooner.
  for (int i = 0; i < 100 && !UserInstance::instance->playerExtra; ++i) Loop::Step(1 / 60.);
  return static_cast<bool>(UserInstance::instance->playerExtra);
}

void EnterMain(const std::string& player) {
  Zip zip(Content::Read("config.zip").value_or(""));
  DbUtil::Entries tables;
  for (int i = 0; i < zip.Count(); ++i) tables[zip.Name(i)] = zip.Read(i).value_or("");
  DbUtil::SetArchive(std::move(tables));
  Scenes::Load("Main");
  Loop::Steps(3);
  if (!player.empty() && !PlayAs(player)) std::fprintf(stderr, "cannot play as %s\n", player.c_str());
}
