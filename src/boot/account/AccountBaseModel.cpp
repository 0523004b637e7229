/*
 * Stores the remembered login and builds the models that a login starts from. The name lies in the
 * preferences and the password in the secret store, and an empty name means that no login is
 * remembered.
 */
#include "boot/account/AccountBaseModel.h"

#include "boot/account/Secret.h"
#include "engine/Preferences.h"
#include "state/Global.h"
#include "state/UserInstance.h"

static constexpr const char *kName = "AccountName", *kPassword = "AccountPassword", *kMethod = "AccountMethod";

Rec<AccountBaseModel> AccountBaseModel::load() {
  auto model = New<AccountBaseModel>();
  model->name = Preferences::GetString(kName);
  model->password = Secret::Get(kPassword);
  // The method is not read back: a remembered login goes by name and password.
  model->method = "fullLogin";
  return model;
}
void AccountBaseModel::save(const AccountBaseModel& model) {
  Preferences::SetString(kName, model.name);
  Secret::Set(kPassword, model.password);
}
void AccountBaseModel::Clear() {
  Preferences::SetString(kName, "");
  Secret::Delete(kPassword);
  Preferences::SetString(kMethod, "");
}

static PerRun<AccountManager> manager;
AccountManager& AccountManager::instance() { return *manager; }

Rec<AccountBaseModel> AccountManager::isExitModel() const {
  // After a logout this is null whatever the store holds.
  return isLogout || !AccountBaseModel::isExit() ? nullptr : AccountBaseModel::load();
}
Rec<AccountBaseModel> AccountManager::getFastModel() {
  auto model = New<AccountBaseModel>();
  model->name = Global->DeviceId;
  model->method = "fastLogin";
  return model;
}
void AccountManager::save(const AccountBaseModel& model) {
  // Clearing first also blanks the stored method, which the save below does not write.
  AccountBaseModel::Clear();
  AccountBaseModel::save(model);
}
void AccountManager::Clear() {
  isLogout = true;
  UserInstance::SetUserData(nullptr);
  AccountBaseModel::Clear();
}
