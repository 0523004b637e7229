/*
 * Gives a test a logged-in player with small tables and a clock it controls, and takes the place
 * of the network. SetUp registers the fixture as the sender, so requests made by the code under
 * test pile up in calls instead of leaving the program. Answer then replies to the oldest one, and
 * its callbacks run at once. Hooks that would reach the scene read from and write to seen.
 */
#pragma once
#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "entities/ActivityControl.h"
#include "entities/Award.h"
#include "entities/AwardConfig.h"
#include "entities/ChallengeDefine.h"
#include "entities/DailyArenaInfo.h"
#include "entities/DailyInfo.h"
#include "entities/FuncMall.h"
#include "entities/GuiderInfo.h"
#include "entities/ItemBase.h"
#include "entities/LastingInfo.h"
#include "entities/Pack.h"
#include "entities/Player.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "net/AbsRequest.h"
#include "net/Message.h"
#include "net/ReceiveMsg.h"
#include "SetTables.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "Stepped.h"

// A player who is logged in at noon of 2024-05-01, a Wednesday, on the server's clock; with small tables, and calls to
// the server that the test answers.
struct Playing : Stepped, Sender {
  // power and battle are what the hooks report and may be set by a test; powerTexts collects each
  // change that would have been shown.
  struct Seen {
    int power = 0;
    std::vector<std::pair<int, int>> powerTexts;
    bool battle = false;
  };
  inline static PerRun<Seen> seen;
  static constexpr int64_t kNoon = 1714536000000;  // 04:00 UTC

  void SetUp() override {
    Stepped::SetUp();
    // A plain pointer to this fixture, so TearDown must clear it before the object goes.
    AbsRequest::sender = this;
    Clock::SetDevice(kNoon - 5000, 0);  // a device in London, 5 seconds behind
    SetTables(R"({
      "ItemBase": [{"id":30015,"itemType":4,"icon":5}, {"id":100,"itemType":1,"icon":77}],
      "FuncMall": [{"name":"SKILL_UP-1","price":800}, {"name":"SKILL_UP-3"}, {"name":"SKILL_UP-10","price":1},
                   {"name":"JINJIE-1"}],
      "ChallengeDefine": [{"gateId":1,"enterLimit":99}],
      "OpenLevelDefine": [{"ico":"dollhouse","level":21}],
      "PetConfig": [], "RoleEquipConf": [],
      "GuiderInfo": [
        {"bigid":5,"isKey":true,"nextStep":"5,3,0"}, {"bigid":5,"smallid":3,"nextStep":"5,4,0"}, {"bigid":5,"smallid":4},
        {"bigid":16,"isKey":true,"nextStep":"16,20,0"}, {"bigid":16,"smallid":20,"isKey":true,"nextStep":"x"},
        {"bigid":16,"smallid":27,"nextStep":"x"}, {"bigid":16,"smallid":31,"nextStep":"x"},
        {"bigid":16,"smallid":30,"nextStep":"x"}, {"bigid":26,"isKey":true,"nextStep":"x"},
        {"bigid":26,"smallid":30,"isKey":true,"nextStep":"x"}, {"bigid":2,"nextStep":"5,0,0"},
        {"bigid":2,"smallid":8}]})");
    Hooks::TeamPower.Set([](const List<int>&) { return seen->power; });
    Hooks::ShowPowerChange.Set([](int before, int change) { seen->powerTexts.push_back({before, change}); });
    Hooks::BattleIsOpen.Set([] { return seen->battle; });
    Login(1, "Ann");
  }
  void TearDown() override {
    AbsRequest::sender = nullptr;
    Stepped::TearDown();
  }

  // Replaces user data and extra as a whole, so a second call switches to another player who owns
  // nothing of the first.
  static void Login(int64_t id, const char* name) {
    auto player = New<Player>();
    player->playerId = id, player->name = name, player->level = 20, player->gold = 1000, player->serverTime = kNoon;
    UserInstance::SetUserData(New<UserData>(player));
    auto extra = New<PlayerExtra>();
    extra->playerDefaultRole = New<PlayerDefaultRole>();
    extra->lastingInfo = New<LastingInfo>();
    UserInstance::instance->playerExtra = extra;
  }
  static PlayerExtra& Extra() { return *UserInstance::instance->playerExtra; }

  // Adds an entry of its own even if the item is already there; it does not raise an existing
  // count.
  static Rec<Pack> Own(int goodsId, int count) {
    auto pack = New<Pack>();
    pack->goodsId = goodsId, pack->goodsCount = count;
    Extra().packList.push_back(pack);
    return pack;
  }
  // Only builds the role. The test has to put it where the code looks for it.
  static Rec<PlayerRole> Role(int id, int level = 1, int rebirth = 0) {
    auto role = New<PlayerRole>();
    role->roleId = id, role->level = level, role->rebirth = rebirth;
    return role;
  }

  // Calls wait here until the test answers them.
  std::vector<PendingCall> calls;
  void Send(PendingCall call) override { calls.push_back(std::move(call)); }
  // The results must have the types and the order in which the reply reads them, as they are
  // written to a message and read back from its bytes.
  template <class... A>
  void Answer(const A&... results) {
    ASSERT_FALSE(calls.empty());
    PendingCall call = calls.front();
    // Taken off the list before the callbacks run, since these may send new calls, which are added
    // to the same vector.
    calls.erase(calls.begin());
    Message m;
    (m.Send(results), ...);
    ReceiveMsg reply(m.FormatLocal());
    // The reply has to be read before the other two, which work on what it holds.
    call.reply->Read(reply);
    call.reply->RunState();
    call.reply->Run();
  }
};
