#pragma once
#include <glm/glm.hpp>
#include <span>
#include <vector>

#include "engine/draw/Gl.h"
#include "engine/Rec.h"

// How a solid takes the light, as one paints it: a colour, and how it differs from the others of its scene.
struct Paint {
  glm::vec3 colour{1};
  glm::vec3 shade{1};  // multiplies the scene's shade colour; up to 2
  float flat = 0;      // 1 takes no light at all
  float rim = 0.55f;   // strength of the light that comes from behind
  bool fog = true;
  bool ink = true;  // has a dark outline
};

struct Bounds {
  glm::vec3 low{1e9f}, high{-1e9f};
  bool Empty() const { return low.x > high.x; }
  void Add(const glm::vec3& p) { low = glm::min(low, p), high = glm::max(high, p); }
  void Add(const Bounds& b, const glm::mat4& place);
  glm::vec3 Centre() const { return Empty() ? glm::vec3(0) : (low + high) * 0.5f; }
  glm::vec3 Size() const { return Empty() ? glm::vec3(0) : high - low; }
};

// Many solids in one piece of geometry. Each vertex names the bone that carries it. What has an outline comes first
// among the triangles, so that the outline is the same mesh drawn again, up to there.
class Mesh : public Counted {
 public:
  struct Vertex {
    glm::vec3 at;
    uint32_t normal;
    uint8_t colour[4];  // red, green, blue; flat
    uint8_t shade[4];   // half of the shade; rim
    uint8_t more[4];    // bone, fog
  };
  static Vertex Painted(const Paint& paint, int bone);
  void Add(Vertex painted, const glm::vec3& at, const glm::vec3& normal);
  void Triangle(uint32_t a, uint32_t b, uint32_t c, bool ink);
  // Takes in another mesh as it stands in that pose, tinted; all of it becomes part of bone 0.
  void Add(const Mesh& other, std::span<const glm::mat4> pose, const glm::vec4& tint);

  bool Empty() const { return inked_.empty() && plain_.empty(); }
  size_t Triangles() const { return (inked_.size() + plain_.size()) / 3; }
  size_t Vertices() const { return vertices_.size(); }
  const Bounds& GetBounds() const { return bounds_; }
  const std::vector<Vertex>& Points() const { return vertices_; }

  void Draw(bool outlineOnly) const;  // sends the geometry to the card when it is drawn first

  template <class F>
  void Parts(F&& each) {  // all that it consists of
    each(vertices_), each(inked_), each(plain_), each(bounds_);
  }

 private:
  void Upload() const;
  std::vector<Vertex> vertices_;
  std::vector<uint32_t> inked_, plain_;
  Bounds bounds_;
  mutable gl::Arrays arrays_;
  mutable gl::Buffer points_, triangles_;
};

// Soft things without a surface: shadows, pools of light, glows and beams, drawn over the solids in their order.
class SoftMesh : public Counted {
 public:
  enum Order { Floor, Glow, Beam };
  struct Vertex {
    glm::vec3 at;
    glm::vec2 on;       // -1 to 1 across the sheet
    uint8_t colour[4];  // with alpha
    uint8_t more[4];    // bone, adds light, is a beam
  };
  void Sheet(const glm::vec3 (&corners)[4], const glm::vec4& colour, bool addsLight, Order order, int bone);
  void Add(const SoftMesh& other, std::span<const glm::mat4> pose, const glm::vec4& tint);
  bool Empty() const;
  const Bounds& GetBounds() const { return bounds_; }
  void Draw() const;

  template <class F>
  void Parts(F&& each) {
    for (auto& list : sheets_) each(list);
    each(bounds_);
  }

 private:
  std::vector<Vertex> sheets_[3];
  Bounds bounds_;
  mutable size_t count_ = 0;
  mutable gl::Arrays arrays_;
  mutable gl::Buffer points_, triangles_;
};
