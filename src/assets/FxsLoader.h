#pragma once
#include <set>

#include "assets/RemoteAddressableManager.h"
#include "assets/ResDict.h"
#include "net/List.h"
#include "state/Hooks.h"

struct Attacker;
struct BattlePosInfo;
struct PlayerRole;

// The battle that is being loaded, as the battle's owner tells it.
struct BattleToLoad : Counted {
  enum Opponents { Team, StarTeam, Npcs, None };  // Npcs: those of the gate's table rows; a test battle has no pets
  Rec<BattlePosInfo> posInfo;                     // the start line-up
  Opponents opponents = Team;
  bool isTest = false;
  int gateId = 0, mode = 0;
  List<int> helpPets;  // a star battle's own pets
};

namespace Hooks {
inline constinit Hook<Rec<BattleToLoad>()> BattleToLoad;
inline constinit Hook<void(float to)> MoveLoadingBar;
inline constinit Hook<void()> StopLoadingBar;  // its own movement
}  // namespace Hooks

struct HandleCaches {
  std::string name;
  Rec<LoadHandle> handle;
};

// Collects the content keys that a battle needs, loads all of them at once, and keeps their shares.
class FxPreloader : public Counted {
 public:
  // NOLINTNEXTLINE(bugprone-throw-keyword-missing): beside ExceptionEntity the linter takes every Rec for an exception
  explicit FxPreloader(Rec<ResDict> dict) : cacheDict(std::move(dict)) {}
  const Rec<ResDict> cacheDict;                                 // where the loaded things go
  std::set<std::string> list, modelList, animList, prefabList;  // effects, models, animators, panels
  std::vector<HandleCaches> handles;
  int loaded = 0, total = 0;
  Callback<float> PercentCallback;
  float percent() const { return static_cast<float>(loaded) / static_cast<float>(total + 1); }

  void Add(const std::string& key);  // all effects of a folder
  void AddModel(const std::string& key);
  void AddModelController(int roleId);
  void AddGameObject(const std::string& key) { prefabList.insert(key); }
  void AddHandleCache(const std::string& path, Rec<LoadHandle> handle) { handles.push_back({path, std::move(handle)}); }

  // Ends when everything is loaded; what takes longer than ten seconds is asked for again.
  Routine DoLoad();
  void ReleaseAll();
  void CopyHandles(std::vector<HandleCaches>& copyto) const;

 private:
  enum class LoadType { MODEL, ANIM, FXS, PREFAB };
  struct LoadThread : Counted {
    LoadThread(std::string k, LoadType t) : key(std::move(k)), loadType(t) {}
    const std::string key;
    const LoadType loadType;
    bool done = false;
  };
  void StartLoad(const Rec<LoadThread>& thread);
  void StartModel(const Rec<LoadThread>& thread);
  void StartFx(const Rec<LoadThread>& thread);
  template <class T>
  void Load(const Rec<LoadThread>& thread, std::function<void(Rec<T>, const Handle<T>&)> use);
  void Finish(LoadThread& thread);
  void KeepModel(const std::string& key, const Rec<SceneObject>& go);
  void KeepFx(const std::string& key, const Rec<SceneObject>& go);
  void OnLoadPercentChanged();
  std::vector<Rec<LoadThread>> unfinished_;
  double lastTickTime_ = 0;
};

// Loads what a battle needs behind the loading screen, and at login the models of the player's line-up.
//   auto loader = New<FxsLoader>();
//   loader->LoadMore = [] { return EnterBattleScene(); };
//   co_await loader->GetLoadingFxs(isPvp);
class FxsLoader : public Counted {
 public:
  using FxPreloader = ::FxPreloader;
  bool IsGuideLoading = false;
  Rec<ResDict> dict;  // gets the battle's templates; none: Global->fxs
  bool Finish = false, CacheMyRoleFinish = false, CacheCommonFinish = false;
  bool beforeLoadMoreWait = false;    // holds the end back
  std::function<Routine()> LoadMore;  // runs at the end

  static std::vector<std::string>& LoadCountFlag();  // models that were loaded outside the caches
  static std::string LoadCountToString();
  static Rec<FxPreloader>& lastPreloader();  // of the latest battle

  Routine GetLoadingFxs(bool isPVP);
  Routine GetGuideLoadingFxs();  // the guide's first battle
  Routine LoadDefaultRoleRes();  // at login
  // After a battle: its templates go, its models too, unless this device keeps some of them.
  static void ReleaseBattleRes();

  // --- Models through the object cache
  static Routine LoadModelAsync(Rec<ResDict> dict, std::string modelName);
  static Routine LoadModelAsync(Rec<ResDict> dict, int modelId, int suit, bool isShift);
  static void LoadModelSync(ResDict& dict, const std::string& modelName);

  // --- Which keys somebody needs
  static void LoadTeamSkillAsync(FxPreloader& fxPreloader, const List<Attacker>& list);
  static void LoadTeamSkillGuiderSync(FxPreloader& fxPreloader, const List<Attacker>& list);
  static void LoadModelByPreloaderAsync(FxPreloader& preloader, int modelId, int suit, bool isShift);
  static void LoadAttackAsync(FxPreloader& fxPreloader, int modelId, bool isShift);
  static void LoadSkill(FxPreloader& preloader, int skillId);
  static void LoadPetAbout(FxPreloader& preloader);

 private:
  Routine CopyAllReadyLoaded(Rec<ResDict> battleDict);
  Routine Begin(Rec<FxPreloader> preloader);
  Routine End(Rec<FxPreloader> preloader);
  Routine LoadTeamSkill(Rec<FxPreloader> preloader, List<Attacker> list);
  Routine LoadNpcs(Rec<FxPreloader> preloader, int gateId, int mode);
  Routine LoadPlayerRole(Rec<FxPreloader> preloader, Rec<PlayerRole> playerRole);
  Routine LoadDefalultRoleRes();
};
