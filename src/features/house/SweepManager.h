#pragma once
#include "engine/draw3d/Renderer.h"
#include "engine/Field.h"
#include "entities/Award.h"
#include "entities/DollHouseEventInfo.h"
#include "entities/DollHouseInviteInfo.h"
#include "entities/DollHouseRedPointInfo.h"
#include "entities/DollHouseTreeInfo.h"
#include "entities/TinyDollHouseTreeInfo.h"
#include "net/List.h"

// Something that has happened in the house, as it stands there: what lies on the floor, and a bubble over it.
class SweepGameObject : public Component {
 public:
  FIELD(PictureRenderer, mr);     // what the bubble shows; it is what one taps
  FIELD(SceneObject, paopaoObj);  // while it is dealt with
  OPTIONAL(SceneObject, mess);
  Rec<DollHouseEventInfo> event;
  int place = 0;  // of those around the house

  void Show(const Rec<DollHouseEventInfo>& what);
  void ClickCleanLj();  // it vanishes, and then the awards come
  void Update() override;

 private:
  void IsDone();
  void DelayedDestroy();
  bool isChangeAlpha = false;
};

// What happens around a doll house: dirt and things that break, the mailbox, and the coin tree. It hangs in the scene beside
// the house, and hides while that is furnished.
class SweepManager : public Component {
 public:
  FIELDS(SweepGameObject, effectList);  // for dirt, and for what is broken
  FIELD(SceneObject, email);
  FIELD(SceneObject, emailEffect);  // there are news in it
  FIELD(SceneObject, Tree);

  static Ref<SweepManager> Ins();
  void Awake() override { Live() = this; }
  void OnEnable() override;
  void Update() override;

  void PlaceAround();

  void Ask();  // how it is around this house now

  // --- Events
  void CreatLJList(const List<DollHouseEventInfo>& list, const Rec<DollHouseInviteInfo>& dTimes,
                   const Rec<DollHouseRedPointInfo>& drp);
  void OnClickCleanLJ(SweepGameObject& tapped);
  void CleanAward();
  bool isCleaning = false;  // from the tap until its award shows: one thing at a time
  Rec<DollHouseInviteInfo> dTimes;
  Rec<DollHouseRedPointInfo> drp;

  // --- The coin tree. It ripens at a moment of the server's time, whoever looks.
  void RequestTreeCallBack(const Rec<DollHouseTreeInfo>& dht, const List<TinyDollHouseTreeInfo>& tdht);
  void RequestWatering();
  void SetTree(const Rec<DollHouseTreeInfo>& dht);
  void UpdateTreeState() { StartRoutine(AddTreeByLv()); }  // the house shows it as it is now
  void GoToTreeView();
  void ShowGrown();                                   // it has got another look
  Rec<DollHouseTreeInfo> dhTreeInfo, old_dhTreeInfo;  // now, and before it last grew
  List<TinyDollHouseTreeInfo> previeList;
  int64_t ripeAt = 0;  // while it farms
  enum State { Idle = 1, Farming, Ripe };

 private:
  static Ref<SweepManager>& Live();
  std::vector<Ref<SweepGameObject>> Events() const;
  void CreateSweepDetails(const Rec<DollHouseEventInfo>& dei, int ljIndex);
  void RequestCleanData(SweepGameObject& tapped);
  void ShowHelps();
  Routine AddTreeByLv();
  Routine AddWaterEffect(std::string name);
  void RequestWateringCallBack(const Rec<DollHouseTreeInfo>& dht, const Rec<Award>& award);
  Routine Watered(Rec<Award> award);
  List<Award> award_;
  int placing_ = 0;  // counts how often the tree was placed: only the newest one stands
};
