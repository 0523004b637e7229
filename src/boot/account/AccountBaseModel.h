#pragma once
#include <string>

#include "engine/Rec.h"

// What a login form is built from.
struct AccountBaseModel : Counted {
  std::string name, password;
  std::string method;  // the operation of the account service that it is for
  std::string imei, token;
  std::string code;  // of a login through WeChat

  // The remembered login: name and password of the last one that a player typed and that went through.
  static Rec<AccountBaseModel> load();
  static bool isExit() { return !load()->name.empty(); }  // there is one
  static void save(const AccountBaseModel& model);
  static void Clear();
};

// Owns the remembered login.
struct AccountManager : Counted {
  static AccountManager& instance();

  bool isLogout = false;                        // the player has logged out in this run
  Rec<AccountBaseModel> isExitModel() const;    // the remembered login; none after a logout
  static Rec<AccountBaseModel> getFastModel();  // a login by the device alone
  static void save(const AccountBaseModel& model);
  void Clear();  // at the player's wish: he is nobody any more
};
