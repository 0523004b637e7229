/*
 * Takes a client into the game in steps. Enter checks the token and sees to it that there is a
 * player, unless the world is marked noPlayerYet; then it answers status 0 without one, and
 * CreatePlayer can make him with a chosen name. QueryPlayerExtra marks the account as playing and
 * hands over the rest of its data, and Logout takes that mark back. The other handlers give short
 * answers along the way.
 */
#include "requests/ReqLogin.h"
#include "server/features/formation/Helpers.h"
#include "server/features/formation/LineUps.h"
#include "server/features/guide/Guide.h"
#include "server/game/Activities.h"
#include "server/game/Feature.h"
#include "server/game/Growth.h"
#include "server/game/Leagues.h"
#include "server/game/Secrets.h"
#include "server/game/Written.h"

// Entering the game server, and what the client asks for on its way to the hub.
namespace server {
namespace {
constexpr int kExpired = 401;
using Entry = std::tuple<int32_t, int64_t, Rec<Player>>;  // a status, above 99 an error; nothing; the player

Entry Enter(Account& me, const std::string& token) {
  // Comes first, so that a wrong token enters nobody.
  if (!Secrets::IsToken(me, token)) return {kExpired, 0, nullptr};
  World::EnterPrepared(me);
  // Whoever still has no player gets a default name that ends in the account's id. With
  // noPlayerYet set, the answer below stays without a player.
  if (!me.player && !me.world.noPlayerYet) World::Enter(me, "新玩家" + std::to_string(me.id));
  me.entering = true;
  if (!me.player) return {0, 0, nullptr};
  Growth::Complete(me);
  Guide::Complete(me);
  LineUps::LookAtDefence(me);
  Leagues::Complete(me);
  me.RecoverEnergy();
  me.player->serverTime = World::Now();
  return {0, 0, me.player};
}

const Feature login([](Functions& f) {
  f.On(&ReqLogin::ShowServerVersion, [](Account&, int64_t, auto&...) { return kVersion; });
  f.On(&ReqLogin::FastEnterGame,
       [](Account& me, int64_t, auto&, int64_t, const std::string& token, auto&...) { return Enter(me, token); });
  f.On(&ReqLogin::Reconnect,
       [](Account& me, int64_t, auto&, auto&, int64_t, const std::string& token, auto&) { return Enter(me, token); });
  f.On(&ReqLogin::CreatePlayer,
       [](Account& me, int64_t, const std::string& name, auto&, int32_t head, auto&...) -> Entry {
         // A repeated request gets the existing player back, with name and head unchanged.
         if (me.player) return {0, 0, me.player};
         if (const int fault = Written::FaultOfPlayersName(me.world, name)) return {fault, 0, nullptr};
         World::Enter(me, name);
         me.player->head = head;
         me.entering = true;
         return {0, 0, me.player};
       });
  // The comma first clears playing, then makes true the answer.
  f.On(&ReqLogin::Logout, [](Account& me) { return me.playing = false, true; });
  f.On(&ReqLogin::QueryPlayerExtra, [](Account& me) {
    // From here on GiveFurniture calls Charm::Look after a gift; while playing is false it leaves
    // that out.
    me.playing = true;
    Helpers::LookAtTrial(me);
    Activity::BeginAll(me);
    auto league = New<LeagueDyamicInfo>();
    league->joinLeagueLv = Leagues::kFromLevel, league->createLeagueLv = Leagues::kFoundFromLevel;
    league->armyWinTimes = 5, league->signleAttackTimes = 3, league->attackBossTimes = 3;
    league->consumeDiamon = Leagues::kFoundingDiamonds, league->consumeGold = Leagues::kFoundingGold;
    return std::tuple(me.extra, league);
  });
  f.On(&ReqLogin::CheckPlayerOnline, [](Account&, int32_t) { return std::tuple(true, std::string()); });
  f.On(&ReqLogin::ReportVersion, [](Account&, auto&) { return true; });
  f.On(&ReqLogin::HeartBeat, [](Account&) { return true; });
  f.On(&ReqLogin::EnegryRecover, [](Account& me) { return me.PlayerChanged(), true; });
  f.On(&ReqLogin::QueryInfo, [](Account& me) { return me.player; });
  f.On(&ReqLogin::QueryRedPoint, [](Account& me) { return me.extra->lastingInfo->redPointInfo; });
  f.On(&ReqLogin::QueryNotice, [](Account&, auto&) {  // it runs over the screen, again and again
    auto notice = New<Notice>();
    notice->noticeId = 1, notice->xtype = Notice::XTYPE_IMMEDIATELY, notice->title = "欢迎", notice->delaySecond = 600;
    notice->body = "欢迎来到Ivralan，祝你玩得开心！";
    // Thirty days in milliseconds are 2,592,000,000, more than a 32-bit int can hold; LL makes the
    // whole product 64 bits wide.
    notice->endTime = World::Now() + 30LL * 86400 * 1000;
    return List<Notice>{notice};
  });
});
}  // namespace
}  // namespace server
