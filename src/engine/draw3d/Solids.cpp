/*
 * Builds solids as grids of points and leaves out what balls hide. A solid hands Surface one or
 * more functions from (u, v) to a point with its normal; Surface places the points and joins them
 * with triangles, while the sky sheet lays its rows itself. Points go straight into the mesh, but
 * triangles wait in triangles_, and pieces_ notes the range, bounds and bone of each surface.
 * Finish comes last, as it can judge a piece only when the balls are known.
 */
#include "engine/draw3d/Solids.h"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_inverse.hpp>

namespace {
constexpr float kTurn = glm::two_pi<float>();

float LargestScale(const glm::mat4& m) {
  return std::max({glm::length(glm::vec3(m[0])), glm::length(glm::vec3(m[1])), glm::length(glm::vec3(m[2]))});
}

bool Meet(const Bounds& a, const Bounds& b) {
  return glm::all(glm::lessThanEqual(a.low, b.high)) && glm::all(glm::lessThanEqual(b.low, a.high));
}
}  // namespace

// Steps around a curve: enough that its edge looks round at the size that it is going to have.
int Solids::Steps(const glm::mat4& place, float around) const {
  // The square root lets steps grow more slowly than size: at detail 1 a scale of 0.25 gives 72 *
  // 0.5 = 36 steps, and 0.01 gives 7, which is raised to 9.
  const float steps = 72 * std::pow(LargestScale(place), 0.5f) * detail_ * around;
  return std::clamp(static_cast<int>(steps), 9, 44);
}

// A surface as a bent grid; point(u, v) with u and v from 0 to 1.
template <class F>
void Solids::Surface(const glm::mat4& place, const Paint& paint, int bone, int across, int down, const F& point) {
  // Under uneven scaling `place` itself would tilt the normals away from the surface; its inverse
  // transpose keeps them upright.
  const glm::mat3 turn = glm::inverseTranspose(glm::mat3(place));
  const auto first = static_cast<uint32_t>(mesh_->Vertices());
  const size_t firstTriangle = triangles_.size();
  const Mesh::Vertex painted = Mesh::Painted(paint, bone);
  normals_.clear();
  for (int v = 0; v <= down; ++v)
    for (int u = 0; u <= across; ++u) {
      const Point p = point(float(u) / float(across), float(v) / float(down));
      normals_.push_back(glm::normalize(turn * p.normal));
      mesh_->Add(painted, glm::vec3(place * glm::vec4(p.at, 1)), normals_.back());
    }
  const auto& points = mesh_->Points();
  // The corners are ordered by the normals, not by the way u and v run, so each solid may run
  // either way, and a mirrored `place` still gives triangles that face outwards.
  auto add = [&](uint32_t a, uint32_t b, uint32_t c, const glm::vec3& outwards) {
    const glm::vec3 n = glm::cross(points[b].at - points[a].at, points[c].at - points[a].at);
    if (glm::dot(n, n) < 1e-16f) return;  // at a pole
    if (glm::dot(n, outwards) < 0) std::swap(b, c);
    triangles_.push_back({{a, b, c}, paint.ink});
  };
  const auto width = static_cast<uint32_t>(across + 1);
  for (int v = 0; v < down; ++v)
    for (int u = 0; u < across; ++u) {
      const uint32_t a = first + static_cast<uint32_t>(v) * width + static_cast<uint32_t>(u), b = a + width;
      const glm::vec3 n = normals_[a - first] + normals_[b + 1 - first];
      add(a, a + 1, b, n);
      add(a + 1, b + 1, b, n);
    }
  AddPiece(first, firstTriangle, bone);
}

// Takes all points and triangles from the given starts to the present end, so it must run before
// another surface adds its own.
void Solids::AddPiece(uint32_t firstPoint, size_t firstTriangle, int bone) {
  Bounds around;
  for (size_t i = firstPoint; i < mesh_->Vertices(); ++i) around.Add(mesh_->Points()[i].at);
  pieces_.push_back({around, bone, firstTriangle, triangles_.size(), {}});
}

