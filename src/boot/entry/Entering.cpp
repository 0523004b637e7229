#include "boot/account/AccountModel.h"
#include "boot/account/LoginHelper.h"
#include "boot/entry/BeginGame.h"
#include "boot/entry/GameStartUpdater.h"
#include "boot/entry/SelectServiceView.h"
#include "config/DbUtil.h"
#include "entities/Player.h"
#include "net/Route.h"
#include "net/session/ServerObjectView.h"
#include "requests/ReqLogin.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/UILoading.h"

// The start button: from the chosen server to the player that its game server knows.

namespace {
constexpr const char* kTerminalDetail = "terminalDetail";

// Also for the session, which logs in again by itself after a loss.
[[maybe_unused]] const bool registered = (Route::login = [] {
  auto me = AccountModel::load();
  return GameLogin{me->accountId, me->token, me->username, me->serverId, me->logicServerId};
}, true);
}  // namespace

void SelectServiceView::OnClickStartGameButton() {
  if (!LoginHelper->CanLogin()) return SayTooOld();  // before the tables: such a client never loads them
  if (!DbUtil::xmlLoadFinish() || GameStartUpdater::Running()) return Toast("服务器配置文件加载中，请稍等再试");
  if (!curServ) return Toast("正在请求服务器列表");
  if (curServ->status == ServerPartitionInfo::STATUS_MAINTAIN && LoginHelper->accountType != "3")
    return Toast("通往Ivralan世界的传送门正在维护中");
  if (!start.Pass()) return Toast("正在努力连接Ivralan世界中");
  UILoading::Show(UILoading::REQUESTING);
  if (connecting) connecting->Stop();
  connecting = StartRoutine(ConnectServer(curServ));
  UserInstance::instance->isShowFreeDiamond = false;
}

Routine SelectServiceView::ConnectServer(Rec<ServerPartitionInfo> server) {
  co_await EndOfFrame();
  Ref<ServerObjectView> session = ServerObjectView::Start(server->address);
  // The session tells the player when the connection fails.
  while (session && !Route::GetDefault()->IsInited()) co_await NextFrame();
  if (session) RequestVersion(server);
}

void SelectServiceView::RequestVersion(const Rec<ServerPartitionInfo>& server) {
  const GameLogin me = Route::login();
  auto entered = On(this, [server](int status, int64_t id, const Rec<Player>& player) {
    EnteredServer->id = server->id, EnteredServer->name = server->name;
    BeginGame::AfterLoginAccount(status, id, player);
  });
  ReqLogin().ShowServerVersion(On(this,
                                  [me, entered](int serverVersion) {
                                    Complex::sysVersion = serverVersion;  // what comes from here on is read by it
                                    ReqLogin().FastEnterGame(entered, me.logicServerId, me.serverId, me.accountId,
                                                             me.token, me.username, Global->publishChannel,
                                                             Global->DeviceId, Global->terminal, kTerminalDetail);
                                  }),
                               me.logicServerId, me.serverId, me.username, Global->publishChannel, Global->DeviceId,
                               Global->terminal, kTerminalDetail);
}
