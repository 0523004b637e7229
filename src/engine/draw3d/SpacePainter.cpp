/*
 * Draws models and loose quads through OpenGL with one view at a time. Begin stores the view in
 * `now` and sets the common state; each draw then picks its shader through Use, which sends the
 * view's values when the shader changes, and sets what else it needs. Draws that alter culling or
 * depth writing put them back for the next one. End leaves a state for flat drawing, and the two
 * Cover functions run Begin and End themselves.
 */
#include "engine/draw3d/SpacePainter.h"

#include "engine/draw/Shader.h"

namespace {
// The arrays of bones in the shaders have this length too, so both must change together.
constexpr size_t kBones = 32;

// more.x picks the bone and more.y says how strongly fog applies. A shade of 128 / 255 counts as
// 1, so shade can brighten as well as darken, up to the limit of 1. The camera is the origin of
// its own space, so -p points to it.
constexpr std::string_view kVertex = R"(
layout(location=0) in vec3 at; layout(location=1) in vec4 normal; layout(location=2) in vec4 colour;
layout(location=3) in vec4 shade; layout(location=4) in vec4 more;
uniform mat4 eye, projection, bones[32];
uniform vec3 lightShade;
out vec3 toEye, turned; out vec4 base, shaded; out float fogged;
void main() {
  mat4 place = eye * bones[int(more.x)];
  vec4 p = place * vec4(at, 1.);
  turned = mat3(place) * normal.xyz; toEye = -p.xyz;
  base = colour; shaded = vec4(min(colour.rgb * lightShade * shade.rgb * (255. / 128.), 1.), shade.a); fogged = more.y;
  gl_Position = projection * p;
})";
// base.a tells how flat a colour is; at 1 the shading is skipped. Otherwise d runs from 0, turned
// away from the light, to 1, facing it, and the narrow smoothstep around 0.5 draws a crisp border
// between shade and colour. Fog grows with depth: for a range from 10 to 30, a point at 20 gets
// half. The result is premultiplied.
constexpr std::string_view kFragment = R"(
in vec3 toEye, turned; in vec4 base, shaded; in float fogged;
uniform vec3 lightFrom, rim, lightTint, fog; uniform vec2 fogRange; uniform vec4 tint;
out vec4 result;
void main() {
  vec3 c = base.rgb; float lit = 1. - base.a;
  if (lit > 0.) {  // large flat areas cost little
    vec3 n = normalize(turned);
    float d = dot(n, lightFrom) * .5 + .5;
    c = mix(shaded.rgb, c, mix(smoothstep(.42, .58, d), 1., base.a));
    c += base.rgb * .13 * smoothstep(.80, .93, d) * lit;
    float edge = smoothstep(.60, .78, 1. - max(dot(n, normalize(toEye)), 0.)) * smoothstep(-.1, .5, n.y + .35 * abs(n.x));
    c = mix(c * lightTint, rim, edge * shaded.a * lit);
  } else c *= lightTint;
  c = mix(c, fog, fogged * clamp((-toEye.z - fogRange.x) / (fogRange.y - fogRange.x), 0., 1.));
  result = vec4(c * tint.rgb * tint.a, tint.a);
})";

// The same mesh, pushed outwards on the screen by the same width everywhere.
constexpr std::string_view kOutlineVertex = R"(
layout(location=0) in vec3 at; layout(location=1) in vec4 normal; layout(location=2) in vec4 colour;
layout(location=4) in vec4 more;
uniform mat4 eye, projection, bones[32]; uniform vec2 width;
out vec3 ink;
void main() {
  mat4 place = eye * bones[int(more.x)];
  vec4 p = projection * (place * vec4(at, 1.));
  vec3 n = normalize(mat3(place) * normal.xyz);
  vec2 aside = (projection * vec4(n, 0.)).xy + 1e-5;
  p.xy += normalize(aside) * width * p.w;
  ink = mix(colour.rgb * .42, vec3(.290, .141, .251), .45);
  gl_Position = p;
})";
constexpr std::string_view kOutlineFragment = R"(
in vec3 ink; uniform vec4 tint; out vec4 result;
void main() { result = vec4(ink * tint.rgb * tint.a, tint.a); })";

