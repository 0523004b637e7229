#pragma once
#include "battle/CloseCamera.h"
#include "battle/Live.h"

// The entry of every battle scene: it sets up cameras and music, makes the replay with its teams, opens the screen over the
// battle, and lets the battle begin, perhaps after a dialogue or with the newbie guide.
class ScenceInit : public Component {
 public:
  static Ref<ScenceInit> instance();  // of this scene, or none

  FIELD(SceneObject, carmerPos1);  // where the main camera stands
  FIELD(SceneObject, carmerPos2);  // and where in a boss's wave
  OPTIONAL(SceneObject, speedLine);
  Ref<CloseCamera> closeCamera;  // on the same object
  Ref<SceneObject> currCamerPos;
  Ref<SceneObject> hpBarPanel;  // on the interface: holds the units' bars
  Ref<SceneObject> textPanel;   // the texts that fly up from them
  Ref<Live> l;
  float DEFAULT_MAIN_CAMERA_FOV = 27;

  void ShowBars(bool on);  // also asks whether the player wants them
  void SetSpeedLine(bool on);
  void UseCameraPos(SceneObject& place);  // the main camera goes there
  static void PlayBattleBGM();
  static void ClearLiveDataAndReleaseMem();  // all of the battle that lies in memory

  void Start() override;
  void OnDestroy() override;

 private:
  Routine Enter();
  void MakeBarPanel();
  void PlaceStage();
  void Begin();
  bool Guider();
  void ShowDialogue();
  bool isGrider_ = false;
};
