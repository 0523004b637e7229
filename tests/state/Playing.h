#pragma once
#include <map>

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
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "Stepped.h"

// A player who is logged in at noon of 2024-05-01, a Wednesday, on the server's clock; with small tables, and calls to
// the server that the test answers.
struct Playing : Stepped, Sender {
  struct Tables {
    std::map<int, Rec<ItemBase>> items;
    std::map<std::string, Rec<FuncMall>> prices;
    std::vector<GuiderInfoLinked> guide;
    int power = 0;
    std::vector<std::pair<int, int>> powerTexts;
    bool battle = false;
  };
  inline static PerRun<Tables> tables;
  static constexpr int64_t kNoon = 1714536000000;  // 04:00 UTC

  void SetUp() override {
    Stepped::SetUp();
    AbsRequest::sender = this;
    Clock::SetDevice(kNoon - 5000, 0);  // a device in London, 5 seconds behind
    Hooks::FindItem.Set([](int id) { return tables->items[id]; });
    Hooks::FindPrice.Set([](const std::string& key) { return tables->prices[key]; });
    Hooks::GuideChain.Set([] { return std::span(tables->guide); });
    Hooks::TeamPower.Set([](const List<int>&) { return tables->power; });
    Hooks::ShowPowerChange.Set([](int before, int change) { tables->powerTexts.push_back({before, change}); });
    Hooks::BattleIsOpen.Set([] { return tables->battle; });
    Login(1, "Ann");
  }
  void TearDown() override {
    AbsRequest::sender = nullptr;
    Stepped::TearDown();
  }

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

  static Rec<Pack> Own(int goodsId, int count) {
    auto pack = New<Pack>();
    pack->goodsId = goodsId, pack->goodsCount = count;
    Extra().packList.push_back(pack);
    return pack;
  }
  static Rec<PlayerRole> Role(int id, int level = 1, int rebirth = 0) {
    auto role = New<PlayerRole>();
    role->roleId = id, role->level = level, role->rebirth = rebirth;
    return role;
  }
  static void Price(const std::string& key, int price, const std::string& extra = "") {
    auto row = tables->prices[key] = New<FuncMall>();
    row->price = price, row->extra = extra;
  }

  // Calls wait here until the test answers them.
  std::vector<PendingCall> calls;
  void Send(PendingCall call) override { calls.push_back(std::move(call)); }
  template <class... A>
  void Answer(const A&... results) {
    ASSERT_FALSE(calls.empty());
    PendingCall call = calls.front();
    calls.erase(calls.begin());
    Message m;
    (m.Send(results), ...);
    ReceiveMsg reply(m.FormatLocal());
    call.reply->Read(reply);
    call.reply->RunState();
    call.reply->Run();
  }
};
