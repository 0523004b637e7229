#pragma once
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/Field.h"

// So much room of a screen belongs to the dolls who stand behind it in space:
//   <object class="DollsBehind" at="0,30" room="460,260"/>
class DollsBehind : public Component {
 public:
  VALUE(glm::vec2, room, glm::vec2(0));
};

// Where there is something to read or to see now, so that what lies over all screens finds a free place.
namespace Written {
Box OnCanvas(const SceneObject& object, const Box& box);  // of an object's own space
// All but those of one screen, from the front to the first one that takes all taps.
std::vector<Box> Texts(const SceneObject& without);
std::vector<Box> Pictures(const SceneObject& without);  // and small things that can be tapped
float Shared(const Box& a, const Box& b);               // the area that two boxes have in common
}  // namespace Written