void Solids::Ball(const glm::mat4& place, const Paint& paint, int bone) {
  const int steps = Steps(place);
  Surface(place, paint, bone, steps, steps * 5 / 8, [](float u, float v) {
    const float a = u * kTurn, b = v * kTurn / 2;
    const glm::vec3 p(std::sin(b) * std::sin(a), std::cos(b), std::sin(b) * std::cos(a));
    return Point{p, p};
  });
  // Surface has just put this piece at the back. The matrix takes a mesh point to where the ball
  // has radius 1; the bounds grow to the cube around it, since flat facets reach less far than the
  // true ball.
  pieces_.back().toBall = glm::inverse(place);
  pieces_.back().around.Add({glm::vec3(-1), glm::vec3(1)}, place);
}

void Solids::Cone(const glm::mat4& place, const Paint& paint, int bone, float top) {
  const int steps = Steps(place, 1.6f);  // a step costs little here, and waists must fit
  Surface(place, paint, bone, steps, 1, [top](float u, float v) {
    // The radius runs from top at y = 0.5 to 1 at y = -0.5. It changes by 1 - top over a height of
    // 1, and the normal leans by as much: with top 0 it rises at 45 degrees.
    const float a = u * kTurn, r = top + (1 - top) * v;
    const glm::vec3 out(std::sin(a), 0, std::cos(a));
    return Point{out * r + glm::vec3(0, 0.5f - v, 0), glm::normalize(out + glm::vec3(0, 1 - top, 0))};
  });
  for (float end : {0.5f, -0.5f})
    if (const float radius = end > 0 ? top : 1; radius > 0)
      Surface(place, paint, bone, steps, 1, [=](float u, float v) {
        const float a = u * kTurn, r = radius * v;
        return Point{{std::sin(a) * r, end, std::cos(a) * r}, {0, end * 2, 0}};
      });
}

void Solids::Pill(const glm::mat4& place, const Paint& paint, int bone, float length) {
  const int steps = Steps(place), half = std::max(3, steps / 4);
  Surface(place, paint, bone, steps, half * 2 + 1, [=](float u, float v) {
    // Rows half and half + 1 both lie on the equator, one moved up and one down; the band between
    // them is the straight side. With half = 4, rows 4 and 5 both use step 4, and row 9 uses step
    // 8, the lower pole. The 0.01 keeps rounding from losing a row.
    const int row = static_cast<int>(std::lround(std::floor(v * float(half * 2 + 1) + 0.01f)));
    const float a = u * kTurn, b = float(row > half ? row - 1 : row) / float(half) * kTurn / 4;
    const glm::vec3 p(std::sin(b) * std::sin(a), std::cos(b), std::sin(b) * std::cos(a));
    return Point{p + glm::vec3(0, row > half ? -length / 2 : length / 2, 0), p};
  });
}

void Solids::Ring(const glm::mat4& place, const Paint& paint, int bone, float thick, float arc) {
  // An arc gets its share of a full ring's steps: 90 degrees out of 44 steps make 11.
  const int around = std::max(6, static_cast<int>(float(Steps(place)) * arc / 360));
  Surface(place, paint, bone, around, std::clamp(Steps(place, thick * 2), 6, 10), [=](float u, float v) {
    const float a = glm::radians(90 + arc * (u - 0.5f)), b = v * kTurn;
    const glm::vec3 out(std::cos(a), std::sin(a), 0), n = out * std::cos(b) + glm::vec3(0, 0, std::sin(b));
    return Point{out + n * thick, n};
  });
}

void Solids::Box(const glm::mat4& place, const Paint& paint, int bone) {
  for (int axis = 0; axis < 3; ++axis)
    for (float side : {-0.5f, 0.5f})
      Surface(place, paint, bone, 1, 1, [=](float u, float v) {
        glm::vec3 p(0), n(0);
        p[axis] = side, p[(axis + 1) % 3] = u - 0.5f, p[(axis + 2) % 3] = v - 0.5f;
        n[axis] = side * 2;
        return Point{p, n};
      });
}

