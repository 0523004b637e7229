/*
 * Keeps the list of renderers that are on, and draws models, flat pictures and lines by handing
 * them to SpacePainter. A ModelRenderer gets its model through SetModel, which makes the bones as
 * objects below its own; Pose later reads where these stand. DrawSolids computes and stores that
 * pose, and DrawOutline and DrawSeeThrough use it again, so the solids must come first in a frame.
 * Pictures and lines have only a see-through part, whose corners are worked out at each drawing.
 */
#include "engine/draw3d/Renderer.h"

#include "engine/Content.h"
#include "engine/draw3d/Shapes.h"
#include "engine/draw3d/SpaceQuality.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/Template.h"

namespace {
std::vector<Renderer*> all;
constexpr glm::vec2 kCorners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
}  // namespace

const std::vector<Renderer*>& Renderer::All() { return all; }
void Renderer::OnEnable() { all.push_back(this); }
void Renderer::OnDisable() { std::erase(all, this); }

Material& Renderer::OwnMaterial() {
  // A shared material is copied before it can be changed, so others that show it keep their look.
  // SetMaterial clears own_, after which the next call copies again.
  if (!own_) material_ = material_ ? New<Material>(*material_) : New<Material>();
  own_ = true;
  return *material_;
}

void Renderer::SetTexture(const std::string& path) { OwnMaterial().texture = Texture::Load(Content::Find(path)); }

Bounds Renderer::WorldBounds() const {
  Bounds world;
  world.Add(LocalBounds(), Object().World());
  return world;
}

// --- ModelRenderer

void ModelRenderer::SetModel(Rec<Model> model) {
  model_ = std::move(model);
  // Makes Pose look the objects up again; its comparison of counts would miss a new model with as
  // many bones.
  bones_.clear();
  if (!model_) return;
  std::vector<SceneObject*> made{&Object()};
  for (size_t i = 1; i < model_->bones.size(); ++i) {
    const Model::Bone& b = model_->bones[i];
    // Parents stand before their children in the list, so this one is already made. A child of the
    // same name is used again, but put back to its rest place.
    SceneObject* parent = made[static_cast<size_t>(b.parent)];
    Ref<SceneObject> bone = parent->Child(b.name);
    if (!bone) bone = SceneObject::Create(b.name, parent);
    bone->SetLocalPosition(b.at);
    bone->SetLocalRotation(b.turn);
    bone->SetLocalScale(b.scale);
    made.push_back(bone.get());
  }
}

// The same thing often stands several times in a row, as a battle's boards do: they share one model.
struct LastShape {
  std::string text;
  Rec<Model> model;
};
static PerRun<LastShape> last;

void ModelRenderer::SetShape(const std::string& text) {
  if (last->model && last->text == text) return SetModel(last->model);
  Shapes::Values values;
  float scale = 1;
  std::string name;
  for (size_t at = 0; at < text.size();) {
    // In "tree.fir scale=0.6" the first word ends at 8 and the next '=' is at 14, so it is the
    // name; the second ends at 18, behind that '=', so it is a value.
    const size_t end = std::min(text.find(' ', at), text.size()), equals = text.find('=', at);
    if (equals < end) values[text.substr(at, equals - at)] = text.substr(equals + 1, end - equals - 1);
    else name = text.substr(at, end - at);
    at = end + 1;
  }
  if (auto s = values.find("scale"); s != values.end()) FromText(s->second, scale);
  Rec<Model> model = Shapes::Build(name, values, scale);
  if (!model) Report("no shape " + name);
  *last = {text, model};
  SetModel(model);
}

Ref<SceneObject> ModelRenderer::Bone(std::string_view name) const { return Object().Find(name); }

const std::vector<glm::mat4>& ModelRenderer::Pose() {
  if (bones_.size() != model_->bones.size()) {  // also after the object was copied
    bones_.assign(1, &Object());
    for (size_t i = 1; i < model_->bones.size(); ++i) {
      const auto& parent = bones_[static_cast<size_t>(model_->bones[i].parent)];
      bones_.push_back(parent ? parent->Child(model_->bones[i].name) : nullptr);
    }
  }
  std::vector<glm::mat4> now;
  now.reserve(bones_.size());
  // A bone that was not found stands where its parent does, whose place is already in the list.
  for (size_t i = 0; i < bones_.size(); ++i)
    now.push_back(bones_[i] ? bones_[i]->World() : now[static_cast<size_t>(model_->bones[i].parent)]);
  return pose_ = model_->Pose(now);
}

