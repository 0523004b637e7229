/*
 * Draws the scene as each camera sees it and converts between world, viewport and screen places.
 * DrawScene sorts the visible things into still and moving ones and asks the backdrop whether the
 * still ones look as before. If not, DrawAll draws everything; if so, DrawBeforeBackdrop draws
 * only the part where something moves, over the remembered picture. Both draw into a shared
 * canvas, which Scene::Lay then puts onto the camera's own target or the frame.
 */
#include "engine/draw3d/Camera.h"

#include <list>

#include "engine/draw/Screen.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Renderer.h"
#include "engine/draw3d/SpaceQuality.h"
#include "engine/Layers.h"
#include "engine/Scenes.h"
#include "engine/Template.h"

PerRun<SpaceQuality> spaceQuality;

namespace {
std::vector<Camera*> on;

// The smoothed picture that cameras draw into before it comes onto the frame. Those of equal size share it; a screen has a
// stage behind it, and small ones on cards.
const Target& Canvas(int width, int height) {
  constexpr size_t kSizes = 3;
  static std::list<Target> canvases;  // the last used one first
  static int device = 0, samples = 0;
  // The canvases belong to one device and one sample count, so a change of either throws them
  // away.
  if (device != Device::Number() || samples != spaceQuality->samples) canvases.clear();
  device = Device::Number(), samples = spaceQuality->samples;
  auto known = std::ranges::find_if(canvases, [=](auto& c) { return c.Width() == width && c.Height() == height; });
  if (known == canvases.end()) canvases.emplace_front(width, height, samples);
  else canvases.splice(canvases.begin(), canvases, known);
  // The one at the end was used longest ago. The reference returned holds only until later calls
  // push its canvas out.
  if (canvases.size() > kSizes) canvases.pop_back();
  return canvases.front();
}

// The part of the picture that these things can touch: left, bottom, width and height in pixels.
glm::ivec4 Covered(const SpacePainter::View& view, const std::vector<Renderer*>& things, int width, int height) {
  const glm::ivec4 all(0, 0, width, height);
  const glm::mat4 toPicture = view.projection * view.eye;
  // The two start at opposite corners, so with nothing to cover the size comes out negative: a
  // width of 100 gives 96 to 4, which is -92.
  glm::vec2 low(1), high(-1);
  for (Renderer* r : things) {
    const Bounds b = r->DrawnBounds();
    if (b.Empty()) continue;
    for (int i = 0; i < 8; ++i) {
      const glm::vec3 corner(i & 1 ? b.high.x : b.low.x, i & 2 ? b.high.y : b.low.y, i & 4 ? b.high.z : b.low.z);
      const glm::vec4 p = toPicture * glm::vec4(r->Object().ToWorld(corner), 1);
      if (p.w < 0.01f) return all;  // beside or behind the camera
      low = glm::min(low, glm::vec2(p) / p.w), high = glm::max(high, glm::vec2(p) / p.w);
    }
  }
  const glm::vec2 size(width, height);
  // From -1..1 to pixels, with 4 to spare on each side: in a width of 200, -0.5 to 0.5 is 50 to
  // 150 and becomes 46 to 154.
  const glm::ivec2 from = glm::clamp(glm::floor((low * 0.5f + 0.5f) * size) - 4.f, glm::vec2(0), size);
  const glm::ivec2 to = glm::clamp(glm::ceil((high * 0.5f + 0.5f) * size) + 4.f, glm::vec2(0), size);
  return {from, to - from};
}
// False for what lies wholly beside the picture: the hub's stage, say, stands on while another one covers it. Neither its dolls
// nor its light belong here.
bool Sees(const glm::mat4& toPicture, const Renderer& r) {
  // Widens the limits by a fiftieth, so a thing just past the edge still counts as seen.
  constexpr float kOutline = 1.02f;
  const Bounds b = r.DrawnBounds();
  const glm::mat4 m = toPicture * r.Object().World();
  // One bit for each of the six sides. A bit lasts only while every corner lies beyond that side;
  // if all eight are too far right, 2 remains and the thing is left out. Empty bounds start at 0
  // and so count as seen. Nothing is divided by w, so corners behind the camera need no case of
  // their own.
  int beside = b.Empty() ? 0 : 63;
  for (int i = 0; beside && i < 8; ++i) {
    const glm::vec4 p =
        m * glm::vec4(i & 1 ? b.high.x : b.low.x, i & 2 ? b.high.y : b.low.y, i & 4 ? b.high.z : b.low.z, 1);
    const float w = p.w * kOutline;
    beside &= (p.x < -w) | (p.x > w) << 1 | (p.y < -w) << 2 | (p.y > w) << 3 | (p.z < -w) << 4 | (p.z > w) << 5;
  }
  return !beside;
}
}  // namespace

