// heads OUT: draws the heads of all figures as pictures, under the names that icons ask for:
// OUT/bundle/Icos/HeadIco/12.png and so on; the cards with their portraits, as items; who speaks in dialogues; who is
// presented at full length; and the little ones that run along the loading bar, frame by frame. `heads OUT furniture` draws
// the doll house's furniture and coin trees. The build runs it when figures or furniture have changed.
#include <cstdio>
#include <filesystem>

#include "engine/draw/Device.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Template.h"
#include "figures/Figures.h"

namespace {
constexpr int kSize = 128;
constexpr int kFurniture = 256, kTree = 384;  // their pictures also fill cards and windows
constexpr const char* kFolders[] = {"HeadIco", "BigHeadIco", "HPHeadIco", "RoleCardHead",
                                    "Boss"};  // the same, for all sizes
constexpr int kRunners[] = {4, 12, 23, 31, 47}, kRunFrames = 8;
constexpr int kCharacters = 100;
constexpr int kBust = 600;                 // pixels of who speaks in a dialogue
constexpr int kWhole = 720, kPlayed = 36;  // characters that a player can have, at full length
constexpr std::pair<int, int> kIds[] = {{1, kCharacters}, {1001, 1060}, {1144, 1144}};

// A character's card, as item 3000 + 10 × id and as the picture of the award: her portrait with a white border.
Picture Card(Picture head) {
  constexpr float kRound = 24, kBorder = 9, kHalf = kSize / 2.f;
  constexpr glm::vec3 kWhite{255}, kTop{0xCF, 0xE6, 0xFF}, kBottom{0x8F, 0xB3, 0xF0};
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const glm::vec2 corner = glm::abs(glm::vec2(x + .5f, y + .5f) - kHalf) - (kHalf - kRound);
      const float edge = kRound - glm::length(glm::max(corner, 0.f)) - std::min(std::max(corner.x, corner.y), 0.f);
      uint8_t* p = head.At(x, y);
      const glm::vec3 back = glm::mix(kTop, kBottom, static_cast<float>(y) / kSize);
      const glm::vec3 portrait = glm::mix(back, glm::vec3(p[0], p[1], p[2]), static_cast<float>(p[3]) / 255);
      const glm::vec3 colour = glm::mix(kWhite, portrait, glm::clamp(edge - kBorder, 0.f, 1.f));
      for (int c = 0; c < 3; ++c) p[c] = static_cast<uint8_t>(colour[c]);
      p[3] = static_cast<uint8_t>(255 * glm::clamp(edge, 0.f, 1.f));
    }
  return head;
}

// OUT/bundle/LoadingAnim/0_0.png: the first runner's first frame.
bool DrawRunners(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  auto eye = SceneObject::Create("eye")->Add<Camera>();
  eye->orthographic = 0.36f;
  eye->Object().SetPosition({0, 0.3f, -3});
  for (int runner = 0; runner < static_cast<int>(std::size(kRunners)); ++runner) {
    const FigureLook look{kRunners[runner]};
    auto girl = Figures::Prototype(look)->Clone(nullptr);
    girl->SetLocalAngles({0, 110, 0});
    auto animator = girl->Get<Animator>();
    animator->SetController(Figures::Controller(look));
    animator->Play("f_Run", 0);
    for (int frame = 0; frame < kRunFrames; ++frame) {
      Device::Frame().Clear();
      Camera::Draw();
      Picture picture = Device::Capture();
      picture.DivideByAlpha();
      if (!picture.SavePng(folder / (std::to_string(runner) + "_" + std::to_string(frame) + ".png"))) return false;
      animator->Advance(animator->CurrentLength() / kRunFrames);
    }
    girl->DestroyNow();
  }
  eye->Object().DestroyNow();
  return true;
}

