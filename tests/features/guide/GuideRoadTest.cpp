#include <filesystem>

#include "battle_screens/BattleStart.h"
#include "boot/Person.h"
#include "config/XmlSysConfig.h"
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "features/formation/PreFightItem.h"
#include "features/guide/GuideOverlay.h"
#include "hub/GuiderAsideController.h"
#include "hub/MainGameController.h"
#include "server/features/guide/Guide.h"
#include "server/game/Growth.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"
#include "ui/ScreenNamed.h"

// The newbie guide, played by tapping where its finger points, against the local server.
namespace {
struct GuideRoad : Session {
  Person person{[] { Loop::Step(1 / 30.); }};
  std::string trail;  // the rows that showed

  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Screen::SetSize(960, 540);
    templates.clear();  // the scenes as they are, with an interface that can be tapped
    Template::Forget();
    folder = OwnFolder("guide");
    std::filesystem::remove_all(folder);
    Enter("Main");
  }
  void TearDown() override {
    Session::TearDown();
    std::filesystem::remove_all(folder);
  }
  static std::function<bool()> Open(const char* screen) {
    return [screen] {
      const Rec<BaseController> top = UIManager::getCurrUIController();
      return top && top->Name() == screen && !UILoading::Showing();
    };
  }
  void Begin(const std::string& as, std::function<void(server::Account&)> prepare = {}) {
    Prepare(as);
    if (prepare) prepare(me());
    LogIn();
  }
  void LogIn() {
    Loop::StepFor(0.5);
    Login();
    Loop::Steps(20);
    UserInstance& own = *UserInstance::instance;
    own.isShowActivity = own.isShowActivityCenter = own.isShowPromotion = own.isShowReturnReward = true;
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
  }

  // --- What the player does
  void Drag(int roleId, glm::vec2 place) {
    for (auto& head : UIRoot::Current()->Object().GetAllInChildren<PreFightItem>())
      if (head->RoleId == roleId)
        return person.Drag(Person::Middle(head->Object(), {-20, -20, 20, 20}), UIRoot::Current()->ToPixel(place));
    ADD_FAILURE() << roleId << " is not on the list";
  }
  bool DragsForTheGuide() {
    const PlayerGuiderInstance& guide = UserInstance::Guider();
    if (!Open("PreFightController")()) return false;
    if (guide.IsStep(2, 4)) return Drag(3, {-67, -100}), true;
    if (guide.IsStep(2, 5)) return Drag(2, {-254, -100}), true;
    if (guide.IsStep(20, 1) && guide.TinyStep() == 1) return Drag(4, {-164, 90}), true;
    return false;
  }
  void TakeHelper() {
    person.Wait(0.5);  // the window has come to rest
    for (auto& label : UIRoot::Current()->Object().GetAllInChildren<Label>())
      if (label->Text() == "出战") return person.TapAt(Person::Middle(label->Object(), label->GetBox()));
  }
  void Note() {
    const GuiderInfoLinked* now = UserInstance::instance->guiderCurrent;
    const std::string row =
        now ? fmt::format("{},{},{} ", now->guiderInfo->bigid, now->guiderInfo->smallid, now->guiderInfo->tinyId)
            : "- ";
    if (!trail.ends_with(" " + row)) trail += row;
  }
  // Taps where the finger points. Where the guide is silent he goes on as anybody would: hurries what is said, and takes
  // the first helper.
  bool Follow(std::function<bool()> until, double seconds = 300) {
    for (const double end = Clock::Real() + seconds; !until();) {
      if (Clock::Real() > end) return false;
      Note();
      const Ref<GuideOverlay> overlay = GuideOverlay::Instance();
      if (DragsForTheGuide()) continue;
      if (Open("MainDollHouseController")() && overlay && !overlay->TapHere()) {  // he moves the house
        person.Drag({480, 230}, {200, 330});
        continue;
      }
      if (const auto at = overlay ? overlay->TapHere() : std::nullopt) person.TapAt(UIRoot::Current()->ToPixel(*at));
      else if (!overlay && Person::Find("选择帮手")) TakeHelper();
      else if (!overlay) person.TapAt({480, 60});
      person.Wait(0.4);
    }
    Note();
    return true;
  }
  static std::function<bool()> At(int big, int small) {
    return [=] { return UserInstance::Guider().IsStep(big, small); };
  }
};
}  // namespace

TEST_F(GuideRoad, TheFingerLeadsFromTheNarrationToTheVictoryAtGateFour) {
  Begin("new");
  UIManager::NextMoudle(New<GuiderAsideController>());
  ASSERT_TRUE(Follow(At(1, 1))) << trail << Texts();
  ASSERT_TRUE(Follow(At(3, 0))) << trail << Texts();
  ASSERT_TRUE(Follow(At(5, 0))) << trail << Texts();
  ASSERT_TRUE(Follow(At(7, 0))) << trail << Texts();
  ASSERT_TRUE(Follow(At(9, 1))) << trail << Texts();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); })) << trail << Texts();
  EXPECT_EQ(me().extra->career->maxGateId, 4) << trail;
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
  EXPECT_EQ(me().extra->playerGuide->bigStep, PlayerGuiderInstance::kFinished);
  // And what it taught was done.
  const auto& roles = me().extra->fighters;
  const auto& first = *roles.Find([](auto& role) { return role->roleId == 1; });
  EXPECT_GT(first.skill1Level, 1);
  EXPECT_TRUE(me().extra->roleEquipList.Find([](auto& equip) { return equip->roleId == 1 && equip->level > 1; }));
  EXPECT_TRUE(std::ranges::any_of(roles, [](auto& role) { return role->suit > 0; })) << "somebody wears a new dress";
}

