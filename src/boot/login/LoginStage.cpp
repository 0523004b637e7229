/*
 * Swaps the picture and the dolls behind the start screens by name.
 */
#include "boot/login/LoginStage.h"

#include "engine/Template.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

COMPONENT(LoginStage);

void LoginStage::Show(const std::string& name) {
  auto* canvas = UIManager::getGameObject();
  auto stage = canvas ? canvas->GetInChildren<LoginStage>() : nullptr;
  // The exchange notes the new name while comparing the old one, so asking again for the same
  // stage restarts neither music nor dolls.
  if (!stage || std::exchange(stage->shown_, name) == name) return;
  SoundPlayer::PlayBGM("NewMain_background");  // only now: the film before has its own
  stage->picture->SetPath("pictures/" + name);
  if (stage->dolls_) stage->dolls_->Destroy();
  if (auto dolls = Template::Load("stages/" + name)) stage->dolls_ = dolls->Clone(nullptr);
}
