#pragma once
#include "entities/DreamPagodaDoor.h"
#include "features/challenges/tower/DreamTowerGateBuffItem.h"

struct Award;
struct ChallengeInfo;
struct DreamPagoda;
class DreamTowerPortalPanel;
class DreamTowerView;

class DreamTowerPortalDoorBuffPanel : public Component {
 public:
  FIELDS(DreamTowerGateBuffItem, buffItems);
};

class DreamTowerPortalDoor : public Component {
 public:
  FIELD(SceneObject, selectDoorWave);
  FIELD(SceneObject, unSelectDoorWave);
  FIELD(DreamTowerPortalDoorBuffPanel, doorBuff);
  FIELD(SceneObject, awardTip);  // past the last floor
  HANDLER(OnSelect);

  Rec<DreamPagodaDoor> doorBase;
  Ref<DreamTowerPortalPanel> portalPanel;
  void Init(const Rec<DreamPagodaDoor>& door, DreamTowerPortalPanel& panel);
};

// Asks whether it shall be this door, and leads on to the others.
class DreamTowerPortalDoorConfirmPanel : public Component {
 public:
  FIELDS(DreamTowerGateBuffItem, buffItems);
  HANDLER(OnClickNext);
  HANDLER(OnClickPrev);
  HANDLER(OnClickClose);
  HANDLER(OnClickConfirm);

  void Init(DreamTowerPortalPanel& panel, const Rec<DreamPagodaDoor>& door);

 private:
  void Step(int by);
  Ref<DreamTowerPortalPanel> portalPanel;
  Rec<DreamPagodaDoor> doorBase;
  Rec<DreamPagoda> data;  // as it was when this opened
};

// The doors before a floor.
class DreamTowerPortalPanel : public Component {
 public:
  FIELD(Label, refreshTimeLabel);
  FIELDS(DreamTowerPortalDoor, doorList);
  FIELD(DreamTowerPortalDoorConfirmPanel, doorConfirmPanel);
  HANDLER(RefreshDoor);

  Ref<DreamTowerView> dreamTowerView;
  void Init(DreamTowerView& view);
  void SelectDoor(int doorId);
  bool AllDecided() const;  // one was chosen before

 private:
  void OnChooseNextDoor(const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci, const List<Award>& awards);
};