struct Camera::Pixels {
  float left, bottom, width, height;
};
Camera::Pixels Camera::Place() const {
  const float w = static_cast<float>(own_ ? own_->Width() : Screen::Width()),
              h = static_cast<float>(own_ ? own_->Height() : Screen::Height());
  return {viewport.x * w, viewport.y * h, viewport.z * w, viewport.w * h};
}
const Target& Camera::Onto() const { return own_ ? *own_ : Device::Frame(); }

void Camera::DrawInto(int width, int height) {
  if (!own_ || own_->Width() != width || own_->Height() != height) own_ = std::make_shared<Target>(width, height);
}

const std::vector<Camera*>& Camera::All() {
  // Sorts the live list in place. The object's id settles equal depths, so that their order
  // doesn't change from frame to frame.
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
  const Pixels p = Place();
  return aspect_ > 0 ? aspect_ : p.height > 0 ? p.width / p.height : 1;
}

glm::mat4 Camera::Projection() const {
  if (projection_) return *projection_;
  // Applied after the projection, so it moves the finished picture by the same amount at any
  // distance. The picture is 2 wide here: a shift of 0.5 is a quarter of its width.
  const glm::mat4 moved = glm::translate(glm::mat4(1), glm::vec3(shift, 0));
  const float aspect = Aspect();
  // This is half the height that is seen: 5 at an aspect of 2 shows 20 by 10.
  if (orthographic > 0)
    return moved * glm::orthoLH_NO(-orthographic * aspect, orthographic * aspect, -orthographic, orthographic, nearest,
                                   farthest);
  return moved * glm::perspectiveLH_NO(glm::radians(std::clamp(fieldOfView, 1.f, 179.f)), aspect, nearest, farthest);
}

glm::mat4 Camera::Eye() const {
  const glm::mat4 turn = glm::mat4_cast(glm::conjugate(Object().Rotation()));  // its own scale plays no part
  return turn * glm::translate(glm::mat4(1), -Object().Position());
}

glm::vec3 Camera::WorldToViewport(const glm::vec3& world) const {
  const glm::vec4 seen = Eye() * glm::vec4(world, 1);
  const glm::vec4 p = Projection() * seen;
  // A point in the camera's own plane has no place in the picture; it gets the middle instead of a
  // division by zero. The third value returned is the distance along the line of sight, not a
  // depth buffer value.
  const glm::vec2 flat = std::abs(p.w) < 1e-6f ? glm::vec2(0) : glm::vec2(p) / p.w;
  return {flat * 0.5f + 0.5f, seen.z};
}

glm::vec3 Camera::ViewportToWorld(const glm::vec3& place) const {
  const glm::mat4 projection = Projection();
  // Where the sight line through the place stands at that distance: what the projection makes of any depth there.
  const glm::vec4 seen = projection * glm::vec4(0, 0, place.z, 1);
  // Multiplying by w undoes the perspective division beforehand: 0.75 across is 0.5 in -1..1, and
  // at a distance of 10, where w is 10, that makes 5.
  const glm::vec4 p = glm::inverse(projection) * glm::vec4((glm::vec2(place) * 2.f - 1.f) * seen.w, seen.z, seen.w);
  return glm::vec3(glm::inverse(Eye()) * glm::vec4(glm::vec3(p) / p.w, 1));
}

glm::vec3 Camera::WorldToScreen(const glm::vec3& world) const {
  const Pixels p = Place();
  const glm::vec3 v = WorldToViewport(world);
  return {p.left + v.x * p.width, p.bottom + v.y * p.height, v.z};
}

glm::vec3 Camera::ScreenToWorld(const glm::vec3& screen) const {
  const Pixels p = Place();
  // Without an area there is nothing to divide by. ScreenRay then gets a zero direction for a
  // perspective camera, as both its points are the same.
  if (p.width <= 0 || p.height <= 0) return Object().Position();
  return ViewportToWorld({(screen.x - p.left) / p.width, (screen.y - p.bottom) / p.height, screen.z});
}

