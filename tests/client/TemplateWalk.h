#pragma once
#include <string>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/SceneObject.h"

class TapArea;
class Widget;

// Looks over one template as it stands on a canvas, before any code of its view has run: fields and handlers are there,
// texts fit their boxes, buttons that show together do not overlap, nothing lies off the canvas.
class TemplateWalk {
 public:
  TemplateWalk(SceneObject& root, glm::vec2 canvas);
  std::vector<std::string> faults;

 private:
  struct Tapped {
    TapArea* tap;
    Box box;
  };
  void LayOut();
  void Visit(SceneObject& object, bool clipped);
  void LookAtText(SceneObject& object);
  void LookAtPlace(SceneObject& object, bool clipped);
  void LookAtHandlers(SceneObject& object);
  void LookAtOverlaps();
  std::string Name(const SceneObject& object) const;

  SceneObject& root_;
  glm::vec2 canvas_;
  std::vector<Tapped> buttons_;
};
