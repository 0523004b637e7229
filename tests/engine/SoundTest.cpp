/*
 * Plays sounds and films while the test steps the Loop, and checks them by the loudness that
 * Sound::Level reports. Sound moves on by the time given to the Loop, so seconds of playing are
 * stepped through and positions can be compared. Voices are tried alone, in a crowd, bound to
 * scene objects and with shipped files, and at the end a film is advanced beside its sound.
 */
#include "engine/AudioSource.h"
#include "engine/Content.h"
#include "engine/Template.h"
#include "engine/Video.h"
#include "Stepped.h"

namespace {
struct SoundTest : Stepped {
  // A buzz of a second.
  Rec<SoundClip> Buzz() {
    std::vector<short> samples(8000);
    // The sign changes every 20 samples, which at 8000 a second is a square wave of 200 Hz.
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = i / 20 % 2 ? 20000 : -20000;
    return SoundClip::Make(samples.data(), samples.size(), 1, 8000);
  }
  float LevelAfter(double seconds) {
    Loop::StepFor(seconds);
    return Sound::Level();
  }
};

TEST_F(SoundTest, PlaysInTheTimeOfTheLoop) {
  auto voice = New<SoundVoice>();
  voice->Play();  // without a clip: nothing
  voice->SetClip(Buzz());
  voice->SetVolume(0.5f);
  voice->Play();
  float half = LevelAfter(0.5);
  EXPECT_GT(half, 0.1f);
  EXPECT_NEAR(voice->Seconds(), 0.5f, 0.05f);
  voice->SetVolume(0.25f);
  EXPECT_NEAR(LevelAfter(0.1), half / 2, 0.05f);
  voice->SetMute(true);
  EXPECT_LT(LevelAfter(0.1), 0.01f);
  voice->Pause();
  Loop::StepFor(1);
  EXPECT_FALSE(voice->IsPlaying());
  voice->SetMute(false), voice->Play();
  EXPECT_GT(LevelAfter(0.1), 0.05f) << "goes on where it was";
  Sound::SetPaused(true);
  Loop::StepFor(2);
  EXPECT_TRUE(voice->IsPlaying());
  Sound::SetPaused(false);
  // Before the pause 0.5 + 0.1 + 0.1 + 0.1 s were played, so 0.4 more passes the end of the
  // one-second clip; paused time does not count.
  Loop::StepFor(0.4);
  EXPECT_FALSE(voice->IsPlaying()) << "over";

  voice->SetLoop(true), voice->SetPitch(2), voice->Play();
  Loop::StepFor(3);
  EXPECT_TRUE(voice->IsPlaying());
}

TEST_F(SoundTest, MoreSoundsThanVoicesAreNoFault) {
  std::vector<Rec<SoundVoice>> voices;
  for (int i = 0; i < 400; ++i) {
    voices.push_back(New<SoundVoice>());
    voices.back()->SetClip(Buzz());
    voices.back()->Play();
  }
  EXPECT_TRUE(voices.front()->IsPlaying());
  // The last of 400 finds no free voice and just stays silent; the first is not cut off for it.
  EXPECT_FALSE(voices.back()->IsPlaying());
  EXPECT_FALSE(SoundClip::Load("no sound"));
}

TEST_F(SoundTest, SourcesEndWithTheirObject) {
  auto object = SceneObject::Create("speaker");
  auto source = object->Add<AudioSource>();
  source->SetClip(Buzz());
  source->playOnAwake = true;
  source->Play();
  object->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  // Play on a hidden object does nothing; playOnAwake starts the sound once the object is shown,
  // and in its clone as well.
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  object->SetActive(true);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_TRUE(object->Clone(nullptr)->Get<AudioSource>()->IsPlaying());
}
TEST_F(SoundTest, ShippedSoundsArePlayedByName) {
  for (const char* name : {"uiCommon/Click", "Main_background", "Skill/J_1031", "Voice/C12_1_1.mp3"}) {
    auto source = SceneObject::Create("speaker")->Add<AudioSource>();
    source->SetClipName(name);
    source->Play();
    EXPECT_EQ(source->ClipName(), name);
    EXPECT_GT(LevelAfter(0.1), 0.01f) << name;
    source->Stop();
  }
  EXPECT_EQ(Sound::FileOf("Skill/J_1031"), Sound::FileOf("Skill/J_1031"));
  EXPECT_EQ(Sound::FileOf("unknown"), "");
  EXPECT_EQ(Sound::FileOf("../../README"), "");
}

TEST_F(SoundTest, FilmsShowPicturesInStepWithTheirSound) {
  auto film = Video::Open(Content::Find("pv.mp4"));
  ASSERT_TRUE(film);
  int pictures = 0;
  auto play = [&](double seconds, int steps) {
    for (int i = 0; i < steps; ++i) Loop::Step(seconds), pictures += film->Advance(seconds);
  };
  play(1 / 60., 120);
  // 120 steps of 1/60 s are 2 s, which at 24 pictures a second makes 48.
  EXPECT_NEAR(pictures, 48, 2) << "24 a second, however many frames the screen has";
  EXPECT_GT(Sound::Level(), 0.01f);
  // Row 270, column 480 of a picture 960 wide, with four bytes to a pixel and alpha last.
  const uint8_t* middle = &film->Pixels()[(270 * 960 + 480) * 4];
  EXPECT_GT(middle[0] + middle[1] + middle[2], 100);
  EXPECT_EQ(middle[3], 255);
  EXPECT_FALSE(film->Ended());
  play(10, 2);
  EXPECT_TRUE(film->Ended());
  EXPECT_FALSE(Video::Open(Content::Find("sounds/uiCommon/Click.wav"))) << "no picture";
  EXPECT_FALSE(Video::Open("missing"));
}
}  // namespace
