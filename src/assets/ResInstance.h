#pragma once
#include "assets/AudioDict.h"
#include "assets/ResDict.h"
#include "assets/TextureDict.h"
#include "engine/PerRun.h"

// Templates that were loaded together under one key.
struct GameObjectContainer : Counted {
  std::vector<Rec<SceneObject>> gos;
  static Rec<GameObjectContainer> FromSingleGameObject(Rec<SceneObject> go);
  void CopyTo(ResDict& dict) const;  // by object name
};

// The models of characters. A working set is emptied after every battle; groups that the login loaded for the player's
// line-up stay for the run.
class CacheComplexRes : public Counted {
 public:
  ResDict& Young();  // never empty while there is something permanent
  const Rec<ResDict>& Perm() const { return perm_; }
  void SetPerm(Rec<ResDict> perm) { perm_ = std::move(perm); }
  ResDict& YoungPre() { return *youngPre_; }

  bool HasKey(const std::string& s);
  Rec<SceneObject> operator[](const std::string& s);
  Rec<GameObjectContainer> GetGroup(const std::string& s) const;  // an empty one when there is none
  void SetGroup(const std::string& s, Rec<GameObjectContainer> goc) { youngContainer_.Set(s, std::move(goc)); }
  void ClearYoungContainer() { youngContainer_.clear(); }
  void ResetPermContainer();  // what is loaded now stays for the run
  void CopyAllTo(ResDict& dict);

  // A built-in model, through this cache.
  static void LoadAndCheckCache(ResDict& dict, const std::string& prefix, const std::string& key);
  // A model by its name ("M12S3"), with its group.
  static Routine LoadAllAndCheckCacheAddressableAsync(Rec<ResDict> dict, std::string prefix, std::string key);
  // All templates under a label.
  static Routine LoadAllFX(Rec<ResDict> dict, std::string label, std::string cachePrefix);

 private:
  Rec<ResDict> young_ = New<ResDict>(), youngPre_ = New<ResDict>(), perm_ = New<ResDict>();
  SafeDict<std::string, Rec<GameObjectContainer>> youngContainer_, permContainer_;
  friend class FxPreloader;
};

// The caches that live for the run.
class ResInstance {
 public:
  static PerRun<ResInstance> instance;

  Rec<CacheComplexRes> cacheResMyRole = New<CacheComplexRes>();
  Rec<ResDict> cacheResCommon;  // effects that all battles need; none until a battle loads them
  AudioDict audios;
  TextureDict permTextureDict, textureDict;
  ResDict cacheResBattleUI;  // built-in templates by path
  Rec<ResDict> _dollHouse;   // furniture by model id; made by its first user

  // A template by its object's name.
  static std::string NameOf(const Rec<SceneObject>& go);
};

// Effects and models of the running battle (Global->fxs), made on first use.
ResDict& BattleFxs();
