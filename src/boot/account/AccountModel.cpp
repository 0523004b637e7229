/*
 * Keeps up to 100 accounts in numbered slots, each a group of entries that share the slot's key as
 * prefix. The entry under the bare key holds the account id and marks the slot as taken. A save
 * picks the slot, writes it, and notes its number as the last login, from which load and
 * ChooseServer later find their slot. The server's name and number are filed by account id
 * instead, so they don't depend on the slot.
 */
#include "boot/account/AccountModel.h"

#include <algorithm>

#include "boot/account/AccountBaseModel.h"
#include "boot/account/LoginHelper.h"
#include "boot/account/Secret.h"
#include "engine/PerRun.h"
#include "engine/Preferences.h"

static PerRun<Rec<AccountModel>> model;  // the last login of this run

static std::string Slot(int n) { return AccountModel::ACCOUNT_FLAG + std::to_string(n); }

// The account's own slot wins over a free one, even a lower one: with slot 0 free and the account
// in slot 3, the result is 3. So the search can't stop at the first gap, or the account would be
// stored twice.
static int SlotOf(const std::string& accountId) {
  int free = -1;
  for (int n = 0; n < AccountModel::MAX_SAVE_COUNT; ++n) {
    if (!Preferences::Has(Slot(n))) free = free < 0 ? n : free;
    else if (Preferences::GetString(Slot(n)) == accountId) return n;
  }
  return std::max(free, 0);  // all taken: the first one is given away
}

void AccountModel::save(int64_t accountId, const std::string& token, const std::string& username,
                        const std::string& password, bool isAutoLogin, int port, const std::string& ip) {
  if (!accountId) return;
  auto current = New<AccountModel>();
  current->accountId = accountId, current->token = token, current->username = username;
  current->isAutoLogin = isAutoLogin, current->ip = ip, current->port = port;
  *model = current;

  const std::string id = std::to_string(accountId);
  const int n = SlotOf(id);
  const std::string slot = Slot(n);
  if (Preferences::GetString(slot) != id) {
    Preferences::SetString(slot, id);
    Preferences::SetString(slot + "accountId", id);
    Preferences::SetInt(slot + "isAutoLogin", isAutoLogin);
    Preferences::SetString(slot + "ip", ip);
    Preferences::SetInt(slot + "port", port);
    // A name that starts with the word for guest has its slot's key noted under that word too.
    if (username.starts_with("游客")) Preferences::SetString("游客", slot);
  }
  Preferences::SetString(slot + "username", username);
  Secret::Set(slot + "token", token);
  Secret::Set(slot + "password", password);
  // Only the number is kept; LastLoginKey makes the key from it again.
  Preferences::SetInt(LAST_LOGIN, n);
}

Rec<AccountModel> AccountModel::load() {
  const std::string slot = LastLoginKey();
  auto m = New<AccountModel>();
  // Id and token come from the login helper and the rest from the last slot, so the two must
  // belong to the same account.
  m->accountId = LoginHelper->accountId, m->token = LoginHelper->token;
  m->serverId = Preferences::GetString(slot + "serverId");
  m->username = NameIn(slot);
  m->isAutoLogin = Preferences::GetInt(slot + "isAutoLogin") == 1;
  m->ip = Preferences::GetString(slot + "ip"), m->port = Preferences::GetInt(slot + "port");
  m->serverName = GetPrefServerName(m->accountId), m->logicServerId = GetPrefServerLogicId(m->accountId);
  return m;
}
// A model from save has no server fields; only load fills those in.
Rec<AccountModel> AccountModel::getModel() { return *model ? *model : load(); }

void AccountModel::Forget(const std::string& slot) {
  // These three comparisons read the slot's entries and must come before the deletions below.
  if (NameIn(slot) == AccountBaseModel::load()->name) AccountBaseModel::Clear();
  if (LastLoginKey() == slot) Preferences::Delete(LAST_LOGIN);
  if (*model && Preferences::GetString(slot) == std::to_string((*model)->accountId)) *model = nullptr;
  for (const char* what : {"token", "password"}) Secret::Delete(slot + what);
  // The empty suffix removes the bare key, which frees the slot for SlotOf.
  for (const char* what : {"", "username", "accountId"}) Preferences::Delete(slot + what);
}

void AccountModel::Clear() {
  // These keys carry no slot prefix, so the accounts in the slots stay.
  for (const char* key : {"serverId", "serverName", "token", "username"}) Preferences::SetString(key, "");
  Preferences::SetFloat("accountId", 0);
  Preferences::SetInt("isAutoLogin", 0);
  *model = nullptr;
}

// --- The slots

std::vector<std::string> AccountModel::GetLoginList() {
  std::vector<std::string> slots;
  // Forget can leave gaps between the slots, so all numbers are tried.
  for (int n = 0; n < MAX_SAVE_COUNT; ++n)
    if (Preferences::Has(Slot(n))) slots.push_back(Slot(n));
  return slots;
}
std::vector<std::string> AccountModel::LastLoginFirst() {
  std::vector<std::string> slots = GetLoginList();
  auto last = std::ranges::find(slots, LastLoginKey());
  // LastLoginKey returns a key even when no last login is stored, so that entry is checked as
  // well. The two slots trade places: 0, 1, 2 with 2 as the last becomes 2, 1, 0.
  if (Preferences::Has(LAST_LOGIN) && last != slots.end()) std::iter_swap(slots.begin(), last);
  return slots;
}
std::string AccountModel::NameIn(const std::string& slot) { return Preferences::GetString(slot + "username"); }
std::string AccountModel::PasswordIn(const std::string& slot) { return Secret::Get(slot + "password"); }
std::string AccountModel::LastLoginKey() { return Slot(Preferences::GetInt(LAST_LOGIN)); }

// --- The server chosen last

std::string AccountModel::GetPrefServerName(int64_t accountId) {
  return Preferences::GetString(LAST_SERVICE + std::to_string(accountId));
}
int AccountModel::GetPrefServerLogicId(int64_t accountId) {
  return Preferences::GetInt(LAST_SERVICE_LOGIC_ID + std::to_string(accountId));
}
void AccountModel::ChooseServer(int64_t accountId, const std::string& name, int logicId, const std::string& group) {
  const std::string id = std::to_string(accountId);
  Preferences::SetString("loginID", id);  // whose level GameTool::SetTeamLevel keeps for the list of servers
  Preferences::SetString(LAST_SERVICE + id, name);
  Preferences::SetInt(LAST_SERVICE_LOGIC_ID + id, logicId);
  // The group goes into the last login's slot, not under the id given here, so the account must
  // have been saved first.
  Preferences::SetString(LastLoginKey() + "serverId", group);
}
