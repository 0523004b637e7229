/*
 * Turns a tree of objects into a flat node list, and that into vertices to draw and an order to
 * pick in. Refresh follows the scene by version numbers; when the tree no longer matches, Build
 * lists it anew, and when a widget has outgrown its room, Assemble lays out the vertices again
 * from the same nodes. Nodes hold plain pointers, and Update compares objects but not their
 * components, so a component that comes or goes needs a Rebuild. Refresh must run before Pick and
 * Draw, which use what it left.
 */
#include "engine/ui/UILayer.h"

#include <algorithm>

#include "engine/ui/Panel.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/Widget.h"

int UILayer::built = 0, UILayer::painted = 0;

namespace {
constexpr float kInvisible = .001f;

template <class T>
T* FirstOn(const SceneObject& o) {
  for (const auto& c : o.Components())
    if (c->ActiveAndEnabled())
      if (T* t = dynamic_cast<T*>(c.get())) return t;
  return nullptr;
}

Flat PlaceOf(const SceneObject& o, const UILayer::View& v) {
  const glm::mat4& w = o.World();
  return {glm::vec2(w[0]) / v.scale, glm::vec2(w[1]) / v.scale, (glm::vec2(w[3]) - v.origin) / v.scale};
}

Box OnCanvas(const Flat& place, const Box& b) {
  // Going by the corners gives a turned box the upright box around it: a 10 by 10 square at 45
  // degrees becomes about 14.1 by 14.1.
  glm::vec2 low(1e9f), high(-1e9f);
  for (glm::vec2 p : {glm::vec2(b.left, b.bottom), {b.right, b.bottom}, {b.left, b.top}, {b.right, b.top}})
    low = glm::min(low, place(p)), high = glm::max(high, place(p));
  return {low.x, low.y, high.x, high.y};
}

// Shadows and glows reach beyond a widget's box, but not this far.
bool Apart(const Box& a, const Box& b) {
  constexpr float kReach = 64;
  return a.right + kReach < b.left || b.right + kReach < a.left || a.top + kReach < b.bottom ||
         b.top + kReach < a.bottom;
}

Box Common(const Box& a, const Box& b) {
  return {std::max(a.left, b.left), std::max(a.bottom, b.bottom), std::min(a.right, b.right), std::min(a.top, b.top)};
}
}  // namespace

void UILayer::Refresh(const View& view) {
  bool fresh = nodes_.empty() || view != view_;
  view_ = view;
  assemble_ = false;
  // `fresh` is tested first because Update starts at node 0 and needs a list.
  if (fresh || !Update(0, 1, -1, false, view)) Build(view);
  else if (assemble_) Assemble(view);
}

// --- Following the scene

void UILayer::Add(SceneObject& object) {
  const int at = static_cast<int>(nodes_.size());
  Node n{};
  n.object = &object, n.id = object.Id(), n.version = object.Version() - 1;
  n.widget = FirstOn<Widget>(object), n.panel = FirstOn<Panel>(object), n.tap = FirstOn<TapArea>(object);
  nodes_.push_back(n);
  for (const auto& child : object.Children())
    if (child->ActiveSelf()) Add(*child);
  // Adding children may have moved nodes_, so the node is reached by its index. `end` lets a walk
  // skip a subtree: a child at 1 with one node below it ends at 3, where its next sibling stands.
  nodes_[at].end = static_cast<int>(nodes_.size());
}

void UILayer::Build(const View& view) {
  ++built;
  nodes_.clear(), order_.clear();
  if (!top_->Active()) return list_.Clear();
  Add(*top_);
  CollectOrder(0);
  // Makes Repaint return at once, so that this Update only sets the places, alphas and clip boxes
  // that Assemble needs for painting.
  for (Node& n : nodes_) n.room = -1;  // nothing is painted yet
  Update(0, 1, -1, true, view);
  Assemble(view);
}

// What lies below a panel is one entry of the panel's surroundings; inside it depths count anew.
void UILayer::CollectEntries(int i, int context, std::vector<std::pair<int, int>>& entries) const {
  const Node& n = nodes_[i];
  // A widget of depth 100 inside a panel of depth 1 thus stays behind one of depth 2 beside that
  // panel.
  if (n.panel && i != context) return entries.emplace_back(n.panel->Depth(), i), void();
  if (n.widget || n.tap) entries.emplace_back(n.widget ? n.widget->Depth() : n.tap->depth, i);
  for (int k = i + 1; k < n.end; k = nodes_[k].end) CollectEntries(k, context, entries);
}

void UILayer::CollectOrder(int context) {
  std::vector<std::pair<int, int>> entries;
  CollectEntries(context, context, entries);
  std::ranges::sort(entries);  // equal depths stay in the order of the tree
  // The context may itself be an entry, for its own widget or tap; collecting it again would never
  // end.
  for (auto [depth, i] : entries)
    if (nodes_[i].panel && i != context) CollectOrder(i);
    else order_.push_back(i);
}

