/*
 * Draws a list of quads with one call for each run that shares a picture, and uploads just the
 * vertices that changed. Add groups the quads at the end of the vertices into batches; Draw
 * derives calls from the batches, lets Upload send the changed range and draws with shared corner
 * indices. Replace overwrites quads in place and widens that range through Changed. Shader,
 * indices and counters are shared between lists; without a device Draw only counts.
 */
#include "engine/draw/DrawList.h"

#include <cstddef>

#include "engine/draw/Pages.h"
#include "engine/draw/Shader.h"

namespace {
// Canvas units start in the middle, so dividing by the half size gives clip space: with a half
// canvas of (960, 540) the point (480, -540) lands at (0.5, -1).
constexpr std::string_view kVertex = R"(
uniform vec2 half_canvas;
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv_in;
layout(location = 2) in vec4 colour_in;
layout(location = 3) in float grey_in;
out vec2 uv; out vec4 colour; flat out float grey;
void main() {
  uv = uv_in; colour = colour_in; grey = grey_in;
  gl_Position = vec4(at / half_canvas, 0.0, 1.0);
})";
constexpr std::string_view kFragment = R"(
uniform sampler2D picture;
in vec2 uv; in vec4 colour; flat in float grey;
out vec4 result;
void main() {
  vec4 c = texture(picture, uv, -0.6) * colour;  // pictures with smaller copies stay a little sharper
  if (grey > 0.0) c.rgb = vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11)));
  result = c;
})";

struct {
  int device = -1;
  Shader shader;
  gl::Buffer corners;  // two triangles for each quad
  int quads = 0;
  DrawList::Counts counts;
} shared;

void PrepareDevice() {
  if (shared.device == Device::Number()) return;
  shared.device = Device::Number();
  shared.shader = Shader(kVertex, kFragment);
  shared.corners = gl::Make<gl::Buffer>(glGenBuffers);
  shared.quads = 0;
}

// The bound vertex arrays take the shared corners; there are always enough for the longest list.
void BindCorners(int quads) {
  // This binding is stored in the bound vertex array, so it is made even when the indices already
  // suffice.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, shared.corners);
  if (quads <= shared.quads) return;
  shared.quads = std::max(quads * 2, 4096);
  std::vector<uint32_t> corners;
  // Quad 1 gets the indices 4, 5, 6 and 4, 6, 7; Hides splits quads along the same diagonal.
  for (uint32_t i = 0; i < static_cast<uint32_t>(shared.quads) * 4; i += 4)
    corners.insert(corners.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(uint32_t)), corners.data(),
               GL_STATIC_DRAW);
}

// glVertexAttribPointer stores the bound GL_ARRAY_BUFFER in the bound vertex array, so both must
// be bound before.
void DescribeVertices() {
  auto field = [](GLuint at, GLint size, GLenum type, GLboolean normalised, size_t offset) {
    glEnableVertexAttribArray(at);
    glVertexAttribPointer(at, size, type, normalised, sizeof(Vertex), reinterpret_cast<void*>(offset));
  };
  field(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, at));
  field(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, uv));
  field(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, colour));
  field(3, 1, GL_UNSIGNED_BYTE, GL_FALSE, offsetof(Vertex, grey));
}
}  // namespace

DrawList::Counts& DrawList::Counted() { return shared.counts; }

void DrawList::Clear() {
  vertices.clear();
  batches_.clear();
  callsHold_ = false;
  changedTo_ = -1;
}

// The vertices must be in the list already: with 40 of them and 3 quads the batch begins at 40 / 4
// - 3 = 7. Neither callsHold_ nor the changed range is touched, so a list is filled after Clear
// and before Draw.
void DrawList::Add(Texture* texture, int quads) {
  if (quads <= 0) return;
  if (!batches_.empty() && batches_.back().texture == texture) batches_.back().count += quads;
  else batches_.push_back({texture, static_cast<int>(vertices.size() / 4) - quads, quads});
}

void DrawList::Replace(int first, std::span<const Vertex> part, int before) {
  const int quads = static_cast<int>(part.size() / 4);
  Vertex* const to = &vertices[static_cast<size_t>(first) * 4];
  // Follows the old pages as Calls does, where a quad with page 0 goes with the page before it.
  // Where the new page differs, the calls must be grouped again.
  int page = 0;
  for (int i = 0; i < quads; ++i) {
    if (to[i * 4].page) page = to[i * 4].page;
    if (part[i * 4].page != page) callsHold_ = false;
  }
  std::ranges::copy(part, to);
  // The page stays, so that the grouped calls remain valid.
  for (int i = quads * 4; i < before * 4; ++i) to[i] = {.page = to[i].page};  // without an area it shows nothing
  Changed(first, std::max(quads, before));
}

// A negative changedTo_ already means everything. Equal ends mean nothing, and the range then
// starts afresh instead of growing from 0. Quads 10 to 12 and later 20 to 25 become 10 to 25.
void DrawList::Changed(int first, int quads) {
  if (changedTo_ < 0) return;
  if (changedFrom_ == changedTo_) changedFrom_ = first, changedTo_ = first + quads;
  changedFrom_ = std::min(changedFrom_, first);
  changedTo_ = std::max(changedTo_, first + quads);
}

