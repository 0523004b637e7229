/*
 * Decodes sound files from memory with libsndfile and plays them through OpenAL. Decode gives
 * samples, Make copies them into an OpenAL buffer, and a voice ties that buffer to a source which
 * it takes at its first Play. Whatever needs a context goes through Use(), which opens the single
 * Output. If that finds no device, it opens a loopback device instead, and the frame loop draws
 * samples from it, so that sounds move on and end in frame time.
 */
#include "engine/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <vector>

#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Loop.h"
#include "engine/StandIns.h"

namespace {
constexpr int kSilentRate = 8000;  // samples a second that are mixed for nobody

// The device that everything plays on; opened with the first sound.
class Output {
 public:
  static Output& Get() {
    static Output output;
    return output;
  }

  void SetPaused(bool paused) {
    if (paused == paused_) return;
    paused_ = paused;
    // A loopback device needs no call, for Poll stops drawing from it while paused_ is set. The
    // new state is the index: change_[true] pauses, change_[false] resumes.
    if (!render_ && change_[paused]) change_[paused](device_);
  }
  bool Paused() const { return paused_; }
  float Level() const { return level_; }

  // Plays on without a device: as much as the frame took.
  void Poll() {
    if (!render_ || paused_) return;
    // The fraction of a sample is carried over, or sounds would fall behind the clock: a frame of
    // 1/60 second is 133.33 samples, so 133 are rendered and 0.33 stays in due_.
    due_ += Clock::RealDelta() * kSilentRate;
    auto count = static_cast<int>(due_);
    due_ -= count;
    level_ = 0;
    // 2500 samples are rendered as 1024, 1024 and 452; the last step takes count below zero, which
    // ends the loop.
    for (float samples[1024]; count > 0; count -= std::size(samples)) {
      int part = std::min<int>(count, std::size(samples));
      render_(device_, samples, part);
      for (int i = 0; i < part; ++i) level_ = std::max(level_, std::abs(samples[i]));
    }
  }

 private:
  Output() {
    const char* drivers = std::getenv("ALSOFT_DRIVERS");
    // With the null driver no device is even tried, so that the loopback branch below takes over.
    if (!drivers || std::strcmp(drivers, "null") != 0) device_ = alcOpenDevice(nullptr);
    if (device_) {
      context_ = alcCreateContext(device_, nullptr);
      change_[true] = reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device_, "alcDevicePauseSOFT"));
      change_[false] = reinterpret_cast<LPALCDEVICERESUMESOFT>(alcGetProcAddress(device_, "alcDeviceResumeSOFT"));
    } else {
      auto open =
          reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
      render_ = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
      const ALCint format[] = {
          ALC_FORMAT_CHANNELS_SOFT, ALC_MONO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, kSilentRate, 0};
      device_ = open ? open(nullptr) : nullptr;
      context_ = device_ ? alcCreateContext(device_, format) : nullptr;
      // A null render_ makes Poll return at once, as there is no context to render.
      if (!context_) render_ = nullptr;
    }
    alcMakeContextCurrent(context_);
  }
  ~Output() {  // sounds in other statics may end later: without a context that does nothing
    alcMakeContextCurrent(nullptr);
    if (context_) alcDestroyContext(context_);
    if (device_) alcCloseDevice(device_);
  }

  ALCdevice* device_ = nullptr;
  ALCcontext* context_ = nullptr;
  void (*change_[2])(ALCdevice*) = {};       // resume, pause
  LPALCRENDERSAMPLESSOFT render_ = nullptr;  // only without a device
  double due_ = 0;
  float level_ = 0;
  bool paused_ = false;
};

bool used = false;  // nothing has to be mixed, or even opened, before the first sound
// The comma expression registers the callback as a side effect of initialising polled. The
// callback asks used first, because Output::Get() would open the device.
const bool polled = (Loop::AddToPhase(Loop::Network,
                                      [] {
                                        if (used) Output::Get().Poll();
                                      }),
                     true);

// Sets the flag that lets Poll run, then opens the output if it is not open yet. Paused and Level
// look at used instead, so that a mere question opens nothing.
Output& Use() {
  used = true;
  return Output::Get();
}

// A file in memory, as the library wants to read it.
struct MemoryFile {
  std::string_view bytes;
  sf_count_t at = 0;

  static SF_VIRTUAL_IO Calls() {
    SF_VIRTUAL_IO calls{};
    calls.get_filelen = [](void* file) { return static_cast<sf_count_t>(Of(file).bytes.size()); };
    calls.seek = [](sf_count_t offset, int from, void* file) {
      sf_count_t size = static_cast<sf_count_t>(Of(file).bytes.size());
      // The place is kept within the bytes, because read subtracts it from the size: at 90 of 100
      // bytes, a request for 50 gives 10.
      sf_count_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? Of(file).at : size;
      return Of(file).at = std::clamp<sf_count_t>(base + offset, 0, size);
    };
    calls.read = [](void* into, sf_count_t count, void* file) {
      MemoryFile& f = Of(file);
      count = std::min(count, static_cast<sf_count_t>(f.bytes.size()) - f.at);
      std::memcpy(into, f.bytes.data() + f.at, static_cast<size_t>(count));
      f.at += count;
      return count;
    };
    calls.write = [](const void*, sf_count_t, void*) { return sf_count_t{0}; };
    calls.tell = [](void* file) { return Of(file).at; };
    return calls;
  }

 private:
  static MemoryFile& Of(void* file) { return *static_cast<MemoryFile*>(file); }
};
}  // namespace

