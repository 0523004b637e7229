#pragma once
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Rec.h"

class Component;
class SceneObject;
using Transform = SceneObject;  // an object is its own place in the scene

enum class Hidden { Skip, Include };  // whether a search looks at inactive objects

// One object of the scene tree: a name, a place, children in order, and components that give it behaviour.
// Axes are left-handed with y up; angles are degrees, as pitch, yaw, roll about x, y, z; positive yaw turns +z to +x.
// Destroying takes an object out of the tree at once; its memory lives on while its own code is running.
class SceneObject final : public Living {
 public:
  static Ref<SceneObject> Create(std::string name, SceneObject* parent = nullptr);
  static Rec<SceneObject> CreatePrototype(std::string name);  // outside the scene: never active, to be cloned
  ~SceneObject() override;

  // Data
  std::string name;  // data elsewhere (role ids, positions): never normalised
  std::string tag;
  std::string field;              // which field of the nearest view above this object fills; empty for none
  int Id() const { return id_; }  // never 0, never used twice
  int Layer() const { return layer_; }
  void SetLayer(int layer) { layer_ = layer, Touch(); }
  void SetLayerOfTree(int layer);

  // Active: its own switch, and whether it is active together with all its ancestors
  bool ActiveSelf() const { return activeSelf_; }
  bool Active() const { return active_; }
  void SetActive(bool on);

  // Tree
  SceneObject* Parent() const { return parent_; }
  int ChildCount() const { return static_cast<int>(children_.size()); }
  SceneObject* Child(int index) const;  // none outside the range
  const std::vector<Rec<SceneObject>>& Children() const { return children_; }
  void SetParent(SceneObject* parent);           // keeps its local place: it moves with the new parent
  Rec<SceneObject> TakeOut();                    // out of its parent and the scene, to be kept as a prototype
  void SetParentKeepPlace(SceneObject* parent);  // stays where it is in the world
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the end is last
  void MoveFirst() { SetSiblingIndex(0); }
  void MoveLast() { SetSiblingIndex(1 << 30); }
  bool IsUnder(const SceneObject* ancestor) const;  // also true for the ancestor itself
  void SurviveScenes();                             // only top-level objects do

  // Search
  Ref<SceneObject> Child(std::string_view name) const;
  Ref<SceneObject> Find(std::string_view name, Hidden hidden = Hidden::Include) const;  // a descendant, depth first
  static Ref<SceneObject> FindInScene(std::string_view name);                           // active ones only
  static std::vector<Ref<SceneObject>> FindTagged(std::string_view tag);                // active ones only

  // Components
  template <class T>
  Ref<T> Add();
  Ref<Component> Add(Rec<Component> component);
  template <class T>
  Ref<T> Get() const;  // by type, also a derived one
  template <class T>
  Ref<T> GetOrAdd();
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  template <class T>
  Ref<T> GetInChildren(Hidden hidden = Hidden::Skip) const;  // itself first, then depth first
  template <class T>
  std::vector<Ref<T>> GetAllInChildren(Hidden hidden = Hidden::Skip) const;
  template <class T>
  Ref<T> GetInParents() const;  // itself first
  const std::vector<Rec<Component>>& Components() const { return components_; }

  // A copy under a parent, named after its original with "(Clone)" behind it. Handlers set by code are not copied.
  Ref<SceneObject> Clone(SceneObject* parent, bool active = true) const;
  Rec<SceneObject> CloneAsPrototype() const;

  // Destruction
  void Destroy();               // gone at once; destroy callbacks run at the frame's end
  void Destroy(float seconds);  // after so much game time
  void DestroyNow();            // destroy callbacks have run before the next statement
  void DestroyChildren();

