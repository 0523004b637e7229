/*
 * Keeps the tree of scene objects: who holds whom, what is active, where things are, and how they
 * are copied and destroyed. The parent's list, or Scenes::Top() for top-level objects, holds the
 * counted reference; parent_ is only a plain pointer back. A change of parent goes through Detach
 * and Attach, and Attach then brings version, cached matrix and active state up to date. World
 * matrices are computed when asked for. Copies are built outside the tree and bound before they
 * are attached.
 */
#include "engine/SceneObject.h"

#include <algorithm>

#include "engine/Bind.h"
#include "engine/Loop.h"
#include "engine/Scenes.h"

namespace {
int lastId = 0;
}

// Applied to a vector, roll acts first, then pitch, then yaw. With yaw 90 alone, (0,0,1) becomes
// (1,0,0).
glm::quat QuatOfAngles(const glm::vec3& d) {
  glm::vec3 r = glm::radians(d);
  return glm::angleAxis(r.y, glm::vec3(0, 1, 0)) * glm::angleAxis(r.x, glm::vec3(1, 0, 0)) *
         glm::angleAxis(r.z, glm::vec3(0, 0, 1));
}

// Undoes QuatOfAngles: its forward axis is (sin yaw · cos pitch, -sin pitch, cos yaw · cos pitch),
// so pitch comes from y and yaw from x and z. The clamp keeps rounding from pushing asin out of
// its range.
glm::vec3 AnglesOfQuat(const glm::quat& q) {
  glm::mat3 m = glm::mat3_cast(q);  // columns are the turned axes: m[2] is forward
  float pitch = std::asin(std::clamp(-m[2][1], -1.f, 1.f)), yaw, roll;
  if (std::abs(m[2][1]) < 0.9999f) {
    yaw = std::atan2(m[2][0], m[2][2]);
    roll = std::atan2(m[0][1], m[1][1]);
  } else {  // looking straight up or down: all turning is yaw
    // Forward has no usable x and z here, so yaw is read from the right axis, which is (cos yaw,
    // 0, -sin yaw) without roll.
    yaw = std::atan2(-m[0][2], m[0][0]);
    roll = 0;
  }
  glm::vec3 d = glm::degrees(glm::vec3(pitch, yaw, roll));
  for (int i = 0; i < 3; ++i) {
    if (d[i] < 0) d[i] += 360;
    // A tiny negative angle plus 360 can round to 360 itself, which would leave the range; -90
    // simply becomes 270.
    if (d[i] >= 359.9999f) d[i] = 0;
  }
  return d;
}

SceneObject::SceneObject(std::string n) : name(std::move(n)), id_(++lastId) {}
// Components and children may be held elsewhere and outlive this object, so their plain pointers
// back are cleared.
SceneObject::~SceneObject() {
  for (auto& c : components_) c->object_ = nullptr;
  for (auto& c : children_) c->parent_ = nullptr;
}

Ref<SceneObject> SceneObject::Create(std::string name, SceneObject* parent) {
  Rec<SceneObject> o(new SceneObject(std::move(name)));
  if (parent) o->layer_ = parent->layer_;
  o->Attach(parent);
  return o;
}
Rec<SceneObject> SceneObject::CreatePrototype(std::string name) { return new SceneObject(std::move(name)); }

// --- Tree

void SceneObject::Attach(SceneObject* parent) {
  parent_ = parent;
  top_ = !parent;
  (parent ? parent->children_ : Scenes::Top()).emplace_back(this);
  Touch();
  MarkMoved();
  UpdateActive();
}

// Touch comes first, while parent_ still leads to the old ancestors whose versions must grow. The
// erase may drop the last reference, so callers hold one of their own across this call.
void SceneObject::Detach() {
  Touch();
  if (parent_ || top_) {
    auto& list = parent_ ? parent_->children_ : Scenes::Top();
    auto it = std::find_if(list.begin(), list.end(), [&](const Rec<SceneObject>& c) { return c.get() == this; });
    if (it != list.end()) list.erase(it);
  }
  parent_ = nullptr;
  top_ = false;
}

