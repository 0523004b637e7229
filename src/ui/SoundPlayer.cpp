/*
 * Plays the background music on a single voice. PlayBGM notes the wish and loads the clip; Start
 * swaps it in and lets a routine raise the volume. Start, StopBGM, SetVolume and Silence end a
 * running fade first, as it would overwrite the volume in the next frame.
 */
#include "ui/SoundPlayer.h"

#include "assets/SoundLoaders.h"
#include "engine/Clock.h"
#include "state/Global.h"
#include "state/PersistInstance.h"

namespace {
constexpr float kFadeIn = 0.5f;  // volume per second

struct Music {
  Rec<SoundVoice> voice = New<SoundVoice>();
  std::string asked;  // also while music is off
  bool loop = false, first = true;
  int request = 0;  // the newest one: a piece that was overtaken is not played
  float volume = 1;
  Rec<RoutineRun> fading;
};
PerRun<Music> music;

void EndFade() {
  if (music->fading) music->fading->Stop();
  music->fading = nullptr;
}

Routine FadeIn() {
  // At 0.5 a second, full volume 1 is reached after about two seconds.
  for (float v = 0; v < music->volume; v += kFadeIn * static_cast<float>(Clock::Delta())) {
    music->voice->SetVolume(v);
    co_await NextFrame();
  }
  music->voice->SetVolume(music->volume);
}

void Start(const std::string& name, Rec<SoundClip> clip) {
  clip->name = name;
  EndFade();
  music->voice->SetClip(clip);
  music->voice->SetLoop(music->loop);
  music->voice->SetVolume(music->first ? music->volume : 0);
  music->voice->Play();
  if (!std::exchange(music->first, false)) music->fading = PersistInstance::Instance().StartRoutine(FadeIn());
}
}  // namespace

void SoundPlayer::PlayBGM(const std::string& name, bool loop) {
  music->asked = name, music->loop = loop;
  if (name.empty() || !Global->sound()) return;
  // Counted before the check below: if A plays while B loads and A is asked for again, B's clip is
  // dropped.
  const int request = ++music->request;
  const auto& playing = music->voice->Clip();
  if (playing && playing->name == name && music->voice->IsPlaying()) return;
  GameTool::LoadAudio(name, [name, request](Rec<SoundClip> clip) {
    if (clip && request == music->request) Start(name, clip);  // without a clip the old piece goes on
  });
}

void SoundPlayer::StopBGM() {
  EndFade();
  // Otherwise a clip still loading would start after the stop.
  ++music->request;
  music->voice->Stop();
}
void SoundPlayer::ReplayBGM() {
  const std::string name = music->asked;
  PlayBGM(name, music->loop);
}
void SoundPlayer::SetVolume(float volume) {
  EndFade();
  music->volume = volume;
  music->voice->SetVolume(volume);
}
void SoundPlayer::Silence() {
  EndFade();
  // music->volume stays as it was, so the next piece rises to it again.
  music->voice->SetVolume(0);
}
