/*
 * Collects geometry in memory and sends it to the graphics card when it is first drawn. Mesh holds
 * solids with their outlined triangles in a list of their own, and SoftMesh holds four-cornered
 * sheets in three lists that set the drawing order. Both can take in another of their kind as it
 * stands in a pose, which turns many bones into one. Everything must be added before the first
 * Draw, since the upload is not repeated.
 */
#include "engine/draw3d/Mesh.h"

#include <glm/gtc/packing.hpp>

namespace {
uint8_t Byte(float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); }

// A vertex as its bone places it, tinted.
template <class V>
void Settle(V& v, std::span<const glm::mat4> pose, const glm::vec4& tint) {
  // The bone's number is needed here and is cleared only at the end, as the vertex now belongs to
  // bone 0.
  v.at = glm::vec3(pose[v.more[0]] * glm::vec4(v.at, 1));
  // The fourth byte is left alone, because it is `flat` in a Mesh and alpha in a SoftMesh.
  for (int i = 0; i < 3; ++i) v.colour[i] = Byte(v.colour[i] / 255.f * tint[i]);
  v.more[0] = 0;
}

void Attribute(GLuint place, int parts, GLenum type, bool fraction, size_t vertex, size_t offset) {
  glEnableVertexAttribArray(place);
  // This refers to whichever array buffer is bound at the moment, so Fill must have run for the
  // vertices before.
  glVertexAttribPointer(place, parts, type, fraction, static_cast<GLsizei>(vertex),
                        reinterpret_cast<const void*>(offset));
}

template <class T>
void Fill(GLenum kind, gl::Buffer& buffer, const std::vector<T>& data) {
  buffer = gl::Make<gl::Buffer>(glGenBuffers);
  glBindBuffer(kind, buffer);
  glBufferData(kind, static_cast<GLsizeiptr>(data.size() * sizeof(T)), data.data(), GL_STATIC_DRAW);
}
}  // namespace

void Bounds::Add(const Bounds& b, const glm::mat4& place) {
  // The corners of an empty box lie at 1e9 and would blow up the sum.
  if (b.Empty()) return;
  // All eight corners count, since a turned box may reach out with any of them. The bits of i
  // choose the sides: 5 takes high x, low y, high z.
  for (int i = 0; i < 8; ++i)
    Add(glm::vec3(place *
                  glm::vec4(i & 1 ? b.high.x : b.low.x, i & 2 ? b.high.y : b.low.y, i & 4 ? b.high.z : b.low.z, 1)));
}

Mesh::Vertex Mesh::Painted(const Paint& p, int bone) {
  // Halved so that shades up to 2 fit into a byte: 1 becomes 128, and 2 becomes 255.
  const glm::vec3 half = p.shade * (128 / 255.f);
  return {{},
          0,
          {Byte(p.colour.r), Byte(p.colour.g), Byte(p.colour.b), Byte(p.flat)},
          {Byte(half.r), Byte(half.g), Byte(half.b), Byte(p.rim)},
          {static_cast<uint8_t>(bone), static_cast<uint8_t>(p.fog), 0, 0}};
}

void Mesh::Add(Vertex painted, const glm::vec3& at, const glm::vec3& normal) {
  painted.at = at, painted.normal = glm::packSnorm3x10_1x2(glm::vec4(normal, 0));
  vertices_.push_back(painted);
  bounds_.Add(at);
}

void Mesh::Triangle(uint32_t a, uint32_t b, uint32_t c, bool ink) {
  auto& list = ink ? inked_ : plain_;
  list.insert(list.end(), {a, b, c});
}

void Mesh::Add(const Mesh& other, std::span<const glm::mat4> pose, const glm::vec4& tint) {
  const auto first = static_cast<uint32_t>(vertices_.size());
  for (Vertex v : other.vertices_) {
    // Must come before Settle, which forgets the bone.
    const glm::vec3 normal = glm::mat3(pose[v.more[0]]) * glm::vec3(glm::unpackSnorm3x10_1x2(v.normal));
    v.normal = glm::packSnorm3x10_1x2(glm::vec4(glm::normalize(normal), 0));
    Settle(v, pose, tint);
    vertices_.push_back(v);
    bounds_.Add(v.at);
  }
  // The first bone decides for the whole mesh.
  const bool mirrored = glm::determinant(glm::mat3(pose[0])) < 0;  // its triangles would show their backs
  auto take = [&](std::vector<uint32_t>& mine, const std::vector<uint32_t>& theirs) {
    const auto from = static_cast<std::ptrdiff_t>(mine.size());
    for (uint32_t corner : theirs) mine.push_back(first + corner);
    // Reversing the new part turns each triangle round and keeps its corners together: 0 1 2 3 4 5
    // becomes 5 4 3 2 1 0.
    if (mirrored) std::reverse(mine.begin() + from, mine.end());
  };
  take(inked_, other.inked_), take(plain_, other.plain_);
}

