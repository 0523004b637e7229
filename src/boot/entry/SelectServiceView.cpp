/*
 * Runs the server choice from the list to the selected server. InitView opens the notice, fills
 * the labels and, for a client that may log in, requests the partitions, which ServerList unfolds
 * into numbered servers. From there ShowGroup and MyServiceShow are two ways to pick servers for
 * the same grid, both drawn by FillServers. A tap on a line or the arrival of the list ends in
 * InitSelectData, which sets the current server here and in LoginHelper. The flag isMyService
 * tells which of the two is on show, and a late answer checks it before it draws.
 */
#include "boot/entry/SelectServiceView.h"

#include "boot/account/AccountModel.h"
#include "boot/account/AntiAddictionMgr.h"
#include "boot/account/LoginHelper.h"
#include "boot/entry/ChangeBindPhoneNumController.h"
#include "boot/entry/GameStartUpdater.h"
#include "boot/entry/MessagerUpdateController.h"
#include "boot/entry/RealNameController.h"
#include "boot/login/LoadingButtonController.h"
#include "boot/login/LoginStage.h"
#include "boot/login/NoticeView.h"
#include "engine/Preferences.h"
#include "net/Log.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

SCREEN(SelectServiceController, SelectServiceView, Window, PrefabAttr("Login/Prefab_SelectService"), NoStaticTop,
       AppearEffect(NONE), BeforeGame);
COMPONENT(LoginLoadingTips);

namespace {
constexpr int D_value = 10;  // numbers in a group
constexpr const char *kTab = "button_mint_small", *kTabOn = "button_honey_small";
constexpr const char* kNobody = "尚未创建任何角色！";

// Reads what the account service answers. Tells why when it cannot, as with the login page of a public network.
std::string ReadAnswer(const HttpRequest& request, const std::function<void(const Json&)>& read) {
  // An empty result means success. An error of the request skips the reading, and a std::exception
  // from the parser or the callback becomes the text, so callers need no try of their own.
  std::string error = AccountService::Error(request);
  try {
    if (error.empty()) read(AccountService::Read(request));
  } catch (const std::exception& fault) { error = fault.what(); }
  return error;
}
}  // namespace

void SelectServiceController::OnShow() {
  EasyBaseController::OnShow();
  UIManager::HideBeforeAll<LoadingButtonController>();
}

void SelectServiceView::InitView() {
  OnClickNoticeButton();
  if (AntiAddictionMgr::instance().antiAddictionInfo.MustVerify()) GlobalManager::instance->realNameController->Show();
  label_version->SetText(Global->Version());
  label_account->SetText("用户UID: " + std::to_string(LoginHelper->accountId));
  const std::string& channel = Global->publishChannel;
  official->SetActive(channel == "0000" || channel == "android");
  btnBindPhone->SetActive(channel == "0000" || channel == "0001");
  if (!LoginHelper->CanLogin()) return;  // such a client needs an update and nothing else
  StartRoutine(GetServerListData());
  // Belongs to the persistent instance, unlike the list request above, so it does not hang on the
  // life of this view.
  PersistInstance::Instance().StartRoutine(DbUtil::LoadXmlZipsWithWrapper(loadingTips));
  GameStartUpdater::ShowOn(loadingTips);
}
void SelectServiceView::InitData() { LoginStage::Show("server"); }

// --- The list