SoundClip::Samples SoundClip::Decode(std::string_view file) {
  MemoryFile memory{file};
  SF_VIRTUAL_IO calls = MemoryFile::Calls();
  SF_INFO info{};
  SNDFILE* sound = sf_open_virtual(&calls, SFM_READ, &info, &memory);
  if (!sound) return {};
  Samples samples{{}, info.channels, info.samplerate};
  constexpr size_t kBlock = 1 << 16, kLongest = 1 << 25;  // what a file tells of its length and rate may be wrong
  const bool isPlain = info.channels == 1 || info.channels == 2;
  samples.values.reserve(std::min(file.size() / sizeof(short) + kBlock, kLongest));
  // More than two channels skip the loop and leave no values, which Make turns into no clip.
  // kBlock is even because sf_read_short wants whole frames: 65536 shorts are 32768 stereo frames.
  for (sf_count_t read = 1; isPlain && read > 0 && samples.values.size() <= kLongest;) {
    const size_t before = samples.values.size();
    samples.values.resize(before + kBlock);
    read = sf_read_short(sound, samples.values.data() + before, kBlock);
    samples.values.resize(before + static_cast<size_t>(std::max<sf_count_t>(read, 0)));
  }
  sf_close(sound);
  // A sound that is too long is dropped whole, not cut. The limit of 33,554,432 shorts is about
  // 349 seconds of stereo at 48,000 a second.
  return samples.values.size() > kLongest ? Samples() : samples;
}

Rec<SoundClip> SoundClip::Make(const short* samples, size_t count, int channels, int rate) {
  constexpr int kFastest = 192'000;
  // Checked before Use(), so a refused sound opens no device. The limits also keep channels * rate
  // between 1 and 384,000 for the division below, where count includes all channels: 88,200 shorts
  // of stereo at 44,100 last one second.
  if (count == 0 || channels < 1 || channels > 2 || rate < 1 || rate > kFastest) return {};
  Use();
  auto clip = New<SoundClip>();
  clip->seconds_ = static_cast<float>(count) / static_cast<float>(channels * rate);
  alGenBuffers(1, &clip->buffer_);
  alBufferData(clip->buffer_, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples,
               static_cast<ALsizei>(count * sizeof(short)), rate);
  return clip;
}

SoundClip::~SoundClip() {
  if (buffer_) alDeleteBuffers(1, &buffer_);
}

SoundVoice::~SoundVoice() {
  // Runs before clip_ is released, so the source has let go of the buffer by the time the clip may
  // delete it.
  if (source_) alDeleteSources(1, &source_);
}

// The order matters: OpenAL refuses to change the buffer of a playing source, and to delete one
// that is still attached. So the voice stops, takes the new buffer, and only then lets go of the
// old clip.
void SoundVoice::SetClip(Rec<SoundClip> clip) {
  Stop();
  if (source_) alSourcei(source_, AL_BUFFER, static_cast<ALint>(clip ? clip->buffer_ : 0));
  clip_ = std::move(clip);
}

void SoundVoice::Play() {
  if (!clip_) return;
  if (!source_) {
    Use();
    // Clears any earlier error, so that the check below speaks of alGenSources alone. After a
    // failure source_ stays 0 and the next Play tries again.
    alGetError();
    alGenSources(1, &source_);
    if (alGetError() != AL_NO_ERROR) source_ = 0;  // all voices are taken
    if (!source_) return;
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcei(source_, AL_BUFFER, static_cast<ALint>(clip_->buffer_));
    Apply();
  }
  // alSourcePlay would start a playing source from the beginning again.
  if (!IsPlaying()) alSourcePlay(source_);
}

void SoundVoice::Pause() {
  if (source_) alSourcePause(source_);
}

void SoundVoice::Stop() {
  if (source_) alSourceStop(source_);
}

bool SoundVoice::IsPlaying() const {
  ALint state = 0;
  if (source_) alGetSourcei(source_, AL_SOURCE_STATE, &state);
  return state == AL_PLAYING;
}

float SoundVoice::Seconds() const {
  float seconds = 0;
  if (source_) alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
  return seconds;
}

void SoundVoice::SetVolume(float volume) { volume_ = std::max(volume, 0.f), Apply(); }
void SoundVoice::SetPitch(float pitch) { pitch_ = std::max(pitch, 0.01f), Apply(); }
void SoundVoice::SetLoop(bool loop) { loop_ = loop, Apply(); }
void SoundVoice::SetMute(bool mute) { mute_ = mute, Apply(); }

void SoundVoice::Apply() {
  if (!source_) return;
  // OpenAL limits a source's gain to AL_MAX_GAIN, which is 1 unless raised: a volume of 1.5 would
  // sound like 1.
  alSourcef(source_, AL_MAX_GAIN, std::max(volume_, 1.f));
  alSourcef(source_, AL_GAIN, mute_ ? 0 : volume_);
  alSourcef(source_, AL_PITCH, pitch_);
  alSourcei(source_, AL_LOOPING, loop_);
}

void Sound::SetVolume(float volume) { Use(), alListenerf(AL_GAIN, std::max(volume, 0.f)); }
void Sound::SetPaused(bool paused) { Use().SetPaused(paused); }
bool Sound::Paused() { return used && Output::Get().Paused(); }
std::string Sound::FileOf(std::string_view name) {
  std::string own = "sounds/" + std::string(name) + ".wav";
  return Content::Find(own).empty() ? StandIns::For("Audio/" + std::string(name)) : own;
}
float Sound::Level() { return used ? Output::Get().Level() : 0; }