constexpr std::string_view kSoftVertex = R"(
layout(location=0) in vec3 at; layout(location=1) in vec2 on; layout(location=2) in vec4 colour;
layout(location=4) in vec4 more;
uniform mat4 eye, projection, bones[32];
out vec2 across; out vec4 base; out vec2 kind;
void main() { across = on; base = colour; kind = more.yz; gl_Position = projection * (eye * (bones[int(more.x)] * vec4(at, 1.))); })";
// With kind.y set, the shape fades towards its sides and along its length. Otherwise it is a dot
// that falls from 1 to 0.72 at r = 0.45, where both formulas agree, and to 0 at its rim. With
// kind.x set, alpha becomes 0, so the background is not dimmed and the colour adds light.
constexpr std::string_view kSoftFragment = R"(
in vec2 across; in vec4 base; in vec2 kind; uniform vec4 tint; out vec4 result;
void main() {
  float a, down = across.y * .5 + .5, r = length(across);
  if (kind.y > .5) a = smoothstep(0., .55, 1. - abs(across.x)) * (1. - down) * (1. - down * .2);
  else a = r < .45 ? mix(1., .72, r / .45) : max(0., .72 * (1. - r) / .55);
  a *= base.a * tint.a;
  result = vec4(base.rgb * tint.rgb * a, kind.x > .5 ? 0. : a);
})";

constexpr std::string_view kQuadVertex = R"(
layout(location=0) in vec3 at; layout(location=1) in vec2 uv; layout(location=2) in vec4 colour;
uniform mat4 eye, projection;
out vec2 on; out vec4 base;
void main() { on = uv; base = colour; gl_Position = projection * (eye * vec4(at, 1.)); })";
// look holds the numbers of Look. Empty parts of a picture are discarded, as they would otherwise
// write depth and hide things behind them. With adds = 1 alpha is 0, and blending adds the colour.
constexpr std::string_view kQuadFragment = R"(
in vec2 on; in vec4 base; uniform int look; uniform float adds; uniform sampler2D picture; out vec4 result;
void main() {
  vec4 c = vec4(base.rgb * base.a, base.a);
  float r = length(on * 2. - 1.);
  if (look == 1) c *= r < .45 ? mix(1., .72, r / .45) : max(0., .72 * (1. - r) / .55);
  if (look == 2) c *= texture(picture, on);
  if (look == 2 && all(lessThan(c, vec4(.004)))) discard;  // light alone has no alpha
  result = vec4(c.rgb, c.a * (1. - adds));
})";

constexpr std::string_view kDepthVertex = R"(
layout(location=0) in vec3 at; out vec2 on; void main() { on = at.xy * .5 + .5; gl_Position = vec4(at, 1.); })";
// The depth of a pixel's middle serves all its samples: as far back as a slanting wall goes within it, so that a picture
// on that wall covers it whole.
constexpr std::string_view kDepthFragment = R"(
in vec2 on; uniform sampler2D picture; uniform highp sampler2D depth; out vec4 result;
void main() {
  result = texture(picture, on);
  float d = texture(depth, on).r;
  gl_FragDepth = min(d + min(fwidth(d) * .6, .001), 1.);
})";

// As simple as can be: without a graphics card, what lies over the whole screen costs more than all figures.
constexpr std::string_view kCoverFragment = R"(
in vec2 on; uniform sampler2D picture; out vec4 result; void main() { result = texture(picture, on); })";

struct Shaders {
  int device = 0;
  Shader solid, outline, soft, quad, cover, depth;
  gl::Buffer corners, triangles;
  gl::Arrays arrays;
  size_t room = 0;  // quads that the triangles are numbered for
};
// OpenGL's objects belong to one context, so a new device number replaces the whole set. That also
// empties the buffers and sets room to 0, which makes SendQuads create and fill them again.
Shaders& TheShaders() {
  static Shaders s;
  if (s.device != Device::Number())
    s = {Device::Number(),
         {kVertex, kFragment},
         {kOutlineVertex, kOutlineFragment},
         {kSoftVertex, kSoftFragment},
         {kQuadVertex, kQuadFragment},
         {kDepthVertex, kCoverFragment},
         {kDepthVertex, kDepthFragment},
         {},
         {},
         {},
         0};
  return s;
}

// shader is the one that already has the view's values. Whoever changes view must clear it, as
// Begin does, or the shader would keep the old camera.
struct Now {
  SpacePainter::View view;
  const Shader* shader = nullptr;
} now;

