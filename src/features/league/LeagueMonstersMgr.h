#pragma once
#include "engine/draw3d/Camera.h"
#include "engine/Field.h"
#include "entities/LeagueTaskProgress.h"

// The stage of the league's home: its guardian, and a monster for each of the first three tasks that are fights. A tap on one
// begins the fight. It stands at the scene's root and outlives its home; the next home brings a new one. It shows as long as
// the home does, also behind windows.
class LeagueMonstersMgr : public Component {
 public:
  FIELDS(SceneObject, teamPosList);  // three places, each with a box that can be tapped
  FIELD(Camera, teamCarmera);
  FIELD(SceneObject, monsterParentObj);
  std::vector<Ref<SceneObject>> bossNameList;  // a plate over each place: the home's, as texts belong to the interface

  static Ref<LeagueMonstersMgr> Instance();  // none while no stage stands

  void createMonster(const List<LeagueTaskProgress>& tasks);
  void createLeagueMonster();  // also when the guardian has changed its shape

  void Awake() override;
  void Update() override;

 private:
  Routine ShowMonster(int modelId, int index);
  Routine ShowGuardian(int modelId, int request);
  static Routine Idle(Ref<SceneObject> model);
  void Tap();

  List<LeagueTaskProgress> leagueTaskProgress_;
  int guardian_ = 0;  // the newest request
};
