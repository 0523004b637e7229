/*
 * Puts the close-up camera beside a target, switches the main camera and the interface off, and
 * may circle the target with a tween. UnPlay stops the circling and switches everything back.
 */
#include "battle/CloseCamera.h"

#include "battle/BattleHud.h"
#include "battle/Charactor.h"
#include "battle/ScenceInit.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "engine/ui/UIRoot.h"
#include "ui/MessageController.h"

namespace {
COMPONENT(CloseCamera);
constexpr float kWayPart = 700;  // the way round is cut into so many parts a second
}  // namespace

void CloseCamera::Play(Charactor& chara, Shot shot) {
  // Replaces whatever height the caller has put into the shot.
  shot.height = chara.closeLookPos->LocalPosition().y;
  Play(chara.Object(), chara.closeLookPos->Position(), shot);
}

void CloseCamera::Play(SceneObject& target, const glm::vec3& lookAt, Shot shot) {
  SceneObject& eye = closeCamera->Object();
  Tween::KillOf(&eye);
  // As a child of the target the eye is placed along the target's own axes and in its scale: for a
  // boss scaled by 1.4, a distance of 0.5 becomes 0.7. It is then handed to the scene, so that it
  // does not move or vanish with the target.
  eye.SetParent(&target);
  eye.SetLocalPosition({0, shot.height, shot.distance});
  eye.RotateAround(target.Position(), {0, 1, 0}, shot.from);
  eye.SetParentKeepPlace(&ScenceInit::instance()->Object());
  eye.LookAt(lookAt);
  closeCamera->SetEnabled(true);
  mainCamera->SetEnabled(false);
  ShowHideUI(false);
  if (shot.time <= 0 || shot.from == shot.to) return;
  const float step = (shot.from - shot.to) / (shot.time * kWayPart);
  // The target may be destroyed on the way, so both are checked at every step; its position is
  // read anew each time, so the circle follows it.
  auto around = [eye = Ref<SceneObject>(&eye), centre = Ref<SceneObject>(&target), step](float) {
    if (eye && centre) eye->RotateAround(centre->Position(), {0, 1, 0}, step);
  };
  Tween::Value(shot.from, shot.to, shot.time, around)->For(&eye);
}

void CloseCamera::UnPlay() {
  const Ref<ScenceInit> scene = ScenceInit::instance();
  Tween::KillOf(&closeCamera->Object());
  closeCamera->Object().SetParentKeepPlace(&scene->Object());
  closeCamera->SetEnabled(false);
  // CloseupL8 switches this camera on and the main one off, and its Closeup2 changes neither back.
  bossCloseup->Object().SetActive(false);
  mainCamera->SetEnabled(true);
  scene->SetSpeedLine(false);
  ShowHideUI(true);
}

void CloseCamera::ShowHideUI(bool show) {
  if (auto interface = UIRoot::Current()) interface->SetShown(show || Dialog().IsOpen());  // a question waits
  ScenceInit::instance()->ShowBars(show);
}
