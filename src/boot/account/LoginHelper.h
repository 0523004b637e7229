#pragma once
#include <string>

#include "boot/account/AccountBaseModel.h"
#include "boot/account/AccountService.h"
#include "boot/account/NoticeInfo.h"
#include "engine/Component.h"
#include "engine/PerRun.h"
#include "entities/ResEntryInfo.h"
#include "net/ConfigFile.h"
#include "net/List.h"

// Where the content of the game comes from: told by the login reply, for players and for testers.
struct ServerConfigData : Counted {
  struct CDNAddress {
    std::string url;   // of the content itself
    std::string hash;  // of its catalogs; empty: there is nothing to update
  };
  CDNAddress normal, tester;
};

// Logs in at the account service, and remembers for the rest of the run what it said about the account.
//   LoginHelper->Begin(panel, LoginHelper->WaitForLogin(form, model));   // opens the server choice when it went well
//   if (!LoginHelper->CanLogin()) …
struct AccountState {
  int64_t accountId = 0;  // 0: nobody has logged in
  std::string username, token;
  std::string canLogin;     // empty: this version of the client may enter
  std::string accountType;  // "3" is a tester: he may enter during maintenance, and gets the testers' content
  std::string updateUrl;    // of a newer client, or empty
  std::string content;      // what the update brings; also heads the real-name form
  std::string payUrlInfo;
  std::string phoneNum;
  std::string notice;  // of the login
  List<NoticeInfo> noticeInfos;
  bool isChannelAccountLogin = false;  // through the channel's SDK
  Rec<AccountBaseModel> currentAccountModel;

  std::string currentServerId;  // the chosen server's group
  int64_t currentServerLogicId = 0;

  std::string userProtocolTitle, userProtocolBody, privateProtocolTitle, privateProtocolBody;
  Rec<ConfigFile<::ResEntryInfo>> ResEntryInfo;
  Event<const AccountBaseModel&> OnLoginSuccess;

  bool CanLogin() const { return canLogin.empty() && accountId != 0; }

  // Runs a login or a registration; one that is still under way is given up.
  static Rec<RoutineRun> Begin(Component& host, Routine exchange);
  static Routine WaitForLogin(AccountService::Form form, Rec<AccountBaseModel> model);
  // What a login's answer brings. A refusal is told to the player and ends it; one that asks for a newer client goes on
  // to the server choice, which offers the update.
  static void Take(const Json& reply, const Rec<AccountBaseModel>& model);

 private:
  static void GotoServerSelect(const Json& reply, const Rec<AccountBaseModel>& model);
};
inline PerRun<AccountState> LoginHelper;

// What both a login and a registration bring: content addresses, and whether the guide may be skipped.
void TakeServerConfig(const Json& reply);
