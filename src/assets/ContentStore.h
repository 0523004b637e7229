#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/Routine.h"

class AnimatorController;
class SceneObject;
class SoundClip;
class Texture;

// One share of one loaded thing. The thing stays loaded while somebody holds a share; what shows it (a copy, a widget,
// a voice) keeps what it shows by itself. The same handle may be kept in many places: it is still one share, given back
// by Release or with its last holder.
class LoadHandle : public Counted {
 public:
  ~LoadHandle() override { Release(); }
  const std::string& Key() const { return key_; }
  bool Done() const { return done.Fired(); }                           // also when nothing came of it
  bool Valid() const { return static_cast<bool>(asset_); }             // not released
  bool Live() const { return Done() && static_cast<bool>(Object()); }  // there is something to show
  RecBase Object() const;                                              // none before it is done, and without a result
  void Release();

  Signal done;        // a routine waits by co_await handle->done; it also goes on when the handle was released
  Callback<> onDone;  // runs when the load has ended, unless the handle was released

 private:
  friend class ContentStore;
  std::string key_;
  Rec<class Asset> asset_;
};

template <class T>
class Handle : public Rec<LoadHandle> {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  explicit Handle(Rec<LoadHandle> share) : Rec<LoadHandle>(std::move(share)) {}
  Rec<T> Result() const { return *this ? As<T>((*this)->Object()) : nullptr; }
};

// Several things loaded under one label.
struct AssetList : Counted {
  std::vector<RecBase> objects;
  template <class T>
  std::vector<Rec<T>> All() const {
    std::vector<Rec<T>> all;
    for (auto& o : objects) all.push_back(As<T>(o));
    return all;
  }
};

// Everything that is loaded while the game runs, by key: templates, models, effects, scenes, animators, pictures,
// sounds. A file is taken from the program's own folders if it is still the same, else from the cache on the disk, else
// from the content server. Loads end at the beginning of a later frame, never inside the call; two loads of one key
// share one fetch. A key that the catalog lacks ends as well: done, valid, without a result.
//
//   Handle<SceneObject> girl = ContentStore::Load<SceneObject>("Assets/RoleModel/M12.prefab");
//   co_await girl->done;
//   if (auto prototype = girl.Result()) prototype->Clone(place);
//
// ContentUpdate.h brings the catalog and the files up to date.
class ContentStore {
 public:
  template <class T>
  static Handle<T> Load(const std::string& key) {
    return Handle<T>(Start(key, TypeOf(static_cast<T*>(nullptr)), false));
  }
  // All things of that type under a label (or the one of that key), as one load.
  template <class T>
  static Handle<AssetList> LoadAll(const std::string& label) {
    return Handle<AssetList>(Start(label, TypeOf(static_cast<T*>(nullptr)), true));
  }
  template <class T>
  static bool Has(const std::string& key) {
    return HasKey(key, TypeOf(static_cast<T*>(nullptr)));
  }
  static int LoadedCount();  // things with a result that somebody holds a share of
  static void Step();        // by the frame loop

 private:
  enum Type { Objects, Controllers, Textures, Clips };
  static Type TypeOf(SceneObject*) { return Objects; }
  static Type TypeOf(AnimatorController*) { return Controllers; }
  static Type TypeOf(Texture*) { return Textures; }
  static Type TypeOf(SoundClip*) { return Clips; }
  static Rec<LoadHandle> Start(const std::string& key, Type type, bool all);
  static bool HasKey(const std::string& key, Type type);
  static bool Fits(int kind, Type type);
};
