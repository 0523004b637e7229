#pragma once
#include <string>

// The background music: one piece at a time, over all scenes. It goes on where the next screen asks for the same piece.
//   SoundPlayer::PlayBGM("Main_background");
class SoundPlayer {
 public:
  static void PlayBGM(const std::string& name, bool loop = true);  // the first one of the run at once, others fade in
  static void StopBGM();
  static void ReplayBGM();              // what was asked for last: when the player switches music on again
  static void SetVolume(float volume);  // 1 is the piece's own; what comes in is that loud in the end
  static void Silence();                // this piece only
};
