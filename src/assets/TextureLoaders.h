#pragma once
#include <string>

#include "assets/RemoteAddressableManager.h"
#include "assets/TextureDict.h"

// Loaders of pictures by short paths, such as GameTool::GetHeadIconByItemId gives them. A picture that is loaded already
// is returned by the call; otherwise it returns a placeholder, and the action gets the picture at the end of the frame in
// which it arrived, or none when there is no such picture.
//   picture->SetMainTexture(GameTool::LoadTextureAddressableNoCache(path, On(this, &HeadIcon::ShowHead)));
namespace GameTool {
using TextureAction = TextureDict::Action;

Rec<Texture> EmptyTex();                          // transparent: the placeholder of what is being loaded
bool IsPlaceholder(const Rec<Texture>& texture);  // that one, or the grey one of web pictures

// --- From the content store. Let go of at scene changes, once there are many.
Rec<Texture> LoadAddressableTextureAsyncFirstCache(const std::string& path, TextureAction AfterLoad);  // a whole key
Rec<Texture> LoadTextureAddressableNoCache(const std::string& path, TextureAction action);  // also gets what was there
Routine LoadAddressableTextureAsync(std::string path, TextureAction AfterLoad, bool permCache);
Rec<Texture> WarmUpAddressableTextureAsync(const std::string& path);  // loads it now, for the whole run
// The handler gets the registry's entry, to let go of the background itself.
Routine LoadBigBackgroundTextureAsync(std::string path, TextureAction AfterLoad,
                                      Callback<Rec<RemoteAddressableManager::RemoteHandle<Texture>>> OnHandler = {});
// All pictures of a label; the doll house keeps one such set at a time.
Routine LoadDollHouseAddressableTexturesAsync(std::string path, Callback<std::vector<Rec<Texture>>> AfterLoad);
bool AddressableResourceExists(const std::string& key);
bool AddressableBackgroundResourceExists(const std::string& key);

// --- Through the dictionaries
Rec<Texture> LoadTextture2DCachedSwitch(const std::string& path, TextureAction action);
Rec<Texture> LoadOutsideTextture2DCached(const std::string& path, TextureAction action);
Rec<Texture> LoadOutsideTextture2DCachedNoPrefix(const std::string& path, TextureAction action);
Rec<Texture> LoadOutsideWebTextture2DCached(const std::string& path, TextureAction action);
Rec<Texture> LoadTexture2DCached(const std::string& path);
// A picture by its whole path: below "Res/bundle/" from the store, others from the built-in ones, then the store. One that
// is nowhere stays grey, and the action is not called.
Rec<Texture> LoadResourceTexture(const std::string& path, TextureAction callback);

// --- What the program ships with, at once
Rec<Texture> LoadTexture(const std::string& path);
inline Rec<Texture> LoadTexture2D(const std::string& path) { return LoadTexture(path); }
Rec<Texture> LoadTexture2DMirror(const std::string& path);
}  // namespace GameTool
