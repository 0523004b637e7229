/*
 * Builds scenes for looking at models, effects and gestures outside their usual screens. The
 * workbench, rehearsal and turntable clone a template, put figures into it and wire its components
 * by hand. The test entries load a separate scene and press its buttons by caption, and the
 * gesture entry visits the doll house. Work that must wait for loading runs as a routine on
 * PersistInstance.
 */
#include "assets/CharacterLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "engine/Template.h"
#include "engine/ui/Button.h"
#include "entities/PlayerExtra.h"
#include "features/characters/ControlModelQuad.h"
#include "features/house/MainDollHouseView.h"
#include "features/shows/ModelAnimationControlTest.h"
#include "features/shows/TDShow.h"
#include "figures/Effects.h"
#include "figures/Figures.h"
#include "net/Route.h"
#include "program/Pictures.h"
#include "state/Global.h"
#include "state/Hooks.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/StageView.h"
#include "ui/UIManager.h"

// What developers look at: small behaviours of models, characters before any screen shows them, and the scene "Test".

namespace {
void ShowWorkbench() {
  // The clone is made with false and switched on only by SetActive below, so the doll, the follow
  // target and the quad are ready before the stage comes alive.
  const Ref<SceneObject> stage = Template::Load("stages/workbench")->Clone(nullptr, false);
  const Ref<SceneObject> doll = stage->Find("doll");
  Figures::Prototype({.id = 12})->Clone(doll.get());
  stage->Find("eye")->Get<MouseFollowRotation>()->target = stage->Find("target");
  stage->Find("effect")->Get<ControlModelQuad>()->ActiveQuad();
  stage->SetActive(true);
  Template::Parse(R"(<panel><sprite class="AutoAnimSprite" group="ring" at="-440,230" edges="left,top"/></panel>)",
                  "ring")
      ->Clone(UIManager::getGameObject());
}

// Both forms of the character whom the stage names, and what she presents.
void Rehearse(AnimationStatus status) {
  const Ref<SceneObject> stage = Template::Load("stages/rehearsal")->Clone(nullptr);
  const Ref<SkillEffectTest> whom = stage->Get<SkillEffectTest>();
  // Copies stage and whom into the closure, since it runs after Rehearse may have returned.
  auto begin = [=](const Ref<SceneObject>& front, const Ref<SceneObject>& back) {
    for (const Ref<SceneObject>& model : {front, back}) {
      // Both models stay off while their components are wired; only the front one is switched on
      // at the end.
      model->SetActive(false);
      const Ref<ModelAnimationControlTest> control = model->Add<ModelAnimationControlTest>();
      control->roleId = whom->roleId, control->skill1 = whom->skillId;
      control->animationStatus = status;
      // Each of the two controls is given both forms, front as base and back as shift, so either
      // can refer to the other.
      control->baseModel = front, control->shiftModel = back;
      control->zoomTicker = stage->Find("zoom"), control->targetDummy = stage->Find("dummy");
      // The effect's name is built from the role id: role 6 gives "attack_b_6".
      control->attack_b = Effects::Prototype(fmt::format("attack_b_{}", int{whom->roleId}));
    }
    // The stage component drives the front model, so it receives that model's control and
    // animator.
    whom->mac = front->Get<ModelAnimationControl>(), whom->animator = front->Get<Animator>();
    front->SetActive(true);
  };
  PersistInstance::Instance().StartRoutine(
      GameTool::Henshin("rehearsal", whom->roleId, stage->Find("place"), [](int) { return true; }, begin));
}

// The developers' scene on the server in this program, where buttons are pressed.
Routine PressInTestScene(std::vector<std::string> captions) {
  // Server and account are written before the scene loads, so its code finds them when it starts.
  Settings::Set("testServer", Route::GetDefault()->uri);
  Settings::Set("testAccount", std::to_string(Route::login().accountId));
  const Rec<SceneLoad> load = Scenes::Load("Test");
  // The load is captured by value, which keeps the record alive while the routine waits.
  co_await Until([load] { return load->Done(); });
  // Buttons are gathered anew for each caption, so a button that appears after an earlier press
  // can still be found. Captions are pressed in list order, with no wait between them.
  for (const std::string& caption : captions)
    for (auto& button : UIManager::getGameObject()->GetAllInChildren<Button>())
      if (button->Caption()->Text() == caption) button->Clicked({});
}
void Test(std::vector<std::string> captions) {
  PersistInstance::Instance().StartRoutine(PressInTestScene(std::move(captions)));
}

Routine ShowGesture(int hint) {
  Hooks::VisitDollHouse(UserInstance::instance->playerExtra->dollHouseList, {}, nullptr, true);
  // The view's instance is used only once the house is on top; the further two seconds let it
  // settle before the gesture is shown.
  co_await Until([] { return MainDollHouseView::OnTop(); });
  co_await Seconds(2);
  MainDollHouseView::Instance()->SetGetstrueByType(hint, true);
}
}  // namespace

PICTURE(workbench, "", 2) { ShowWorkbench(); }
PICTURE(workbench_low, "", 2) {
  // Lowered before the stage is built, so loading and setup already run under the low strategy.
  Global->graphicStrategy = GraphicLow;
  ShowWorkbench();
}
PICTURE(turntable, "", 2) {
  const Ref<SceneObject> page = Template::Load("reference/turntable")->Clone(UIManager::getGameObject());
  const Ref<TDShow> show = page->GetInChildren<TDShow>();
  // The figure is placed inside the stage view that belongs to the show's texture, not in the page
  // itself.
  SceneObject& place = *show->texture->Get<StageView>()->Place();
  show->chara = Figures::Prototype({.id = 12})->Clone(&place);
  // The whole figure takes over the layer of its place, children included, so it is drawn together
  // with that stage.
  show->chara->SetLayerOfTree(place.Layer());
}
PICTURE(rehearse_attack, "level60", 2) { Rehearse(AnimationStatus::NORMAOL); }
PICTURE(rehearse_skill, "level60", 2) { Rehearse(AnimationStatus::SKILL); }
PICTURE(rehearse_forms, "level60", 2) { Rehearse(AnimationStatus::HENSHIN_SHIFT1); }
PICTURE(test_waves, "level60", 4) { Test({"录制战斗"}); }
PICTURE(test_player, "level60", 4) { Test({"玩家数据"}); }
PICTURE(test_house, "level60", 9) { Test({"娃娃屋"}); }
PICTURE(test_saves, "level60", 2) { Test({"存档", "读档"}); }
PICTURE(gesture, "level60", 8) { PersistInstance::Instance().StartRoutine(ShowGesture(1)); }
