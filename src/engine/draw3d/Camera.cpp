#include "engine/draw3d/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Layers.h"
#include "engine/Scenes.h"
#include "engine/Template.h"

namespace {
std::vector<Camera*> on;

struct Pixels {
  float left, bottom, width, height;
};
Pixels PixelsOf(const glm::vec4& viewport) {
  const float w = static_cast<float>(Screen::Width()), h = static_cast<float>(Screen::Height());
  return {viewport.x * w, viewport.y * h, viewport.z * w, viewport.w * h};
}

// The smoothed picture that cameras draw into before it comes onto the frame. Those of equal size share it.
const Target& Canvas(int width, int height) {
  static Target canvas;
  static int device = 0;
  if (canvas.Width() != width || canvas.Height() != height || device != Device::Number())
    canvas = Target(width, height, 4), device = Device::Number();
  return canvas;
}
}  // namespace

const std::vector<Camera*>& Camera::All() {
  std::ranges::sort(on, {}, [](Camera* c) { return std::pair(c->depth, c->Object().Id()); });
  return on;
}
void Camera::OnEnable() { on.push_back(this); }
void Camera::OnDisable() { std::erase(on, this); }
void Camera::SetLayers(const std::string& names) { layers = Layers::Mask(names); }

Ref<Camera> Camera::Main() {
  for (Camera* c : All())
    if (c->Object().tag == "MainCamera") return c;
  return {};
}

std::vector<Ref<Camera>> Camera::InScene() {
  std::vector<Ref<Camera>> found;
  for (const auto& top : Scenes::Top())
    for (auto& c : top->GetAllInChildren<Camera>(Hidden::Include)) found.push_back(c);
  return found;
}

float Camera::Aspect() const {
  const Pixels p = PixelsOf(viewport);
  return aspect_ > 0 ? aspect_ : p.height > 0 ? p.width / p.height : 1;
}

glm::mat4 Camera::Projection() const {
  if (projection_) return *projection_;
  const float aspect = Aspect();
  if (orthographic > 0)
    return glm::orthoLH_NO(-orthographic * aspect, orthographic * aspect, -orthographic, orthographic, nearest,
                           farthest);
  return glm::perspectiveLH_NO(glm::radians(std::clamp(fieldOfView, 1.f, 179.f)), aspect, nearest, farthest);
}

glm::mat4 Camera::Eye() const {
  const glm::mat4 turn = glm::mat4_cast(glm::conjugate(Object().Rotation()));  // its own scale plays no part
  return turn * glm::translate(glm::mat4(1), -Object().Position());
}

glm::vec3 Camera::WorldToViewport(const glm::vec3& world) const {
  const glm::vec4 seen = Eye() * glm::vec4(world, 1);
  const glm::vec4 p = Projection() * seen;
  const glm::vec2 flat = std::abs(p.w) < 1e-6f ? glm::vec2(0) : glm::vec2(p) / p.w;
  return {flat * 0.5f + 0.5f, seen.z};
}

glm::vec3 Camera::ViewportToWorld(const glm::vec3& place) const {
  const glm::mat4 projection = Projection();
  // Where the sight line through the place stands at that distance: what the projection makes of any depth there.
  const glm::vec4 seen = projection * glm::vec4(0, 0, place.z, 1);
  const glm::vec4 p = glm::inverse(projection) * glm::vec4((glm::vec2(place) * 2.f - 1.f) * seen.w, seen.z, seen.w);
  return glm::vec3(glm::inverse(Eye()) * glm::vec4(glm::vec3(p) / p.w, 1));
}

glm::vec3 Camera::WorldToScreen(const glm::vec3& world) const {
  const Pixels p = PixelsOf(viewport);
  const glm::vec3 v = WorldToViewport(world);
  return {p.left + v.x * p.width, p.bottom + v.y * p.height, v.z};
}

glm::vec3 Camera::ScreenToWorld(const glm::vec3& screen) const {
  const Pixels p = PixelsOf(viewport);
  if (p.width <= 0 || p.height <= 0) return Object().Position();
  return ViewportToWorld({(screen.x - p.left) / p.width, (screen.y - p.bottom) / p.height, screen.z});
}

Ray Camera::ScreenRay(const glm::vec2& screen) const {
  const glm::vec3 from = orthographic > 0 ? ScreenToWorld({screen, 0}) : Object().Position();
  const glm::vec3 d = ScreenToWorld({screen, 1}) - from;
  const float length = glm::length(d);
  return {from, length > 1e-5f ? d / length : glm::vec3(0)};
}

glm::vec3 Camera::ToOther(const glm::vec3& world, const Camera& other, float distance) const {
  return other.ScreenToWorld({glm::vec2(WorldToScreen(world)), distance});
}

void Camera::DrawScene() const {
  std::vector<Renderer*> seen;
  SpacePainter::View view{Eye(), Projection(), {}, Aspect()};
  bool lit = false;
  for (Renderer* r : Renderer::All()) {
    if (!(layers >> r->Object().Layer() & 1)) continue;
    seen.push_back(r);
    if (const Light* light = r->OwnLight(); light && !lit) view.light = *light, lit = true;
  }
  const Pixels p = PixelsOf(viewport);
  const int width = static_cast<int>(std::lround(p.width)), height = static_cast<int>(std::lround(p.height));
  if ((seen.empty() && background.a <= 0) || width <= 0 || height <= 0) return;

  const Target& canvas = Canvas(width, height);
  canvas.Clear({glm::vec3(background) * background.a, background.a});
  const glm::mat4 place = glm::inverse(view.eye);
  SpacePainter::Begin(view);
  for (Renderer* r : seen) r->DrawSolids();
  for (Renderer* r : seen) r->DrawOutline();
  std::ranges::sort(seen, {}, [](Renderer* r) { return std::pair(r->order, r->Object().Id()); });
  for (Renderer* r : seen) r->DrawSeeThrough(place);
  SpacePainter::End();
  canvas.Resolve();
  Device::Frame().Bind();
  glViewport(static_cast<int>(p.left), static_cast<int>(p.bottom), width, height);
  SpacePainter::Cover(*canvas.Colour());
  Device::Frame().Bind();
}

void Camera::Draw(float fromDepth, float belowDepth) {
  if (!Device::Ready()) return;
  for (Camera* c : std::vector<Camera*>(All()))
    if (c->depth >= fromDepth && c->depth < belowDepth) c->DrawScene();
}

COMPONENT(Camera, a("depth", &Camera::depth), a("fieldOfView", &Camera::fieldOfView),
          a("orthographic", &Camera::orthographic), a("nearest", &Camera::nearest), a("farthest", &Camera::farthest),
          a("viewport", &Camera::viewport), a("layers", &Camera::SetLayers), a("background", &Camera::background));
