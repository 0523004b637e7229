// stills OUT FILE...: draws small scenes, written as content/stills/NAME.xml, as the pictures OUT/NAME.png that screens show.
// They read like templates: a shape with its light, dolls at their places, and the camera's view.
//   <object class="Still" size="450,250" eye="0,1.5,7.4" to="0,.93,0" angle="20.5">
//     <modelRenderer shape="booth curtain=#3f9a86"/>
//     <object class="Sitter" who="7" at="1.1,0,.25" turn="0,-22,0" handL="-.2,.62,.05"/>
//   </object>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/draw/Device.h"
#include "engine/Template.h"
#include "figures/Figures.h"
#include "tools/Photograph.h"
#include "tools/RoundCorners.h"

namespace {
constexpr int kScale = 2;  // pixels of a unit

class Still : public Component {
 public:
  glm::vec2 size{100, 100};
  glm::vec3 eye{0, 1, 5}, to{0, 1, 0};
  float angle = 20, round = 0;  // its corners

  Picture Draw() const {
    Picture picture = Photograph(eye, to, angle, size, kScale);
    if (round) RoundCorners(picture, round * kScale);
    return picture;
  }
};

// A doll that stands still, her hands where they are told to be.
class Sitter : public Component {
 public:
  int who = 1;
  std::string look;  // of a doll who is no character: the values of the shape "doll"
  std::optional<glm::vec3> handL, handR, head;
  bool asleep = false;  // without eyes: their lids are another shape
  void SetHandL(glm::vec3 at) { handL = at; }
  void SetHandR(glm::vec3 at) { handR = at; }
  void SetHead(glm::vec3 turn) { head = turn; }

  void Awake() override {
    const Ref<SceneObject> girl = look.empty() ? Character() : SceneObject::Create("doll", &Object());
    if (!look.empty()) girl->Add<ModelRenderer>()->SetShape("doll " + look);
    if (handL) girl->Find("handL")->SetLocalPosition(*handL);
    if (handR) girl->Find("handR")->SetLocalPosition(*handR);
    if (head) girl->Find("head")->SetLocalAngles(*head);
    if (asleep) girl->Find("eyes")->SetLocalScale(glm::vec3(0));
  }

 private:
  Ref<SceneObject> Character() {
    auto girl = Figures::Prototype({.id = who})->Clone(&Object());
    girl->SetLocalScale(glm::vec3(1 / Figures::kHeight));
    for (const char* hand : {"weaponBone", "weaponBoneL"})
      girl->Find(hand)->SetLocalScale(glm::vec3(0));  // holds nothing
    return girl;
  }
};
COMPONENT(Still, a("size", &Still::size), a("eye", &Still::eye), a("to", &Still::to), a("angle", &Still::angle),
          a("round", &Still::round));
COMPONENT(Sitter, a("who", &Sitter::who), a("look", &Sitter::look), a("handL", &Sitter::SetHandL),
          a("handR", &Sitter::SetHandR), a("head", &Sitter::SetHead), a("asleep", &Sitter::asleep));

bool Draw(const std::filesystem::path& file, const std::filesystem::path& out) {
  std::ifstream in(file, std::ios::binary);
  const std::string xml{std::istreambuf_iterator<char>(in), {}};
  Ref<SceneObject> scene = Template::Parse(xml, file.stem().string())->Clone(nullptr);
  const bool saved = scene->Get<Still>()->Draw().SavePng(out / (file.stem().string() + ".png"));
  scene->DestroyNow();
  return saved;
}
}  // namespace

int main(int argc, char** argv) {
  if (argc < 3) return std::fputs("usage: stills OUT FILE...\n", stderr), 2;
  std::filesystem::create_directories(argv[1]);
  if (!Device::Open(16, 16)) return 1;
  for (int i = 2; i < argc; ++i)
    if (!Draw(argv[i], argv[1])) return std::fprintf(stderr, "cannot draw %s\n", argv[i]), 1;
  Device::Close();
  return 0;
}
