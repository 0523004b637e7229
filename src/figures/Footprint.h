#pragma once
#include "engine/SceneObject.h"

// The ground plan of a piece of the doll house, as children that the house finds by name: a point over each cell that
// it covers, the arrows around it, the places of who sits or stands on it, and where these look.
//   <Footprint cells="-3,-1,6,2" slots="-0.4,0.7,0;1,0.7,0"/>   first column and row, last column and row
class Footprint : public Component {
 public:
  static constexpr float kCell = 0.33f;        // a cell of the house's floor
  static constexpr float kDollHeight = 2.64f;  // of a doll who lives there: furniture is drawn in doll heights
  void SetCells(glm::vec4 cells);
  void SetSlots(std::string_view places);

 private:
  void AddPlace(const std::string& name, const glm::vec3& at);
};
