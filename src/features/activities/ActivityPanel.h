#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/ActivityControl.h"
#include "entities/FullActivityInfo.h"
#include "entities/PlayerExtra.h"
#include "state/UserInstance.h"

// The page of one activity in the welfare screen or the activity centre: a component, a file and a template of its own.
// The screen's template names it and the activity that it is for; some pages serve several:
//   <include template="UIPrefab/ActivityCenter/Total" field="panels" id="11" active="false"/>
class ActivityPanel : public Component {
 public:
  VALUE(int, id, 0);
  OPTIONAL(Label, time);  // from when to when it runs

  Rec<ActivityControl> activity;  // as the server runs it; set before it first opens
  // Each time that its tab is tapped, and when the screen shows again.
  virtual void Open() = 0;
  virtual void Forget() {}  // what the server has told of a day that is over

 protected:
  // What the player has of all activities; replies that tell more of it go in there.
  static FullActivityInfo& Info() { return *UserInstance::instance->playerExtra->fullActivityInfo; }
  static List<AwardConfig> Rows(int type);  // of the awards' table that came with it
  static RedPoint& Points() { return UserInstance::instance->RedPoint; }
};
