/*
 * Turns two markup attributes into named child objects: each setter cuts its range or text into
 * positions, and AddPlace hangs one object under this one for each of them.
 */
#include "figures/Footprint.h"

#include <fmt/format.h>

#include "engine/Template.h"

void Footprint::AddPlace(const std::string& name, const glm::vec3& at) {
  Rec<SceneObject> place = SceneObject::CreatePrototype(name);
  place->SetParent(&Object());
  place->SetLocalPosition(at);
}

void Footprint::SetCells(glm::vec4 cells) {
  constexpr float kArrowBeyond = 1.1f;  // of the last cell's middle
  // Counts the cells other than the origin: -3,-1,6,2 gives 10 by 4 points, Point000 at the origin
  // and Point001 to Point039 row by row.
  int number = 0;
  for (float z = cells.y; z <= cells.w; ++z)
    for (float x = cells.x; x <= cells.z; ++x)  // the one at the origin is the pivot of turns
      AddPlace(fmt::format("Point{:03}", x == 0 && z == 0 ? 0 : ++number), glm::vec3(x, 0, z) * kCell);
  // For the same cells the middle is 1.5, 0.5, so "l" stands at 7.1, 0, 0.5 cells.
  const float x = (cells.x + cells.z) / 2, z = (cells.y + cells.w) / 2;
  AddPlace("l", glm::vec3(cells.z + kArrowBeyond, 0, z) * kCell);
  AddPlace("r", glm::vec3(cells.x - kArrowBeyond, 0, z) * kCell);
  AddPlace("f", glm::vec3(x, 0, cells.w + kArrowBeyond) * kCell);
  AddPlace("b", glm::vec3(x, 0, cells.y - kArrowBeyond) * kCell);
}

void Footprint::SetSlots(std::string_view places) {
  for (int number = 0; !places.empty(); ++number) {
    // The last entry has no semicolon after it, so find's npos is cut down to the text's length.
    const size_t end = std::min(places.find(';'), places.size());
    glm::vec3 at{0};
    if (!FromText(places.substr(0, end), at)) return;
    AddPlace(fmt::format("slot{}", number), at);
    places.remove_prefix(std::min(end + 1, places.size()));
  }
  AddPlace("lookPoint", {0, 0, 1});
}

COMPONENT(Footprint, a("cells", &Footprint::SetCells), a("slots", &Footprint::SetSlots));
