#pragma once
#include <map>
#include <vector>

#include "boot/entry/LoginLoadingTips.h"
#include "boot/entry/SelectServiceController.h"
#include "boot/entry/ServerPartitionInfo.h"
#include "boot/entry/ServiceItem.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "net/Json.h"
#include "ui/Guard.h"
#include "ui/SystemConfig.h"

// The servers to choose from, as the account service listed them last.
struct ServerList {
  std::vector<Rec<ServerPartitionInfo>> spiArr;
  std::map<int, Rec<ServerPartitionInfo>> spiDict;  // by number

  void Read(const Json& partitions);
  int GroupCount() const;  // of ten numbers each
  // Of a group, by number; of the group behind the last one the newest servers, those that are recommended.
  std::vector<Rec<ServerPartitionInfo>> InGroup(int group) const;
  Rec<ServerPartitionInfo> LastChosen(int64_t accountId) const;  // or the newest one; none in an empty list
};

class SelectServiceView : public EasyBaseView<SelectServiceController> {
 public:
  FIELD(LoginLoadingTips, loadingTips);
  FIELD(ServiceItem, selectedItem);
  FIELD(ServiceItem, lastItem);
  FIELD(Label, label_version);
  FIELD(Label, label_account);
  FIELD(Transform, selectPanel);  // where a server is chosen
  FIELD(Transform, groupGrid);
  FIELD(Toggle, groupItem);
  FIELD(ScrollView, serverScroll);
  FIELD(Transform, serverGrid);
  FIELD(ServiceItem, serverItem);
  FIELD(Button, btnMyService);
  FIELD(Label, label_waiting);
  FIELD(Transform, btnBindPhone);
  FIELD(Transform, official);  // marks of the official channel
  FIELD(Transform, settingArea);

  void InitView() override;
  void InitData() override;

  HANDLER(OnClickSelectButton);
  HANDLER(ClickOnCloseSelSeriv);
  HANDLER(OnMyServiceButtonClick);
  HANDLER(OnClickStartGameButton);  // Entering.cpp
  HANDLER(OnClickNoticeButton);
  HANDLER(OnClicPrivacyButton);
  HANDLER(OnClickAge);
  HANDLER(OnClickGraphicSetting);
  HANDLER(OnClickChangeAccount);
  HANDLER(OnClickChangeBindPhoneNum);
  HANDLER(ResetRes);  // Repair.cpp

 private:
  // --- The servers
  Routine GetServerListData();
  void InitSelectData(Rec<ServerPartitionInfo> server);
  void ShowGroups();
  void ShowGroup(int group);
  void FillServers(const std::vector<Rec<ServerPartitionInfo>>& servers);

  // --- Those where the player has somebody
  struct MServerPlayerInfo {
    std::string name;
    int level = 0;
  };
  Routine GetMServerListData();
  void MyServiceShow();
  void Wait(const std::string& text);  // in place of the servers

  // --- Entering
  Routine ConnectServer(Rec<ServerPartitionInfo> server);
  void RequestVersion(const Rec<ServerPartitionInfo>& server);
  void CheckUpdateVersion();
  static void SayTooOld();
  Routine DoResetRes();

  Ref<SystemConfig> systemConfig;  // made when it is first opened
  Rec<ServerPartitionInfo> curServ;
  std::map<int, MServerPlayerInfo> m_spiDict;
  bool isMyService = false;
  int currentGroup = 0;
  Guard myServiceQuery{60}, start{3};
  Rec<RoutineRun> connecting;
};
inline PerRun<ServerList> Servers;
