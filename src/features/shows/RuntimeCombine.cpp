/*
 * Joins the models and the pictures below an object once, in Awake, and hides the originals.
 * Models have their poses brought into the object's space and are added to one model; pictures are
 * painted into cells of one sheet, and their corners are kept for drawing together. The two halves
 * share only the way their parts are gathered.
 */
#include "features/shows/RuntimeCombine.h"

#include "engine/draw/Target.h"
#include "engine/Template.h"

namespace {
constexpr int kSheet = 1024, kPadding = 10;  // pixels
using SpacePainter::Corner;
constexpr glm::vec2 kCorners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};

// Many flat pictures that share a texture.
class CombinedPictures : public Renderer {
 public:
  std::vector<Corner> corners;  // in its own space
  void DrawSeeThrough(const glm::mat4&) override {
    // The copy is moved to world space and tinted at each draw; the stored corners stay as they
    // are, or the changes would pile up.
    std::vector<Corner> here = corners;
    for (Corner& c : here) c.at = Object().ToWorld(c.at), c.colour *= tint;
    SpacePainter::Quads(here, SpacePainter::Look::Picture, SharedMaterial()->texture.get(), false, true);
  }
  Bounds LocalBounds() const override {
    Bounds all;
    for (const Corner& c : corners) all.Add(c.at);
    return all;
  }
};
COMPONENT(RuntimeCombine);

template <class T>
std::vector<Ref<T>> PartsOf(const SceneObject& whole) {
  auto parts = whole.GetAllInChildren<T>();
  // The object's own renderer is no part: hiding its object would hide the combined result too.
  std::erase_if(parts, [&](const Ref<T>& part) { return &part->Object() == &whole; });
  return parts;
}
}  // namespace

void RuntimeCombine::Awake() {
  CombineModels();
  CombinePictures();
}

void RuntimeCombine::CombineModels() {
  const auto parts = PartsOf<ModelRenderer>(Object());
  if (parts.empty()) return;
  auto whole = New<Model>();
  whole->solids = New<Mesh>(), whole->soft = New<SoftMesh>();
  // Undoes the object's own placement: with the object at x = 5, a bone at x = 7 comes to x = 2.
  const glm::mat4 toHere = glm::inverse(Object().World());
  for (const Ref<ModelRenderer>& part : parts) {
    const Rec<Model> model = part->GetModel();
    if (!model) continue;
    std::vector<glm::mat4> pose = part->Pose();
    for (glm::mat4& bone : pose) bone = toHere * bone;
    if (model->solids) whole->solids->Add(*model->solids, pose, part->Colour());
    if (model->soft) whole->soft->Add(*model->soft, pose, part->Colour());
  }
  for (const Ref<ModelRenderer>& part : parts) part->Object().SetActive(false);
  Object().GetOrAdd<ModelRenderer>()->SetModel(whole);
}

// Each picture gets a cell of the sheet, and is stretched to fill it.
void RuntimeCombine::CombinePictures() {
  const auto parts = PartsOf<PictureRenderer>(Object());
  if (parts.empty()) return;
  // The smallest square grid that holds them all: 5 pictures give ceil(2.24) = 3 cells a line, and
  // the one with i = 4 lies in column 1, row 1.
  const auto perLine = static_cast<int>(std::ceil(std::sqrt(parts.size())));
  const float cell = 1.f / static_cast<float>(perLine), padding = static_cast<float>(kPadding) / kSheet;
  const Target sheet(kSheet, kSheet);
  sheet.Clear();
  SpacePainter::Begin({});
  const Ref<CombinedPictures> whole = Add<CombinedPictures>();
  for (int i = 0; i < static_cast<int>(parts.size()); ++i) {
    const PictureRenderer& part = *parts[static_cast<size_t>(i)];
    const Rec<Material> material = part.SharedMaterial() ? part.SharedMaterial() : New<Material>();
    const glm::vec2 low = glm::vec2(i % perLine, i / perLine) * cell + padding / 2;
    Corner drawn[4];
    for (int n = 0; n < 4; ++n) {
      // Half the padding stays free on each side, 5 pixels of 1024, so neighbours are 10 pixels
      // apart and filtering at an edge doesn't take in the next picture.
      const glm::vec2 corner = kCorners[n], at = low + corner * (cell - padding);
      // Painted in white, since the part's own colour goes into the final corners; in both places
      // it would count twice.
      drawn[n] = {glm::vec3(at * 2.f - 1.f, 0), glm::vec2(corner.x, 1 - corner.y) * material->tiling + material->offset,
                  glm::vec4(1)};
      const glm::vec3 world = part.Object().ToWorld({(corner - 0.5f) * part.size, 0});
      whole->corners.push_back({Object().ToLocal(world), at, part.Colour()});
    }
    SpacePainter::Quads(drawn, SpacePainter::Look::Picture, material->texture.get(), false, false);
    part.Object().SetActive(false);
  }
  SpacePainter::End();
  whole->OwnMaterial().texture = sheet.Colour();
}
