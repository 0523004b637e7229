#pragma once
#include "battle/BattleHud.h"
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/BattleSketch.h"
#include "battle/LeaveBattle.h"
#include "battle/Live.h"
#include "battle/ScenceInit.h"
#include "engine/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/Scenes.h"
#include "entities/ArenaTopChange.h"
#include "entities/BattleField.h"
#include "entities/PlayerStar.h"
#include "entities/SuperPvpBattleInfo.h"
#include "net/AbsRequest.h"
#include "net/Message.h"
#include "net/ReceiveMsg.h"
#include "SetTables.h"
#include "state/UserInstance.h"
#include "Stepped.h"
#include "ui/UIManager.h"

// A screen that answers the summon choice at once, and notes what it is told.
struct TestHud : BaseView, BattleHud {
  inline static PerRun<std::string> said;
  static void Say(const std::string& what) { *said += what + " "; }
  void Awake() override { Register(this, this); }
  void UpdateData(int round) override { Say("round" + std::to_string(round)); }
  void OpenSummon(Callback<int> choose) override { choose(pet); }
  void OpenRevive(Callback<> goOn, Callback<> giveUp) override { revive = goOn, fail = giveUp; }
  int pet = 0;
  Callback<> revive, fail;
};

// Battles in the stepped loop, without a display; the test is the server.
struct Fight : Stepped, Sender {
  void SetUp() override {
    Stepped::SetUp();
    AbsRequest::sender = this;
    Screen::SetSize(960, 540);
    UseShippedTables();
    // The screens around a battle are other people's: here they have no view.
    for (std::type_index screen :
         {std::type_index(typeid(BattleVictoryController)), std::type_index(typeid(BattleFailController)),
          std::type_index(typeid(SuperPvPEndController))})
      detail::NewScreenType(screen)->prefab = PrefabAttr("");
  }
  void TearDown() override {
    AbsRequest::sender = nullptr;
    Stepped::TearDown();
  }

  // Back to an empty scene.
  void Leave() {
    UIManager::instance()->StartRoutine(LeaveBattle(true));
    ASSERT_TRUE(RunUntil([] { return Scenes::Current() == "Main"; }));
    UIManager::ClearMoudle();  // there is no hub that would do that
    Loop::StepFor(6, 0.1);     // effects end
    EXPECT_EQ(Clock::Scale(), 1);
    const int objects = CountObjects();
    if (objectsBefore_ == 0) objectsBefore_ = objects;
    EXPECT_EQ(objects, objectsBefore_);
    waves_ = 0;
  }
  static int CountObjects() {
    int count = 0;
    for (const auto& top : Scenes::Top())
      if (top->name != "SceneWork") count += Count(*top);  // loads only what nobody has asked for before
    return count;
  }

  void Enter(const BattleSketch& sketch, RoleExecuteType type = RoleExecuteType::PVE_WAR, int gate = 1) {
    battle = &sketch;
    sketch.Start(static_cast<int>(type), gate);
    Scenes::Load("Fight_1");
    ASSERT_TRUE(RunUntil([] { return ScenceInit::instance() && ScenceInit::instance()->l; }));
    SceneObject::Create("hud")->Add<TestHud>();
  }
  TestHud& Hud() { return static_cast<TestHud&>(BattleHud::ins()); }
  Live& Replay() { return *ScenceInit::instance()->l; }

  // Until the test is true, or so many seconds have passed.
  template <class Test>
  bool RunUntil(Test test, double seconds = 60) {
    for (double t = 0; t < seconds; t += 0.02) {
      if (test()) return true;
      Loop::Step(0.02);
    }
    return static_cast<bool>(test());
  }
  template <class Controller>
  static bool Open() {
    return static_cast<bool>(As<Controller>(UIManager::getCurrUIController()));
  }

  // Waves are sent as they are asked for, with whatever else their function answers.
  std::vector<PendingCall> asked;
  void Send(PendingCall call) override {
    asked.push_back(call);
    const size_t wave = waves_++;
    if (wave >= battle->waves.size()) return;
    Message m;
    if (call.name.starts_with("G:PlayerStar")) m.Send(Rec<PlayerStar>());
    m.Send(battle->waves[wave]);
    m.Send(match), m.Send(Rec<ArenaTopChange>());
    ReceiveMsg reply(m.FormatLocal());
    call.reply->Read(reply);
    call.reply->RunState();
    call.reply->Run();
  }

  const BattleSketch* battle = nullptr;
  Rec<SuperPvpBattleInfo> match;  // of three battles, as the server counts them
  size_t waves_ = 0;              // sent so far

 private:
  static int Count(const SceneObject& o) {
    int count = 1;
    for (const auto& child : o.Children()) count += Count(*child);
    return count;
  }
  int objectsBefore_ = 0;
};