void Mesh::Upload() const {
  arrays_ = gl::Make<gl::Arrays>(glGenVertexArrays);
  glBindVertexArray(arrays_);
  Fill(GL_ARRAY_BUFFER, points_, vertices_);
  // The outlined triangles go first, so Draw can stop after them for the outline pass.
  std::vector<uint32_t> all = inked_;
  all.insert(all.end(), plain_.begin(), plain_.end());
  Fill(GL_ELEMENT_ARRAY_BUFFER, triangles_, all);
  Attribute(0, 3, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, at));
  Attribute(1, 4, GL_INT_2_10_10_10_REV, true, sizeof(Vertex), offsetof(Vertex, normal));
  Attribute(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offsetof(Vertex, colour));
  Attribute(3, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offsetof(Vertex, shade));
  Attribute(4, 4, GL_UNSIGNED_BYTE, false, sizeof(Vertex), offsetof(Vertex, more));
}

void Mesh::Draw(bool outlineOnly) const {
  // If the device is not ready nothing is marked as sent, and a later call tries again.
  if (Empty() || !Device::Ready()) return;
  if (!arrays_) Upload();
  glBindVertexArray(arrays_);
  const size_t count = inked_.size() + (outlineOnly ? 0 : plain_.size());
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT, nullptr);
}

void SoftMesh::Sheet(const glm::vec3 (&corners)[4], const glm::vec4& colour, bool addsLight, Order order, int bone) {
  constexpr glm::vec2 kOn[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
  for (const glm::vec3& corner : corners) bounds_.Add(corner);
  for (int i = 0; i < 4; ++i)
    sheets_[order].push_back({corners[i],
                              kOn[i],
                              {Byte(colour.r), Byte(colour.g), Byte(colour.b), Byte(colour.a)},
                              {static_cast<uint8_t>(bone), addsLight, order == Beam, 0}});
}

void SoftMesh::Add(const SoftMesh& other, std::span<const glm::mat4> pose, const glm::vec4& tint) {
  for (size_t order = 0; order < std::size(sheets_); ++order)
    for (Vertex v : other.sheets_[order]) {
      Settle(v, pose, tint);
      // Settle tints only the three colours, so alpha follows here.
      v.colour[3] = Byte(v.colour[3] / 255.f * tint.a);
      sheets_[order].push_back(v);
      bounds_.Add(v.at);
    }
}

bool SoftMesh::Empty() const { return sheets_[0].empty() && sheets_[1].empty() && sheets_[2].empty(); }

void SoftMesh::Draw() const {
  if (Empty() || !Device::Ready()) return;
  if (!arrays_) {
    std::vector<Vertex> all;
    // Joined in the order floor, glow, beam, which is thus the order of drawing within the single
    // call.
    for (const auto& list : sheets_) all.insert(all.end(), list.begin(), list.end());
    std::vector<uint32_t> triangles;
    // Relies on four corners per sheet, in order around its edge: the second sheet gives 4 5 6 and
    // 4 6 7.
    for (uint32_t i = 0; i < all.size(); i += 4) triangles.insert(triangles.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    // Kept because the lists built here are gone by the next call.
    count_ = triangles.size();
    arrays_ = gl::Make<gl::Arrays>(glGenVertexArrays);
    glBindVertexArray(arrays_);
    Fill(GL_ARRAY_BUFFER, points_, all);
    Fill(GL_ELEMENT_ARRAY_BUFFER, triangles_, triangles);
    Attribute(0, 3, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, at));
    Attribute(1, 2, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, on));
    Attribute(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offsetof(Vertex, colour));
    // Place 3 stays unused, as there is no shade; `more` keeps the place that it has in Mesh.
    Attribute(4, 4, GL_UNSIGNED_BYTE, false, sizeof(Vertex), offsetof(Vertex, more));
  }
  glBindVertexArray(arrays_);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count_), GL_UNSIGNED_INT, nullptr);
}
