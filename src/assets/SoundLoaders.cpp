/*
 * Plays sounds by key and reads texts, calling back when the content is there. A sound key goes to
 * the run's AudioDict, which answers from memory or starts a load on SceneWork, so a scene change
 * can end the load before its callback. Clips played here get a voice that stays in a list until
 * it has stopped.
 */
#include "assets/SoundLoaders.h"

#include "assets/ABHelper.h"
#include "assets/ResInstance.h"
#include "assets/SceneWork.h"
#include "assets/TemplateLoaders.h"
#include "engine/Content.h"
#include "engine/Files.h"
#include "net/Log.h"
#include "state/Global.h"

namespace {
PerRun<std::vector<Rec<SoundVoice>>> playing;

bool HasAny(const std::string& key, std::initializer_list<const char*> parts) {
  return std::ranges::any_of(parts, [&](const char* part) { return key.find(part) != key.npos; });
}

Routine LoadText(std::string fileName, Callback<std::string> actionText) {
  co_await NextFrame();
  auto text = Files::Private().Read("Res/" + fileName + ".txt");
  // An empty private file counts as missing, but an empty shipped one is delivered.
  if (!text || text->empty()) text = Content::Read(fileName);
  if (!text) text = Content::Read(fileName + ".txt");
  if (text) actionText(*text);
}
}  // namespace

namespace GameTool {
void LoadAudio(const std::string& path, SoundAction howToPlay) {
  ResInstance::instance->audios.PlayAudio(path, howToPlay);
}

void LoadAudioInRes(const std::string& path, SoundAction howToPlay) {
  Log::d("Loading:" + path);
  SceneWork::Start(LoadRemoteAddressable<SoundClip>(path, howToPlay));
}

std::string VoiceSoundri(int roleId, int n1, int n2) { return fmt::format("Voice/C{}_{}_{}.mp3", roleId, n1, n2); }
void PlayVoiceSoundOneShot(int roleId, int n1, int n2) { Hooks::PlayEffectOnce(VoiceSoundri(roleId, n1, n2)); }
void PlayVoiceSound(int roleId, int n1, int n2) { PlaySoundEffect(VoiceSoundri(roleId, n1, n2)); }

void PlaySoundEffect(const std::string& soundUri) {
  LoadAudio(soundUri, [](Rec<SoundClip> clip) { PlaySoundEffect(clip); });
}

void PlaySoundEffect(const Rec<SoundClip>& ac) {
  if (!ac || !Global->soundEV()) return;
  // Voices that have ended are dropped only when the next effect starts.
  std::erase_if(*playing, [](auto& voice) { return !voice->IsPlaying(); });
  auto voice = New<SoundVoice>();
  voice->SetClip(ac);
  voice->Play();
  playing->push_back(voice);
}

void loadTextAsset(const std::string& fileName, Callback<std::string> actionText) {
  SceneWork::Start(LoadText(fileName, std::move(actionText)));
}
}  // namespace GameTool

// howToPlay is not called for a key without a sound or for a guide sound that the hook takes; a
// failed load calls it with null.
void AudioDict::PlayAudio(const std::string& key, const Callback<Rec<SoundClip>>& howToPlay) {
  if (auto known = (*this)[key]) return howToPlay(known);
  if (!ABHelper::IsSoundExists(key)) return;
  if (HasAny(key, {"GUIDE", "battleDialogue"}) && Hooks::PlayGuide(key)) return;
  GameTool::LoadAudioInRes("Audio/" + key, [this, key, howToPlay](Rec<SoundClip> clip) {
    // Clips with one of these parts in their key are not stored, so the next request loads them
    // again.
    if (clip && !HasAny(key, {"GUIDE", "Login", "Scene"})) Set(key, clip);
    howToPlay(clip);
  });
}
