#pragma once
#include "ui/UIManager.h"

// The register screen: for a new account, or to give a guest's account a name and a password of its own.
struct RegisterController : EasyBaseController<class RegisterView> {
  std::string method = "register";
  bool isBinder = false;
  std::string tryerName, tryerPassword;  // of the guest

  static Rec<RegisterController> Open();  // the one that shows, or none
  void StopBinding() { isBinder = false, tryerName.clear(), tryerPassword.clear(); }
};