Ray Camera::ScreenRay(const glm::vec2& screen) const {
  // Orthographic sight lines run parallel, so each starts at its own point in the camera's plane;
  // in perspective all start at the camera.
  const glm::vec3 from = orthographic > 0 ? ScreenToWorld({screen, 0}) : Object().Position();
  const glm::vec3 d = ScreenToWorld({screen, 1}) - from;
  const float length = glm::length(d);
  return {from, length > 1e-5f ? d / length : glm::vec3(0)};
}

glm::vec3 Camera::ToOther(const glm::vec3& world, const Camera& other, float distance) const {
  return other.ScreenToWorld({glm::vec2(WorldToScreen(world)), distance});
}

// What one camera draws in one frame; DrawScene fills it and hands it to one of the two ways of
// drawing.
struct Camera::Scene {
  SpacePainter::View view;
  std::vector<Renderer*> still, alive;
  glm::ivec4 frame;   // where it lies on the screen: left, bottom, width and height
  int width, height;  // of the picture that is laid there

  // Lays a part of that picture over the target.
  void Lay(const Texture& picture, const glm::ivec4& part, const Target& target, bool opaque) const {
    const glm::vec2 larger = glm::vec2(frame.z, frame.w) / glm::vec2(width, height);
    // Rounded inwards, so that no pixel beyond the part is taken from the canvas, where older
    // drawing may remain. At 1.5 times the size, 3 to 7 becomes 5 to 10.
    const glm::ivec2 low(glm::ceil(glm::vec2(part.x, part.y) * larger));
    const glm::ivec2 high(glm::floor(glm::vec2(part.x + part.z, part.y + part.w) * larger));
    target.Bind();
    // The viewport spans the whole frame to keep the picture's scale; the scissor alone cuts out
    // the part.
    glViewport(frame.x, frame.y, frame.z, frame.w);
    glEnable(GL_SCISSOR_TEST);
    glScissor(frame.x + low.x, frame.y + low.y, high.x - low.x, high.y - low.y);
    SpacePainter::Cover(picture, opaque);
    glDisable(GL_SCISSOR_TEST);
  }
};

void Camera::DrawScene() {
  const Pixels p = Place();
  const glm::ivec4 frame(glm::round(glm::vec4(p.left, p.bottom, p.width, p.height)));
  // The picture may have fewer or more pixels than its place on the screen: 1920 by 1080 at a
  // sharpness of 0.5 is drawn as 960 by 540.
  const glm::ivec2 size(glm::round(glm::vec2(frame.z, frame.w) * spaceQuality->sharpness));
  Scene scene{{Eye(), Projection(), {}, Aspect()}, {}, {}, frame, size.x, size.y};
  const glm::mat4 toPicture = scene.view.projection * scene.view.eye;
  bool lit = false;
  for (Renderer* r : Renderer::All()) {
    if (!(layers >> r->Object().Layer() & 1) || !Sees(toPicture, *r)) continue;
    (r->StandsStill() ? scene.still : scene.alive).push_back(r);
    // The first light found among the visible things wins, in the order of Renderer::All and not
    // in the drawing order below.
    if (const Light* light = r->OwnLight(); light && !lit) scene.view.light = *light, lit = true;
  }
  if ((scene.still.empty() && scene.alive.empty() && background.a <= 0) || scene.width <= 0 || scene.height <= 0)
    return;
  const auto inOrder = [](Renderer* r) { return std::pair(r->order, r->Object().Id()); };
  // This must come before Stands, whose key follows the order of the list.
  std::ranges::sort(scene.still, {}, inOrder);
  std::ranges::sort(scene.alive, {}, inOrder);

  if (!backdrop_) backdrop_ = New<Backdrop>();
  // Asked in each frame that gets here, as it also remembers the new look. The first frame after a
  // change is drawn in full, and the backdrop is made only when the next one finds nothing
  // changed, so a moving camera doesn't pay for pictures it can't use again.
  const bool stands = backdrop_->Stands(scene.view, scene.width, scene.height, scene.still);
  stands && !scene.still.empty() ? DrawBeforeBackdrop(scene) : DrawAll(scene);
  Onto().Bind();
}