// Mirrored models and cameras turn their triangles round.
bool Mirrored(const glm::mat4& m) { return glm::determinant(glm::mat3(m)) < 0; }

// Light comes from where the viewer stands, not from a side of the world, so that every shot is lit alike; looking
// down does not tilt it.
glm::vec3 LightFrom(const SpacePainter::View& view) {
  // For a level camera up is (0, 1, 0), and its cross product with right is (0, 0, -1): back
  // towards the viewer, as the camera looks along +z. The sign at the end keeps the light on that
  // side when the camera is upside down.
  const glm::vec3 up = glm::mat3(view.eye) * glm::vec3(0, 1, 0), right(1, 0, 0);
  const glm::vec3 towards = glm::normalize(glm::cross(up, right));
  const glm::vec3 from = view.light.from;
  return glm::normalize(right * -from.x + up * from.y + towards * from.z * (towards.z > 0 ? -1.f : 1.f));
}

bool Use(const Shader& shader) {
  if (!shader) return false;
  if (now.shader != &shader) {
    now.shader = &shader;
    const Light& light = now.view.light;
    shader.Use();
    shader.Set("eye", now.view.eye);
    shader.Set("projection", now.view.projection);
    shader.Set("lightFrom", LightFrom(now.view));
    shader.Set("lightShade", light.shade);
    shader.Set("rim", light.rim);
    shader.Set("lightTint", light.tint);
    shader.Set("fog", light.fog);
    shader.Set("fogRange", glm::vec2(light.fogNear, light.fogFar));
    // Clip space is 2 high, so 1.3 points become 1.3 * 2 / 540 = 0.0048. Dividing x by the aspect
    // keeps upright lines as wide as level ones, and the shader's p.w cancels the division by
    // perspective.
    shader.Set("width", glm::vec2(1 / now.view.aspect, 1) * now.view.outline * (2 / 540.f));
  }
  return true;
}

bool Use(const Shader& shader, std::span<const glm::mat4> pose, const glm::vec4& tint, bool backs) {
  if (pose.empty() || !Use(shader)) return false;
  shader.Set("bones", pose.data(), static_cast<int>(std::min(pose.size(), kBones)));
  shader.Set("tint", tint);
  // Mirroring turns the order of corners round, and two mirrorings cancel out. pose[0] speaks for
  // the whole model. backs swaps the choice, so that culling leaves the far sides, which show as a
  // rim around the solids.
  const bool mirrored = Mirrored(now.view.eye * pose[0]) != Mirrored(now.view.projection);
  glFrontFace(mirrored != backs ? GL_CCW : GL_CW);
  return true;
}
}  // namespace

void SpacePainter::Begin(const View& view) {
  now = {view, nullptr};
  if (!Device::Ready()) return;
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(GL_TRUE);
  glEnable(GL_CULL_FACE);
  glCullFace(GL_BACK);
  glEnable(GL_BLEND);
  // For premultiplied colours: the source is added whole to what its alpha leaves of the
  // background.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void SpacePainter::Solids(const Model& model, std::span<const glm::mat4> pose, const glm::vec4& tint) {
  if (!model.solids || model.solids->Empty() || tint.a <= 0 || !Use(TheShaders().solid, pose, tint, false)) return;
  tint.a < 1 ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
  model.solids->Draw(false);
}

void SpacePainter::Outline(const Model& model, std::span<const glm::mat4> pose, const glm::vec4& tint) {
  if (!model.solids || model.solids->Empty() || tint.a <= 0 || !Use(TheShaders().outline, pose, tint, true)) return;
  tint.a < 1 ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
  model.solids->Draw(true);
}

void SpacePainter::Soft(const Model& model, std::span<const glm::mat4> pose, const glm::vec4& tint) {
  if (!model.soft || model.soft->Empty() || tint.a <= 0 || !Use(TheShaders().soft, pose, tint, false)) return;
  glEnable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  // Soft shapes are tested against depth but write none, or a near one would cut holes into those
  // drawn after it.
  glDepthMask(GL_FALSE);
  model.soft->Draw();
  glDepthMask(GL_TRUE);
  glEnable(GL_CULL_FACE);
}

