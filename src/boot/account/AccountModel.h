#pragma once
#include <string>
#include <vector>

#include "engine/Rec.h"

// The accounts that have logged in on this device, in numbered slots, and the one that is current now. Passwords and
// tokens lie in the credential store under the same keys, all else in the preferences.
struct AccountModel : Counted {
  int64_t accountId = 0;
  std::string token, username;
  std::string serverId, serverName;  // of the server chosen last: its group, its name
  int64_t logicServerId = 0;         // and its number
  bool isAutoLogin = false;
  std::string ip;  // where it connected last
  int port = 0;

  static constexpr int MAX_SAVE_COUNT = 100;
  static constexpr const char* ACCOUNT_FLAG = "zub_account_";
  static constexpr const char* LAST_LOGIN = "zub_account_last_login";
  static constexpr const char* LAST_SERVICE = "zub_last_service";
  static constexpr const char* LAST_SERVICE_LOGIC_ID = "zub_last_service_logic_id";
  static constexpr const char* SERVICE_TAG = "zub_service_";

  // Keeps a login in its account's slot and makes it the current account. Nothing for the id 0.
  static void save(int64_t accountId, const std::string& token, const std::string& username,
                   const std::string& password, bool isAutoLogin = false, int port = 0, const std::string& ip = "");
  static Rec<AccountModel> load();              // who plays now, on which server, from what is stored
  static Rec<AccountModel> getModel();          // the last login of this run, or what is stored
  static void Forget(const std::string& slot);  // removes the account from this device
  static void Clear();

  static std::vector<std::string> GetLoginList();    // the slots in use, as keys
  static std::vector<std::string> LastLoginFirst();  // the same, the last login's in place of the first
  static std::string NameIn(const std::string& slot);
  static std::string PasswordIn(const std::string& slot);
  static std::string LastLoginKey();

  static std::string GetPrefServerName(int64_t accountId);
  static int GetPrefServerLogicId(int64_t accountId);
  static void ChooseServer(int64_t accountId, const std::string& name, int logicId, const std::string& group);
};
