#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Rec.h"

// A sound ready to be played, shared by all that play it.
class SoundClip : public Counted {
 public:
  // Samples between -32768 and 32767; those of the channels alternate.
  struct Samples {
    std::vector<short> values;
    int channels = 0, rate = 0;
  };
  // Reads a whole sound file: WAV, Ogg, FLAC or MP3. None when it is no sound. Decoding alone may run on any thread.
  static Rec<SoundClip> Load(std::string_view file) { return Make(Decode(file)); }
  static Samples Decode(std::string_view file);
  static Rec<SoundClip> Make(const Samples& samples) {
    return Make(samples.values.data(), samples.values.size(), samples.channels, samples.rate);
  }
  static Rec<SoundClip> Make(const short* samples, size_t count, int channels, int rate);
  ~SoundClip() override;

  float Seconds() const { return seconds_; }
  std::string name;  // under which it was asked for; whoever loads it sets this

 private:
  friend class SoundVoice;
  unsigned buffer_ = 0;
  float seconds_ = 0;
};

// Plays one clip at a time. Everything can be set at any moment and is kept while nothing plays. Sound never fails:
// without a device, a clip or a free voice it is just silent.
class SoundVoice : public Counted {
 public:
  ~SoundVoice() override;

  void SetClip(Rec<SoundClip> clip);  // ends what plays
  const Rec<SoundClip>& Clip() const { return clip_; }
  void Play();  // from the start, or on from where it was paused
  void Pause();
  void Stop();
  bool IsPlaying() const;
  float Seconds() const;  // the place in the clip

  void SetVolume(float volume);  // 1 is the clip's own
  void SetPitch(float pitch);    // 2 is twice as fast and an octave higher
  void SetLoop(bool loop);
  void SetMute(bool mute);
  float Volume() const { return volume_; }
  float Pitch() const { return pitch_; }
  bool Loop() const { return loop_; }
  bool Mute() const { return mute_; }

 private:
  void Apply();
  Rec<SoundClip> clip_;
  unsigned source_ = 0;
  float volume_ = 1, pitch_ = 1;
  bool loop_ = false, mute_ = false;
};

// What concerns all sounds. Without a device, and with ALSOFT_DRIVERS=null, sounds play silently in the time of the
// frame loop, so a test that steps frames hears them end.
namespace Sound {
void SetVolume(float volume);  // of everything
void SetPaused(bool paused);   // holds everything where it is
bool Paused();
// Where a shipped sound lies, below the content folders: its own file ("uiCommon/Click") or, for a name without one, the
// sound that stands in for it. Empty when there is neither.
std::string FileOf(std::string_view name);
// How loud the last frame was, 0 to 1, when there is no device: for tests.
float Level();
}  // namespace Sound
