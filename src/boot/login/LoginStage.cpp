#include "boot/login/LoginStage.h"

#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "figures/Figures.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

COMPONENT(LoginStage);
COMPONENT(PosedDoll);

void LoginStage::Show(const std::string& name) {
  auto* canvas = UIManager::getGameObject();
  auto stage = canvas ? canvas->GetInChildren<LoginStage>() : nullptr;
  if (!stage || std::exchange(stage->shown_, name) == name) return;
  SoundPlayer::PlayBGM("NewMain_background");  // only now: the film before has its own
  stage->picture->SetPath("pictures/" + name);
  if (stage->dolls_) stage->dolls_->Destroy();
  if (auto dolls = Template::Load("stages/" + name)) stage->dolls_ = dolls->Clone(nullptr);
}

void PosedDoll::Awake() {
  const FigureLook girl{figure};
  Shapes::Values values = girl.Values();
  for (const std::string& part : Texts::Words(look.value, ";")) {
    const size_t equals = part.find('=');
    if (equals != part.npos) values[part.substr(0, equals)] = part.substr(equals + 1);
  }
  Object().GetOrAdd<ModelRenderer>()->SetModel(Shapes::Build(girl.Shape(), values, Figures::kHeight));
  auto animator = Object().GetOrAdd<Animator>();
  animator->SetController(Figures::Controller(girl));
  animator->Play(pose.value, 0);
}
