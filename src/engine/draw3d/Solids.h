#pragma once
#include "engine/draw3d/Mesh.h"

// Builds a mesh out of a few kinds of solids. Each fills the unit measures given beside it; `place` sizes, turns and
// moves it. Parts of solids that lie inside a ball of the same bone are left out, as nobody ever sees them.
class Solids {
 public:
  explicit Solids(float detail = 1) : detail_(detail) {}
  void SetDetail(float detail) { detail_ = detail; }  // how finely curves are divided; 1 suits a doll on the stage

  void Ball(const glm::mat4& place, const Paint& paint, int bone = 0);            // radius 1
  void Cone(const glm::mat4& place, const Paint& paint, int bone, float top);     // height 1 about its middle, radius 1
  void Pill(const glm::mat4& place, const Paint& paint, int bone, float length);  // radius 1, between two half balls
  void Ring(const glm::mat4& place, const Paint& paint, int bone, float thick, float arc);  // radius 1; arc: degrees
  void Box(const glm::mat4& place, const Paint& paint, int bone);                           // edges 1
  void Block(const glm::mat4& place, const Paint& paint, int bone, const glm::vec3& size, float round);  // soft edges
  void Disc(const glm::mat4& place, const Paint& paint, int bone);  // radius 1, faces +z
  // A sheet 1 by 1 that faces +z, with colours at heights from 0 (top) to 1.
  void Sky(const glm::mat4& place, const std::vector<glm::vec3>& colours, const std::vector<float>& stops, int bone);

  Rec<Mesh> Finish();

 private:
  struct Point {
    glm::vec3 at, normal;
  };
  struct Triangle {
    uint32_t corner[3];
    bool ink;
  };
  struct Piece {
    Bounds around;
    int bone;
    size_t from, to;                  // its triangles
    std::optional<glm::mat4> toBall;  // from the mesh's space to a ball's own
  };
  int Steps(const glm::mat4& place, float around = 1) const;
  template <class F>
  void Surface(const glm::mat4& place, const Paint& paint, int bone, int across, int down, const F& point);
  void AddPiece(uint32_t firstPoint, size_t firstTriangle, int bone);
  bool IsInside(const Triangle& triangle, const glm::mat4& toBall) const;

  float detail_;
  Rec<Mesh> mesh_ = New<Mesh>();
  std::vector<Triangle> triangles_;
  std::vector<Piece> pieces_;
  std::vector<glm::vec3> normals_;  // of the surface that is being made
};
