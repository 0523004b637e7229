/*
 * Gets pictures by key from the registry, the store, the shipped files or the web. Functions that
 * return a picture give what is there at once, else a placeholder or null, and pass the loaded one
 * to the action later. Single store pictures go through HandOver and are registered after the
 * action has run. TextureDict keeps pictures by key for the run and turns to the GameTool loaders
 * on a miss.
 */
#include "assets/TextureLoaders.h"

#include "assets/CacheStrategy.h"
#include "assets/ResInstance.h"
#include "assets/SceneWork.h"
#include "assets/TemplateLoaders.h"
#include "engine/Content.h"
#include "net/Log.h"
#include "state/DbImages.h"
#include "state/GameTool.h"
#include "state/PersistInstance.h"

namespace {
using Manager = RemoteAddressableManager;

PerRun<Rec<Texture>> empty;

// A released or unfinished entry can still be in the map; Result gives null for it, so it counts
// as a miss.
Rec<Texture> Live(const Manager::HandleMap<Texture>& map, const std::string& key) {
  auto known = map.find(key);
  return known != map.end() && known->second ? known->second->Result() : nullptr;
}

// "Icon/A" becomes "Res/Icon/A.png".
std::string KeyOf(const std::string& path) { return "Res/" + path + ".png"; }

// What all loads of one picture share: the end of the frame for one that came, a note for one that did not.
Routine HandOver(Handle<Texture> handle, GameTool::TextureAction AfterLoad) {
  co_await handle->done;
  Rec<Texture> texture = handle.Result();
  if (texture) co_await EndOfFrame();
  else GameTool::LogMissing(handle->Key());
  AfterLoad(texture);
}
}  // namespace

