#pragma once
#include "assets/RemoteAddressableManager.h"
#include "battle_screens/BattleStart.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "engine/ui/UITexture.h"
#include "features/pve/ChapterBoxView.h"
#include "features/pve/GatePetItem.h"
#include "features/pve/GateSlectController.h"
#include "features/pve/GoodsDetailsGotMoreWipe.h"
#include "ui/Guard.h"
#include "ui/PropItem.h"

struct Award;
struct GateDefine;
struct GateTry;
struct PlaceInfo;
struct PlayerCareer;
struct SectionBoxInfo;

// GateSlectView.cpp: the chapter's map, its modes, its neighbours, the ways away from it; GateDetail.cpp: the panel of one
// gate; GateFight.cpp: the way into its battle, and wild pets; GateSweep.cpp: sweeping, and new tries.
class GateSlectView : public EasyBaseView<GateSlectController> {
 public:
  static Ref<GateSlectView> Instacne();  // the one that was opened last; none once it is gone

  // --- The map
  FIELDS(UITexture, bgTransList);  // two pictures: one slides in as the other one leaves
  FIELD(SceneObject, item_normal);
  FIELD(SceneObject, item_boss);
  FIELD(SceneObject, item_Pet);
  FIELD(Label, label_chapter);
  FIELD(Label, label_GetTitle);
  FIELD(SceneObject, chosenMode);  // lies under one of these
  FIELD(Button, button_normal);
  FIELD(Button, button_elite);
  FIELD(SceneObject, obj_leftArrow);
  FIELD(SceneObject, obj_rightArrow);
  FIELD(SceneObject, button_role);
  FIELD(SceneObject, objClosedChapter);
  FIELD(Label, label_openLv);
  HANDLER(OnClickEliteButton);
  HANDLER(OnClickNoraml);
  HANDLER(OnClickLeftArrow);
  HANDLER(OnClickRightArrow);

  // --- Star chests
  FIELD(Sprite, sectionBoxSprite);
  FIELD(Label, label_GetGetStart);
  FIELD(ChapterBoxView, panel_box);
  HANDLER(OnClickChapterBox);
  void GetBoxAward();  // paid for by an advertisement

  // --- A gate's panel
  FIELD(SceneObject, panel_detailGate);
  FIELD(Label, label_gate_detail_seq);
  FIELD(Label, label_gateName);
  FIELD(Label, label_type);
  FIELD(Label, label_gateDesc);
  FIELDS(Sprite, starList);
  FIELD(SceneObject, grid_enemy);
  FIELD(SceneObject, item_enemy);
  FIELD(SceneObject, grid_drop);
  FIELD(PropItem, item_drop);
  FIELD(Label, lable_getGold);
  FIELD(Label, lable_getTeamExp);
  FIELD(Label, lable_getRoleExp);
  FIELD(Label, label_consumeEner);
  FIELD(Label, label_leaveTime);
  FIELD(SceneObject, button_channelge);
  FIELD(SceneObject, button_wipeOutMang);
  FIELD(SceneObject, whyClosed);
  FIELD(Label, label_whyClosed);
  FIELD(SceneObject, goNormalMode);
  FIELD(GatePetItem, goPetMode);
  FIELD(SceneObject, moreWipeButton);
  FIELD(Label, label_wipeTen);
  FIELD(GoodsDetailsGotMoreWipe, moreWipe);
  void OnClickGate(int gateId, bool open);
  HANDLER(OnClickCloseGateDetailButton);
  FIELD(SceneObject, panel_worldDrop);
  FIELD(SceneObject, grid_worldDrop);
  HANDLER(OnClickWorldDropButton);
  HANDLER(OnClickCloseWorldDropButton);

  // --- Fights
  HANDLER(MakeWar);
  void FriendHelpBattle(int64_t friendId);
  void FristPetBattle();  // the guide's
  void OnClickPetItemHead();
  void GuiderCallBack(int gateId);

  // --- Sweeping
  HANDLER(Wipe);
  HANDLER(WipeAll);
  HANDLER(MoreWipe);
  void ResetEliteTime(int gateId);
  Guard isBuilding{2};  // a sweep was just asked for

  // --- Ways away
  void ClickBack() override;
  HANDLER(OnClickSeaon);
  HANDLER(OnClickRoleButton);
  HANDLER(OnClickPrifightButton);

  void InitView() override;
  void InitData() override;

 private:
  // The map
  void GetCareer(const Rec<PlayerCareer>& career, const List<GateTry>& tries);
  int MaxGate() const;  // how far the player has come in this mode
  void ReturnBackFromBattle();
  void Show(const GateDefine& gate);  // its chapter
  void InitGateData();
  void AddGate(const Rec<GateDefine>& gate);
  void UpdateCurChapterData();
  bool EliteIsOpen() const;
  void SetButtonSelectState();
  void SetMode(bool elite);
  void IntroduceCurChapter();
  void SetRoleBtnRedPoint();
  void Turn(int chapters);
  Routine Slide(int chapters);
  void Rest();
  Routine LoadChapterBg(Ref<UITexture> panel);

  // Star chests
  void FindCurrentBoxStatus();
  void TeachChests();
  void ReceiveBoxAward(const List<SectionBoxInfo>& boxInfo, const List<Award>& awards);

  // A gate's panel
  void UpdateGateDetailInfo();
  void GetEnemyTeamByGateId();

  // Fights and pets
  BattleStart::GateFight Fight();
  Rec<PlaceInfo> GetPetPlaceInfoByGateId(int gateId) const;
  bool AddPet(const GateDefine& gate);
  void OnClickPetItem(const Rec<PlaceInfo>& place);
  void CallBackQueryGateInfo(const Rec<PlaceInfo>& place);
  void ShowPet();
  static int64_t RefreshTime();  // when the pets came

  // Sweeping
  bool JudegTimesAndTimes();
  void SetWipeButtonState();
  void DoWipe(int count);
  void WipeRet();
  void ResetGateCallBack(const List<GateTry>& tries);

  int battleGateId = 0;  // whose panel is open
  int hasGetStarts = 0, firstGateLv = 0, bgIndex = 0;
  bool isMove = false, isGuider = false, isDoubleDropActivityTime = false;
  std::vector<Ref<SceneObject>> gateBtn;
  RemoteAddressableManager::HandleList<Texture> ramList;  // of the pictures, the oldest first
};