// False when the tree no longer looks like the list. A node's object is touched only after its parent has shown that it
// is still there.
bool UILayer::Update(int i, float alpha, int clip, bool moved, const View& view) {
  Node& n = nodes_[i];
  const SceneObject& o = *n.object;
  // One number stands for the whole subtree, which relies on an object's version changing with
  // whatever changes below it.
  if (!moved && n.version == o.Version()) return true;
  n.version = o.Version();
  const Flat place = PlaceOf(o, view);
  bool changed = moved || place != n.place;
  n.place = place, n.z = o.LocalPosition().z, n.above = alpha, n.clip = clip;
  const float whole = alpha * (n.panel ? n.panel->Alpha() : 1) * (n.widget ? n.widget->Alpha() : 1);
  changed = changed || whole != n.alpha;
  n.alpha = whole;
  if (auto region = n.panel ? n.panel->Clip() : std::nullopt) {
    Box box = OnCanvas(place, *region);
    // Nested clips narrow each other: 0 to 100 outside and 50 to 150 inside leave 50 to 100.
    if (clip >= 0) box = Common(box, nodes_[clip].box);
    changed = changed || box != n.box;
    n.box = box;
    n.clip = clip = i;
  }
  if (n.widget && (changed || n.widget->changed_)) Repaint(n, view);
  int k = i + 1;
  for (const auto& child : o.Children()) {
    if (!child->ActiveSelf()) continue;
    // The id is compared as well, since a new object may lie at the address of a destroyed one.
    if (k >= n.end || nodes_[k].object != child.get() || nodes_[k].id != child->Id()) return false;
    if (!Update(k, whole, clip, changed, view)) return false;
    k = nodes_[k].end;
  }
  return k == n.end;
}

// --- Painting

void UILayer::Paint(Node& n, std::vector<Vertex>& out, const View& view) const {
  ++painted;
  n.widget->changed_ = false;
  // A widget that comes into sight later has a new alpha, place or clip box by then, and Update
  // repaints it for that.
  if (n.alpha < kInvisible || (n.clip >= 0 && Apart(nodes_[n.clip].box, OnCanvas(n.place, n.widget->GetBox())))) return;
  Painter p;
  p.out = &out;
  p.place = n.place, p.alpha = n.alpha, p.grey = n.widget->Grey();
  p.clip = n.clip >= 0 ? &nodes_[n.clip].box : nullptr;
  p.pixelsPerUnit = view.pixelsPerUnit, p.middle = view.middle;
  n.widget->Paint(p);
}

void UILayer::Repaint(Node& n, const View& view) {
  if (assemble_ || n.room < 0) return;  // everything is going to be painted
  scratch_.clear();
  Paint(n, scratch_, view);
  const int quads = static_cast<int>(scratch_.size() / 4);
  // A widget with 10 quads and 4 spare has room for 14: 12 are replaced where they are, 15 need a
  // new layout. So does another texture, as the list holds one for the widget's whole room.
  if (quads > n.room || n.texture != n.widget->PaintedWith()) {
    assemble_ = true;
    return;
  }
  if (!n.room) return;
  list_.Replace(n.first, scratch_, n.quads);
  n.quads = quads;
}

void UILayer::Assemble(const View& view) {
  assemble_ = false;
  list_.Clear();
  for (int i : order_) {
    Node& n = nodes_[i];
    if (!n.widget) continue;
    n.first = static_cast<int>(list_.vertices.size() / 4);
    Paint(n, list_.vertices, view);
    n.quads = static_cast<int>(list_.vertices.size() / 4) - n.first;
    n.room = n.quads + n.widget->SpareQuads(n.quads);
    n.texture = n.widget->PaintedWith();
    // Keeps the spare room in the list, so that the next widget starts behind it.
    list_.vertices.resize(static_cast<size_t>(n.first + n.room) * 4);
    list_.Add(n.texture, n.room);
  }
}

std::pair<int, int> UILayer::Quads(const SceneObject& object) const {
  for (const Node& n : nodes_)
    if (n.object == &object && n.widget) return {n.first, n.first + n.quads};
  return {};
}

// --- Order and picking

UILayer::Place UILayer::GetPlace(int sibling) const {
  Place p{false, 0, 0, sibling};
  if (nodes_.empty()) return p;
  if (const Panel* panel = nodes_[0].panel) p.toast = panel->Toast(), p.depth = panel->Depth();
  float lowest = nodes_[0].z;
  for (const Node& n : nodes_)
    if (n.widget || n.panel || n.tap) lowest = std::min(lowest, n.z);
  // The lowest local z counts: -5 gives 5, which puts the layer further to the front among those
  // equal in toast and depth.
  p.front = -lowest;
  return p;
}

float UILayer::Cameras() const { return nodes_.empty() || !nodes_[0].panel ? 1 : nodes_[0].panel->cameras; }

TapArea* UILayer::Pick(glm::vec2 point) const {
  for (auto i = order_.rbegin(); i != order_.rend(); ++i) {
    const Node& n = nodes_[*i];
    // A widget's own faintness stops taps only at 0: with alpha 0.0005 and 1 above it, it isn't
    // painted but can be picked.
    if (!n.tap || !n.tap->CanBePicked() || n.above < kInvisible || n.alpha <= 0) continue;
    if (n.clip >= 0 && !nodes_[n.clip].box.Contains(point)) continue;
    const float area = n.place.x.x * n.place.y.y - n.place.x.y * n.place.y.x;
    // An object scaled to nothing has no way back from the canvas; the next step would divide by
    // zero.
    if (std::abs(area) < 1e-9f) continue;
    const glm::vec2 d = point - n.place.at;
    // Undoes the object's placement: with axes (2, 0) and (0, 2) at (100, 50), the point (110, 60)
    // becomes (5, 5) in its own coordinates.
    const glm::vec2 own{(d.x * n.place.y.y - d.y * n.place.y.x) / area, (d.y * n.place.x.x - d.x * n.place.x.y) / area};
    if (n.tap->Area().Contains(own)) return n.tap;
  }
  return nullptr;
}
