#pragma once
#include <span>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

// Quads in drawing order, kept on the graphics card until they change. Neighbours with the same picture are one call.
class DrawList {
 public:
  struct Batch {
    Rec<Texture> texture;  // none: sprites and texts from the pages that their vertices name
    int first, count;      // quads
  };
  std::vector<Vertex> vertices;  // four for each quad

  void Clear();
  void Add(Texture* texture, int quads);  // the last so many quads of `vertices`
  // Writes a part anew in its place, which had room for it and showed so many quads before.
  void Replace(int first, std::span<const Vertex> part, int before);

  // Draws onto the bound target. The canvas's half size in units reaches its edges.
  void Draw(glm::vec2 halfCanvas);

  // How much of what lies behind its quads from `first` to before `end` they hide at this place: 1 for all. Known only
  // without a device, see Opacity.
  float Hides(glm::vec2 at, int first, int end) const;

  struct Counts {
    int calls = 0, quads = 0, uploads = 0;
  };
  static Counts& Counted();  // since it was last set to {}

 private:
  std::vector<Batch> batches_, calls_;
  bool callsHold_ = false;  // no quad has gone to another page since
  gl::Buffer buffer_;
  gl::Arrays arrays_;
  size_t room_ = 0;                       // vertices that the buffer can hold
  int changedFrom_ = 0, changedTo_ = -1;  // quads; -1 for all
  void Changed(int first, int quads);
  void Upload();
  std::vector<Batch> Calls() const;
};
