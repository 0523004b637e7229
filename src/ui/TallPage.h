#pragma once
#include <vector>

#include "engine/SceneObject.h"

// Pages are written for a canvas 540 high. On a higher one (4:3) a page takes the height that is there: its lists and the
// papers under them grow, what lies over a list goes up with its upper edge, what lies under it goes down with the lower
// one, and what lies beside it spreads between the two. Windows stay as they are, and so do pages without paper: stages, maps.
class TallPage {
 public:
  // Whenever the page shows or the canvas changes. The page's first children are its frame's, which fits itself.
  void Fit(SceneObject& page, int frame, float canvasHeight);

  struct Part {
    Ref<SceneObject> object;
    float moves, grows;  // by these shares of the additional height
  };

 private:
  std::vector<Part> parts_;  // read from the page when it is first needed
  float height_ = 540;
};
