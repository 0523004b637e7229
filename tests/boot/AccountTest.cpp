/*
 * Checks saved account slots, signed login forms, input rules, the wording of failed transfers,
 * spending limits for minors, notices, server groups, the loading bar and random names. The
 * fixture loads a bare Main scene with a UIManager, so that refusals have a screen to appear on
 * and can be read back with Texts(). Some cases pass their input through Global, which has to be
 * set before the call.
 */
#include "boot/account/AccountModel.h"
#include "boot/account/AntiAddictionMgr.h"
#include "boot/account/LoginHelper.h"
#include "boot/account/RegisterManger.h"
#include "boot/account/Secret.h"
#include "boot/entry/SelectServiceView.h"
#include "boot/entry/StartGameNameFont.h"
#include "engine/ui/ProgressBar.h"
#include "Road.h"

namespace {
// Accounts, forms and rules, without a server.
struct AccountTest : Screens {
  void SetUp() override {
    Screens::SetUp();
    templates["scenes/Main"] = "<object name=\"UIManager\" layer=\"UI\"><UIRoot/><UIManager/></object>";
    Enter("Main");
  }
  // A key that is not in the form gives the word none, which is how the tests below ask for a
  // field's absence.
  static std::string Get(const AccountService::Form& form, const std::string& key) {
    for (auto& [name, value] : form)
      if (name == key) return value;
    return "none";
  }
};

TEST_F(AccountTest, SlotsFillUpAndAreFreedWhole) {
  // The second 12 finds its old slot again instead of taking a fifth one, which makes
  // zub_account_1 the last login.
  for (int id : {11, 12, 13, 14, 12})
    AccountModel::save(id, "t" + std::to_string(id), "name" + std::to_string(id), "p");
  // An id of 0 is not saved: the last login stays with 12.
  AccountModel::save(0, "t", "nobody", "p");
  EXPECT_EQ(AccountModel::LastLoginKey(), "zub_account_1");
  EXPECT_EQ(AccountModel::LastLoginFirst()[0], "zub_account_1");
  EXPECT_FALSE(Preferences::Has("zub_account_1token")) << "a token in the clear";
  EXPECT_EQ(Secret::Get("zub_account_1token"), "t12");

  AccountBaseModel remembered;
  remembered.name = "name12", remembered.password = "p";
  AccountManager::save(remembered);
  AccountModel::Forget("zub_account_1");
  EXPECT_FALSE(AccountBaseModel::isExit());
  EXPECT_EQ(AccountModel::PasswordIn("zub_account_1") + AccountModel::NameIn("zub_account_1"), "");
  EXPECT_EQ(Secret::Get("zub_account_1token"), "");
  AccountModel::save(15, "t", "name15", "p");
  EXPECT_EQ(AccountModel::NameIn("zub_account_1"), "name15") << "the first free slot";

  // Four slots are in use, by 11, 15, 13 and 14; these 96 ids bring them to 100, so 999 finds none
  // free and overwrites slot 0.
  for (int id = 100; id < 196; ++id) AccountModel::save(id, "t", "n", "p");
  AccountModel::save(999, "t", "late", "p");
  EXPECT_EQ(AccountModel::NameIn("zub_account_0"), "late") << "all are taken";
}

TEST_F(AccountTest, FormsAreSigned) {
  auto guest = RegisterManger::CreateLoginOrRegisterForm("guestRegister", "游客", "qpxnvlt", "");
  EXPECT_EQ(Get(guest, "clientSign"), "09d012af1cbc6da3f5de978d0fb99d40");
  EXPECT_EQ(Get(guest, "loginType"), "none");
  Global->terminalDetail = "Phone 7";
  auto login = RegisterManger::CreateLoginOrRegisterForm("fullLogin", "moonlight", "sugar2026", "");
  EXPECT_EQ(Get(login, "loginType"), "fullLogin");
  EXPECT_EQ(Get(login, "terminalDetail"), "terminalDetail");
  EXPECT_NE(Get(login, "clientSign"), Get(guest, "clientSign")) << "the real device is in the signature";

  AccountBaseModel model;
  const Json user = {{"userName", "u"}, {"uid", "7"},        {"channelCode", "15"}, {"productCode", ""},
                     {"token", "t"},    {"channelUid", "8"}, {"customParams", ""},  {"channelLabel", "15"}};
  // The call also writes into the model and Global; the joined string below reads 7, unused, u and
  // 15.
  auto channel = RegisterManger::GetVqWWWFormData(user, model);
  EXPECT_EQ(Get(channel, "clientSign"), "none");
  EXPECT_EQ(model.name + model.password + Global->DeviceId + Global->publishChannel, "7unusedu15");
}

TEST_F(AccountTest, NamesAndPasswordsFollowRules) {
  // An empty refusal stands for an accepted form. The second row shows that a blank before the
  // name does no harm, the fourth that the password's own rule is checked before its repetition,
  // which is empty there.
  struct {
    const char *name, *password, *again, *refusal;
  } const cases[] = {{"moonlight", "sugar2026", "sugar2026", ""},
                     {" moonlight", "sugar2026", "sugar2026", ""},
                     {"moon", "sugar2026", "sugar2026", "用户名必须由6-18个英文字母或数字组成"},
                     {"moonlight", "糖糖糖糖糖糖", "", "密码必须由6-18个英文字母或数字组成"},
                     {"moonlight", "sugar_2026", "sugar_2026", "请输入 6-18 位字母或数字作为密码"},
                     {"moonlight", "sugar2026", "sugar2027", "两次输入密码不一致"}};
  for (auto& c : cases) {
    EXPECT_EQ(RegisterManger::CheckRegisterForm(c.name, c.password, c.again), !*c.refusal) << c.refusal;
    if (*c.refusal) EXPECT_NE(Texts().find(c.refusal), std::string::npos) << Texts();
  }
  // The first name has ten letters or digits after 游客; the second, with nine, is not taken for a
  // trial account.
  EXPECT_TRUE(RegisterManger::JudgeIsTryPer("游客ab12CD34ef", "guest123"));
  EXPECT_FALSE(RegisterManger::JudgeIsTryPer("游客ab12CD34e", "guest123"));
}

TEST_F(AccountTest, FailedTransfersAreExplained) {
  using namespace AccountService;
  // The first and third rows both hold "Couldn't connect to server", so the more exact reason has
  // to win over the general one. In the last two rows the same error meets both lists: the login
  // list has a sentence for it, the register list hands it back unchanged.
  struct {
    const char* error;
    const Failure* failures;
    const char* message;
  } const cases[] = {
      {"Failed to connect to 10.1.1.1 port 80: Couldn't connect to server: Network is unreachable", kLoginFailures,
       "网络异常，无法连接服务器。请确认 Wifi 或 数据信号已经打开"},
      {"Could not resolve host: example.org", kRegisterFailures,
       "网络异常，无法连接服务器。请确认Wifi 或 数据信号已经打开"},
      {"Failed to connect to 127.0.0.1 port 1: Couldn't connect to server: Connection refused", kLoginFailures,
       "无法连接服务器"},
      {"SSL certificate problem: self-signed certificate", kLoginFailures, "无法连接服务器，请请检测网络连接后重试"},
      {"HTTP/1.1 500", kLoginFailures, "无法连接服务器，请检测网络连接、防火墙或系统权限设置"},
      {"HTTP/1.1 500", kRegisterFailures, "HTTP/1.1 500"}};
  for (auto& c : cases) EXPECT_EQ(Explain(c.error, c.failures), c.message) << c.error;
}

TEST_F(AccountTest, MinorsMaySpendSoMuch) {
  // The rows stand at the edges of the age bands: 7 may not spend even 1, 8 may spend 50, 15 not
  // 51, 16 may spend 100, 17 not 101, and 18 passes with 648.
  struct {
    int age, cost;
    bool allowed;
  } const cases[] = {{0, 1, false},   {7, 1, false},    {8, 50, true},  {15, 51, false},
                     {16, 100, true}, {17, 101, false}, {18, 648, true}};
  AntiAddictionMgr& minors = AntiAddictionMgr::instance();
  for (auto& c : cases) {
    minors.InitAntiAddictionInfo({{"age", c.age}, {"bind", "2"}});
    EXPECT_FALSE(minors.antiAddictionInfo.isBind);
    EXPECT_EQ(minors.isConsumable(c.cost), c.allowed) << c.age;
  }
}

TEST_F(AccountTest, WhatSpeaksOfBuyingIsTakenOut) {
  // The first pair spans a line break, and c stands between two pairs: a match that ran on to the
  // last closing tag would swallow it.
  const std::string notice = "a<CHARGE>b\nb</CHARGE>c<CHARGE>d</CHARGE>e";
  EXPECT_EQ(NoticeInfo::CheckHideChargeInfo(notice), "ab\nbcde");
  // With ios the text between the tags goes too, not just the tags.
  Global->terminal = "ios";
  EXPECT_EQ(NoticeInfo::CheckHideChargeInfo(notice), "ace");
}

TEST_F(AccountTest, ServersStandInGroupsOfTen) {
  auto partition = [](int id, int from, int to) {
    return Json{{"id", id},           {"status", 10},   {"startIndex", from}, {"endIndex", to},
                {"serverGroup", "s"}, {"address", "a"}, {"namePrefix", ""},   {"nameSuffix", "服"}};
  };
  ServerList servers;
  EXPECT_FALSE(servers.LastChosen(5));
  servers.Read({partition(1, 1, 10), partition(2, 11, 23)});
  EXPECT_EQ(servers.GroupCount(), 3);
  auto numbers = [&](int group) {
    std::string all;
    for (auto& server : servers.InGroup(group)) all += std::to_string(server->serverLogicId) + " ";
    return all;
  };
  // The number after the last group, here 3, stands for the ten newest servers, newest first; the
  // real groups count from 0 and run upwards.
  EXPECT_EQ(numbers(3), "23 22 21 20 19 18 17 16 15 14 ");
  EXPECT_EQ(numbers(2), "21 22 23 ");
  EXPECT_EQ(servers.LastChosen(5)->name, "23服");
  AccountModel::ChooseServer(5, "4服", 4, "s");
  EXPECT_EQ(servers.LastChosen(5)->name, "4服");
}

TEST_F(AccountTest, TheNextSceneAppearsWhenTheBarIsFull) {
  templates["scenes/Wait"] = R"(<object name="UIManager" layer="UI"><UIRoot/><UIManager/>
      <object class="LoadingMe"><progressBar field="slider" size="400,24"/></object></object>)";
  templates["scenes/sFight"] = "<object/>";
  Enter("Wait");
  // Half full after 50 steps means about 0.01 a step, so 60 more carry the bar past its end.
  Loop::Steps(50);
  EXPECT_NEAR(UIManager::getGameObject()->GetInChildren<ProgressBar>()->Value(), 0.5, 0.04);
  Loop::Steps(60);
  EXPECT_EQ(Scenes::Current(), "sFight");
}

TEST_F(AccountTest, RandomNamesComeFromBothTables) {
  const auto &families = StartGameNameFont::getAdj(), &given = StartGameNameFont::getName();
  EXPECT_EQ(families.size(), 495u);
  EXPECT_EQ(given.size(), 3050u);
  const std::string name = StartGameNameFont::getNameByRandom();
  // Nothing marks where the family name ends, so the families that fit the beginning are tried,
  // and the rest must be in the other table.
  EXPECT_TRUE(std::ranges::any_of(families, [&](auto& family) {
    return name.starts_with(family) && std::ranges::count(given, name.substr(family.size()));
  })) << name;
}
}  // namespace
