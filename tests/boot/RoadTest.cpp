/*
 * Plays the way from the splash to the hub as a player would, by reading and tapping the screen,
 * against a local server. Trouble is planted by putting answers into accounts.instead, which stand
 * until they are cleared or overwritten, and by closed ports or a LoopbackServer for newer
 * content. A usual run ticks the consent, logs in, closes the notice, waits for IsReady and
 * presses 开始游戏; the tests differ in where they break this chain and how the player gets on
 * afterwards.
 */
#include "assets/AddressablesExt.h"
#include "boot/account/AccountModel.h"
#include "boot/account/LoginHelper.h"
#include "boot/entry/GameStartUpdater.h"
#include "boot/entry/ServerPartitionInfo.h"
#include "engine/Texts.h"
#include "engine/ui/FilmView.h"
#include "engine/ui/InputField.h"
#include "net/session/ServerObjectView.h"
#include "Road.h"
#include "state/UserInstance.h"

namespace {
using RoadTest = Road;

// What a newcomer presses from the splash to the hub; then again, with the account that was saved.
TEST_F(RoadTest, ANewcomerPlays) {
  Scenes::Load("BeginScence");
  ASSERT_TRUE(person.WaitFor([] { return Scenes::Current() == "BeginGame"; }));
  person.Wait(0.5);
  EXPECT_TRUE(person.TapThing("film"));  // nobody has to watch it
  ASSERT_TRUE(person.Sees("游客登录"));
  // Pressed before the consent is ticked: the game explains itself and stays on the panel.
  person.Tap("游客登录");
  EXPECT_TRUE(person.Sees("请先勾选同意用户协议与隐私政策"));
  person.TapThing("checkPrivacy");
  person.Wait(0.5);
  person.Tap("游客登录");

  ASSERT_TRUE(person.Sees("花车巡游"));  // the notice
  person.TapThing("close");
  // Too early on purpose: the tables are still loading, so the game puts the player off. IsReady
  // then waits until that is over.
  person.Tap("开始游戏");
  EXPECT_TRUE(person.Sees("服务器配置文件加载中，请稍等再试"));
  ASSERT_TRUE(IsReady());
  person.Tap("开始游戏");
  ASSERT_TRUE(person.WaitFor([] { return Scenes::Current() == "Main"; }));
  EXPECT_TRUE(UserInstance::isLogin());
  EXPECT_EQ(UserInstance::instance->playerExtra->fighters.size(),
            local->world.Accounts().begin()->second->extra->fighters.size());
  EXPECT_EQ(EnteredServer->name, "1服");

  // The guest was saved on the first login, so the panel fills in his name, and 登 录 works without
  // any typing.
  UIManager::BackMainMenu();
  ASSERT_TRUE(person.Sees("绑定账号"));
  const std::string guest = AccountModel::NameIn("zub_account_0");
  EXPECT_EQ(UIManager::getGameObject()->Find("inputUserName")->Get<InputField>()->Text(), guest);
  person.TapThing("checkPrivacy");
  person.Tap("登 录");
  ASSERT_TRUE(person.Sees("花车巡游"));
  person.TapThing("close");
  person.Tap("换区");
  person.Tap("我的角色");
  EXPECT_TRUE(person.Sees(local->world.Accounts().begin()->second->player->name));
  person.TapThing("close");
  person.Tap("开始游戏");                  // the tables are still there
  ReadAndClose("是否直接跳过新手引导？");  // who comes a second time may do without it
  ASSERT_TRUE(person.WaitFor([] { return Scenes::Current() == "Main"; }));
  // Both rounds led to the same account.
  EXPECT_EQ(local->world.Accounts().size(), 1u);
}

TEST_F(RoadTest, RefusalsLeaveAWayOn) {
  Begin();
  LogIn("nobody99", "secret99");
  ReadAndClose("登录失败 ! 密码错误");
  EXPECT_EQ(LoginHelper->accountId, 0);

  local->accounts.instead["fullLogin"] = {{"status", "0"}, {"errorInfo", 402}};
  person.Wait(2);
  person.Tap("登 录");
  ReadAndClose("登录失败 ! 服务器维护中");

  // Port 1 is taken to have no listener, so the connection is refused.
  Settings::Set("accountService", "http://127.0.0.1:1/");
  person.Wait(2);
  person.Tap("登 录");
  ReadAndClose("无法连接服务器");
  // Address and answers are put right before the next stage, or its trouble would hide behind this
  // one.
  Settings::Set("accountService", local->accounts.webAddress + "/");
  local->accounts.instead.clear();

  // The tables and the newer content are missing at first, and the server is closed.
  local->accounts.instead["queryPartitionList"] = Json::array({{{"id", 1},
                                                                {"status", 40},
                                                                {"loginServerId", 1},
                                                                {"startIndex", 1},
                                                                {"endIndex", 1},
                                                                {"serverGroup", "s1"},
                                                                {"address", "127.0.0.1:2"},
                                                                {"namePrefix", ""},
                                                                {"nameSuffix", "服"}}});
  // The login itself succeeds, but sends the game to a page named nowhere for its tables and to a
  // closed port for its content.
  local->accounts.instead["fullLogin"] = {
      {"configUrl", local->accounts.webAddress + "/nowhere"},
      {"configData", {{"normal", {{"url", "http://127.0.0.1:1/"}, {"hash", "http://127.0.0.1:1/"}}}}}};
  person.Tap("游客登录");
  ReadAndClose("获取服务器配置信息失败，请重试");
  person.Wait(1);
  // Both addresses are mended while boxes are still to be answered, so the next attempts can
  // succeed. The words 失败，请 below are cut short enough to fit either box, and it does not matter
  // which comes first.
  Global->xmlFile = local->accounts.webAddress + server::ContentService::ArchivePath();
  const std::string content = local->accounts.webAddress + std::string(server::ContentService::kContent);
  AddressablesExt::SetCustomAddress(content, content);
  ReadAndClose("失败，请");  // the tables and the newer content, one after the other: neither is forgotten
  ReadAndClose("失败，请");
  person.TapThing("close");
  ASSERT_TRUE(person.WaitFor(&DbUtil::xmlLoadFinish) && IsReady());
  person.Tap("开始游戏");
  EXPECT_TRUE(person.Sees("通往Ivralan世界的传送门正在维护中"));
  LoginHelper->accountType = "3";  // a tester may enter; but nobody answers there
  person.Tap("开始游戏");
  ReadAndClose("连接服务器失败，请检查网络");
  person.Tap("开始游戏");
  EXPECT_TRUE(person.Sees("正在努力连接Ivralan世界中"));

  local->accounts.instead.clear();
  const auto enter = [&] {
    ASSERT_TRUE(person.Sees("账号登录"));
    person.TapThing("checkPrivacy");
    person.Tap("登 录");
    ASSERT_TRUE(person.Sees("花车巡游"));
    person.TapThing("close");
    ASSERT_TRUE(IsReady());
    person.Tap("开始游戏");
  };
  constexpr int kBanned = 10001;
  // Just the next call is refused: the first enter() ends in the ban and back at the login, the
  // second reaches the hub.
  local->game.Next("StartHandler.fastEnterGame", server::Instead::Refuse, kBanned);
  person.Tap("切换账号");
  enter();
  ReadAndClose("你的账号封停至");
  enter();
  EXPECT_TRUE(person.WaitFor([] { return Scenes::Current() == "Main"; }));
}

// A newer client is needed: the server choice opens, but only the way to the download leads on, if there is one.
TEST_F(RoadTest, AnOldClientIsSentToItsUpdate) {
  Begin();
  // A reference into the map, so adding a url further down changes the server's answer; clearing
  // the map in between would leave it dangling.
  auto& answer = local->accounts.instead["fullLogin"];
  answer = {{"status", "0"}, {"errorInfo", 406}, {"canLogin", "no"}, {"content", "请更新"}};
  person.Tap("游客登录");
  ReadAndClose("登录失败 ! 版本太低，请更新版本");
  person.TapThing("close");
  ReadAndClose("版本太低请更新游戏");
  // Pressing start leads back to the same box instead of into the game.
  person.Tap("开始游戏");
  ReadAndClose("版本太低请更新游戏");

  answer["url"] = "https://example.org/new";
  person.Tap("切换账号");
  ASSERT_TRUE(person.Sees("账号登录"));
  person.TapThing("checkPrivacy");
  person.Tap("登 录");
  ReadAndClose("登录失败 ! 版本太低，请更新版本");
  person.TapThing("close");
  EXPECT_TRUE(person.Sees("前往下载"));
  EXPECT_TRUE(person.Sees("请更新"));
}

TEST_F(RoadTest, AGuestGetsANameOfHisOwn) {
  Begin();
  person.Tap("游客登录");
  ASSERT_TRUE(person.Sees("花车巡游"));
  person.TapThing("close");
  person.Tap("切换账号");
  ASSERT_TRUE(person.Sees("绑定账号"));
  person.TapThing("checkPrivacy");
  person.Tap("绑定账号");
  ASSERT_TRUE(person.Sees("再输入一次密码"));
  person.Wait(0.5);
  for (auto [field, text] :
       {std::pair("inputUserName", "moonlight"), {"inputPassword", "sugar2026"}, {"inputConfirm", "sugar2026"}})
    person.TapThing(field), person.Type(text);
  person.TapThing("checkPrivacy");
  person.TapThing("btnRegister");
  EXPECT_TRUE(person.Sees("用户绑定成功"));
  ASSERT_TRUE(person.Sees("花车巡游"));
  // The guest's account took the new name: no second one came into being, and the saved slot
  // follows.
  EXPECT_EQ(local->world.Accounts().size(), 1u);
  EXPECT_EQ(AccountModel::NameIn("zub_account_0"), "moonlight");
}

// Lets a test cut and restore the connection under the running game.
struct Cable : Network {
  Reach Reachability() const override { return reach; }
  Reach reach = Local;
};

// Newer content is offered after the login, and the game waits for it. What breaks off is taken up again.
TEST_F(RoadTest, NewerContentComesBeforeTheGame) {
  // 200000 / 1024 = 195.3, which the question below shows as 195KB.
  const std::string picture(200'000, 'p');
  Json catalog = Json::parse(*Content::ReadShipped("catalog.json"));
  // The number of files before the next line is the index the new file will get, so the entry has
  // to be added first.
  catalog["entries"].push_back({"picture", "Res/bundle/New.png", {catalog["files"].size()}, Json::array()});
  catalog["files"].push_back({"bundle/New.png", picture.size(), Texts::Md5(picture)});
  // Dumped once, since the hash must be of exactly the text that is sent.
  const std::string text = catalog.dump();
  LoopbackServer content;
  int asked = 0;
  content.OnRequest([&](const ServerRequest& request) -> ServerReply {
    if (request.path == "/catalog.hash") return {200, Texts::Md5(text)};
    if (request.path == "/catalog.json") return {200, text};
    // The first request for the picture is limited to 1000, later ones are not; so asked must end
    // at 2, the broken transfer and its continuation.
    return {200, picture, "image/png", asked++ ? std::string::npos : 1000};
  });
  const std::string address = "http://127.0.0.1:" + std::to_string(content.Port()) + "/";
  local->accounts.instead["fullLogin"] = {{"configData", {{"normal", {{"url", address}, {"hash", address}}}}}};
  auto cable = New<Cable>();
  Network::Use(cable);

  Begin();
  person.Tap("游客登录");
  ReadAndClose("需要下载195KB的资源更新才能进入游戏");
  // Without a connection the download must neither finish nor be given up.
  cable->reach = Network::None;
  person.Wait(10);
  EXPECT_FALSE(GameStartUpdater::UpdateDone());
  cable->reach = Network::Carrier;
  ReadAndClose("下载完成");
  EXPECT_EQ(asked, 2);
  person.TapThing("close");
  ASSERT_TRUE(IsReady());
  person.Tap("开始游戏");
  EXPECT_TRUE(person.WaitFor([] { return Scenes::Current() == "Main"; }));
}

// Who leaves the choice of servers is not followed by its question.
TEST_F(RoadTest, AQuestionAboutContentBelongsToTheChoiceOfServers) {
  LoopbackServer content;
  content.OnRequest([](const ServerRequest&) -> ServerReply { return {500, ""}; });
  const std::string address = "http://127.0.0.1:" + std::to_string(content.Port()) + "/";
  local->accounts.instead["fullLogin"] = {{"configData", {{"normal", {{"url", address}, {"hash", address}}}}}};
  Begin();
  person.Tap("游客登录");
  ReadAndClose("版本更新失败");
  person.TapThing("close");
  person.Wait(0.5);
  // A failure that comes after this switch may not show on the login panel; back at the choice of
  // servers the question comes up again.
  person.Tap("切换账号");
  ASSERT_TRUE(person.Sees("账号登录"));
  person.Wait(15);
  EXPECT_FALSE(Person::Find("版本更新失败")) << Texts();
  person.TapThing("checkPrivacy");
  person.Tap("登 录");
  EXPECT_TRUE(person.Sees("版本更新失败", 20)) << Texts();
}

TEST_F(RoadTest, ANewPlayerChoosesHisName) {
  local->world.noPlayerYet = true;
  Begin();
  person.Tap("游客登录");
  ASSERT_TRUE(person.Sees("花车巡游"));
  person.TapThing("close");
  ASSERT_TRUE(IsReady());
  person.Tap("开始游戏");
  ASSERT_TRUE(person.Sees("你叫什么名字"));
  const std::string name = UIManager::getGameObject()->Find("inputName")->Get<InputField>()->Text();
  // Somebody else takes the proposed name behind the player's back, which makes the refusal
  // certain.
  server::World::Enter(local->world.Add("somebody"), name);
  person.Wait(0.5);
  person.Tap("进入游戏");
  ReadAndClose("名字已被使用");
  person.Tap("随机");
  // Counted beforehand, because three quick taps on the button may open just one more screen.
  const size_t screens = UIManager::UIList().size();
  person.Tap("进入游戏", 3);
  ASSERT_TRUE(person.WaitFor([&] { return UIManager::UIList().size() > screens; }));
  person.Wait(0.5);
  EXPECT_EQ(UIManager::UIList().size(), screens + 1) << "he enters once";
  ASSERT_TRUE(person.WaitFor([] { return Scenes::Current() == "Main"; }));
  EXPECT_FALSE(UserInstance::UserData()->player->name.empty());
}
}  // namespace
