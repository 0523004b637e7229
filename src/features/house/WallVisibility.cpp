#include "engine/draw3d/Camera.h"
#include "entities/DollHouseItem.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/WallItem.h"

// Which walls stand between the viewer and the rooms, by the angle from which the house is seen.
namespace {
enum Side { kFront, kBehind, kRight, kLeft, kNone = -1 };  // as in wallList: +z, -z, -x, +x
struct InTheWay {
  int a, b = kNone;
};

InTheWay Walls(const glm::vec3& seenFrom) {
  const float angle = glm::degrees(std::acos(seenFrom.z / glm::length(seenFrom)));  // from +z
  auto between = [angle](float from, float to) { return from < angle && angle < to; };
  if (seenFrom.z > 0) {  // nearly square to a wall, only that one is in the way
    if (between(0, 10)) return {kFront};
    if (seenFrom.x > 0) return between(86, 90) ? InTheWay{kLeft} : InTheWay{kFront, kLeft};
    return {kFront, kRight};
  }
  if (between(170, 180)) return {kBehind};
  if (angle > 135 ? seenFrom.x < 0 : seenFrom.x <= 0)
    return between(90, 100) ? InTheWay{kRight} : InTheWay{kBehind, kRight};
  return {kBehind, kLeft};
}

void Show(const Ref<SceneObject>& object, bool on) {
  if (object && object->ActiveSelf() != on) object->SetActive(on);
}
}  // namespace

void DollHouseFloor::HideWall() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const glm::vec3 from = (camera->Object().Position() - Object().Position()) * glm::vec3(1, 0, 1);
  if (glm::length(from) < 1e-4f) return;  // straight from above: all stays as it is
  const InTheWay walls = Walls(from);
  ShowWalls(walls.a, walls.b);
}

void DollHouseFloor::ShowWalls(int a, int b) {
  auto hidden = [&](int side) { return side != kNone && (side == a || side == b); };
  for (int side = 0; side < 4; ++side) Show(wallList[static_cast<size_t>(side)], !hidden(side));
  // A corner's pillar goes with both of its walls, one inside a side with that side.
  static constexpr InTheWay kCorners[] = {{kBehind, kRight}, {kFront, kRight}, {kFront, kLeft}, {kBehind, kLeft}};
  for (size_t i = 0; i < cylinder.size(); ++i) Show(cylinder[i], !(hidden(kCorners[i].a) && hidden(kCorners[i].b)));
  static constexpr int kSides[] = {kBehind, kRight, kFront, kLeft};
  for (size_t i = 0; i < cylinderMHouse.size(); ++i) Show(cylinderMHouse[i], !hidden(kSides[i]));
  for (auto& item : itemList)
    if (const auto hanging = As<WallItem>(RecBase(item.get()))) Show(&item->Object(), !hidden(hanging->wallIndex));
}
