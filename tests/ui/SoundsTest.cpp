/*
 * Checks effects by whether their name is playing, and music by the level of the sound after a
 * stretch of time. An effect is asked for first and comes some steps of the loop later, so the
 * tests step before they look.
 */
#include "assets/SoundLoaders.h"
#include "engine/Sound.h"
#include "Screens.h"
#include "state/Global.h"
#include "ui/AudioPlay.h"
#include "ui/SoundPlayer.h"

// Shipped sounds, played in the time of the frame loop.
namespace {
struct SoundsTest : Screens {
  void SetUp() override {
    Screens::SetUp();
    Enter("Main");
  }
  // Moves the loop on by `after` seconds first, so calls in a row measure later and later moments.
  static float Loudness(double after) {
    Loop::StepFor(after);
    return Sound::Level();
  }
};

TEST_F(SoundsTest, EffectsAreKnownByTheirNames) {
  // The blanks round the name do not count, so the plain name below finds it.
  EXPECT_TRUE(AudioPlay::LoadEffectOnceWithAudioName(" uiCommon/Click "));
  Loop::Steps(3);
  EXPECT_TRUE(AudioPlay::IsPlaying("uiCommon/Click"));
  Loop::StepFor(5);
  EXPECT_FALSE(AudioPlay::IsPlaying("uiCommon/Click"));
  AudioPlay::LoadEffectOnceWithAudioName("battleCommon/Run", true);
  AudioPlay::UnLoadAudioName("battleCommon/Run");  // before it has come
  Loop::Steps(3);
  EXPECT_FALSE(AudioPlay::IsPlaying("battleCommon/Run"));

  EXPECT_FALSE(AudioPlay::LoadEffectOnceWithAudioName("  "));
  Global->SetSoundEV(false);
  EXPECT_FALSE(AudioPlay::LoadEffectOnceWithAudioName("uiCommon/Click"));
}

TEST_F(SoundsTest, VoicesKeepSilentInFastBattles) {
  const std::string voice = GameTool::VoiceSoundri(1, 1, 1);
  // At double speed a voice needs the setting; at normal speed it speaks even without.
  struct {
    float speed;
    bool wanted, speaks;
  } cases[] = {{1, false, true}, {2, false, false}, {2, true, true}};
  for (auto& c : cases) {
    Global->SetShowSpeedRoleVoice(c.wanted);
    AudioPlay::ChangeAudioSpeed(c.speed);
    EXPECT_EQ(AudioPlay::LoadEffectOnceWithAudioName(voice), c.speaks) << c.speed;
  }
}

TEST_F(SoundsTest, MusicGoesOnUntilAnotherPieceIsAskedFor) {
  SoundPlayer::PlayBGM("Main_background");
  EXPECT_GT(Loudness(0.3), 0.001f);  // the first one at once
  SoundPlayer::StopBGM();
  EXPECT_EQ(Loudness(0.1), 0);
  SoundPlayer::PlayBGM("Main_background");  // stopped: it begins again, softly
  const float soft = Loudness(0.3);
  EXPECT_GT(Loudness(2.5), soft);

  Global->SetSound(false);
  // With sound off the piece is silent but remembered: ReplayBGM, which names none, finds it once
  // sound is on.
  SoundPlayer::StopBGM();
  SoundPlayer::PlayBGM("Main_background");
  EXPECT_EQ(Loudness(0.3), 0);
  Global->SetSound(true);
  SoundPlayer::ReplayBGM();
  EXPECT_GT(Loudness(1), 0);
}
}  // namespace