  // Place
  const glm::vec3& LocalPosition() const { return position_; }
  const glm::quat& LocalRotation() const { return rotation_; }
  const glm::vec3& LocalScale() const { return scale_; }
  void SetLocalPosition(const glm::vec3& p);
  void SetLocalRotation(const glm::quat& r);
  void SetLocalScale(const glm::vec3& s);
  void SetLocalScale(float s) { SetLocalScale(glm::vec3(s)); }
  glm::vec3 LocalAngles() const;  // each from 0 to below 360
  void SetLocalAngles(const glm::vec3& degrees);
  const glm::mat4& World() const;  // from its own space to the world's
  glm::vec3 Position() const { return glm::vec3(World()[3]); }
  void SetPosition(const glm::vec3& world);
  glm::quat Rotation() const;
  void SetRotation(const glm::quat& world);
  glm::vec3 Angles() const;
  void SetAngles(const glm::vec3& degrees);
  glm::vec3 Scale() const;  // in the world
  glm::vec3 ToWorld(const glm::vec3& local) const { return glm::vec3(World() * glm::vec4(local, 1)); }
  glm::vec3 ToLocal(const glm::vec3& world) const;
  glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }
  glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
  glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
  void LookAt(const glm::vec3& world);
  void RotateAround(const glm::vec3& point, const glm::vec3& axis, float degrees);

  // Grows whenever something in this subtree changes that can be seen. Whoever draws or lays out compares it.
  uint32_t Version() const { return version_; }
  void Touch();

 private:
  friend class Scenes;
  friend class Component;
  friend class Loop;
  SceneObject(std::string name);
  void Attach(SceneObject* parent);
  void Detach();
  void UpdateActive();
  void MarkMoved();
  void DestroyWhenDue() { Destroy(); }
  void Remove();                                                // out of the tree, with all that is below it
  void ListComponents(std::vector<Rec<Component>>& all) const;  // adds the components of the whole tree
  Rec<SceneObject> Copy() const;
  template <class F>
  bool Visit(Hidden hidden, const F& f) const;

  SceneObject* parent_ = nullptr;
  std::vector<Rec<SceneObject>> children_;
  std::vector<Rec<Component>> components_;
  int id_;
  int layer_ = 0;
  bool activeSelf_ = true, active_ = false, top_ = false, survives_ = false;
  uint32_t version_ = 0;
  glm::vec3 position_{0}, scale_{1};
  glm::quat rotation_{1, 0, 0, 0};
  mutable bool moved_ = true;
  mutable glm::mat4 world_{1};
};

glm::quat QuatOfAngles(const glm::vec3& degrees);
glm::vec3 AnglesOfQuat(const glm::quat& q);

#include "engine/Component.h"

template <class F>
bool SceneObject::Visit(Hidden hidden, const F& f) const {  // depth first; f returns true to stop
  if (f(const_cast<SceneObject&>(*this))) return true;
  for (const auto& c : children_)
    if (hidden == Hidden::Include || c->ActiveSelf())
      if (c->Visit(hidden, f)) return true;
  return false;
}

template <class T>
Ref<T> SceneObject::Add() {
  return Ref<T>(static_cast<T*>(Add(Component::Make<T>()).get()));
}
template <class T>
Ref<T> SceneObject::Get() const {
  for (const auto& c : components_)
    if (T* t = dynamic_cast<T*>(c.get())) return t;
  return {};
}
template <class T>
Ref<T> SceneObject::GetOrAdd() {
  Ref<T> t = Get<T>();
  return t ? t : Add<T>();
}
template <class T>
std::vector<Ref<T>> SceneObject::GetAll() const {
  std::vector<Ref<T>> all;
  for (const auto& c : components_)
    if (T* t = dynamic_cast<T*>(c.get())) all.emplace_back(t);
  return all;
}
template <class T>
Ref<T> SceneObject::GetInChildren(Hidden hidden) const {
  Ref<T> found;
  Visit(hidden, [&](SceneObject& o) { return static_cast<bool>(found = o.Get<T>()); });
  return found;
}
template <class T>
std::vector<Ref<T>> SceneObject::GetAllInChildren(Hidden hidden) const {
  std::vector<Ref<T>> all;
  Visit(hidden, [&](SceneObject& o) {
    for (const auto& c : o.components_)
      if (T* t = dynamic_cast<T*>(c.get())) all.emplace_back(t);
    return false;
  });
  return all;
}
template <class T>
Ref<T> SceneObject::GetInParents() const {
  for (const SceneObject* o = this; o; o = o->Parent())
    if (Ref<T> t = o->Get<T>()) return t;
  return {};
}

template <class T>
Ref<T> Component::Get() const {
  return Object().template Get<T>();
}
template <class T>
Ref<T> Component::Add() const {
  return Object().template Add<T>();
}
