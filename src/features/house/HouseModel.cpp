/*
 * Builds the house from a HousePlan: the base, a floor and four walls for each room, the pillars
 * and the lawn. Solid makes the bodies and Surface the pictures on them, and Build places both in
 * cells counted from the middle of the house. Floors and walls are appended in the order of the
 * plan's rooms, so that a room's number leads to its entries in RoomFloorsList and roomWalls.
 * Awake has to set the object's position before Build, which takes it back for the body.
 */
#include <fmt/format.h>

#include "engine/draw3d/Collider.h"
#include "engine/Template.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/DollObjectItem.h"

// The building, put together from the plan of its rooms. Each room has walls of its own on all four sides; those that look
// the same way are one object, so that they vanish together. Walls and floors wear pictures, each side in another shade.
namespace {
COMPONENT(DollHouseFloor);

constexpr float kDoll = Footprint::kDollHeight, kCell = Footprint::kCell;
constexpr float kHeight = 1.5f * kDoll;
constexpr float kPaperWidth = 0.88f * kDoll, kTileWidth = 0.64f * kDoll;  // of a picture, before it repeats
constexpr float kInner = 0.03f;                                           // how far an inner wall stands in its room
constexpr float kOuterDepth = 0.3f;
constexpr GridDir kSides[] = {GridDir::FRONT, GridDir::BEHIND, GridDir::RIGHT, GridDir::LEFT};  // as in wallList
constexpr glm::vec3 kShades[] = {{.92f, .87f, .97f}, {1, 1, 1}, {.95f, .91f, .98f}, {.86f, .79f, .95f}};

// Shapes are measured in doll heights and scaled up by kDoll, so callers divide their lengths by
// kDoll first.
Ref<SceneObject> Solid(SceneObject& parent, const std::string& shape, const glm::vec3& at) {
  const Ref<SceneObject> object = SceneObject::Create("solid", &parent);
  object->SetLocalPosition(at);
  const Ref<ModelRenderer> renderer = object->Add<ModelRenderer>();
  renderer->still = true;
  renderer->SetShape(fmt::format("{} scale={}", shape, kDoll));
  return object;
}

Ref<PictureRenderer> Surface(SceneObject& parent, const glm::vec3& at, const glm::vec2& size, const glm::vec2& tile,
                             const glm::vec3& shade) {
  const Ref<SceneObject> object = SceneObject::Create("surface", &parent);
  object->SetLocalPosition(at);
  const Ref<PictureRenderer> surface = object->Add<PictureRenderer>();
  surface->size = size;
  surface->order = -10;  // under all shadows
  // How often the picture repeats. A wall 4.4 doll heights long with paper 0.88 wide gets 5
  // repeats along it, and 1 upwards because the tile is as high as the wall.
  surface->OwnMaterial().tiling = size / tile;
  surface->OwnMaterial().colour = glm::vec4(shade, 1);
  return surface;
}
}  // namespace

void DollHouseFloor::Awake() {
  // The model of the smallest house has its origin above its floor.
  if (address == 1) Object().SetLocalPosition({0.004429199f, 1.67f, -0.007297119f});
  Build(HousePlan::Of(address));
}

