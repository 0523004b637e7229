#pragma once
#include <memory>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/ui/UILayer.h"

class TapArea;

// The interface's root. Its canvas is `ManualHeight` units high, has its origin in the middle and y up, and is 2 units
// high in the world, so that effects can fly over it. Each child is drawn and picked as a whole: by the depth of its
// panel, then by the lowest local z in it (lower is in front), then by the order of the children.
class UIRoot : public Component {
 public:
  static Ref<UIRoot> Current();  // the one that is shown
  static glm::vec2 Canvas();     // its size in units; 960×540 when there is none

  int ManualHeight() const { return height_; }
  void SetManualHeight(int height);
  void Fit();  // 540, or more on a screen that is taller than 16:9: the canvas is at least 960 wide

  glm::vec2 ToCanvas(glm::vec2 pixel) const;  // pixels count from the lower left
  glm::vec2 ToPixel(glm::vec2 canvas) const;
  glm::vec2 ToLocal(glm::vec2 canvas, const SceneObject& object) const;  // as that object sees it
  float PixelsPerUnit() const;

  TapArea* Pick(glm::vec2 canvas);  // what lies in front there and can be tapped

  void SetShown(bool shown) {
    shown_ = shown;
  }  // off: nothing of it is drawn or can be tapped, while all of it goes on

  static void Rebuild(const SceneObject& changed);  // something below came, went, or changed its depth
  static void DrawAll();                            // once a frame

  // For tests and measuring: what the last frame had to do.
  struct Work {
    int built = 0;    // layers put together anew
    int painted = 0;  // widgets painted anew
  };
  static Work LastWork();

  struct Shown {  // all that a frame depends on
    int device = 0;
    bool still = false, on = false;  // no camera, and not hidden
    int root = 0;
    uint32_t version = 0;
    UILayer::View view;
    bool operator==(const Shown&) const = default;
  };

  void Refresh();  // brings all layers up to date with the scene
  const std::vector<std::unique_ptr<UILayer>>& Layers() const { return layers_; }  // from back to front

  UIRoot() = default;
  UIRoot(const UIRoot& o) : Component(o), height_(o.height_) {}
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  UILayer::View GetView() const;
  void MatchLayers();
  static void DrawFrame();
  int height_ = 540;
  bool shown_ = true;
  glm::ivec2 screen_{0};  // for which it was fitted
  uint32_t version_ = ~0u;
  UILayer::View view_;
  std::vector<std::unique_ptr<UILayer>> layers_;
};