void SceneObject::SetParent(SceneObject* parent) {
  // Refuses a move below itself, which would close a loop. A null parent is no change for a
  // top-level object, but puts one that was taken out back into the scene.
  if (Gone() || (parent && parent->IsUnder(this)) || (parent == parent_ && (parent || top_))) return;
  Keep<SceneObject> self(this);
  Detach();
  Attach(parent);
}

// With neither parent nor top_, UpdateActive finds the object inactive and switches off the whole
// subtree.
Rec<SceneObject> SceneObject::TakeOut() {
  Rec<SceneObject> self(this);
  Detach();
  MarkMoved();
  UpdateActive();
  return self;
}

void SceneObject::SetParentKeepPlace(SceneObject* parent) {
  glm::vec3 position = Position(), scale = Scale();
  glm::quat rotation = Rotation();
  SetParent(parent);
  glm::vec3 outer = parent_ ? parent_->Scale() : glm::vec3(1);
  // World scale is a product per axis: 2 in the world under a parent of 4 needs a local 0.5. Under
  // a zero scale no value would do, so the old world scale is used as the local one.
  for (int i = 0; i < 3; ++i) scale[i] = outer[i] != 0 ? scale[i] / outer[i] : scale[i];
  SetLocalScale(scale);
  SetRotation(rotation);
  SetPosition(position);
}

SceneObject* SceneObject::Child(int i) const {
  return i >= 0 && i < ChildCount() ? children_[static_cast<size_t>(i)].get() : nullptr;
}

