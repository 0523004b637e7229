/*
 * Gives a scene object a voice of its own, set up from template attributes or from another source.
 */
#include "engine/AudioSource.h"

#include "engine/Content.h"
#include "engine/Template.h"

COMPONENT(AudioSource, a("clip", &AudioSource::SetClipName), a("volume", &AudioSource::SetVolume),
          a("pitch", &AudioSource::SetPitch), a("loop", &AudioSource::SetLoop), a("mute", &AudioSource::SetMute),
          a("playOnAwake", &AudioSource::playOnAwake));

// The copy keeps its own new voice and takes over only clip and settings, so it starts silent even
// while the original plays.
AudioSource::AudioSource(const AudioSource& o) : Component(o), playOnAwake(o.playOnAwake) {
  SetClip(o.voice_->Clip());
  SetVolume(o.voice_->Volume()), SetPitch(o.voice_->Pitch()), SetLoop(o.voice_->Loop()), SetMute(o.voice_->Mute());
}

void AudioSource::SetClipName(const std::string& name) {
  auto clip = SoundClip::Load(Content::Read(Sound::FileOf(name)).value_or(""));
  if (clip) clip->name = name;
  // Without a clip this still runs, replacing the former one by none.
  SetClip(clip);
}

void AudioSource::Play() {
  if (ActiveAndEnabled()) voice_->Play();
}

void AudioSource::OnEnable() {
  if (playOnAwake) Play();
}