void ServerList::Read(const Json& partitions) {
  // Built aside and moved in at the end: a missing field throws out of the loop, and the previous
  // list then stays whole.
  ServerList read;
  for (const Json& p : partitions) {
    const int last = p.at("endIndex");
    // Both ends count: a partition from 11 to 13 gives three servers that share its id, address
    // and status.
    for (int n = p.at("startIndex"); n <= last; ++n) {
      auto server = New<ServerPartitionInfo>();
      server->id = p.at("id"), server->status = p.at("status"), server->serverLogicId = n;
      server->serverGroup = p.at("serverGroup"), server->address = p.at("address");
      server->name = AccountService::Text(p, "namePrefix") + std::to_string(n) + AccountService::Text(p, "nameSuffix");
      // A number that comes twice replaces the earlier server at its place in spiArr, so array and
      // map hold the same objects. For a new number the lookup itself makes an empty slot, which
      // is filled below.
      if (auto& known = read.spiDict[n]) *std::ranges::find(read.spiArr, known) = server;
      else read.spiArr.push_back(server);
      read.spiDict[n] = server;
    }
  }
  *this = std::move(read);
}
int ServerList::GroupCount() const {
  // Rounds up: a last number of 25 gives (25 + 9) / 10 = 3 groups. It takes the number of the last
  // entry, so the list is expected to end with the highest one.
  return spiArr.empty() ? 0 : (spiArr.back()->serverLogicId + D_value - 1) / D_value;
}
std::vector<Rec<ServerPartitionInfo>> ServerList::InGroup(int group) const {
  std::vector<Rec<ServerPartitionInfo>> servers;
  if (group >= GroupCount()) {
    // Takes up to ten from the end of the array, so the order here is that of the service
    // reversed, not that of the numbers.
    for (auto it = spiArr.rbegin(); it != spiArr.rend() && servers.size() < D_value; ++it) servers.push_back(*it);
    return servers;
  }
  // Group 1 runs from 11 to 20: upper_bound(10) finds the first number above 10, and gaps in the
  // numbering are simply passed over.
  for (auto it = spiDict.upper_bound(group * D_value); it != spiDict.end() && it->first <= (group + 1) * D_value; ++it)
    servers.push_back(it->second);
  return servers;
}
Rec<ServerPartitionInfo> ServerList::LastChosen(int64_t accountId) const {
  auto last = spiDict.find(AccountModel::GetPrefServerLogicId(accountId));
  if (last != spiDict.end()) return last->second;
  return spiArr.empty() ? nullptr : spiArr.back();
}

Routine SelectServiceView::GetServerListData() {
  auto request = AccountService::Post({{"accountId", std::to_string(LoginHelper->accountId)},
                                       {"publishChannel", Global->publishChannel},
                                       {"terminal", Global->terminal},
                                       {"terminalVersion", Global->Version()},
                                       {"method", "queryPartitionList"},
                                       {"accountType", LoginHelper->accountType}});
  while (!request->Done()) co_await NextFrame();
  const std::string error = ReadAnswer(*request, [](const Json& reply) { Servers->Read(reply); });
  if (!error.empty()) {
    Log::e("GetServerListData Error: " + error);
    // Agreeing runs the whole request again, as often as it fails.
    Hooks::AskOk("无法获取服务器列表，请检查网络连接", On(this, [this] { StartRoutine(GetServerListData()); }));
    co_return;
  }
  if (auto server = Servers->LastChosen(LoginHelper->accountId)) InitSelectData(server);
}

// --- Choosing

void SelectServiceView::InitSelectData(Rec<ServerPartitionInfo> server) {
  const int64_t me = LoginHelper->accountId;
  AccountModel::ChooseServer(me, server->name, server->serverLogicId, server->serverGroup);
  selectedItem->Init(server, me), lastItem->Init(server, me);
  curServ = server;
  LoginHelper->currentServerId = server->serverGroup, LoginHelper->currentServerLogicId = server->serverLogicId;
}

void SelectServiceView::OnClickSelectButton() {
  if (!LoginHelper->CanLogin()) return SayTooOld();
  selectPanel->SetActive(true);
  ShowGroups();
}
void SelectServiceView::ClickOnCloseSelSeriv() { selectPanel->SetActive(false); }

// The newest groups first; before them those that are recommended.
void SelectServiceView::ShowGroups() {
  std::vector<int> groups;
  // With three groups this gives 3, 2, 1, 0, where 3 lies behind the last real group and InGroup
  // answers it with the newest servers. An empty list still leaves group 0, so groups[0] exists.
  for (int group = Servers->GroupCount(); group >= 0; --group) groups.push_back(group);
  currentGroup = groups[0];
  FillGrid<Toggle>(groupGrid, groupItem, groups, [&](Toggle& tab, int group) {
    const int first = group * D_value + 1;
    tab.SetText(group == groups[0] ? "推荐" : fmt::format("{}-{}服", first, first + D_value - 1));
    tab.parameter = group;
    tab.onClick.Add(On(this, [this, group] { ShowGroup(group); }));
  });
  ShowGroup(currentGroup);
}

void SelectServiceView::ShowGroup(int group) {
  currentGroup = group;
  // Must be cleared before FillServers, which adds the player's name and level to the lines only
  // while it is set.
  isMyService = false;
  btnMyService->SetSprite(kTab);
  for (auto& tab : groupGrid->GetAllInChildren<Toggle>()) tab->SetQuietly(tab->Parameter<int>() == group);
  FillServers(Servers->InGroup(group));
}