int SceneObject::SiblingIndex() const {
  auto& list = parent_ ? parent_->children_ : Scenes::Top();
  auto it = std::find_if(list.begin(), list.end(), [&](const Rec<SceneObject>& c) { return c.get() == this; });
  return static_cast<int>(it - list.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  // An object outside the scene is in no list, and erasing at its index would be invalid.
  if (!parent_ && !top_) return;
  auto& list = parent_ ? parent_->children_ : Scenes::Top();
  Rec<SceneObject> self(this);
  list.erase(list.begin() + SiblingIndex());
  // The clamp uses the size after the erase: of three siblings two remain, so any index from 2 up
  // means last. Until this insert, self may be the only reference.
  list.insert(list.begin() + std::clamp(index, 0, static_cast<int>(list.size())), self);
  Touch();
}

bool SceneObject::IsUnder(const SceneObject* ancestor) const {
  for (const SceneObject* o = this; o; o = o->parent_)
    if (o == ancestor) return true;
  return false;
}
void SceneObject::SurviveScenes() { survives_ = true; }
void SceneObject::SetLayerOfTree(int layer) {
  SetLayer(layer);
  for (auto& c : children_) c->SetLayerOfTree(layer);
}

void SceneObject::Touch() {
  for (SceneObject* o = this; o; o = o->parent_) ++o->version_;
}

// --- Activity

void SceneObject::SetActive(bool on) {
  if (activeSelf_ == on) return;
  activeSelf_ = on;
  Touch();
  Keep<SceneObject> self(this);
  UpdateActive();
}

// Sets the flags of the whole subtree first and calls components only afterwards, so their code
// sees a settled state and may change the tree without disturbing the walk. The counted copies in
// changed keep them alive meanwhile.
void SceneObject::UpdateActive() {
  bool want = activeSelf_ && !Gone() && (parent_ ? parent_->active_ : top_);
  if (want == active_) return;
  std::vector<Rec<Component>> changed;
  auto set = [&](auto& self, SceneObject& o, bool on) -> void {
    on = on && o.activeSelf_;
    // Where the flag already fits, everything below fits too, so the walk stops.
    if (o.active_ == on) return;
    o.active_ = on;
    changed.insert(changed.end(), o.components_.begin(), o.components_.end());
    for (auto& c : o.children_) self(self, *c, on);
  };
  set(set, *this, want);
  for (auto& c : changed) {
    if (!want) c->StopRoutines();
    c->Sync();
  }
}

// --- Search

Ref<SceneObject> SceneObject::Child(std::string_view n) const {
  for (auto& c : children_)
    if (c->name == n) return c;
  return {};
}

// Skip looks at each object's own switch on the way down, not at whether this starting object is
// active. A child is compared before its descendants, and those before the next sibling.
Ref<SceneObject> SceneObject::Find(std::string_view n, Hidden hidden) const {
  for (auto& c : children_) {
    if (hidden == Hidden::Skip && !c->activeSelf_) continue;
    if (c->name == n) return c;
    if (auto found = c->Find(n, hidden)) return found;
  }
  return {};
}

Ref<SceneObject> SceneObject::FindInScene(std::string_view n) {
  for (auto& top : Scenes::Top()) {
    if (!top->active_) continue;
    if (top->name == n) return top;
    if (auto found = top->Find(n, Hidden::Skip)) return found;
  }
  return {};
}

std::vector<Ref<SceneObject>> SceneObject::FindTagged(std::string_view t) {
  std::vector<Ref<SceneObject>> found;
  for (auto& top : Scenes::Top())
    if (top->active_)
      top->Visit(Hidden::Skip, [&](SceneObject& o) {
        if (o.tag == t) found.emplace_back(&o);
        return false;
      });
  return found;
}

// --- Components and copies

Ref<Component> SceneObject::Add(Rec<Component> c) {
  if (Component::building_ == c.get()) Component::building_ = nullptr;
  c->object_ = this;
  components_.push_back(c);
  Touch();
  // Binding comes before Sync, so the fields are filled by the time Sync acts on the component.
  if (c->Fields() && !children_.empty()) BindFields(*this, *c);
  c->Sync();
  return c;
}

// The copy has a new id, no parent and no place in the scene, and is inactive whatever its own
// switch says. Children are linked directly instead of through Attach, so no component is synced
// while the tree is half built.
Rec<SceneObject> SceneObject::Copy() const {
  Rec<SceneObject> o(new SceneObject(name));
  o->tag = tag, o->field = field, o->layer_ = layer_, o->activeSelf_ = activeSelf_;
  o->position_ = position_, o->rotation_ = rotation_, o->scale_ = scale_;
  o->components_.reserve(components_.size());
  for (auto& c : components_) {
    Rec<Component> copy = c->copy_(*c);
    Component::building_ = nullptr;
    // Handed on so that the copy can itself be copied.
    copy->copy_ = c->copy_;
    copy->object_ = o.get();
    o->components_.push_back(std::move(copy));
  }
  o->children_.reserve(children_.size());
  for (auto& c : children_) {
    Rec<SceneObject> child = c->Copy();
    child->parent_ = o.get();
    o->children_.push_back(std::move(child));
  }
  return o;
}

Rec<SceneObject> SceneObject::CloneAsPrototype() const {
  Rec<SceneObject> o = Copy();
  BindAllFields(*o);
  return o;
}

Ref<SceneObject> SceneObject::Clone(SceneObject* parent, bool active) const {
  Rec<SceneObject> o = Copy();
  o->name += "(Clone)";
  // Set before Attach, which activates by it. Scenes::TakeOver passes false to be able to rename
  // the clone before anything in it becomes active.
  o->activeSelf_ = active;
  BindAllFields(*o);
  o->Attach(parent);
  return o;
}

// --- Destruction

void SceneObject::ListComponents(std::vector<Rec<Component>>& all) const {
  all.insert(all.end(), components_.begin(), components_.end());
  for (auto& c : children_) c->ListComponents(all);
}

// Components are listed, and held, before the first Take. Objects are marked gone only after all
// of them were taken. children_ and components_ stay filled, which DestroyNow relies on.
void SceneObject::Remove() {
  Detach();
  std::vector<Rec<Component>> all;
  ListComponents(all);
  active_ = false;
  for (auto& c : all)
    if (!c->destroyed_) c->Take();
  auto mark = [](auto& self, SceneObject& o) -> void {
    o.active_ = false;
    o.MarkGone();
    for (auto& c : o.children_) self(self, *c);
  };
  mark(mark, *this);
}

void SceneObject::Destroy() {
  if (Gone()) return;
  Keep<SceneObject> self(this);
  Remove();
  Loop::Bury(self, {});
}
void SceneObject::Destroy(float seconds) {
  if (!Gone()) Loop::DestroyLater(this, seconds);
}
// Destroy leaves the subtree's lists intact, so its components can still be gathered here. If the
// object was gone already, Destroy does nothing, but RunOnDestroy is still called on each
// component.
void SceneObject::DestroyNow() {
  Keep<SceneObject> self(this);
  Destroy();
  std::vector<Rec<Component>> all;
  ListComponents(all);
  for (auto& c : all) c->RunOnDestroy();
}
void SceneObject::DestroyChildren() {
  while (!Gone() && !children_.empty()) children_.back()->Destroy();  // those of a destroyed object have gone with it
}

// --- Place

void SceneObject::MarkMoved() {
  // This holds because World() brings all ancestors up to date before clearing its own mark:
  // nothing up to date lies below something marked.
  if (moved_) return;  // what is below is marked already
  moved_ = true;
  for (auto& c : children_) c->MarkMoved();
}

const glm::mat4& SceneObject::World() const {
  if (moved_) {
    glm::mat4 local = glm::mat4_cast(rotation_);
    // Scaling the columns of the rotation makes scale act first, then rotation; the position goes
    // into the last column.
    for (int i = 0; i < 3; ++i) local[i] *= scale_[i];
    local[3] = glm::vec4(position_, 1);
    world_ = parent_ ? parent_->World() * local : local;
    moved_ = false;
  }
  return world_;
}

void SceneObject::SetLocalPosition(const glm::vec3& p) {
  if (p == position_) return;
  position_ = p;
  MarkMoved(), Touch();
}
void SceneObject::SetLocalRotation(const glm::quat& r) {
  if (r == rotation_) return;
  rotation_ = glm::normalize(r);
  MarkMoved(), Touch();
}
void SceneObject::SetLocalScale(const glm::vec3& s) {
  if (s == scale_) return;
  scale_ = s;
  MarkMoved(), Touch();
}
glm::vec3 SceneObject::LocalAngles() const { return AnglesOfQuat(rotation_); }
void SceneObject::SetLocalAngles(const glm::vec3& d) { SetLocalRotation(QuatOfAngles(d)); }
glm::vec3 SceneObject::ToLocal(const glm::vec3& w) const {
  const glm::vec3 local(glm::inverse(World()) * glm::vec4(w, 1));
  // A zero scale makes the inverse infinite or NaN, and one such coordinate is enough to spoil the
  // sum.
  return std::isfinite(local.x + local.y + local.z) ? local : glm::vec3(0);  // in what is shrunk to nothing: its middle
}
void SceneObject::SetPosition(const glm::vec3& w) { SetLocalPosition(parent_ ? parent_->ToLocal(w) : w); }
glm::quat SceneObject::Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }
void SceneObject::SetRotation(const glm::quat& w) {
  // World rotation is parent times local, so the parent's inverse has to stand on the left.
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * w : w);
}
glm::vec3 SceneObject::Angles() const { return AnglesOfQuat(Rotation()); }
void SceneObject::SetAngles(const glm::vec3& d) { SetRotation(QuatOfAngles(d)); }
glm::vec3 SceneObject::Scale() const { return parent_ ? parent_->Scale() * scale_ : scale_; }

void SceneObject::LookAt(const glm::vec3& point) {
  glm::vec3 d = point - Position();
  // A point closer than about 1e-6 gives no direction, so the rotation stays.
  if (glm::dot(d, d) < 1e-12f) return;
  float flat = std::hypot(d.x, d.z);
  // Positive pitch looks down, hence -d.y: for d = (0,1,1) pitch is -45, and Angles() gives it as
  // 315.
  SetRotation(QuatOfAngles({glm::degrees(std::atan2(-d.y, flat)), glm::degrees(std::atan2(d.x, d.z)), 0}));
}

// Moves the object along the circle and turns it by the same amount: 90 degrees about y around the
// origin takes (0,0,1) to (1,0,0). The axis may have any length but zero.
void SceneObject::RotateAround(const glm::vec3& point, const glm::vec3& axis, float degrees) {
  glm::quat turn = glm::angleAxis(glm::radians(degrees), glm::normalize(axis));
  glm::quat rotation = turn * Rotation();
  SetPosition(point + turn * (Position() - point));
  SetRotation(rotation);
}
