#pragma once
#include "engine/ui/Button.h"

class DollHouseFloor;
class DollObjectItem;

// Floats over the selected thing: to move it, turn it, put it down or take it out of the house.
class AddControlToItem : public Component {
 public:
  FIELD(Button, obj_cance);
  FIELD(Button, obj_confirm);
  FIELD(Button, obj_rotate);
  FIELD(Button, Button_Move);
  FIELD(SceneObject, GuiderFinger);
  Ref<DollHouseFloor> currHouseFloor;
  bool isGuiderMove = false;  // the guide leads: only moving is left to the player

  HANDLER(OnClickPutDonwButton);
  HANDLER(OnClickCancelButton);
  HANDLER(OnRotateButton);
  HANDLER(OnPressMove, const UiEvent& e);
  void PutDown();
  void SetEnabledRotateButton(bool on) { obj_rotate->SetEnabled(on); }
  void ChangeButtonColorByType(bool on) { obj_confirm->SetEnabled(on); }
  void Over(const glm::vec3& world);  // where it floats
  void LateUpdate() override;

 private:
  void LeadToSofa(DollObjectItem& doll);
  bool isStartMove_ = false, guidedDrag_ = false;
  glm::vec3 offsetPos_{0};
};