namespace GameTool {
// One picture serves the whole run, so that IsPlaceholder can tell it by identity.
Rec<Texture> EmptyTex() {
  if (!*empty) *empty = Texture::From(Picture(1, 1));
  return *empty;
}
bool IsPlaceholder(const Rec<Texture>& texture) {
  return !texture || texture == *empty || texture == DbUtil::GreyTexture();
}

// A hit is only returned and AfterLoad is not called; on a miss the placeholder is returned and
// AfterLoad later gets the picture, or null. A caller that wants the action in both cases must
// call it for a hit itself.
Rec<Texture> LoadAddressableTextureAsyncFirstCache(const std::string& path, TextureAction AfterLoad) {
  if (auto known = Live(Manager::kept->PermCachedRemoteTex, path)) return known;
  if (auto known = Live(Manager::kept->cachedRemoteTex, path)) return known;
  SceneWork::Start(LoadAddressableTextureAsync(path, AfterLoad, false));
  return EmptyTex();
}

Rec<Texture> LoadTextureAddressableNoCache(const std::string& path, TextureAction action) {
  Rec<Texture> texture = LoadAddressableTextureAsyncFirstCache(KeyOf(path), action);
  // A placeholder means that a load is under way which will call the action, so calling it here as
  // well would run it twice.
  if (!IsPlaceholder(texture)) action(texture);
  return texture;
}

Routine LoadAddressableTextureAsync(std::string path, TextureAction AfterLoad, bool permCache) {
  Handle<Texture> handle = ContentStore::Load<Texture>(path);
  co_await HandOver(handle, AfterLoad);
  // The entry is made only now, so a second request during the load misses and starts its own.
  if (permCache) Manager::AddTexture2DPerm(path, handle);
  else Manager::AddTexture2D(path, handle);
}

Rec<Texture> WarmUpAddressableTextureAsync(const std::string& path) {
  const std::string key = KeyOf(path);
  if (auto known = Live(Manager::kept->PermCachedRemoteTex, key)) return known;
  // On SceneWork this load would end with the scene. The caller gets null now and finds the
  // picture by asking again later.
  PersistInstance::Instance().StartRoutine(LoadAddressableTextureAsync(key, {}, true));
  return nullptr;
}

Routine LoadBigBackgroundTextureAsync(std::string path, TextureAction AfterLoad,
                                      Callback<Rec<Manager::RemoteHandle<Texture>>> OnHandler) {
  // Looked up by the short path, not by the content key, and registered below under the same
  // string; the two must match.
  if (auto known = Live(Manager::kept->cachedRemoteTex, path)) {
    AfterLoad(known);
    co_return;
  }
  Handle<Texture> handle = ContentStore::Load<Texture>(KeyOf(GetBigBackground(path)));
  co_await HandOver(handle, AfterLoad);
  OnHandler(Manager::AddTexture2D(path, handle));
}

Routine LoadDollHouseAddressableTexturesAsync(std::string path, Callback<std::vector<Rec<Texture>>> AfterLoad) {
  Handle<AssetList> handle = ContentStore::LoadAll<Texture>(path);
  // One label is kept at a time. The former one is released when the next load starts, not when it
  // ends, and the new entry is in place before the wait so that a further call can release it.
  if (auto& before = Manager::kept->dollHouseCachingHandle) before->ReleaseNotRemove();
  Manager::kept->dollHouseCachingHandle = Manager::GetTexArrCacheManager(path, handle);
  co_await handle->done;
  Rec<AssetList> all = handle.Result();
  if (!all) LogMissing(path);
  AfterLoad(all ? all->All<Texture>() : std::vector<Rec<Texture>>());
}

bool AddressableResourceExists(const std::string& key) { return ContentStore::Has<Texture>(key); }
bool AddressableBackgroundResourceExists(const std::string& key) { return AddressableResourceExists(KeyOf(key)); }

Rec<Texture> LoadTextture2DCachedSwitch(const std::string& path, TextureAction action) {
  return ::CacheStrategy::Get().LoadOutsideTexture("Res/" + path, action);
}
// The dictionary key includes the prefix, so LoadTexture2DCached with the short path has an entry
// of its own.
Rec<Texture> LoadOutsideTextture2DCached(const std::string& path, TextureAction action) {
  return LoadOutsideTextture2DCachedNoPrefix("Res/" + path, action);
}
Rec<Texture> LoadOutsideTextture2DCachedNoPrefix(const std::string& path, TextureAction action) {
  return ResInstance::instance->textureDict.TryLoadOutside(path, action);
}
Rec<Texture> LoadOutsideWebTextture2DCached(const std::string& path, TextureAction action) {
  return ResInstance::instance->textureDict.TryLoadWebOutside("Res/" + path, action);
}
Rec<Texture> LoadTexture2DCached(const std::string& path) { return ResInstance::instance->textureDict.Get(path); }

// "Res/Icon/A" is sought first as the shipped file "Icon/A", then as the store key
// "Res/Icon/A.png". When neither exists, the grey picture is returned and the callback is not
// called. A bundle path skips the shipped files.
Rec<Texture> LoadResourceTexture(const std::string& path, TextureAction callback) {
  if (path.starts_with("Res/bundle/")) return LoadAddressableTextureAsyncFirstCache(path + ".png", callback);
  if (Rec<Texture> builtIn = LoadTexture(path.starts_with("Res/") ? path.substr(4) : path)) {
    callback(builtIn);
    return builtIn;
  }
  if (AddressableResourceExists(path + ".png")) return LoadAddressableTextureAsyncFirstCache(path + ".png", callback);
  Log::i("Non bundle res: " + path);
  return DbUtil::GreyTexture();
}

Rec<Texture> LoadTexture(const std::string& path) {
  std::string file = Content::Find(path);
  // The exact name wins over the one with ".png" added.
  return Texture::Load(file.empty() ? Content::Find(path + ".png") : file);
}
Rec<Texture> LoadTexture2DMirror(const std::string& path) { return LoadTexture("Mirror/Res/" + path); }
}  // namespace GameTool

Rec<Texture> TextureDict::Get(const std::string& key) {
  Rec<Texture> known = GetInCache(key);
  // A failure is not stored, so the next call tries again.
  if (!known && (known = GameTool::LoadTexture2D(key))) Set(key, known);
  return known;
}

void TextureDict::LoadTexture(const std::string& key) { TryLoadOutside(key, {}); }

Rec<Texture> TextureDict::TryLoad(const std::string& key, const Action& callback,
                                  Rec<Texture> (*load)(const std::string&, Action)) {
  if (auto known = GetInCache(key)) {
    callback(known);
    return known;
  }
  // The dictionary lives as long as the run; pictures of the store are kept by its registry.
  return load(key, [this, key, callback](Rec<Texture> texture) {
    if (texture && key.find("bundle") == key.npos) Set(key, texture);
    callback(texture);
  });
}

Rec<Texture> TextureDict::TryLoadOutside(const std::string& key, const Action& callback) {
  return TryLoad(key, callback, GameTool::LoadResourceTexture);
}

Rec<Texture> TextureDict::TryLoadWebOutside(const std::string& key, const Action& callback) {
  return TryLoad(key, callback, [](const std::string& k, Action then) {
    // Takes off the prefix that LoadOutsideWebTextture2DCached adds, for the request only; the
    // dictionary key keeps it.
    const std::string address = k.starts_with("Res/http") ? k.substr(4) : k;
    return DbUtil::LoadWebTexture(address, [then](const Rec<Texture>& texture) { then(texture); });
  });
}
