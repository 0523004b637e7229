// house OUT: draws a handsome doll house as a picture, which the guide shows as an example:
// OUT/bundle/DollHouse/Texture/Common/DollHouse_Model.png. The build runs it when its shapes have changed.
#include <cstdio>
#include <filesystem>

#include "engine/draw/Device.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "figures/Figures.h"

namespace {
struct Thing {
  const char* shape;
  glm::vec3 at;  // in doll heights
  float turn = 0;
};
const Thing kThings[] = {
    {"house.garden", {}},
    {"house.room", {}},
    {"furniture.shelf", {1.6f, 0, -1.5f}},
    {"furniture.sofa", {.3f, 0, -1.36f}},
    {"furniture.lamp", {-.5f, 0, -1.5f}},
    {"furniture.cabinet", {-1.18f, 0, -1.48f}},
    {"furniture.plant", {-1.93f, 0, -1.48f}},
    {"piece.moonBed color=#5a6cc0 second=#ffd978", {1.4f, 0, 1.06f}, -90},
    {"furniture.piano", {1.98f, 0, -.3f}, -90},
    {"furniture.stool", {1.52f, 0, -.3f}},
    {"furniture.rug color=#b79be6", {-.66f, .01f, .1f}},
    {"furniture.table", {-.66f, 0, .1f}},
    {"furniture.armchair", {-1.76f, 0, .1f}, 90},
    {"furniture.teddy", {-1.9f, 0, 1.4f}, -20},
    {"furniture.window", {.28f, .99f, -1.72f}},
    {"furniture.picture", {-.62f, 1.08f, -1.72f}},
    {"furniture.clock", {2.16f, 1.12f, .95f}, -90},
};
struct Doll {
  int id;
  const char* pose;
  glm::vec3 at;
  float turn;
};
const Doll kDolls[] = {{1, "sitPose1", {.52f, .265f, -1.28f}, 0},
                       {3, "sitPose3", {-1.72f, .265f, .1f}, 90},
                       {2, "liePose1", {1.45f, .29f, 1.06f}, -90},
                       {4, "standPose2", {-.72f, 0, 1.08f}, -40}};
}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) return std::fputs("usage: house OUT\n", stderr), 2;
  if (!Device::Open(960, 540)) return 1;
  for (const Thing& thing : kThings) {
    const Ref<SceneObject> object = SceneObject::Create(thing.shape);
    object->SetPosition(thing.at);
    object->SetAngles({0, thing.turn, 0});
    object->Add<ModelRenderer>()->SetShape(thing.shape);
  }
  for (const Doll& doll : kDolls) {
    const Ref<SceneObject> girl = Figures::Prototype({doll.id})->Clone(nullptr);
    girl->SetPosition(doll.at);
    girl->SetAngles({0, doll.turn, 0});
    girl->SetLocalScale(1 / Figures::kHeight);
    girl->Find("weaponBone")->SetLocalScale(0);
    girl->Get<Animator>()->Play(doll.pose, 0);
    girl->Get<Animator>()->Advance(0);
  }
  const Ref<Camera> camera = SceneObject::Create("eye")->Add<Camera>();
  camera->fieldOfView = 27, camera->nearest = 5, camera->farthest = 100;
  camera->Object().SetAngles({35, -223, 0});
  camera->Object().SetPosition(glm::vec3(0, .2f, 0) - camera->Object().Forward() * 12.9f);
  const Ref<SceneObject> sky = SceneObject::Create("sky", &camera->Object());
  sky->SetLocalAngles({0, 180, 0});
  sky->Add<ModelRenderer>()->SetShape("house.sky");
  Device::Frame().Clear();
  Camera::Draw();
  const std::filesystem::path folder = std::filesystem::path(argv[1]) / "bundle/DollHouse/Texture/Common";
  std::filesystem::create_directories(folder);
  if (!Device::Capture().SavePng(folder / "DollHouse_Model.png"))
    return std::fputs("cannot write the house\n", stderr), 1;
  Device::Close();
  return 0;
}
