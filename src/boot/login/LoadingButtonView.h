#pragma once
#include "boot/account/AccountBaseModel.h"
#include "boot/login/LoadingButtonController.h"
#include "engine/ui/Button.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "ui/Guard.h"

class SelectAccountPanel;

class LoadingButtonView : public EasyBaseView<LoadingButtonController> {
 public:
  FIELD(InputField, inputUserName);
  FIELD(InputField, inputPassword);
  FIELD(DropDown, populist);  // up to four saved names, and "更多..." for the chooser of all
  FIELD(Button, button_dropList);
  FIELD(Transform, panelLogin);
  FIELD(Transform, fxPoint);
  FIELD(Toggle, checkPrivacy);
  FIELD(Label, label_version);
  FIELD(Label, label_sysversion);
  FIELD(Transform, bigLoginGroup);    // the buttons for an account with a name
  FIELD(Transform, bindButtonGroup);  // and for a guest's
  FIELD(Transform, wechatGroup);      // in the mini-game
  FIELD(SelectAccountPanel, selectAccountPanel);

  void InitView() override;
  void InitData() override;
  void InitLoginList();                         // the saved accounts, anew
  void ChooseAccount(const std::string& name);  // with its saved password

  HANDLER(OnClickLoginButton);
  HANDLER(OnClickGuestReg);
  HANDLER(OnClickBindAccount);
  HANDLER(OnClickRegister);
  HANDLER(LoginWechat);
  HANDLER(ShowProtocol);
  HANDLER(ShowPrivacy);
  HANDLER(OnClickDropListButton);
  HANDLER(OnChangeDropDownName, const UiEvent& e);

 private:
  void ShowLastAccount();
  void OpenRegister(bool binds);
  void ShowGroups();
  Routine LoginPanelShow();
  Routine WaitForWechat();
  Rec<AccountBaseModel> Model(const std::string& method) const;

  std::vector<std::string> loginList;  // the saved accounts' slots, the last login's first
  Guard lastLogin{2}, lastGuest{0.5};
};

// The consent to both texts, which every way into the game needs. Tells the player when it is missing.
bool HasConsent(const Toggle& checkPrivacy);