void ModelRenderer::DrawSolids() {
  if (model_) SpacePainter::Solids(*model_, Pose(), Colour());
}
void ModelRenderer::DrawOutline() {
  if (model_ && spaceQuality->outlines) SpacePainter::Outline(*model_, pose_, Colour());
}
void ModelRenderer::DrawSeeThrough(const glm::mat4&) {
  // With shadows off, a model that has solids and may move loses its soft parts; one that is soft
  // only, or stands still, keeps them.
  const bool shadow = model_ && model_->solids && !StandsStill();  // below her; effects are soft as a whole
  if (model_ && (spaceQuality->shadows || !shadow)) SpacePainter::Soft(*model_, pose_, Colour());
}
Bounds ModelRenderer::LocalBounds() const { return model_ && model_->solids ? model_->solids->GetBounds() : Bounds{}; }

Bounds ModelRenderer::DrawnBounds() const {
  Bounds b = LocalBounds();
  if (model_ && model_->bones.size() > 1) {  // she moves, stretches and jumps
    // Two fifths of the height on every side: 0.6 for a figure 1.5 high.
    const glm::vec3 more(b.Size().y * 0.4f);
    b.low -= more, b.high += more;
  }
  if (model_ && model_->soft) b.Add(model_->soft->GetBounds(), glm::mat4(1));
  return b;
}

// The raw bytes serve only for comparing. Places of bones are left out, as StandsStill demands a
// model with bone 0 alone.
void ModelRenderer::NoteLook(std::string& key) const {
  const auto model = reinterpret_cast<uintptr_t>(model_.get());
  const glm::vec4 colour = Colour();
  key.append(reinterpret_cast<const char*>(&model), sizeof(model));
  key.append(reinterpret_cast<const char*>(&Object().World()), sizeof(glm::mat4));
  key.append(reinterpret_cast<const char*>(&colour), sizeof colour);
}

// --- PictureRenderer

void PictureRenderer::DrawSeeThrough(const glm::mat4&) {
  const Material* m = SharedMaterial().get();
  SpacePainter::Corner corners[4];
  for (int i = 0; i < 4; ++i) {
    const glm::vec2 c = kCorners[i];
    corners[i].at = Object().ToWorld({(c - 0.5f) * size, 0});
    corners[i].uv = glm::vec2(c.x, 1 - c.y) * (m ? m->tiling : glm::vec2(1)) + (m ? m->offset : glm::vec2(0));
    corners[i].colour = Colour();
  }
  const Texture* texture = m ? m->texture.get() : nullptr;
  SpacePainter::Quads(corners, SpacePainter::Look::Picture, texture, m && m->addsLight, !m || !m->addsLight);
}
Bounds PictureRenderer::LocalBounds() const { return {{-size.x / 2, -size.y / 2, 0}, {size.x / 2, size.y / 2, 0}}; }

// --- LineRenderer

void LineRenderer::SetPoint(int index, const glm::vec3& world) {
  if (index >= 0 && index < PointCount()) points_[static_cast<size_t>(index)] = world;
}

void LineRenderer::DrawSeeThrough(const glm::mat4& camera) {
  const Material* m = SharedMaterial().get();
  std::vector<SpacePainter::Corner> corners;
  const glm::vec3 eye(camera[3]);
  for (size_t i = 0; i + 1 < points_.size(); ++i) {
    const glm::vec3 a = points_[i], b = points_[i + 1];
    // At right angles to the stretch and to the line of sight, so the strip faces the eye. It has
    // no length when the stretch has none or points straight at the eye; such a stretch is left
    // out.
    const glm::vec3 across = glm::cross(b - a, eye - a);
    const float length = glm::length(across);
    if (length < 1e-6f) continue;
    for (glm::vec2 c : kCorners) {
      // Counted by points, not by length: of three points the middle one is at 0.5, wherever it
      // lies.
      const float along = (float(i) + c.x) / float(points_.size() - 1);
      const float half = glm::mix(width, endWidth, along) / 2;
      corners.push_back({glm::mix(a, b, c.x) + across / length * half * (c.y * 2 - 1),
                         glm::vec2(along, c.y) * (m ? m->tiling : glm::vec2(1)) + (m ? m->offset : glm::vec2(0)),
                         Colour() * glm::mix(glm::vec4(1), endColour, along)});
    }
  }
  SpacePainter::Quads(corners, SpacePainter::Look::Picture, m ? m->texture.get() : nullptr, m && m->addsLight, false);
}

Bounds LineRenderer::LocalBounds() const {
  Bounds b;
  // The points are in the world's space, but WorldBounds expects the object's.
  for (const glm::vec3& p : points_) b.Add(Object().ToLocal(p));
  return b;
}

#define RENDERER a("order", &Renderer::order), a("tint", &Renderer::tint), a("texture", &Renderer::SetTexture)
COMPONENT(ModelRenderer, RENDERER, a("shape", &ModelRenderer::SetShape), a("still", &ModelRenderer::still));
COMPONENT(PictureRenderer, RENDERER, a("size", &PictureRenderer::size));
COMPONENT(LineRenderer, RENDERER, a("width", &LineRenderer::width), a("endWidth", &LineRenderer::endWidth));