void Camera::DrawAll(const Scene& scene) const {
  const Target& canvas = Canvas(scene.width, scene.height);
  canvas.Clear({glm::vec3(background) * background.a, background.a});
  const glm::mat4 place = glm::inverse(scene.view.eye);
  SpacePainter::Begin(scene.view);
  // Each kind is finished for both lists before the next begins, so see-through things blend over
  // all that is solid.
  for (auto* list : {&scene.still, &scene.alive})
    for (Renderer* r : *list) r->DrawSolids();
  for (auto* list : {&scene.still, &scene.alive})
    for (Renderer* r : *list) r->DrawOutline();
  for (auto* list : {&scene.still, &scene.alive})
    for (Renderer* r : *list) r->DrawSeeThrough(place);
  SpacePainter::End();
  canvas.Resolve();
  scene.Lay(*canvas.Colour(), {0, 0, scene.width, scene.height}, Onto(), background.a >= 1);
}

// Only the part of the picture in which something may move is drawn anew.
void Camera::DrawBeforeBackdrop(const Scene& scene) {
  // Drawing the backdrop binds targets of its own, so it has to be done before the canvas is
  // bound.
  const Texture& picture = backdrop_->Picture(scene.view, scene.still, background);
  const glm::ivec4 all(0, 0, scene.width, scene.height);
  const bool opaque = background.a >= 1;
  glm::ivec4 part = Covered(scene.view, scene.alive, scene.width, scene.height);
  // Laying a picture over the frame is what costs a machine without a graphics card most. If those who move fill a good
  // part of it, the picture behind them comes with theirs.
  if (spaceQuality->samples == 1 && part.z * part.w > all.z * all.w / 3) part = all;
  else scene.Lay(picture, background.a > 0 ? all : Covered(scene.view, scene.still, all.z, all.w), Onto(), opaque);
  // Nothing moves within view, and the picture laid above is the whole result.
  if (part.z <= 0 || part.w <= 0) return;

  const Target& canvas = Canvas(scene.width, scene.height);
  canvas.Bind();
  // Keeps the clearing and drawing to the part; the rest of the canvas is stale and isn't laid.
  // Lay switches the scissor off at the end.
  glEnable(GL_SCISSOR_TEST);
  glScissor(part.x, part.y, part.z, part.w);
  glClearStencil(0);
  glClear(GL_STENCIL_BUFFER_BIT);
  // Done before the stencil test is on, so the backdrop leaves no marks, while its depth lets
  // still things hide the moving ones.
  backdrop_->LayBehind();
  SpacePainter::Begin(scene.view);
  glEnable(GL_STENCIL_TEST);
  // Marks with 1 each pixel where a moving thing passes the depth test; where something still
  // hides it, the 0 stays.
  glStencilFunc(GL_ALWAYS, 1, 1);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  for (Renderer* r : scene.alive) r->DrawSolids();
  for (Renderer* r : scene.alive) r->DrawOutline();
  // The stage's lights also fall on those who stand behind them; elsewhere the picture has them already.
  glStencilFunc(GL_EQUAL, 1, 1);
  glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
  const glm::mat4 place = glm::inverse(scene.view.eye);
  for (Renderer* r : scene.still) r->DrawSeeThrough(place);
  glDisable(GL_STENCIL_TEST);
  for (Renderer* r : scene.alive) r->DrawSeeThrough(place);
  SpacePainter::End();
  canvas.Resolve();
  scene.Lay(*canvas.Colour(), part, Onto(), opaque);
}

void Camera::Draw(float fromDepth, float belowDepth) {
  if (!Device::Ready()) return;
  std::vector<Camera*> shown;
  for (Camera* c : All()) {
    // The lower bound is included and the upper one isn't, so ranges that adjoin don't draw a
    // camera twice.
    if (c->own_ || c->depth < fromDepth || c->depth >= belowDepth) continue;
    if (c->background.a >= 1 && c->viewport == glm::vec4(0, 0, 1, 1)) shown.clear();  // it hides all before it
    shown.push_back(c);
  }
  for (Camera* c : shown) c->DrawScene();
}

void Camera::DrawPictures() {
  if (!Device::Ready()) return;
  // Walks a copy, since All hands out the live list and sorts it at each call. The target is
  // cleared first because DrawScene may return without drawing, which would leave the last picture
  // standing.
  for (Camera* c : std::vector<Camera*>(All()))
    if (c->own_) c->own_->Clear(), c->DrawScene();
}

COMPONENT(Camera, a("depth", &Camera::depth), a("fieldOfView", &Camera::fieldOfView),
          a("orthographic", &Camera::orthographic), a("nearest", &Camera::nearest), a("farthest", &Camera::farthest),
          a("viewport", &Camera::viewport), a("layers", &Camera::SetLayers), a("background", &Camera::background),
          a("shift", &Camera::shift));
