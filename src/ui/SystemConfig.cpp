/*
 * Shows the stored settings on the toggles and stores each change before it takes effect. Global
 * keeps music and sound effects, Preferences the picture quality and the frame rate.
 */
#include "ui/SystemConfig.h"

#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "ui/SoundPlayer.h"

namespace {
COMPONENT(SystemConfig);

// A toggle's parameter is read as a number; if none equals the chosen value, all are off.
void Mark(const std::vector<Ref<Toggle>>& choices, int chosen) {
  for (auto& choice : choices) choice->SetQuietly(Texts::ToInt(choice->param) == chosen);
}
}  // namespace

void SystemConfig::Init() {
  sprite_music->SetQuietly(Global->sound());
  sprite_musicEff->SetQuietly(Global->soundEV());
  // Stored values above 2 mark the choice with parameter 2, as does a setting never stored.
  Mark(graphic, std::min(Preferences::GetInt("graphicSetting", 2), 2));
  Mark(frameRate, Preferences::GetInt("targetFrameRate", 60));
}

void SystemConfig::OnClickMusicButton() {
  Global->SetSound(sprite_music->IsOn());
  sprite_music->IsOn() ? SoundPlayer::ReplayBGM() : SoundPlayer::StopBGM();
}
void SystemConfig::OnClickMusicEffectButton() { Global->SetSoundEV(sprite_musicEff->IsOn()); }
void SystemConfig::OnClickGraphic(const UiEvent& e) {
  Preferences::SetInt("graphicSetting", Texts::ToInt(e.text));
  GameTool::LoadGraphicSetting(-1);
}
void SystemConfig::OnClickFrameRate(const UiEvent& e) {
  Preferences::SetInt("targetFrameRate", Texts::ToInt(e.text));
  GameTool::SetTargetFrame(-100);
}
void SystemConfig::OnClickClose() { OnCloseCallback(); }