void Solids::Block(const glm::mat4& place, const Paint& paint, int bone, const glm::vec3& size, float round) {
  // A larger radius would make the inner box negative and turn its corners inside out.
  round = std::min({round, size.x / 2, size.y / 2, size.z / 2});
  const glm::vec3 inner = size / 2.f - round;
  const int bend = Steps(place * glm::scale(glm::mat4(1), glm::vec3(round))) > 11 ? 3 : 2;  // steps from face to edge
  // A face reaches 45 degrees around its edges; the flat part is one step in the middle.
  auto way = [bend](float part) {
    // With bend = 2, i runs from 0 to 5 and gives -45, -22.5, 0, 0, 22.5 and 45 degrees. The two
    // zeros belong to opposite corners of the inner box, so the flat part lies between them.
    const int i = static_cast<int>(part * float(bend * 2 + 1) + 0.01f);
    const float angle = 45.f * float(i <= bend ? i - bend : i - bend - 1) / float(bend);
    return std::pair(std::tan(glm::radians(angle)), i <= bend ? -1.f : 1.f);
  };
  for (int axis = 0; axis < 3; ++axis)
    for (float side : {-1.f, 1.f})
      Surface(place, paint, bone, bend * 2 + 1, bend * 2 + 1, [&](float u, float v) {
        const auto [a, left] = way(u);
        const auto [b, low] = way(v);
        glm::vec3 n(0), corner(0);
        // At 45 degrees the tangent is 1, so two neighbouring faces reach the same normal and the
        // same point along their common edge, and no seam shows in the light.
        n[axis] = side, n[(axis + 1) % 3] = a, n[(axis + 2) % 3] = b;
        corner[axis] = side, corner[(axis + 1) % 3] = left, corner[(axis + 2) % 3] = low;
        n = glm::normalize(n);
        return Point{corner * inner + n * round, n};
      });
}

void Solids::Disc(const glm::mat4& place, const Paint& paint, int bone) {
  Surface(place, paint, bone, Steps(place), 1,
          [](float u, float v) { return Point{{std::sin(u * kTurn) * v, std::cos(u * kTurn) * v, 0}, {0, 0, 1}}; });
}

void Solids::Sky(const glm::mat4& place, const std::vector<glm::vec3>& colours, const std::vector<float>& stops,
                 int bone) {
  Paint paint{.flat = 1, .fog = false, .ink = false};
  const auto first = static_cast<uint32_t>(mesh_->Vertices());
  const size_t firstTriangle = triangles_.size();
  uint32_t last = first;
  // Adds two points at one height and joins them to the row before. For the first row `here`
  // equals `last`, so nothing is joined.
  auto row = [&](float stop, const glm::vec3& colour) {
    paint.colour = colour;
    const auto here = static_cast<uint32_t>(mesh_->Vertices());
    for (float x : {-0.5f, 0.5f})
      mesh_->Add(Mesh::Painted(paint, bone), glm::vec3(place * glm::vec4(x, 0.5f - stop, 0, 1)), {0, 0, 1});
    if (here > last) {  // seen from +z, in the left-handed space x runs to the left
      triangles_.push_back({{last, here, last + 1}, false});
      triangles_.push_back({{last + 1, here, here + 1}, false});
    }
    last = here;
  };
  row(0, colours.front());
  for (size_t i = 0; i < colours.size() && i < stops.size(); ++i) row(stops[i], colours[i]);
  row(1, colours.back());
  AddPiece(first, firstTriangle, bone);
}

bool Solids::IsInside(const Triangle& t, const glm::mat4& toBall) const {
  return std::ranges::all_of(t.corner, [&](uint32_t corner) {
    const glm::vec3 p(toBall * glm::vec4(mesh_->Points()[corner].at, 1));
    return glm::dot(p, p) < 0.94f;
  });
}

Rec<Mesh> Solids::Finish() {
  std::vector<const Piece*> balls;  // that may hide something of a piece
  // Balls of other bones do not count, as a pose may move them away and bare what they cover.
  for (const Piece& piece : pieces_) {
    balls.clear();
    for (const Piece& other : pieces_)
      if (other.toBall && &other != &piece && other.bone == piece.bone && Meet(other.around, piece.around))
        balls.push_back(&other);
    for (size_t i = piece.from; i < piece.to; ++i) {
      const Triangle& t = triangles_[i];
      if (std::ranges::none_of(balls, [&](const Piece* ball) { return IsInside(t, *ball->toBall); }))
        mesh_->Triangle(t.corner[0], t.corner[1], t.corner[2], t.ink);
    }
  }
  return std::exchange(mesh_, New<Mesh>());
}
