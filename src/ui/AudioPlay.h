#pragma once
#include <string>

// Sound effects and the characters' voices. They are known by their names: a sound that still plays can be asked for and
// ended by its own. Simple sounds of the interface go through GameTool::PlaySoundEffect.
class AudioPlay {
 public:
  // False when it is refused: effects are off, or voices are while a battle runs fast. Speed 2 is twice as fast.
  static bool LoadEffectOnceWithAudioName(const std::string& name, bool loop = false, float speed = 1);
  static void PlayNotRepeat(int roleId, int n1, int n2);  // a character's voice, unless it is speaking that already
  static bool IsPlaying(const std::string& name);
  static void UnLoadAudioName(const std::string& name);  // ends all of that name, also those on their way

  static void ChangeAudioSpeed(float battleSpeed);  // voices speak at speed 1, or if the player wants them at any
  static void ResetAudioSpeed();                    // voices speak again
  static void SetSEVolume(float volume);            // of all effects
};
