#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/SceneObject.h"

// One scene on its way: it reports progress, can be held back before it takes over, and tells when it has.
class SceneLoad : public Counted {
 public:
  explicit SceneLoad(std::string n) : name(std::move(n)) {}
  const std::string name;
  float progress = 0;  // 0 to 1
  bool hold = false;   // while set, a loaded scene waits before it takes over
  bool Loaded() const { return loaded_; }
  bool Failed() const { return failed_; }
  bool Done() const { return done_; }

  // For whoever provides scenes: the objects that the scene consists of, or that there is no such scene.
  void Ready(std::vector<Rec<SceneObject>> prototypes);
  void Fail();

 private:
  friend class Scenes;
  std::vector<Rec<SceneObject>> prototypes_;
  bool loaded_ = false, failed_ = false, done_ = false;
};

// The scene that is shown. A scene change replaces all objects but those that survive scenes; the routine that loads
// the next scene usually runs on an object of the old one, so nothing after the load can be relied on there.
class Scenes {
 public:
  static const std::string& Current();
  static Rec<SceneLoad> Load(const std::string& name);  // takes over at the beginning of a later frame

  // Who provides scenes by name; the default reads the template "scenes/<name>".
  static void SetSource(std::function<void(Rec<SceneLoad>)> source);

  static std::vector<Rec<SceneObject>>& Top();  // the top-level objects
  static void Reset();

 private:
  friend class SceneLoad;
  static void TakeOver(SceneLoad& load);
};
