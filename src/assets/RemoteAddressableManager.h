#pragma once
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "assets/ContentStore.h"
#include "engine/Clock.h"
#include "engine/PerRun.h"

// The registry of what the loaders have loaded: lists and maps by kind of content, limited by the device's tier. It
// tells whether a key is loaded already, drops the least recently used of each kind, and lets go of whole kinds at
// fixed moments. An entry that leaves it gives its share back, so nothing stays loaded that nobody knows of.
class RemoteAddressableManager {
 public:
  enum ResType { BIGSHOW, SUIT, SKILL, UIPREFAB, TEXTURE2D, DOLLHOUSE, HENSHIN, SUBMODEL };

  // One thing kept. A map may still know one that was released: ask IsValid.
  template <class T>
  struct RemoteHandle : Counted {
    Handle<T> handle;
    bool isReleased = false;
    std::string name;       // the content key
    float loadingTime = 0;  // game time of its registration
    std::string key;        // of transformation models: who releases them together

    using List = std::vector<Rec<RemoteHandle>>;
    static Rec<RemoteHandle> Create(const std::string& name, Handle<T> handle) {
      auto entry = New<RemoteHandle>();
      entry->name = name, entry->handle = std::move(handle);
      return entry;
    }
    bool IsComplete() const { return handle && handle->Done(); }
    bool IsValid() const { return !isReleased && IsComplete() && handle->Valid(); }
    bool IsLive() const { return IsValid() && handle->Live(); }  // and there is something to show
    Rec<T> Result() const { return IsValid() ? handle.Result() : nullptr; }

    void ReleaseNotRemove() {
      if (!std::exchange(isReleased, true) && handle) handle->Release();
    }
    void ReleaseAndRemove(List& container) {
      Rec<RemoteHandle> self(this);
      ReleaseNotRemove();
      std::erase(container, self);
    }
    void Release(List& container) {  // one that is younger than 3 seconds may be about to be shown
      if (!isReleased && Clock::Game() - loadingTime >= 3) ReleaseAndRemove(container);
    }
  };
  template <class T>
  using HandleList = typename RemoteHandle<T>::List;
  template <class T>
  using HandleMap = std::unordered_map<std::string, Rec<RemoteHandle<T>>>;
  using Template = RemoteHandle<SceneObject>;

  struct CacheLevel {
    int CACHE_LEVEL_1, CACHE_LEVEL_2, CACHE_LEVEL_3, CACHE_LEVEL_4;  // big shows, skills, chapters, transformations
    int CACHE_CHARACTOR, CACHE_SUIT, CACHE_UI, CACHE_SKILL, CACHE_TEX, CACHE_BATTLE_MAX;
    bool CACHE_L2_ENABLED;  // battles leave their models to this registry
    const char* name;
  };
  static constexpr CacheLevel ExLow{1, 2, 3, 4, 6, 6, 6, 10, 5, 0, false, "EXLOW"};
  static constexpr CacheLevel Low{3, 5, 8, 10, 12, 12, 10, 25, 35, 230, false, "LOW"};
  static constexpr CacheLevel Middle{3, 5, 8, 10, 12, 16, 10, 25, 35, 230, true, "MIDDLE"};
  static constexpr CacheLevel High{25, 40, 50, 50, 300, 400, 30, 60, 800, 700, true, "HIGH"};

  // All that is kept. The oldest is first in each list.
  struct Kept {
    CacheLevel Current = High;
    HandleList<SceneObject> remoteCharactorForBigShow, remoteCharactorForSuit, remoteCharactorForSubModel;
    HandleList<SceneObject> remoteCharactorForBattleModel, remoteSkill, remoteUIPrefabs, remoteCharactorForHenshin,
        remoteDollHousePrefabs;
    HandleMap<SceneObject> cachedGameObjects;  // by key, whatever the kind
    HandleList<AnimatorController> remoteUIAnims;
    HandleMap<AnimatorController> cachedUIAnims;
    HandleList<Texture> remoteTex, remoteTexDollHouse;
    HandleMap<Texture> cachedRemoteTex, PermCachedRemoteTex;
    Rec<RemoteHandle<AssetList>> dollHouseCachingHandle;
    std::set<std::string> permitCacheForMainTeam;  // costumes of the main team, which are spared
  };
  static PerRun<Kept> kept;
  static CacheLevel& Current() { return kept->Current; }

  // --- Registering
  static Rec<Template> Add(ResType resType, const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddCharactorBigShow(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddCharactorSuit(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddCharactorSubModel(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddCharactorBattleModel(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddSkill(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddCharactorHenshin(const std::string& name, const Handle<SceneObject>& handle,
                                           const std::string& manageKey);
  static Rec<Template> AddUIPrefab(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<Template> AddDollHousePrefab(const std::string& name, const Handle<SceneObject>& handle);
  static Rec<RemoteHandle<AnimatorController>> AddUIAnims(const std::string& name,
                                                          const Handle<AnimatorController>& handle);
  static Rec<RemoteHandle<Texture>> AddTexture2D(const std::string& name, const Handle<Texture>& handle);
  static Rec<RemoteHandle<Texture>> AddTexture2DPerm(const std::string& name, const Handle<Texture>& handle);
  static Rec<RemoteHandle<Texture>> AddTexture2DDollHouse(const std::string& name, const Handle<Texture>& handle);
  static Rec<RemoteHandle<AssetList>> GetTexArrCacheManager(const std::string& name, const Handle<AssetList>& handle);

  // --- Asking
  static Rec<Template> CheckLRU(const std::string& name, HandleList<SceneObject>& list,
                                const Handle<SceneObject>& newHandle);
  static void BringTopLRUSuit(const std::string& name);
  static Rec<Template> FindNextRemoveSuitRemoteHandle();
  static Rec<Template> LastSkill(const std::string& name);  // among the two newest
  static Rec<SceneObject> FetchGameObjectInCache(const std::string& name);

  // --- Letting go
  static void ClearHenshinObjectByKey(const std::string& key);
  static void ReleaseUIPrefab();  // before each scene load, once there are enough
  static void ReleaseTex();       // the same
  static void ReleaseDollHousePrefabs();

  // --- A screen's own list
  template <class T>
  static void AddHandle(HandleList<T>& list, const std::string& path, const Handle<T>& handle) {
    list.push_back(RemoteHandle<T>::Create(path, handle));
  }
  template <class List>
  static void ReleaseAll(List& list) {  // what still loads gives its share back when it has ended
    for (auto& entry : list)
      if (entry->IsComplete()) entry->ReleaseNotRemove();
    list.clear();
  }
};
