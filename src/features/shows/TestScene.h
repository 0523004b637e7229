#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"

// The page of the scene "Test", where developers try a server and local saves, and to which a battle returns that belongs
// to no feature.
class TestScene : public Component {
 public:
  FIELD(Label, notes);
  HANDLER(OnClickWaves);
  HANDLER(OnClickPlayer);
  HANDLER(OnClickHouse);
  HANDLER(OnClickSave);
  HANDLER(OnClickLoad);
  void Awake() override;

  static void Tell(const std::string& text);  // one more line, while the page is there; and the log's
};
