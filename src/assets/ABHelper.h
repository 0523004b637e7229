#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "assets/AssetBundle.h"
#include "assets/ContentStore.h"
#include "engine/SceneObject.h"

// Scene changes, and the indexes that the configuration archive brings: which effects and which sounds there are.
// Some scenes are built in, all others come from the content store, under their name and ".scene"; the shares of the
// last three stay held. A scene that cannot be loaded leaves the old one where it is.
class ABHelper {
 public:
  static constexpr size_t SCENE_CACHE_COUNT = 3;
  static constexpr const char* SCENE_INNER[] = {"BeginGame", "Loading", "Login", "Main", "LoadingX"};
  static constexpr const char* kSceneEnding = ".scene";

  // Ends three frames after the scene has taken over, if its host outlives that.
  static Routine LoadLevelAsync(std::string name);
  static const std::vector<Handle<SceneObject>>& sceneCache();

  static std::vector<std::string>& AbList();  // content keys of effects, without ".prefab"
  static bool CheckFxExists(const std::string& key);
  static bool IsRelatedPrefab(const std::string& key, const std::string& path) { return key.find(path) != key.npos; }
  static const std::set<std::string>& SoundList();
  static bool IsSoundExists(const std::string& key);  // all do while the archive is not loaded

  // --- Packs of the older kind, fetched from the content address and kept by name (OlderBundles.cpp)
  struct PrefabData {
    std::string Name, hash, savePath;  // savePath: below the content address
    std::vector<std::string> Prefabs;  // what it holds
    static constexpr const char* kXml = "PrefabData";
    void Fields(auto&& field) {
      field("Name", Name), field("hash", hash), field("savePath", savePath), field("Prefabs", Prefabs);
    }
  };
  struct LoadWebInfo {
    std::string pdName, assetName;
  };
  using BundleAction = Callback<Rec<AssetBundle>>;
  static std::map<std::string, Rec<AssetBundle>>& abDic();  // an unloaded one stays, and counts as absent
  // An object of a listed pack: handed over if the pack is loaded, else the answer tells which pack to load.
  static std::optional<LoadWebInfo> ResLoadLocal(const std::string& name, const Callback<RecBase>& AfterLoad);
  static Routine ResLoadAssetsBundle(std::string name, BundleAction AfterLoad);
  static Routine ReadAssetsBundleFromWeb(std::optional<PrefabData> pd, BundleAction AfterLoad);
  static Routine ReadAssetsBundleFromWeb(std::string uri, std::string cacheKey, BundleAction AfterLoad);
  static Routine LoadAssetsBundleCacheable(std::string uri, std::string cacheKey, BundleAction AfterLoad);
  static Routine LoadLevelAsyncAb(std::string name, BundleAction AfterLoad);
  static Routine ResLoadAll(std::string path, Callback<std::vector<Rec<SceneObject>>> AfterLoad);
  static std::vector<PrefabData> LoadAbListApp();
  static void Clear();                         // unloads all packs; what came from them stays
  static void Clear(const std::string& name);  // and takes it off the list
};
