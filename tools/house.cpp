// house OUT: draws doll houses as pictures: a handsome one that the guide shows as an example,
// OUT/bundle/DollHouse/Texture/Common/DollHouse_Model.png, and the larger ones that can be bought,
// OUT/bundle/BigBackground/DollHouse/dollhouse_middle_bg.png and dollhouse_big_bg.png. The build runs it when their shapes
// have changed.
#include <cstdio>
#include <filesystem>

#include "engine/draw/Device.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "figures/Figures.h"

namespace {
// The text in shape serves Draw twice: as the name of the scene object and as what SetShape reads,
// so settings such as "color=#b79be6" may follow the shape's name after a space. The turn is in
// degrees about the upright axis; an entry that leaves it out stands unturned.
struct Thing {
  const char* shape;
  glm::vec3 at;  // in doll heights
  float turn = 0;
};
// Rugs are raised by .01 above the height at which the furniture stands, so a table can share a
// rug's place. What hangs on walls carries its own height, such as .99 for the window.
const std::vector<Thing> kHome = {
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
// Uses the same measure and the same degrees as Thing. Draw shrinks the figure to a height of one,
// so a seat at .265 is about a quarter of a doll above the floor.
struct Doll {
  int id;
  const char* pose;
  glm::vec3 at;
  float turn;
};
// Nothing but the numbers ties a doll to her seat. Doll 1 at x .52 sits on the sofa at .3, doll 3
// shares the armchair's turn of 90, and doll 2 the bed's turn of -90. When a piece in kHome moves,
// its doll must be moved by hand.
const std::vector<Doll> kAtHome = {{1, "sitPose1", {.52f, .265f, -1.28f}, 0},
                                   {3, "sitPose3", {-1.72f, .265f, .1f}, 90},
                                   {2, "liePose1", {1.45f, .29f, 1.06f}, -90},
                                   {4, "standPose2", {-.72f, 0, 1.08f}, -40}};

// The garden is scaled by 1.45 to go round the larger building; the furniture keeps its size and
// is only spread wider.
const std::vector<Thing> kVilla = {{"house.garden scale=1.45", {}},
                                   {"villa.middle", {}},
                                   {"furniture.shelf", {3.2f, 0, -2.2f}},
                                   {"furniture.sofa", {1.9f, 0, -2.05f}},
                                   {"furniture.lamp", {.95f, 0, -2.2f}},
                                   {"furniture.window", {1.9f, .99f, -2.4f}},
                                   {"furniture.rug color=#b79be6", {1.6f, .01f, -.3f}},
                                   {"furniture.table", {1.6f, 0, -.3f}},
                                   {"furniture.piano", {3.4f, 0, -.6f}, -90},
                                   {"furniture.stool", {2.95f, 0, -.6f}},
                                   {"furniture.armchair color=#f2a33c", {3.3f, 0, 1.2f}, -90},
                                   {"furniture.plant", {3.35f, 0, 2.1f}},
                                   {"furniture.clock", {3.68f, 1.12f, .4f}, -90},
                                   {"furniture.bed", {-1.5f, 0, -1.6f}},
                                   {"furniture.cabinet", {-2.8f, 0, -2.2f}},
                                   {"furniture.picture", {-2.8f, 1.1f, -2.4f}},
                                   {"furniture.rug color=#7fd8c8", {-1.9f, .01f, 1.3f}},
                                   {"furniture.swing", {-.8f, 0, .6f}, 60},
                                   {"furniture.chair", {-3.1f, 0, 1.4f}, 90},
                                   {"furniture.teddy", {.6f, 0, 1.9f}, -20}};
// Doll 1 belongs to the sofa at {1.9, 0, -2.05} in kVilla and must move with it; the others stand
// on the floor at height 0.
const std::vector<Doll> kInVilla = {{1, "sitPose1", {2.1f, .265f, -1.95f}, 0},
                                    {3, "standPose2", {.6f, 0, .4f}, -40},
                                    {10, "standPose1", {-1.9f, 0, 1.2f}, -40}};

const std::vector<Thing> kCastle = {{"house.garden scale=1.75", {}},
                                    {"villa.large", {}},
                                    {"furniture.sofa color=#b79be6", {2.6f, 0, -2.65f}},
                                    {"furniture.shelf", {3.9f, 0, -2.8f}},
                                    {"furniture.window", {2.6f, .99f, -3}},
                                    {"furniture.piano", {4.05f, 0, -1.2f}, -90},
                                    {"furniture.rug color=#ffc66b", {2.5f, .01f, -1.2f}},
                                    {"furniture.table", {2.5f, 0, -1.2f}},
                                    {"piece.moonBed color=#5a6cc0 second=#ffd978", {-.6f, 0, -2.2f}},
                                    {"furniture.cabinet", {-1.9f, 0, -2.8f}},
                                    {"furniture.lamp", {-3, 0, -2.8f}},
                                    {"furniture.picture", {-1.9f, 1.1f, -3}},
                                    {"furniture.armchair", {-3.6f, 0, -1.2f}, 90},
                                    {"furniture.armchair color=#f59ab5", {3.9f, 0, 1.4f}, -90},
                                    {"furniture.rug color=#ff9db4", {1.6f, .01f, 1.7f}},
                                    {"furniture.swing", {.3f, 0, 1}, 30},
                                    {"furniture.plant", {4, 0, 2.6f}},
                                    {"furniture.clock", {4.33f, 1.12f, .9f}, -90},
                                    {"furniture.rug color=#7fd8c8", {-2.8f, .01f, 1.8f}},
                                    {"furniture.stool", {-3.8f, 0, 1.2f}},
                                    {"furniture.teddy", {-1.7f, 0, 1.1f}, -20}};
// Doll 1 sits on the sofa and doll 2 lies on the moon bed of kCastle, here with a turn of 0
// because this bed isn't turned, unlike the one in kHome.
const std::vector<Doll> kInCastle = {{1, "sitPose1", {2.8f, .265f, -2.55f}, 0},
                                     {2, "liePose1", {-.6f, .29f, -2.15f}, 0},
                                     {3, "standPose2", {1.7f, 0, 1.7f}, -40},
                                     {4, "standPose1", {-2.8f, 0, 1.7f}, -40},
                                     {10, "standPose2", {.9f, 0, -1}, -40}};

// Holds references to the lists, not copies. The lists stand above kShots in the same file, so
// they are built before it and live as long as the program.
struct Shot {
  // Path below the bundle folder, without the ending: Draw adds ".png".
  const char* file;
  const std::vector<Thing>& things;
  const std::vector<Doll>& dolls;
  int width, height;
  float away;       // of the camera
  glm::vec2 aside;  // it looks so far to the right and up, as something lies over the picture's right
};
// The larger the house, the farther the camera: 12.9, 23.5 and 27.5 units. The field of view is
// the same for all, so a house that grows needs a larger distance here to fit.
const Shot kShots[] = {
    {"DollHouse/Texture/Common/DollHouse_Model", kHome, kAtHome, 960, 540, 12.9f, {0, 0}},
    {"BigBackground/DollHouse/dollhouse_middle_bg", kVilla, kInVilla, 1200, 720, 23.5f, {2.3f, .45f}},
    {"BigBackground/DollHouse/dollhouse_big_bg", kCastle, kInCastle, 1200, 720, 27.5f, {2.7f, .5f}}};

// Everything of one picture, the camera included, hangs under a single root. Camera::Draw isn't
// told what to draw, so the root must be gone before the next shot is set up, or two houses would
// stand in one another. Returns whether the picture could be written.
bool Draw(const Shot& shot, const std::filesystem::path& bundle) {
  Device::SetSize(shot.width, shot.height);
  const Ref<SceneObject> scene = SceneObject::Create("house");

  for (const Thing& thing : shot.things) {
    const Ref<SceneObject> object = SceneObject::Create(thing.shape, scene.get());
    object->SetPosition(thing.at);
    object->SetAngles({0, thing.turn, 0});
    object->Add<ModelRenderer>()->SetShape(thing.shape);
  }
  for (const Doll& doll : shot.dolls) {
    const Ref<SceneObject> girl = Figures::Prototype({doll.id})->Clone(scene.get());
    girl->SetPosition(doll.at);
    girl->SetAngles({0, doll.turn, 0});
    // Makes the doll one unit tall whatever the figure's own measure is, which is what lets the
    // lists count in doll heights.
    girl->SetLocalScale(1 / Figures::kHeight);
    // Shrinks the weapon to nothing, as the dolls are at home. The bone must exist under this
    // name, since the result of Find is used at once.
    girl->Find("weaponBone")->SetLocalScale(0);
    girl->Get<Animator>()->Play(doll.pose, 0);
    // No time passes here; the call puts the pose on the figure, for no loop runs that would do so
    // before the single drawing.
    girl->Get<Animator>()->Advance(0);
  }
  const Ref<Camera> camera = SceneObject::Create("eye", scene.get())->Add<Camera>();
  // The nearest distance of 5 stays well in front of the house even in the closest shot, where the
  // camera is 12.9 units from its middle.
  camera->fieldOfView = 27, camera->nearest = 5, camera->farthest = 100;
  // The angles come before the position, because Right, Up and Forward below are taken from them.
  camera->Object().SetAngles({35, -223, 0});
  const SceneObject& eye = camera->Object();
  // Steps back from a point just above the floor's middle. At 12.9 units and 35 degrees down the
  // camera stands about 7.6 high. Moving it aside by {2.3, .45} keeps its direction, so the house
  // slides left and down in the picture and leaves the right free.
  camera->Object().SetPosition(glm::vec3(0, .2f, 0) + eye.Right() * shot.aside.x + eye.Up() * shot.aside.y -
                               eye.Forward() * shot.away);
  // As a child of the camera the sky follows its place and angles, so it needs no numbers of its
  // own for each shot.
  const Ref<SceneObject> sky = SceneObject::Create("sky", &camera->Object());
  sky->SetLocalAngles({0, 180, 0});
  sky->Add<ModelRenderer>()->SetShape("house.sky");
  Device::Frame().Clear();
  Camera::Draw();
  const Picture picture = Device::Capture();
  // Takes the things, dolls, camera and sky along; the picture has been captured by then.
  scene->DestroyNow();
  const std::filesystem::path file = bundle / (std::string(shot.file) + ".png");
  std::filesystem::create_directories(file.parent_path());
  return picture.SavePng(file);
}
}  // namespace

// Returns 2 for a wrong call and 1 when the device can't be opened or a picture can't be saved. It
// stops at the first failure; pictures written before that stay.
int main(int argc, char** argv) {
  if (argc != 2) return std::fputs("usage: house OUT\n", stderr), 2;
  // The size is only a start: Draw sets the one that each shot wants.
  if (!Device::Open(960, 540)) return 1;
  for (const Shot& shot : kShots)
    if (!Draw(shot, std::filesystem::path(argv[1]) / "bundle"))
      return std::fputs("cannot write the houses\n", stderr), 1;
  Device::Close();
  return 0;
}
