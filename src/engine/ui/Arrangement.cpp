#include "engine/ui/Arrangement.h"

#include "engine/Tween.h"

namespace {
COMPONENT(Grid, a("cell", &Grid::cell), a("perLine", &Grid::perLine), a("flow", &Grid::flow),
          a("centred", &Grid::centred), a("slides", &Grid::slides));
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
  auto earlier = [&](const Ref<SceneObject>& a, const Ref<SceneObject>& b) { return before && before(*a, *b); };
  for (const auto& child : Object().Children())
    if (Ref<SceneObject> c = child; c->ActiveSelf())
      shown.insert(std::upper_bound(shown.begin(), shown.end(), c, earlier), c);
  return shown;
}

void Arrangement::Reposition() {
  waiting_ = false;
  Place(Shown());
  placed_ = true;
  onReposition();
}

void Arrangement::Put(SceneObject& child, glm::vec2 at) const {
  const glm::vec3 to(at, child.LocalPosition().z);
  if (slides) Tween::KillOf(&child);
  if (slides && placed_ && child.Active()) Tween::MoveLocal(&child, to, kSlide);
  else child.SetLocalPosition(to);
}

Ref<SceneObject> Grid::AddRow(const SceneObject& row) {
  RepositionLater();
  return row.Clone(&Object());
}

void Grid::Place(const std::vector<Ref<SceneObject>>& children) {
  const int count = static_cast<int>(children.size()), line = perLine > 0 ? perLine : std::max(count, 1);
  const int last = std::min(line, count) - 1, lines = (count + line - 1) / line;
  const glm::vec2 extent = (flow == Across ? glm::vec2(last, lines - 1) : glm::vec2(lines - 1, last)) * cell;
  const glm::vec2 first = centred && count ? glm::vec2(-extent.x, extent.y) / 2.f : glm::vec2(0);
  for (int i = 0; i < count; ++i) {
    const int along = i % line, across = i / line;
    const glm::vec2 at = flow == Across ? glm::vec2(along, -across) : glm::vec2(across, -along);
    Put(*children[i], first + at * cell);
  }
}

void Table::Place(const std::vector<Ref<SceneObject>>& children) {
  const size_t wide = std::max(columns, 1);
  std::vector<Box> boxes;  // seen from each child's place
  std::vector<float> widths(wide, 0);
  for (const auto& child : children) {
    const glm::vec3 at = child->LocalPosition();
    Box b = BoundsOf(*child).value_or(Box{at.x, at.y, at.x, at.y});
    boxes.push_back({b.left - at.x, b.bottom - at.y, b.right - at.x, b.top - at.y});
    float& width = widths[(boxes.size() - 1) % wide];
    width = std::max(width, b.Width());
  }
  float y = 0;
  for (size_t row = 0; row < children.size(); row += wide) {
    float x = 0, height = 0;
    for (size_t i = row; i < std::min(row + wide, children.size()); ++i) {
      Put(*children[i], {wide == 1 ? children[i]->LocalPosition().x : x - boxes[i].left, y - boxes[i].top});
      x += widths[i - row] + gap.x;
      height = std::max(height, boxes[i].Height());
    }
    y -= height + gap.y;
  }
}
