#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "net/List.h"

struct GateStarAward;

// The three star chests of a chapter, with what is in them. They are claimed by the button of the map.
class ChapterBoxView : public Component {
 public:
  static constexpr int STAR_1 = 9, STAR_2 = 21, STAR_3 = 30;  // the stars that open them
  static constexpr int kStars[] = {STAR_1, STAR_2, STAR_3};
  static Rec<GateStarAward> FindGateStarAward(int key);

  FIELDS(SceneObject, transformMan);  // a row for each
  void DoShow(int seasonId, int star, int sectionId, bool elite);
  HANDLER(OnClickUnGetButton);
  HANDLER(OnClickCloseButton);
};
