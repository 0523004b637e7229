/*
 * Shows how many of each of the four experience bottles the player holds, and raises the character
 * by one or five levels on request. Init names the character and her model first; a tap then goes
 * through Send, and the reply refreshes the counts and starts a routine that plays the effects,
 * her motion and the result in turn. Changes of the bag redraw the bottles too.
 */
#include "features/characters/ExperiencebottlePanel.h"

#include "assets/SoundLoaders.h"
#include "engine/Template.h"
#include "entities/PlayerRoleAttr.h"
#include "features/characters/Growth.h"
#include "requests/ReqRole.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(ExperiencebottlePanel);
constexpr float kBubbles = 0.5f, kCheer = 0.3f;  // seconds: over the bottles, and of her motion before the result
}  // namespace

void ExperiencebottlePanel::Awake() {
  GlobalManager::instance->eventController->PushPackUpdateEvent.Add(On(this, &ExperiencebottlePanel::UpdatePanel));
}
void ExperiencebottlePanel::OnEnable() {
  for (auto& effect : LevelUpEff) effect->SetActive(false);
}

void ExperiencebottlePanel::Init(Ref<RoleModelShow> model, int roleId) {
  // Only a change of character calls Forget; a repeated Init for the same one leaves her awaited
  // reply alone.
  if (std::exchange(roleId_, roleId) != roleId) hers_.Forget();
  roleModel_ = model;
  UpdatePanel();
}

void ExperiencebottlePanel::UpdatePanel() {
  for (size_t i = 0; i < bottleItem.size(); ++i) {
    const int item = kBottles[i].first, count = GameTool::GetBagPropNumById(item);
    PropItem& bottle = *bottleItem[i];
    bottle.Show(item, count);  // with its tips
    bottle.TurnGray(!count);
    if (!count) bottle.OnTap([item] { Growth::ShowSources(item); });
  }
}

void ExperiencebottlePanel::OnClickLevelUp() { Send(1); }
void ExperiencebottlePanel::OnClickLevelUpFive() { Send(5); }
void ExperiencebottlePanel::Send(int levels) {
  ReqRole().LevelUpBy(hers_(On(this, &ExperiencebottlePanel::CallBackLevlUp)), roleId_, levels);
}

void ExperiencebottlePanel::CallBackLevlUp(const List<Award>&, int level, const Rec<PlayerRoleAttr>& gains) {
  UpdatePanel();
  StartRoutine(SetLevelUpEff(level, gains));
  GameTool::PlaySoundEffect("uiCommon/RoleLevelUp");
}

// Takes gains by value, since the routine goes on after the callback that started it has returned.
Routine ExperiencebottlePanel::SetLevelUpEff(int level, Rec<PlayerRoleAttr> gains) {
  for (size_t i = 0; i < LevelUpEff.size(); ++i) {
    LevelUpEff[i]->SetActive(false);
    LevelUpEff[i]->SetActive(GameTool::GetBagPropNumById(kBottles[i].first) > 0);
  }
  co_await Seconds(kBubbles);
  roleModel_->PlayUpLevelSkill();
  co_await Seconds(kCheer);
  // Called directly to switch the effects off, 0.8 seconds after they came on.
  OnEnable();
  if (UserInstance::Guider().IsNotInGuide()) LevelUpPanel->InitPanel(level, *gains);
}
