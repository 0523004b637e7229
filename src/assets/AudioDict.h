#pragma once
#include "engine/Callback.h"
#include "engine/Sound.h"
#include "state/SafeDict.h"

// Sounds by key. They stay for the run, but for those of the guide, the login and the scenes.
class AudioDict : public SafeDict<std::string, Rec<SoundClip>> {
 public:
  // Hands over the clip: at once if it is known, else once it is loaded. A sound that the index lacks is never handed
  // over; one that cannot be loaded is none.
  void PlayAudio(const std::string& key, const Callback<Rec<SoundClip>>& howToPlay);
};
