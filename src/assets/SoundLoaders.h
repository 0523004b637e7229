#pragma once
#include <string>

#include "engine/Callback.h"
#include "engine/Sound.h"
#include "state/Hooks.h"

namespace Hooks {
// A sound of the guide may be played by the sound player itself: whether it does.
inline constinit Hook<bool(const std::string& key)> PlayGuide;
// A sound effect under the sound player's own rules.
inline constinit Hook<void(const std::string& key)> PlayEffectOnce;
}  // namespace Hooks

// Sounds by key ("uiCommon/Click") and texts by file name.
namespace GameTool {
using SoundAction = Callback<Rec<SoundClip>>;

void LoadAudio(const std::string& path, SoundAction howToPlay);       // see AudioDict
void LoadAudioInRes(const std::string& path, SoundAction howToPlay);  // by content key, always loaded anew

std::string VoiceSoundri(int roleId, int n1, int n2);
void PlayVoiceSoundOneShot(int roleId, int n1, int n2);  // by the sound player
void PlayVoiceSound(int roleId, int n1, int n2);
void PlaySoundEffect(const std::string& soundUri);
void PlaySoundEffect(const Rec<SoundClip>& ac);  // unless sound effects are off

// The text from the player's folder, else the shipped one; no call when there is neither.
void loadTextAsset(const std::string& fileName, Callback<std::string> actionText);
}  // namespace GameTool