TEST_F(GuideRoad, AfterGateTenSomebodyNewJoinsAndGrows) {
  Begin("new", [](server::Account& me) {
    me.player->level = 12;
    for (int card : {3030, 3020}) me.Give(Award::TYPE_ROLE, card, 1);
    for (auto& role : me.extra->fighters)
      server::Growth::GainExp(me, *role, 1'000'000), server::Growth::Train(me, *role);
    me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
    me.extra->playerGuide->bigStep = PlayerGuiderInstance::kFinished;
    for (int gate = 1; gate <= 9; ++gate) {
      auto won = New<SectionInfo>();
      won->gateId = gate, won->star = 3;
      me.extra->career->careerInfo.push_back(won);
    }
    me.extra->career->maxGateId = 9;
  });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  person.Wait(1);
  BattleStart::Gate({.gateId = 10});
  ASSERT_TRUE(Follow(At(19, 0), 60)) << trail << Texts();
  ASSERT_TRUE(Follow(At(20, 2))) << trail << Texts();
  ASSERT_TRUE(Follow(At(21, 1))) << trail << Texts();
  ASSERT_TRUE(Follow([] { return UserInstance::Guider().IsNotInGuide(); })) << trail << Texts();
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
  const auto she = server::Growth::RoleOf(me(), 4);
  ASSERT_TRUE(she) << trail;
  EXPECT_TRUE(me().extra->playerDefaultRole->rIds.Contains(4)) << trail;
  EXPECT_GT(she->level, 1);
  EXPECT_GT(she->skill1Level, 1);
}

// Whoever is cut off begins the lesson again on the hub, and comes as far.
TEST_F(GuideRoad, AfterANewLoginItGoesOnFromTheHub) {
  for (const auto& [lesson, stage, then] :
       {std::tuple(1, 4, 2), {2, 1, 3}, {3, 4, 4}, {4, 2, 5}, {6, 1, 7}, {8, 3, 9}}) {
    const int cleared = lesson < 4 ? 0 : lesson < 6 ? 1 : lesson < 8 ? 2 : 3;
    Begin("new", [=](server::Account& me) {
      if (lesson > 2) me.extra->playerDefaultRole->rIds = {1, 3, 2, 0, 0, 0};
      for (int gate = 1; gate <= cleared; ++gate) me.Did(server::Deed::WonGate, 1, gate), me.GainExp(300);
      for (int gate = 1; gate <= cleared; ++gate) {
        auto won = New<SectionInfo>();
        won->gateId = gate, won->star = 3;
        me.extra->career->careerInfo.push_back(won);
      }
      me.extra->career->maxGateId = cleared;
      me.extra->playerGuide->bigStep = lesson, me.extra->playerGuide->smallStep = stage;
      server::Guide::Complete(me);
      for (auto& role : me.extra->fighters) server::Growth::GainExp(me, *role, 300);
    });
    trail = fmt::format("{},{}: ", lesson, stage);
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(Follow([then = then] { return UserInstance::Guider().BigStep() >= then; }, 200)) << trail << Texts();
    EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
    TearDown();
    SetUp();
  }
}

// Each feature explains itself when it is first opened.
TEST_F(GuideRoad, FeaturesExplainThemselves) {
  const struct {
    const char *screen, *module, *lastRow;
    int32_t PlayerGuide::* progress;
  } features[] = {{"GoldBattleController", "Gold", "23,1,2", &PlayerGuide::goldFb},
                  {"StarpveController", "", "25,2,1", &PlayerGuide::starFb},
                  {"ChallengeController", "", "26,3", &PlayerGuide::arena},
                  {"CompoundController", "", "28,12,0", &PlayerGuide::combine},
                  {"PetRadarController", "", "16,5,0", &PlayerGuide::radar},
                  {"UpgradeFurnitureController", "", "14,30,0", &PlayerGuide::houseItem}};
  for (const auto& feature : features) {
    Begin("level60", [&](server::Account& me) {
      (*me.extra->playerGuide).*feature.progress = 0;
      for (auto& role : me.extra->fighters) role->attr->attack *= 20, role->attr->maxhp *= 20;  // he wins
    });
    trail = std::string(feature.screen) + ": ";
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
    person.Wait(1);
    ScreenNamed screen(feature.screen);
    if (*feature.module)
      screen.With("challengeDefine",
                  XmlSysConfig::ChallengeDefineList().Find([&](auto& row) { return row->module == feature.module; }));
    screen.Open();
    EXPECT_TRUE(person.WaitFor([] { return !UserInstance::Guider().IsNotInGuide(); }, 10)) << trail << Texts();
    // The pets' lesson goes on with the first one that he catches; this player has them all.
    const auto over = [] { return UserInstance::Guider().IsNotInGuide() || At(16, 10)(); };
    EXPECT_TRUE(Follow(over, 200)) << trail << Texts();
    EXPECT_NE(trail.find(feature.lastRow), std::string::npos) << trail;
    EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
    TearDown();
    SetUp();
  }
}

// The doll house: three gestures, then a sofa and a doll are put into it.
TEST_F(GuideRoad, TheDollHouseIsFurnishedWithTheGuide) {
  Begin("level60", [&](server::Account& me) { me.extra->playerGuide->dollhouse = 0; });
  UIManager::NextMoudle(New<MainGameController>());
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  person.Wait(1);
  person.Tap("娃娃屋");
  ASSERT_TRUE(person.WaitFor([] { return !UserInstance::Guider().IsNotInGuide(); }, 30)) << Texts();
  EXPECT_TRUE(Follow(At(10, 20), 200)) << trail << Texts();  // it is saved
  EXPECT_EQ(GuideScripts::Skipped(), std::vector<std::string>()) << trail;
}
