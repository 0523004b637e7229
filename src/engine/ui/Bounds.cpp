/*
 * Measures how much of the canvas an object covers by walking down its tree. BoundsOf and
 * ContentOf call each other: an object's own box is joined with those of its children and then
 * carried into its parent's space, so each level adds its own transform. An empty optional means
 * that nothing shows, and Around takes it as no box yet.
 */
#include "engine/ui/Bounds.h"

#include "engine/ui/Arrangement.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/Widget.h"

namespace {
// A box that is placed in a parent, as the upright box around it.
Box InParent(const SceneObject& o, const Box& b) {
  std::optional<Box> around;
  for (glm::vec2 p : {glm::vec2(b.left, b.bottom), {b.right, b.bottom}, {b.left, b.top}, {b.right, b.top}}) {
    // Scale, then rotation, then offset. The rotation makes all four corners necessary: a box of 4
    // by 2 turned by 90 degrees becomes 2 wide and 4 high.
    const glm::vec3 at = o.LocalPosition() + o.LocalRotation() * (o.LocalScale() * glm::vec3(p, 0));
    around = Around(around, {at.x, at.y, at.x, at.y});
  }
  return *around;
}

std::optional<Box> OwnBox(const SceneObject& o) {
  if (auto widget = o.Get<Widget>(); widget && widget->Enabled()) return widget->GetBox();
  if (auto tap = o.Get<TapArea>(); tap && tap->Enabled()) return tap->Area();
  return {};
}
}  // namespace

Box Around(const std::optional<Box>& a, const Box& b) {
  if (!a) return b;
  return {std::min(a->left, b.left), std::min(a->bottom, b.bottom), std::max(a->right, b.right),
          std::max(a->top, b.top)};
}

std::optional<Box> ContentOf(const SceneObject& object) {
  std::optional<Box> all;
  for (const auto& child : object.Children())
    if (auto box = BoundsOf(*child)) all = Around(all, *box);
  return all;
}

std::optional<Box> BoundsOf(const SceneObject& object) {
  if (!object.ActiveSelf()) return {};
  // A clip region or an arrangement's room settles the size at once, so children that hang out of
  // it do not count.
  if (auto panel = object.Get<Panel>())
    if (auto clip = panel->Clip()) return InParent(object, *clip);
  if (auto arrangement = object.Get<Arrangement>())
    if (auto room = arrangement->Room()) return InParent(object, *room);
  std::optional<Box> box = OwnBox(object);
  if (auto below = ContentOf(object)) box = Around(box, *below);
  if (box) box = InParent(object, *box);
  return box;
}

SceneObject* Nearby(SceneObject& from, std::string_view name) {
  if (name.empty()) return nullptr;
  for (SceneObject* o = &from; o; o = o->Parent())
    if (auto found = o->Find(name)) return found.get();
  return nullptr;
}