namespace {
void SendQuads(Shaders& s, std::span<const SpacePainter::Corner> corners) {
  using SpacePainter::Corner;
  if (!s.arrays) {
    s.arrays = gl::Make<gl::Arrays>(glGenVertexArrays);
    s.corners = gl::Make<gl::Buffer>(glGenBuffers);
    s.triangles = gl::Make<gl::Buffer>(glGenBuffers);
  }
  // The array object remembers which index buffer is bound to it, so it has to be bound first.
  glBindVertexArray(s.arrays);
  glBindBuffer(GL_ARRAY_BUFFER, s.corners);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size_bytes()), corners.data(), GL_STREAM_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, s.triangles);
  // The indices do not depend on the corners, so they are sent again only when the quads outgrow
  // them, with room for twice as many. One quad makes room for 2: 0 1 2 0 2 3, then 4 5 6 4 6 7.
  if (const size_t quads = corners.size() / 4; quads > s.room) {
    s.room = quads * 2;
    std::vector<uint32_t> numbers;
    for (uint32_t i = 0; i < s.room * 4; i += 4) numbers.insert(numbers.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(numbers.size() * 4), numbers.data(), GL_STATIC_DRAW);
  }
  const auto attribute = [](GLuint place, int parts, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, parts, GL_FLOAT, false, sizeof(Corner), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 3, offsetof(Corner, at));
  attribute(1, 2, offsetof(Corner, uv));
  attribute(2, 4, offsetof(Corner, colour));
}
// Relies on the buffers that SendQuads has bound: the null is an offset into the indices. Eight
// corners give 12 indices; a remainder below four is not drawn.
void DrawQuads(size_t corners) {
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(corners / 4 * 6), GL_UNSIGNED_INT, nullptr);
}
}  // namespace

void SpacePainter::Quads(std::span<const Corner> corners, Look look, const Texture* texture, bool addsLight,
                         bool hidesWhatIsBehind) {
  Shaders& s = TheShaders();
  if (corners.empty() || !Use(s.quad)) return;
  SendQuads(s, corners);
  s.quad.Set("look", look == Look::Picture && !texture ? 0 : static_cast<int>(look));
  s.quad.Set("adds", addsLight ? 1.f : 0.f);
  s.quad.Set("picture", 0);
  if (texture) texture->Bind(0);
  glEnable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  glDepthMask(hidesWhatIsBehind);
  DrawQuads(corners.size());
  glDepthMask(GL_TRUE);
  glEnable(GL_CULL_FACE);
}

void SpacePainter::End() {
  if (!Device::Ready()) return;
  glBindVertexArray(0);
  glDisable(GL_CULL_FACE);
  glDisable(GL_DEPTH_TEST);
  glFrontFace(GL_CCW);
  glEnable(GL_BLEND);
  // Other drawing may choose its own shader before the next Begin or Use, so this one must not
  // pass for active.
  now.shader = nullptr;
}

namespace {
constexpr glm::vec4 kWhite(1);
// These are clip coordinates already; kDepthVertex passes them on without a camera.
constexpr SpacePainter::Corner kAll[] = {{{-1, -1, 0}, {0, 0}, kWhite},
                                         {{1, -1, 0}, {1, 0}, kWhite},
                                         {{1, 1, 0}, {1, 1}, kWhite},
                                         {{-1, 1, 0}, {0, 1}, kWhite}};
}  // namespace

void SpacePainter::Cover(const Texture& picture, bool opaque) {
  // This replaces the current view, so drawing in space needs its own Begin afterwards.
  Begin({});
  Shaders& s = TheShaders();
  if (!Use(s.cover)) return;
  SendQuads(s, kAll);
  s.cover.Set("picture", 0);
  picture.Bind(0);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  if (opaque) glDisable(GL_BLEND);
  DrawQuads(4);
  End();
}

void SpacePainter::CoverWithDepth(const Texture& picture, GLuint depth) {
  Begin({});
  Shaders& s = TheShaders();
  if (!Use(s.depth)) return;
  SendQuads(s, kAll);
  s.depth.Set("picture", 0);
  s.depth.Set("depth", 1);
  picture.Bind(0);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, depth);
  glActiveTexture(GL_TEXTURE0);
  glDisable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  // OpenGL writes depth only while the test is enabled, so the test stays on and lets everything
  // pass. The next Begin sets the usual comparison again.
  glDepthFunc(GL_ALWAYS);
  DrawQuads(4);
  End();
}
