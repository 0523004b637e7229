/*
 * Checks the asset loaders by what they hand to their callbacks and by when they do it: at once,
 * some frames later, or not at all. A test starts a load, steps the loop by hand and compares the
 * names or pointers that came back, including the fallbacks for what is missing. The second
 * fixture adds a made-up battle, supplied through a hook, for the preloader to gather resources
 * for. Caches are shared state here, so the order of calls within a test decides what is loaded
 * anew.
 */
#include "assets/ABHelper.h"
#include "assets/AnimatorLoaders.h"
#include "assets/CharacterLoaders.h"
#include "assets/FxsLoader.h"
#include "assets/ResInstance.h"
#include "assets/SoundLoaders.h"
#include "assets/TextureLoaders.h"
#include "engine/Scenes.h"
#include "entities/Attacker.h"
#include "entities/BattlePosInfo.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"
#include "SetTables.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "Stepped.h"

namespace {
struct Loaders : Stepped {
  std::vector<std::string> came;
  // A null object is noted as "none", so a callback that comes with nothing still leaves an entry.
  // The callback holds the fixture, which must outlive the load.
  GameTool::TemplateAction Note() {
    return [this](Rec<SceneObject> go) { came.push_back(go ? go->name : "none"); };
  }
  void Run(Routine routine) {
    auto run = PersistInstance::Instance().StartRoutine(std::move(routine));
    // At most 1500 frames of 1/60 s, so 25 seconds of game time. A routine that ends at once
    // passes no frame at all, which the tests use to tell a cached result from a load.
    for (int i = 0; i < 1500 && run && run->Running(); ++i) Loop::Step(1 / 60.);
    EXPECT_FALSE(run && run->Running());
  }
};

TEST_F(Loaders, AMissingCostumeShowsTheCharacterAndAMissingCharacterTheDefaultOne) {
  using namespace GameTool;
  Run(LoadCharaterAsyncByPathNoCache(ResType::SUIT, 12, "M12S1", Note()));
  Run(LoadCharaterAsyncByPathNoCache(ResType::SUIT, 12, "M12S99", Note()));
  Run(LoadHenshinCharaterAsyncByPathNoCache(900, "M900", Note(), "show"));
  Run(LoadCharaterAsyncByPath("M901", Note()));
  // Costume 99 falls back to the plain M12, while 900 and 901 have no model to fall back to and
  // give M2.
  EXPECT_EQ(came, (std::vector<std::string>{"M12S1", "M12", "M2", "M2"}));
  came.clear();
  Run(LoadRemoteAddressable("Assets/RoleModel/M12S1.prefab", Note()));  // the registry knows it: no frame passes
  EXPECT_EQ(came, (std::vector<std::string>{"M12S1"}));
}

TEST_F(Loaders, TheLastTwoSkillEffectsAreStillThere) {
  UseShippedTables();
  int loads = 0;
  // With two effects kept, 101 and 102 load, 101 is found, 103 pushes out 102, and 101 is found
  // again: three loads. If the oldest load went first instead of the one unused for longest, 103
  // would push out 101 and the count would be 4.
  for (int skill : {101, 102, 101, 103, 101}) {
    const std::string id = std::to_string(skill), effect = "skill_a_" + std::to_string(skill - 100);
    const int64_t before = Clock::Frame();
    Run(GameTool::CheckLoadSkillAndLoad("Effects/skill/" + id + "/normal/", effect, Note()));
    // Adds 1 only if the frame counter moved, as an effect that is still held arrives within the
    // same frame.
    loads += Clock::Frame() != before;
    EXPECT_EQ(came.back(), effect);
  }
  EXPECT_EQ(loads, 3);
}

TEST_F(Loaders, ControllersGoToTheAnimatorsThatAreStillThere) {
  EXPECT_EQ(GameTool::GetAnimatorName(35, AnimatorType::IDLE), "Animator/M2idle");
  EXPECT_EQ(GameTool::GetAnimatorName(100, AnimatorType::BATTLE), "Animator/M100base");
  EXPECT_EQ(GameTool::GetAnimatorName(101, AnimatorType::BATTLE), "NO_SUCH_KEY");
  auto stays = SceneObject::Create("stays")->Add<Animator>(), goes = SceneObject::Create("goes")->Add<Animator>();
  int calls = 0;
  GameTool::EasyLoadAnimator(stays, 12, AnimatorType::BATTLE, [&] { ++calls; });
  GameTool::EasyLoadAnimator(goes, 12, AnimatorType::BATTLE, [&] { ++calls; });
  // Destroyed while its load is still under way: its callback must not run, so only one call is
  // counted after the steps.
  goes->Object().Destroy();
  Loop::Steps(3);
  EXPECT_TRUE(stays->Has("f_Skill"));
  EXPECT_EQ(calls, 1);
  GameTool::EasyLoadAnimator(stays, 12, AnimatorType::MAINPAGE, [&] { ++calls; });  // loaded already
  EXPECT_EQ(calls, 2);
}

TEST_F(Loaders, PicturesComeAtTheEndOfTheFrameOrAtOnce) {
  Rec<Texture> late;
  auto note = [&](Rec<Texture> t) { late = t; };
  const std::string head = "bundle/Icos/HeadIco/12", key = "Res/" + head + ".png";
  // The first request answers with a placeholder, and the callback brings the real picture only
  // after some frames.
  EXPECT_TRUE(GameTool::IsPlaceholder(GameTool::LoadTextureAddressableNoCache(head, note)));
  EXPECT_FALSE(late);
  Loop::Steps(3);
  ASSERT_TRUE(late);
  // Emptying late lets the next checks see whether a callback has run again.
  Rec<Texture> first = std::exchange(late, nullptr);
  // Both calls return the cached picture at once, but this one leaves its callback for later,
  // while the one after it calls back before it returns.
  EXPECT_EQ(GameTool::LoadAddressableTextureAsyncFirstCache(key, note), first);
  EXPECT_FALSE(late);
  EXPECT_EQ(GameTool::LoadTextureAddressableNoCache(head, note), first);
  EXPECT_EQ(late, first);
  EXPECT_EQ(GameTool::LoadTextture2DCachedSwitch(head, note), first);
  EXPECT_TRUE(GameTool::IsPlaceholder(GameTool::LoadOutsideTextture2DCached("elsewhere/x", note)));
  // The comparison is made after the call, so late already holds the picture that the callback was
  // given.
  EXPECT_EQ(GameTool::LoadOutsideTextture2DCached("pictures/login", note), late);  // built in: at once
  EXPECT_NE(late, first);
}

TEST_F(Loaders, SoundsStayButForThoseOfTheGuide) {
  UseShippedTables();
  std::vector<std::string> heard;
  auto note = [&](Rec<SoundClip> clip) { heard.push_back(clip ? clip->name : "none"); };
  EXPECT_EQ(GameTool::VoiceSoundri(12, 3, 1), "Voice/C12_3_1.mp3");
  for (std::string key : {"uiCommon/Click", "Voice/C12_3_1.mp3", "SceneBGM/Scene_1", "uiCommon/NoSuchSound"})
    GameTool::LoadAudio(key, note);
  Loop::Steps(10);
  // The missing sound does not call back, not even with null, or "none" would stand at the end.
  EXPECT_EQ(heard, (std::vector<std::string>{"uiCommon/Click", "Voice/C12_3_1.mp3", "SceneBGM/Scene_1"}));
  // Three clips were heard but only two are kept.
  EXPECT_EQ(ResInstance::instance->audios.size(), 2u);
}

TEST_F(Loaders, ASceneThatIsMissingLeavesTheOldOne) {
  // Stands for the scene that was there before: it must survive a load that fails.
  SceneObject::Create("old");
  auto load = Scenes::Load("Fight_4711");
  Loop::Steps(3);
  EXPECT_TRUE(load->Failed());
  EXPECT_TRUE(SceneObject::FindInScene("old"));
  EXPECT_TRUE(ABHelper::sceneCache().empty());
  ResetReports();
}

// --- The battle preloader

struct Preload : Loaders {
  static Rec<Attacker> Fighter(int model, int skill, int anger) {
    auto fighter = New<Attacker>();
    fighter->roleId = static_cast<int16_t>(model), fighter->anger = anger;
    fighter->roleInfo = New<TinyRole>();
    fighter->roleInfo->modelId = static_cast<int16_t>(model);
    fighter->roleInfo->skillId = static_cast<int16_t>(skill);
    return fighter;
  }
  static Rec<TeamPosInfo> Team(List<Attacker> fighters) {
    auto team = New<TeamPosInfo>();
    team->attackers = fighters;
    return team;
  }
  // The hook builds a new battle on each call. It covers a model that occurs twice, a fighter with
  // anger next to others without, and a model that does not exist.
  void SetUp() override {
    Loaders::SetUp();
    UseShippedTables();
    Hooks::BattleToLoad.Set([] {
      auto battle = New<BattleToLoad>();
      battle->posInfo = New<BattlePosInfo>();
      battle->posInfo->left = {Team({Fighter(1, 101, 100), Fighter(1, 101, 0), Fighter(3, 103, 0)})};
      battle->posInfo->right = {Team({Fighter(1001, 301, 0), Fighter(4711, 0, 0)})};
      return battle;
    });
  }
  // The hook outlives the fixture unless it is cleared, and later tests would get this battle.
  void TearDown() override {
    Hooks::BattleToLoad.Set(nullptr);
    Loaders::TearDown();
  }
};

TEST_F(Preload, ABattleFindsAllItNeedsByName) {
  auto loader = New<FxsLoader>();
  bool more = false;
  // The routine is empty: the flag alone shows that the preloader got as far as asking for more.
  loader->LoadMore = [&more]() -> Routine {
    more = true;
    return {};
  };
  Run(loader->GetLoadingFxs(true));
  EXPECT_TRUE(loader->Finish && more);
  const ResDict& fxs = *Global->fxs;
  // Model 1 has a fighter with full anger, so M1R is loaded too. Model 3 has none, and M3R must
  // stay out.
  for (auto name : {"M1", "M1R", "M3", "M1001", "attack_g_1", "shift_1", "skill_a_1", "boost_c_3", "hurt2", "buff_3"})
    EXPECT_TRUE(fxs[name]) << name;
  EXPECT_TRUE(fxs.animCache["Animator/M1base"]);
  EXPECT_FALSE(fxs["M3R"]);
  EXPECT_FALSE(fxs["M4711"]);  // nobody has this model, and the battle begins all the same

  RemoteAddressableManager::Current() = RemoteAddressableManager::ExLow;  // keeps nothing after battles
  // A Ref does not keep its object alive, so its turning false shows that the model was destroyed
  // and not merely taken out of the dictionary.
  const Ref<SceneObject> monster(fxs["M1001"].get());
  FxsLoader::ReleaseBattleRes();
  EXPECT_TRUE(fxs.empty());
  EXPECT_FALSE(monster);
  EXPECT_FALSE(FxsLoader::lastPreloader());
}
}  // namespace
