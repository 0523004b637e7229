/*
 * Plays named sound effects and voices from a list of shared entries. A request is checked,
 * entered in the list and then loaded; the clip starts when it arrives, provided its entry is
 * still listed. Finished entries are swept out at the next request.
 */
#include "ui/AudioPlay.h"

#include <algorithm>

#include "assets/SoundLoaders.h"
#include "engine/Texts.h"
#include "engine/ui/Button.h"
#include "state/Global.h"
#include "state/Hooks.h"
#include "ui/AppearEffect.h"

namespace {
struct Effect {
  std::string name;
  Rec<SoundVoice> voice = New<SoundVoice>();
};
using Pooled = std::shared_ptr<Effect>;
// An entry that is still loading is silent but has a second holder, the load's callback, so it is
// not taken for finished.
bool Over(const Pooled& e) { return e.use_count() == 1 && !e->voice->IsPlaying(); }  // its load holds it too

struct Effects {
  std::vector<Pooled> list;
  float volume = 1;
  bool voicesSpeak = true;
};
PerRun<Effects> effects;

// Runs at program start to hook these functions up. The chain goes on only while each Set returns
// true; the comma expression supplies the last true.
[[maybe_unused]] const bool registered =
    Hooks::PlayEffectOnce.Set([](const std::string& key) { AudioPlay::LoadEffectOnceWithAudioName(key); }) &&
    Hooks::ChangeVoiceSpeed.Set(&AudioPlay::ChangeAudioSpeed) &&
    (AppearEffect::SetSound([] { GameTool::PlaySoundEffect("uiCommon/OpenPanel"); }),
     Button::SetSounds([](const std::string& name) { GameTool::PlaySoundEffect(name); }), true);
}  // namespace

bool AudioPlay::LoadEffectOnceWithAudioName(const std::string& name, bool loop, float speed) {
  const std::string key = Texts::Trim(name);
  if (key.empty() || !Global->soundEV()) return false;
  // Voices are told from other effects by the text "Voice" in their name.
  if (!effects->voicesSpeak && key.find("Voice") != key.npos) return false;
  std::erase_if(effects->list, &Over);
  auto effect = std::make_shared<Effect>();
  effect->name = key;
  // Listed before the load starts, so IsPlaying already finds it and UnLoadAudioName can cancel
  // it.
  effects->list.push_back(effect);
  GameTool::LoadAudio(key, [effect, loop, speed](Rec<SoundClip> clip) {
    if (!clip || !std::ranges::count(effects->list, effect)) return;  // ended before it began
    SoundVoice& voice = *effect->voice;
    voice.SetClip(clip), voice.SetVolume(effects->volume), voice.SetPitch(speed), voice.SetLoop(loop);
    voice.Play();
  });
  return true;
}

void AudioPlay::PlayNotRepeat(int roleId, int n1, int n2) {
  const std::string voice = GameTool::VoiceSoundri(roleId, n1, n2);
  if (!IsPlaying(voice)) LoadEffectOnceWithAudioName(voice);
}

bool AudioPlay::IsPlaying(const std::string& name) {
  // Names are stored trimmed, so one passed with blanks around it finds nothing.
  return std::ranges::any_of(effects->list, [&](auto& e) { return e->name == name && !Over(e); });
}
void AudioPlay::UnLoadAudioName(const std::string& name) {
  std::erase_if(effects->list, [&](auto& e) { return e->name == name; });
}

void AudioPlay::ChangeAudioSpeed(float battleSpeed) {
  // Affects later requests; a voice that is already playing goes on.
  effects->voicesSpeak = battleSpeed == 1 || Global->ShowSpeedRoleVoice();
}
void AudioPlay::ResetAudioSpeed() { effects->voicesSpeak = true; }

void AudioPlay::SetSEVolume(float volume) {
  // Kept as well as applied, since clips that arrive later take their volume from here.
  effects->volume = volume;
  for (auto& effect : effects->list) effect->voice->SetVolume(volume);
}
