#pragma once
#include <string>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/SceneObject.h"

class TapArea;
class Widget;

// Looks over one template as it stands on a canvas, before any code of its view has run: fields and handlers are there,
// texts fit their boxes, buttons that show together do not overlap, nothing lies off the canvas or below its own ground,
// and what can be tapped has a size.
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
  void LookAtTapAreas();
  void Draw(SceneObject& context);
  void Draw(Widget& widget);
  void LookAtGrounds();
  std::string Name(const SceneObject& object) const;

  SceneObject& root_;
  glm::vec2 canvas_;
  std::vector<Tapped> buttons_;

  struct Drawn {
    Widget* widget;
    int first, end;  // quads of the list
  };
  std::vector<Drawn> drawn_;  // from back to front
  DrawList list_;
};
