/*
 * Lays out the children of an object. Reposition gathers the active ones in order and hands them
 * to Place, where a grid reckons with equal cells, a line with each child's own width, and a table
 * with the widest child of each column. Place gives every position to Put, which sets it or lets
 * the child slide there.
 */
#include "engine/ui/Arrangement.h"

#include "engine/Tween.h"
#include "engine/ui/Label.h"

namespace {
COMPONENT(Grid, a("cell", &Grid::cell), a("perLine", &Grid::perLine), a("flow", &Grid::flow),
          a("centred", &Grid::centred), a("slides", &Grid::slides));
COMPONENT(Line, a("gap", &Line::gap), a("padding", &Line::padding), a("hug", &Line::hug), a("align", &Line::align));
COMPONENT(Table, a("columns", &Table::columns), a("gap", &Table::gap), a("slides", &Table::slides));

constexpr float kSlide = .2f;  // seconds that a child needs to its new place
}  // namespace

bool FromText(std::string_view text, Grid::Flow& flow) {
  if (text != "across" && text != "down") return false;
  flow = text == "across" ? Grid::Across : Grid::Down;
  return true;
}

std::vector<Ref<SceneObject>> Arrangement::Shown() const {
  std::vector<Ref<SceneObject>> shown;
  // Without `before` nothing counts as earlier, so each child goes to the end. Equal ones keep
  // their order as children.
  auto earlier = [&](const Ref<SceneObject>& a, const Ref<SceneObject>& b) { return before && before(*a, *b); };
  for (const auto& child : Object().Children())
    if (Ref<SceneObject> c = child; c->ActiveSelf())
      shown.insert(std::upper_bound(shown.begin(), shown.end(), c, earlier), c);
  return shown;
}

void Arrangement::Reposition() {
  waiting_ = false;
  Place(Shown());
  // Set after Place, so that the first arrangement puts children down at once and only later ones
  // slide.
  placed_ = true;
  onReposition();
}

void Arrangement::Put(SceneObject& child, glm::vec2 at) const {
  const glm::vec3 to(at, child.LocalPosition().z);
  // An older slide would go on pulling the child towards its former place.
  if (slides) Tween::KillOf(&child);
  if (slides && placed_ && child.Active()) Tween::MoveLocal(&child, to, kSlide);
  else child.SetLocalPosition(to);
}

Ref<SceneObject> Grid::AddRow(const SceneObject& row) {
  RepositionLater();
  return row.Clone(&Object());
}

Grid::Cells Grid::GetCells(int count) const {
  // Seven children, three per line, across, with cells of 10: along and across are both 2, and the
  // extent is (20, -20), as lines go down. Centred, the first child lies at (-10, 10) and the last
  // cell at (10, -10).
  const int line = perLine > 0 ? perLine : std::max(count, 1);
  const int along = std::min(line, count) - 1, across = (count - 1) / line;
  const glm::vec2 extent = (flow == Across ? glm::vec2(along, -across) : glm::vec2(across, -along)) * cell;
  const glm::vec2 first = centred ? -extent / 2.f : glm::vec2(0);
  return {line, count, first, first + extent};
}

std::optional<Box> Grid::Room() const {
  const auto count = std::ranges::count_if(Object().Children(), [](const auto& c) { return c->ActiveSelf(); });
  if (!count) return {};
  const Cells c = GetCells(static_cast<int>(count));
  const glm::vec2 half = cell / 2.f;
  return Box{c.first.x - half.x, c.last.y - half.y, c.last.x + half.x, c.first.y + half.y};
}

void Grid::Place(const std::vector<Ref<SceneObject>>& children) {
  const Cells c = GetCells(static_cast<int>(children.size()));
  for (int i = 0; i < c.count; ++i) {
    const int along = i % c.line, across = i / c.line;
    Put(*children[i], c.first + (flow == Across ? glm::vec2(along, -across) : glm::vec2(across, -along)) * cell);
  }
}

void Line::LateUpdate() {
  if (Object().Version() != seen_) RepositionLater();
  Settle();
  // Read after settling, so that changes made by the arrangement itself do not ask for another.
  seen_ = Object().Version();
}

void Line::Place(const std::vector<Ref<SceneObject>>& children) {
  std::vector<std::pair<SceneObject*, Box>> shown;
  float width = 0;
  for (const auto& child : children)
    if (auto box = BoundsOf(*child)) {
      shown.emplace_back(child.get(), *box);
      width += box->Width() + (shown.size() > 1 ? gap : 0);
    }
  const auto own = Get<Widget>();
  // Must come before the box is read, as that follows the width. Children of 10 and 20 with gap 5
  // and padding 3 give 41.
  if (own && hug) own->SetWidth(width + 2 * padding);
  const Box box = own ? own->GetBox() : Box{};
  float x = align == TextLayout::Left    ? box.left + padding
            : align == TextLayout::Right ? box.right - padding - width
                                         : box.Center().x - width / 2;
  for (auto& [child, b] : shown) {
    const glm::vec3 at = child->LocalPosition();
    // Brings the child's left edge to x, wherever its own origin lies: with at.x = 0 and left = -5
    // it moves to x + 5.
    Put(*child, {x + at.x - b.left, at.y});
    x += b.Width() + gap;
  }
}

void Table::Place(const std::vector<Ref<SceneObject>>& children) {
  const size_t wide = std::max(columns, 1);
  std::vector<Box> boxes;  // seen from each child's place
  std::vector<float> widths(wide, 0);
  for (const auto& child : children) {
    const glm::vec3 at = child->LocalPosition();
    // A child without bounds still takes up a cell, with no size.
    Box b = BoundsOf(*child).value_or(Box{at.x, at.y, at.x, at.y});
    boxes.push_back({b.left - at.x, b.bottom - at.y, b.right - at.x, b.top - at.y});
    float& width = widths[(boxes.size() - 1) % wide];
    width = std::max(width, b.Width());
  }
  float y = 0;
  for (size_t row = 0; row < children.size(); row += wide) {
    float x = 0, height = 0;
    for (size_t i = row; i < std::min(row + wide, children.size()); ++i) {
      // A single column leaves x alone. Otherwise left edges line up within a column, and tops
      // within a row.
      Put(*children[i], {wide == 1 ? children[i]->LocalPosition().x : x - boxes[i].left, y - boxes[i].top});
      x += widths[i - row] + gap.x;
      height = std::max(height, boxes[i].Height());
    }
    y -= height + gap.y;
  }
}