void DrawList::Upload() {
  // True again after a change of device, since a GlName of an earlier device counts as empty.
  if (!arrays_) {
    arrays_ = gl::Make<gl::Arrays>(glGenVertexArrays);
    buffer_ = gl::Make<gl::Buffer>(glGenBuffers);
    room_ = 0;
    glBindVertexArray(arrays_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    DescribeVertices();
    changedTo_ = -1;
  }
  glBindVertexArray(arrays_);
  BindCorners(static_cast<int>(vertices.size() / 4));
  if (changedFrom_ == changedTo_) return;
  ++shared.counts.uploads;
  glBindBuffer(GL_ARRAY_BUFFER, buffer_);
  if (vertices.size() > room_) {
    room_ = vertices.size() + vertices.size() / 2;
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(room_ * sizeof(Vertex)), nullptr, GL_DYNAMIC_DRAW);
    // The new storage has no contents yet, so everything is sent and not just the changed part.
    changedTo_ = -1;
  }
  size_t from = changedTo_ < 0 ? 0 : static_cast<size_t>(changedFrom_) * 4;
  size_t to = changedTo_ < 0 ? vertices.size() : static_cast<size_t>(changedTo_) * 4;
  glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(from * sizeof(Vertex)),
                  static_cast<GLsizeiptr>((to - from) * sizeof(Vertex)), vertices.data() + from);
}

namespace {
// How much of a triangle's picture is there, if the point lies in it.
float Opaque(const Vertex& a, const Vertex& b, const Vertex& c, glm::vec2 p, const Texture& texture) {
  // The weights of b and c are areas divided by the signed whole, so they are positive inside for
  // either winding; a gets the rest.
  auto cross = [](glm::vec2 u, glm::vec2 v) { return u.x * v.y - u.y * v.x; };
  const float whole = cross(b.at - a.at, c.at - a.at);
  if (std::abs(whole) < 1e-6f) return 0;
  const float toB = cross(p - a.at, c.at - a.at) / whole, toC = cross(b.at - a.at, p - a.at) / whole;
  if (toB < 0 || toC < 0 || toB + toC > 1) return 0;
  const glm::vec2 uv = a.uv + (b.uv - a.uv) * toB + (c.uv - a.uv) * toC;
  return texture.Opaque().At(uv) * static_cast<float>(a.colour >> 24) / 255;
}
}  // namespace

// Multiplies what each quad lets through: two of opacity .5 leave .25 and so hide .75. The larger
// value of the two triangles counts, as a point on their diagonal lies in both.
float DrawList::Hides(glm::vec2 at, int first, int end) const {
  float through = 1;
  for (const Batch& b : batches_)
    for (int i = std::max(first, b.first); i < std::min(end, b.first + b.count); ++i) {
      const Vertex* v = &vertices[static_cast<size_t>(i) * 4];
      const Rec<Texture> picture = b.texture ? b.texture : Pages::At(v->page);
      if (picture)
        through *= 1 - std::max(Opaque(v[0], v[1], v[2], at, *picture), Opaque(v[0], v[2], v[3], at, *picture));
    }
  return 1 - through;
}

// Neighbours that share a picture. Quads without an area, kept as room for more, go with those before them.
std::vector<DrawList::Batch> DrawList::Calls() const {
  std::vector<Batch> calls;
  for (const Batch& b : batches_) {
    int page = 0;
    if (b.texture) calls.push_back(b);
    else
      for (int i = b.first; i < b.first + b.count; ++i) {
        const int own = vertices[static_cast<size_t>(i) * 4].page;
        // Page 0 starts no call: such quads count with the page before them, or are left out when
        // none came yet in this batch. Pages 3, 0, 3, 5 give a call of three quads and a call of
        // one.
        if (own && std::exchange(page, own) != own) calls.push_back({Pages::At(own), i, 0});
        if (page) ++calls.back().count;
      }
  }
  return calls;
}

void DrawList::Draw(glm::vec2 halfCanvas) {
  if (!std::exchange(callsHold_, true)) calls_ = Calls();
  for (const Batch& c : calls_) ++shared.counts.calls, shared.counts.quads += c.count;
  if (Device::Ready() && !calls_.empty()) {
    PrepareDevice();
    Upload();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Colours are already multiplied by their alpha, hence GL_ONE for the source.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    shared.shader.Use();
    shared.shader.Set("half_canvas", halfCanvas);
    for (const Batch& c : calls_) {
      if (!c.texture) continue;
      c.texture->Bind();
      glDrawElements(GL_TRIANGLES, c.count * 6, GL_UNSIGNED_INT,
                     reinterpret_cast<void*>(static_cast<size_t>(c.first) * 6 * sizeof(uint32_t)));
    }
    glBindVertexArray(0);
  }
  changedFrom_ = changedTo_ = 0;
}
