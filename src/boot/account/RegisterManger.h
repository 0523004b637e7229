#pragma once
#include <string>

#include "boot/account/AccountBaseModel.h"
#include "boot/account/AccountService.h"
#include "engine/Component.h"

class Label;

// The forms of the account service, registration and binding, and what names and passwords must look like.
class RegisterManger : public Counted {
 public:
  // --- Forms
  static AccountService::Form CreateLoginOrRegisterForm(const std::string& method, const std::string& name,
                                                        const std::string& pwd, const std::string& phoneNum);
  static AccountService::Form GetWWWFormData(const AccountBaseModel& model);  // of a login through WeChat
  // Of a login through the channel's SDK. The device and the channel are from now on those that it names.
  static AccountService::Form GetVqWWWFormData(const Json& jsonData, AccountBaseModel& model);
  static Rec<AccountBaseModel> InitModeData(const std::string& method, const std::string& name, const std::string& pwd);
  static std::string ClientSign();
  static bool IsBinder();  // the register screen is open to bind a guest's account

  // --- Exchanges. They go on when the screen that began them closes.
  static Rec<RoutineRun> DoRegister(const std::string& method, const std::string& password, const std::string& name,
                                    const std::string& phoneNum);  // and logs in as the new account
  static Routine DoUpdatePhoneNumRequest(std::string phoneNum, std::string oldPhoneNum, Callback<std::string> done);
  static void GoToSelectServerView();

  // --- Rules. They tell the player what is wrong.
  static bool IsGuest(const std::string& name) { return name.starts_with("游客"); }
  static bool JudegLoginCondition(const std::string& name, const std::string& password);
  static bool JudgeIsTryPer(const std::string& name, const std::string& password);  // of a guest
  static bool CheckRegisterForm(const std::string& name, const std::string& password, const std::string& confirmPwd);
  static bool CheckPhoneNum(const std::string& phoneNum);

 private:
  static Routine DoRegRequest(std::string method, std::string password, std::string name, std::string phoneNum);
  static Routine RegisterSuccess(std::string name, std::string password);
};
