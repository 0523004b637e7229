/*
 * Steps the game loop by hand through the test scene, the model displays and the mesh combiner,
 * then looks at saved data, on-screen text or the object tree. Two tests prepare a player and
 * enter the scene through settings; the others build their objects directly. Time passes only
 * through Loop, so a check has to come after enough steps for loading and routines.
 */
#include "boot/Person.h"
#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Settings.h"
#include "features/characters/HenshinShow.h"
#include "features/characters/RoleModelShow.h"
#include "features/characters/RoleShowController.h"
#include "features/shows/RuntimeCombine.h"
#include "hub/Hub.h"

// Characters who show what they can, and the scenes of developers.
namespace {
struct ShowsTest : Hub {
  // Both settings are written before Enter, so the scene finds the server and the account as it
  // starts.
  void OpenTestScene(int64_t account) {
    Settings::Set("testServer", server::LocalServer::kInner);
    Settings::Set("testAccount", std::to_string(account));
    Enter("Test");
  }
  static bool Told(const char* text) { return Texts().find(text) != std::string::npos; }
};
}  // namespace

TEST_F(ShowsTest, DevelopersWriteWavesDownWithoutALogin) {
  Prepare("level60");
  OpenTestScene(id);
  Tap("录制战斗");
  Loop::StepFor(2);
  EXPECT_TRUE(Told("第3波已保存")) << Texts();
  // The message names wave 3 only, so wave 2 is loaded as well; each wave is stored under its
  // number as text.
  for (int wave : {2, 3}) {
    const Rec<BattleField> saved = DbUtil::LoadData<BattleField>(std::to_string(wave));
    ASSERT_TRUE(saved) << wave;
    EXPECT_EQ(saved->wave, wave);
    EXPECT_FALSE(saved->record->list.empty());
  }
}

TEST_F(ShowsTest, NobodyElsesAccountIsPlayedWithoutALogin) {
  Prepare("level60");
  // This account is in the world but is not the prepared player's, so opening its data has to end
  // in the demand for a login and leave it unconnected.
  server::Account& somebody = local->world.Add("somebody");
  server::World::Enter(somebody, "somebody");
  OpenTestScene(somebody.id);
  Tap("玩家数据");
  Loop::StepFor(2);
  EXPECT_TRUE(Told("这个账号需要登录")) << Texts();
  EXPECT_FALSE(somebody.connected);
}

TEST_F(ShowsTest, TheNewestOfTwoGarmentsStandsThere) {
  const Ref<SceneObject> area = SceneObject::Create("area"), place = SceneObject::Create("place");
  const Ref<RoleModelShow> show = area->Add<RoleModelShow>();
  show->modelPos = place;
  show->SetModelConfig(XmlSysConfig::GetRoleConfig(4));
  show->LoadRoleModel(4, "M4S1");
  Loop::Step(1 / 60.);
  // One frame after the first request the second garment is asked for, so the two loads may
  // overlap. Exactly one child may remain, and it must be the later one.
  show->LoadRoleModel(4, "M4");
  Loop::StepFor(1);
  ASSERT_EQ(place->ChildCount(), 1);
  EXPECT_EQ(place->Child(0)->name, "M4(Clone)");

  const Ref<SceneObject> other = place->Child(0)->Clone(nullptr);
  // With the controller taken away first, the equality below can come only from CopyAnimator.
  other->Get<Animator>()->SetController(nullptr);
  show->StartRoutine(show->CopyAnimator(other, 4));
  EXPECT_EQ(other->Get<Animator>()->Controller(), show->animator->Controller());
}

// Her own form begins, the other one follows, and again.
TEST_F(ShowsTest, BothFormsTakeTurns) {
  Play("level60");
  auto character = New<RoleShowController>();
  character->roleConfig = XmlSysConfig::GetRoleConfig(8), character->gotoType = RoleController::SHIFT;
  UIManager::NextMoudle(character);
  std::string seen, last;
  // 450 steps of 1/30 second make 15 seconds, enough for four changes of form.
  for (int i = 0; i < 15 * 30; ++i) {
    Loop::Step(1 / 30.);
    const Ref<HenshinShow> tab = UIManager::getGameObject()->GetInChildren<HenshinShow>();
    // Until the tab exists an empty list is walked. A name is added only when it differs from the
    // last one, so seen lists the changes and not the frames.
    for (auto& model : tab ? tab->stage->Place()->Children() : std::vector<Rec<SceneObject>>())
      if (model->Active() && model->Get<Animator>() && model->name != last) seen += (last = model->name) + " ";
  }
  EXPECT_TRUE(seen.starts_with("M8(Clone) M8R(Clone) M8(Clone) M8R(Clone)")) << seen;
}

TEST_F(ShowsTest, CombinedModelsStandWhereTheyStood) {
  const Ref<SceneObject> scene = Template::Parse(R"(
    <object at="5,0,0" turn="0,90,0">
      <modelRenderer shape="toy.teddy scale=.3" at="1,0,0"/>
      <modelRenderer shape="toy.lolly scale=.3" at="-1,0,0" scale="-1,1,1"/>
    </object>)",
                                                 "toys")
                                     ->Clone(nullptr);
  // Measured before combining, because the parts are hidden afterwards. World() carries each
  // part's box into the scene, with the parent's turn and the second part's mirrored x scale.
  Bounds apart;
  size_t triangles = 0;
  for (auto& part : scene->GetAllInChildren<ModelRenderer>()) {
    apart.Add(part->LocalBounds(), part->Object().World());
    triangles += part->GetModel()->solids->Triangles();
  }
  scene->Add<RuntimeCombine>();
  const auto whole = scene->GetAllInChildren<ModelRenderer>();
  ASSERT_EQ(whole.size(), 1u) << "the parts are hidden";
  EXPECT_EQ(whole[0]->GetModel()->solids->Triangles(), triangles);
  const Bounds now = whole[0]->WorldBounds();
  EXPECT_LT(glm::distance(now.low, apart.low) + glm::distance(now.high, apart.high), 0.01f);
}
