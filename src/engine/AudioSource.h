#pragma once
#include "engine/SceneObject.h"
#include "engine/Sound.h"

// A voice on a scene object. Hiding the object ends its sound; with playOnAwake it plays each time the object is shown.
//   <AudioSource clip="uiCommon/Click" volume="0.5" loop="true" playOnAwake="true"/>
class AudioSource : public Component {
 public:
  AudioSource() = default;
  AudioSource(const AudioSource& o);

  bool playOnAwake = false;
  SoundVoice& Voice() const { return *voice_; }
  void SetClip(Rec<SoundClip> clip) { voice_->SetClip(std::move(clip)); }
  void SetClipName(const std::string& name);  // a shipped sound
  void SetVolume(float volume) { voice_->SetVolume(volume); }
  void SetPitch(float pitch) { voice_->SetPitch(pitch); }
  void SetLoop(bool loop) { voice_->SetLoop(loop); }
  void SetMute(bool mute) { voice_->SetMute(mute); }
  void Play();  // does nothing on a hidden object
  void Stop() { voice_->Stop(); }
  void Pause() { voice_->Pause(); }
  bool IsPlaying() const { return voice_->IsPlaying(); }
  // The name of the clip, empty without one.
  std::string ClipName() const { return voice_->Clip() ? voice_->Clip()->name : ""; }

  void OnEnable() override;
  void OnDisable() override { Stop(); }

 private:
  Rec<SoundVoice> voice_ = New<SoundVoice>();
};
