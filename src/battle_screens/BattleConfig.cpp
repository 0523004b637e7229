/*
 * Fills three toggles from the global settings and writes each back as soon as it is clicked, so
 * that closing has nothing left to save and only calls OnCloseCallback, which the owner sets.
 */
#include "battle_screens/BattleConfig.h"

#include "engine/Template.h"
#include "state/Global.h"

namespace {
COMPONENT(BattleConfig);
}

void BattleConfig::Init() {
  boss_closeup->SetQuietly(Global->ShowBossCloseup());
  skill_closeup->SetQuietly(Global->ShowSkillCloseup());
  speed_roleVoice->SetQuietly(Global->ShowSpeedRoleVoice());
}
void BattleConfig::OnClickBossCloseupButton() { Global->SetShowBossCloseup(boss_closeup->IsOn()); }
void BattleConfig::OnClickSkillCloseupButton() { Global->SetShowSkillCloseup(skill_closeup->IsOn()); }
void BattleConfig::OnClickSpeedRoleVoiceButton() { Global->SetShowSpeedRoleVoice(speed_roleVoice->IsOn()); }
void BattleConfig::OnClickClose() { OnCloseCallback(); }
