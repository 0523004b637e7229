/*
 * Keeps asset bundles and their raw bytes in two per-run maps, downloads what is missing and hands
 * out assets. ResLoadLocal answers from memory or tells its caller what to fetch; the routines end
 * in ReadAssetsBundleFromWeb, which fills both maps under the cache key. Clear unloads bundles but
 * leaves their bytes, so a later read can rebuild a bundle without the network.
 */
#include "assets/ABHelper.h"
#include "assets/TemplateLoaders.h"
#include "config/XmlUtils.h"
#include "engine/Http.h"
#include "engine/Scenes.h"
#include "net/Log.h"
#include "state/Global.h"

// Packs of the older kind. The running game loads from the content store; this serves content that is still packed.

namespace {
constexpr size_t kMostEntries = 200;

struct State {
  std::map<std::string, Rec<AssetBundle>> abDic;
  std::map<std::string, std::string> abBytesDic;
};
PerRun<State> state;

std::string Lower(std::string text) {
  // Changes ASCII capitals only: 'A' is 65 and becomes 97. Other bytes, such as those of UTF-8
  // letters, stay as they are.
  for (char& c : text) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  return text;
}

// An entry that is no longer live counts as missing. The key is compared with its case, so it must
// be written as it was stored.
Rec<AssetBundle> Loaded(const std::string& key) {
  auto known = state->abDic.find(key);
  return known != state->abDic.end() && known->second->Live() ? known->second : nullptr;
}
}  // namespace

std::map<std::string, Rec<AssetBundle>>& ABHelper::abDic() { return state->abDic; }

// Returns a value only when the caller has to fetch the bundle. An empty result means either that
// the name is unknown, and AfterLoad was not called, or that AfterLoad has already run, perhaps
// with a null asset. "Role/M12" asks for "m12" in the bundle "role/m12".
std::optional<ABHelper::LoadWebInfo> ABHelper::ResLoadLocal(const std::string& name,
                                                            const Callback<RecBase>& AfterLoad) {
  const std::string key = Lower(name), assetName = key.substr(key.rfind('/') + 1);
  Log::b("ResLoad:" + key);
  if (!CheckFxExists(key)) return {};
  Rec<AssetBundle> bundle = Loaded(key);
  if (!bundle) return LoadWebInfo{key, assetName};
  RecBase asset = bundle->LoadAsset(assetName);
  if (!asset) Log::i("file:" + assetName + "     is null");
  AfterLoad(asset);
  return {};
}

Routine ABHelper::ReadAssetsBundleFromWeb(std::string uri, std::string cacheKey, BundleAction AfterLoad) {
  Log::b("readweb:" + uri);
  // An empty cacheKey bypasses both maps. An unknown key reads as empty bytes and so leads to the
  // download.
  std::string bytes = cacheKey.empty() ? "" : state->abBytesDic[cacheKey];
  if (bytes.empty()) {
    auto request = Http::Get(uri);
    co_await Until([request] { return request->Done(); });
    // On failure the routine ends without calling AfterLoad, so callers should wait for its end
    // and not for the callback.
    if (!request->Reply().Ok() || request->Reply().body.empty()) co_return;
    bytes = request->Reply().body;
  }
  Rec<AssetBundle> bundle = AssetBundle::FromMemory(bytes);
  if (!bundle) {
    Log::i("assetBundle is null");
    co_return;
  }
  if (!cacheKey.empty()) {
    Log::i("save pd.name:" + cacheKey);
    state->abBytesDic[cacheKey] = bytes;
    state->abDic[cacheKey] = bundle;
  }
  AfterLoad(bundle);
}

Routine ABHelper::LoadAssetsBundleCacheable(std::string uri, std::string cacheKey, BundleAction AfterLoad) {
  if (auto known = state->abDic.find(cacheKey); known != state->abDic.end()) AfterLoad(known->second);
  else co_await ReadAssetsBundleFromWeb(uri, cacheKey, AfterLoad);
}

Routine ABHelper::ReadAssetsBundleFromWeb(std::optional<PrefabData> pd, BundleAction AfterLoad) {
  // A bundle that is already loaded also ends here without AfterLoad, so callers test Loaded
  // first, as ResLoadAssetsBundle does.
  if (!pd || Loaded(pd->Name)) {
    Log::i("ReadFile: is null");
    co_return;
  }
  co_await ReadAssetsBundleFromWeb(Global->resPath() + "Res/" + pd->savePath, pd->Name, AfterLoad);
}

Routine ABHelper::ResLoadAssetsBundle(std::string name, BundleAction AfterLoad) {
  if (auto bundle = Loaded(name)) AfterLoad(bundle);
  else co_await ReadAssetsBundleFromWeb(std::optional(PrefabData{name, "", name, {}}), AfterLoad);
}

Routine ABHelper::LoadLevelAsyncAb(std::string name, BundleAction AfterLoad) {
  // Stays null when the bundle fails to load; the scene is loaded all the same, and AfterLoad then
  // gets null.
  auto kept = std::make_shared<Rec<AssetBundle>>();
  co_await ResLoadAssetsBundle("AssetBundles/Scene/" + Lower(name), [kept](Rec<AssetBundle> b) { *kept = b; });
  Scenes::Load(name);
  AfterLoad(*kept);
}

Routine ABHelper::ResLoadAll(std::string path, Callback<std::vector<Rec<SceneObject>>> AfterLoad) {
  const std::string part = Lower(path);
  if (AbList().empty()) co_return;
  std::vector<Rec<SceneObject>> all;
  // Started together and awaited afterwards, so they run side by side. The results therefore list
  // the bundles' assets first and the store's after them, not in the order of AbList.
  std::vector<Handle<SceneObject>> loads;
  for (auto& name : AbList()) {
    if (!IsRelatedPrefab(Lower(name), part)) continue;
    if (auto bundle = Loaded(Lower(name))) all.push_back(As<SceneObject>(bundle->LoadAsset(name)));
    else loads.push_back(ContentStore::Load<SceneObject>(name + ".prefab"));
  }
  for (auto& load : loads) {
    co_await load->done;
    all.push_back(load.Result());
  }
  co_await EndOfFrame();
  AfterLoad(all);
}

std::vector<ABHelper::PrefabData> ABHelper::LoadAbListApp() {
  return XmlUtils::Load<std::vector<PrefabData>>("AssetBundles");
}

void ABHelper::Clear() {
  for (auto& [key, bundle] : state->abDic) bundle->Unload();
  // Up to 200 unloaded entries stay in the map; with 201 it is emptied.
  if (state->abDic.size() > kMostEntries) state->abDic.clear();
}

void ABHelper::Clear(const std::string& name) {
  if (auto known = state->abDic.find(name); known != state->abDic.end()) known->second->Unload();
  // Taking the name off the list also hides it from later ResLoadAll calls.
  std::erase(AbList(), name);
}