void SelectServiceView::FillServers(const std::vector<Rec<ServerPartitionInfo>>& servers) {
  Wait("");
  FillGrid<ServiceItem>(serverGrid, serverItem, servers, [this](ServiceItem& line, const Rec<ServerPartitionInfo>& s) {
    line.Init(s, LoginHelper->accountId);
    if (auto mine = m_spiDict.find(s->serverLogicId); isMyService && mine != m_spiDict.end())
      line.ShowPlayer(mine->second.name, mine->second.level);
    line.Get<TapArea>()->onClick.Add(On(this, [this, s] {
      ClickOnCloseSelSeriv();
      InitSelectData(s);
    }));
  });
}

void SelectServiceView::Wait(const std::string& text) {
  label_waiting->SetText(text);
  // Text and list exclude each other: an empty text brings the list back.
  serverScroll->Object().SetActive(text.empty());
}

// --- Where the player has somebody

void SelectServiceView::OnMyServiceButtonClick() {
  // A second press goes back to the group that was open before.
  if (isMyService) return ShowGroup(currentGroup);
  isMyService = true;
  btnMyService->SetSprite(kTabOn);
  // When the guard holds the query back, the characters from the last answer are shown again.
  if (!myServiceQuery.Pass()) return MyServiceShow();
  Wait("查询中,请稍后...");
  StartRoutine(GetMServerListData());
}

Routine SelectServiceView::GetMServerListData() {
  const std::string& channel = Global->publishChannel;
  auto request = AccountService::Post({{"accountId", std::to_string(LoginHelper->accountId)},
                                       {"method", "findServerNotify"},
                                       {"type", channel == "0001" || channel == "google" ? "0001" : "0000"}},
                                      "myOwnServer.do");
  while (!request->Done()) co_await NextFrame();
  const std::string error = ReadAnswer(*request, [this](const Json& reply) {
    m_spiDict.clear();
    for (const Json& player : reply.at(0))
      m_spiDict[player.at("serverId")] = {AccountService::Text(player, "name"), player.at("level")};
  });
  if (!error.empty()) {
    Log::e("GetMServerListData Error: " + error);
    Dialog().Show("无法获取角色服务器数据");
    // The player may have gone back to a group while the answer was under way; then its servers
    // must stay on show.
    if (isMyService) Wait(kNobody);
    co_return;
  }
  if (isMyService) MyServiceShow();
}

void SelectServiceView::MyServiceShow() {
  std::vector<Rec<ServerPartitionInfo>> servers;
  // Follows the order of the numbers, and leaves out servers that the current list does not
  // contain.
  for (auto& [number, player] : m_spiDict)
    if (auto server = Servers->spiDict.find(number); server != Servers->spiDict.end())
      servers.push_back(server->second);
  servers.empty() ? Wait(kNobody) : FillServers(servers);
}

// --- Notices and the small buttons

void SelectServiceView::OnClickNoticeButton() {
  GlobalManager::instance->NoticeInstance->ShowNoticePanel(On(this, &SelectServiceView::CheckUpdateVersion));
}
void SelectServiceView::OnClicPrivacyButton() {
  GlobalManager::instance->NoticeInstance->ShowNoticePanel([](NoticeView& notice) { notice.ShowPrivacy(); },
                                                           On(this, &SelectServiceView::CheckUpdateVersion));
}
void SelectServiceView::OnClickAge() { GlobalManager::instance->NoticeInstance->ShowAgeTips({}); }
void SelectServiceView::CheckUpdateVersion() {
  // An update address goes before the version check, so the player gets the download pop-up even
  // if his client may still log in.
  if (!LoginHelper->updateUrl.empty()) GlobalManager::instance->messagerUpdateController->Show();
  else if (!LoginHelper->CanLogin()) SayTooOld();
}
void SelectServiceView::SayTooOld() { Dialog().Show("版本太低请更新游戏"); }

void SelectServiceView::OnClickGraphicSetting() {
  settingArea->SetActive(true);
  if (!systemConfig) {
    systemConfig =
        Template::Load("UIPrefab/Common/Prefab_SystemSetting")->Clone(settingArea.get())->Get<SystemConfig>();
    systemConfig->OnCloseCallback = On(this, [this] { settingArea->SetActive(false); });
  }
  // Runs at each opening, so the panel that was kept is set up anew.
  systemConfig->Init();
}
void SelectServiceView::OnClickChangeAccount() { UIManager::BackMainMenu(); }
void SelectServiceView::OnClickChangeBindPhoneNum() { Open<ChangeBindPhoneNumController>(); }