void DollHouseFloor::Build(const HousePlan& plan) {
  SceneObject* body = SceneObject::Create("body", &Object()).get();
  // Cancels the offset of the object, so that the plan's middle lies at the parent's origin also
  // for address 1.
  body->SetLocalPosition(-Object().LocalPosition());
  grid = SceneObject::Create("grid", body)->Add<DollGrid>();
  grid->Init(address);
  for (auto& side : wallList) side = SceneObject::Create("wall", body);

  const glm::vec2 size(static_cast<float>(plan.columns) * kCell, static_cast<float>(plan.rows) * kCell);
  const glm::vec2 half = size / 2.f;
  Solid(*body, fmt::format("house.base width={} deep={}", size.x / kDoll, size.y / kDoll), {0, 0, 0});
  const Ref<BoxCollider> ground = SceneObject::Create("ground", body)->Add<BoxCollider>();
  // The top of the box is at -0.1 + 0.2 / 2 = 0, level with the floors.
  ground->centre = {0, -0.1f, 0}, ground->size = {size.x, 0.2f, size.y};

  // x and z of the line before that column or row
  auto line = [&](int number, float half) { return static_cast<float>(number) * kCell - half; };
  for (size_t i = 0; i < plan.rooms.size(); ++i) {
    const HousePlan::Room& room = plan.rooms[i];
    // The second part of these vectors is z, as the plan lies flat.
    const glm::vec2 low(line(room.column, half.x), line(room.row, half.y));
    const glm::vec2 wide(static_cast<float>(room.columns) * kCell, static_cast<float>(room.rows) * kCell);
    const glm::vec2 middle = low + wide / 2.f;
    RoomFloorsList.push_back(Surface(*body, {middle.x, 0, middle.y}, wide, glm::vec2(kTileWidth), glm::vec3(1)));
    // A picture is made upright and has to be laid down.
    RoomFloorsList.back()->Object().SetLocalAngles({90, 0, 0});
    roomWalls.emplace_back();
    for (size_t side = 0; side < 4; ++side) {
      const bool alongX = side < 2;
      // Sides 0 and 3 lie towards greater z and x, sides 1 and 2 towards smaller.
      const float out = side == 0 || side == 3 ? 1 : -1;  // where the outside is
      const float edge = alongX ? middle.y + out * wide.y / 2 : middle.x + out * wide.x / 2;
      // Half a cell of tolerance takes up rounding. With half at 10 cells an edge at -10 differs
      // by 0 and is outer, one at 4 differs by 6 and is inner.
      const bool outer = std::abs(std::abs(edge) - (alongX ? half.y : half.x)) < kCell / 2;
      // An inner wall steps back into its own room, so that the walls of two neighbours do not
      // share one plane. With out = 1 an edge at 2 gives a face at 1.97.
      const float face = outer ? edge : edge - out * kInner, length = alongX ? wide.x : wide.y;
      const Ref<SceneObject> wall = SceneObject::Create("panel", wallList[side].get());
      wall->SetLocalPosition(alongX ? glm::vec3(middle.x, 0, face) : glm::vec3(face, 0, middle.y));
      wall->SetLocalRotation(DollObjectItem::DirToQuat(kSides[side]));
      const float depth = outer ? kOuterDepth : kInner;
      Solid(*wall, fmt::format("house.wall length={} depth={}", length / kDoll, depth / kDoll),
            {0, 0, depth / 2 + 0.005f});
      roomWalls.back().push_back(
          Surface(*wall, {0, kHeight / 2, -0.005f}, {length, kHeight}, {kPaperWidth, kHeight}, kShades[side]));
    }
  }

  constexpr float kBeyond = 0.15f;  // pillars stand in the outer walls' middle
  for (glm::vec2 corner : {glm::vec2(-1, -1), glm::vec2(-1, 1), glm::vec2(1, 1), glm::vec2(1, -1)}) {
    const glm::vec2 at = corner * (half + kBeyond);
    cylinder.push_back(Solid(*body, "house.pillar", {at.x, 0, at.y}));
  }
  // Pillars where a room begins partway along an outer side. The numbers differ from wallList: 0
  // is the side of low z, 1 of low x, 2 of high z and 3 of high x. An entry stays null if no room
  // begins within that side.
  cylinderMHouse.resize(4);
  for (const HousePlan::Room& room : plan.rooms) {
    auto begins = [&](size_t side, float x, float z) {
      cylinderMHouse[side] = Solid(*body, "house.pillar", {x, 0, z});
    };
    const float x = line(room.column, half.x), z = line(room.row, half.y);
    if (room.column > 0 && room.row == 0) begins(0, x, -half.y - kBeyond);
    if (room.row > 0 && room.column == 0) begins(1, -half.x - kBeyond, z);
    if (room.column > 0 && room.row + room.rows == plan.rows) begins(2, x, half.y + kBeyond);
    if (room.row > 0 && room.column + room.columns == plan.columns) begins(3, half.x + kBeyond, z);
  }
  const Ref<SceneObject> lawn = Solid(*body, "house.lawn", {0, 0, 0});
  const Ref<BoxCollider> meadow = lawn->Add<BoxCollider>();
  // The top is at -0.65, below the ground box, so a ray from above meets the house's ground first.
  meadow->centre = {0, -0.75f, 0}, meadow->size = {150, 0.2f, 130};
  // Listed apart from the building so that it can be hidden.
  hideObject.push_back(lawn);
}

// Rooms are numbered from 1. Numbers outside the plan are drawn to the nearest room: with 5 rooms,
// 0 gives the first and 9 the fifth.
glm::vec3 DollHouseFloor::MiddleOfRoom(int room) const {
  return RoomFloorsList[static_cast<size_t>(std::clamp<int>(room, 1, static_cast<int>(RoomFloorsList.size())) - 1)]
      ->Object()
      .Position();
}