// A thing of the doll house, seen from so many degrees to the right and above, with room around it. What hangs on a wall
// faces +x.
Picture Thing(const Ref<SceneObject>& thing, int size, float room = 1.1f, float right = 28, float above = 20) {
  auto parts = thing->GetAllInChildren<ModelRenderer>();
  std::erase_if(parts, [](auto& part) { return part->GetModel()->solids->Empty(); });  // shadows
  thing->SetLocalAngles({0, -parts.front()->Object().LocalAngles().y, 0});
  Bounds around;
  for (const auto& part : parts) around.Add(part->GetModel()->solids->GetBounds(), part->Object().World());
  constexpr float kAngle = glm::radians(20.f);
  const float yaw = glm::radians(right), pitch = glm::radians(above);
  const glm::vec3 from(std::sin(yaw) * std::cos(pitch), std::sin(pitch), std::cos(yaw) * std::cos(pitch));
  auto eye = [&](float away) {
    return glm::lookAtLH(around.Centre() + from * away, around.Centre(), glm::vec3(0, 1, 0));
  };
  Bounds seen;
  seen.Add(around, eye(1));
  SpacePainter::View view;
  view.eye = eye(std::max(seen.Size().x, seen.Size().y) / 2 * room / std::tan(kAngle / 2));
  view.projection = glm::perspectiveLH_NO(kAngle, 1.f, 0.1f, 200.f);
  view.aspect = 1;
  view.outline = 6;  // as in the small icons
  Target target(size, size, 4);
  target.Clear();
  SpacePainter::Begin(view);
  for (bool outline : {false, true})
    for (const auto& part : parts) {
      std::vector<glm::mat4> bones;
      for (const Model::Bone& bone : part->GetModel()->bones) bones.push_back(part->Object().World() * bone.rest);
      const Model& model = *part->GetModel();
      outline ? SpacePainter::Outline(model, model.Pose(bones)) : SpacePainter::Solids(model, model.Pose(bones));
    }
  SpacePainter::End();
  Picture picture = target.Read();
  picture.DivideByAlpha();
  return picture;
}

// Furniture as items; the coin trees as they hang full.
bool DrawHouse(const std::filesystem::path& bundle) {
  const std::filesystem::path trees = bundle / "DollHouse/Texture/Common";
  std::filesystem::create_directories(trees);
  for (const auto& file : std::filesystem::directory_iterator("content/templates/Doll/Model")) {
    const std::string id = file.path().stem();
    const Ref<SceneObject> piece = Template::Load("Doll/Model/" + id)->Clone(nullptr);
    if (!Thing(piece, kFurniture).SavePng(bundle / "Icos/Props" / (id + ".png"))) return false;
    piece->DestroyNow();
  }
  for (int look = 1; look <= 5; ++look) {
    const std::string number = std::to_string(look);
    const Ref<SceneObject> tree = SceneObject::Create("tree");
    tree->Add<ModelRenderer>()->SetShape("coinTree." + number);
    const Ref<SceneObject> coins = SceneObject::Create("coins", tree.get());
    coins->Add<ModelRenderer>()->SetShape("coinTree.fruit" + number + " fruit=coin");
    SceneObject::Create("turf", tree.get())->Add<ModelRenderer>()->SetShape("coinTree.turf");
    if (!Thing(tree, kTree, 1.36f, 0, 10).SavePng(trees / ("tree" + number + ".png"))) return false;
    tree->DestroyNow();
  }
  return true;
}
}  // namespace

int main(int argc, char** argv) {
  const bool furniture = argc == 3 && std::string_view(argv[2]) == "furniture";
  if (argc != 2 && !furniture) return std::fputs("usage: heads OUT [furniture]\n", stderr), 2;
  namespace fs = std::filesystem;
  const fs::path icons = fs::path(argv[1]) / "bundle/Icos";
  const fs::path busts = icons / "BattleDialogue";
  fs::create_directories(busts);
  for (const char* folder : kFolders) fs::create_directories(icons / folder);
  fs::create_directories(icons / "Props");
  if (!Device::Open(kSize, kSize)) return 1;
  if (furniture) {
    const bool drawn = DrawHouse(fs::path(argv[1]) / "bundle");
    Device::Close();
    return drawn ? 0 : (std::fputs("cannot draw the furniture\n", stderr), 1);
  }
  for (auto [first, last] : kIds)
    for (int id = first; id <= last; ++id) {
      const std::string name = std::to_string(id) + ".png";
      const fs::path head = icons / kFolders[0] / name;
      const Picture picture = Figures::Head({id}, kSize);
      if (!picture.SavePng(head)) return std::fprintf(stderr, "cannot write %s\n", head.c_str()), 1;
      if (!Figures::Bust({id}, kBust).SavePng(busts / name)) return std::fputs("cannot write the busts\n", stderr), 1;
      for (int use : {0, 9})
        if (id <= kCharacters) Card(picture).SavePng(icons / "Props" / (std::to_string(3000 + 10 * id + use) + ".png"));
      for (const char* folder : kFolders)
        if (fs::path copy = icons / folder / name; copy != head) {
          fs::remove(copy);
          fs::create_hard_link(head, copy);
        }
    }
  const fs::path wholes = fs::path(argv[1]) / "bundle/BigBackground/Role";
  fs::create_directories(wholes);
  for (int id = 1; id <= kPlayed; ++id)
    if (!Figures::Whole({id}, kWhole).SavePng(wholes / (std::to_string(id) + ".png"))) return 1;
  if (!DrawRunners(fs::path(argv[1]) / "bundle/LoadingAnim")) return std::fputs("cannot draw the runners\n", stderr), 1;
  Device::Close();
  return 0;
}
