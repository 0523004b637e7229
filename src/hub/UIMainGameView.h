#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "hub/MainGameController.h"
#include "hub/UIMainGameTeam.h"
#include "state/UserInstance.h"
#include "ui/Guard.h"
#include "ui/HeadIconItem.h"
#include "ui/PropItem.h"

struct AwardPack;
struct PlayerPermit;
class PushDefault;
struct TalkMessage;

// The hub's screen. It renews itself every 2.5 seconds while it is visible, and at once when the player's values change.
// One file for each of its concerns:
//   UIMainGameView.cpp        its life, the player's summary, what its own buttons do
//   UIMainGameFunctions.cpp   buttons that open with the player's level
//   UIMainGameRedPoints.cpp   the dots on the buttons
//   UIMainGamePopups.cpp      the windows that open by themselves, one at each return
//   UIMainGameActivities.cpp  the buttons of the running activities, and their countdowns
class UIMainGameView : public EasyBaseView<MainGameController> {
 public:
  static Ref<UIMainGameView> Instance();  // the last one that was opened; none once it is gone

  void InitView() override;
  void InitData() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

  // --- The player's summary
  FIELD(Label, playerLV);
  FIELD(Label, playerName);
  FIELD(Label, fighting);
  FIELD(Label, labelGold);
  FIELD(Label, labelDiamond);
  FIELD(Label, labelEnergy);
  FIELD(Sprite, vipLevel);
  FIELD(UITexture, headIco);
  FIELD(UITexture, sprite_title);
  FIELD(UITexture, headBackground);
  void UpdateInfo();
  void ReloadHeadBackground(int bg);
  void ReloadStage();

  // --- The buttons of the features
  FIELD(Button, magic);
  FIELD(Button, roleBtn);
  FIELD(Button, mailBtn);
  FIELD(Button, taskBtn);
  FIELD(Button, activityBtn);
  FIELD(Button, button_copy);
  FIELD(Button, chatBtn);
  FIELD(Button, firstCharge);
  FIELD(Button, chargeBtn);
  FIELD(Button, rankBtn);
  FIELD(Button, friendBtn);
  FIELD(Button, leagueBtn);
  FIELD(Button, compoundBtn);
  FIELD(Button, challengeBtn);
  FIELD(Button, dollhouseBtn);
  FIELD(Button, furnitureBtn);
  FIELD(Button, petRadarBtn);
  FIELD(Button, petBtn);
  FIELD(Button, activityCenterBtn);
  FIELD(Button, answerQuestionBtn);
  FIELD(Button, shareBtn);
  FIELD(Button, passportBtn);
  FIELD(Button, freeDiamondBtn);
  FIELD(Label, chapterLabel);  // where the story goes on
  HANDLER(OnClickChat);
  HANDLER(OnClickArmyInformation);
  HANDLER(OnTranscriptClick);
  HANDLER(ClickPVPSearch);
  HANDLER(OnClick_NewbieTask);
  HANDLER(ClickSignIn);
  HANDLER(onClickLimitPackageBtn);
  HANDLER(ClickShare);
  HANDLER(OnClickPermit);
  HANDLER(OnClickDollHouse);

  // --- The stage behind them
  Ref<SceneObject> MangerTeam;
  Ref<UIMainGameTeam> teamObj;
  bool CanClickRoleToRoleShow = true;  // not while a new function's icon flies
  void ReloadTeamResources();

  // --- The groups at the sides slide in when the player comes from a full screen
  FIELD(TweenPosition, TweenFromLeft);
  FIELD(TweenPosition, TweenFromRight);
  FIELD(Sprite, taskTipsSprite);
  void TweenIconIn();
  void ShowTaskTips();
  static void SetNextTweenIn(bool slides);

  // --- Functions that open with a level
  FIELD(SceneObject, ShowFunctionPanelPrefab);
  FIELD(SceneObject, moveEffect);
  FIELD(SceneObject, iconEffect);
  FIELD(SceneObject, maskPanel);
  void CheckLevelUpOpenFunction();
  Ref<Button> GetFuncBtnByName(const std::string& iconName) const;  // none: that function has no button here
  void StartNewBieGuide();

  // --- Red points
  FIELD(Label, answerQuestionLabel);
  void UpdateRedPointInfo();
  void SetPassportRedPoint(const Rec<PlayerPermit>& permit, const List<PermitAwardInfo>& top,
                           const List<PermitAwardInfo>& bottom);

  // --- Windows that open by themselves
  std::vector<std::string> showQueue{"ReBackAward", "Promotion", "Activity", "ActivityCenter"};
  void ShowPopuByOrder();
  void RemoveShowQueueKey(const std::string& key, bool isRemove);

  // --- Activities
  FIELD(Grid, activityGrid);
  FIELD(Button, SignIn);
  FIELD(Button, limitBtnObj);
  FIELD(Label, limitLabel);
  FIELD(Label, passportTimeLabel);
  FIELD(Button, goTomorrowGet);
  FIELD(Sprite, spTomorrowGetTitle);
  FIELD(HeadIconItem, TomorrowGetRoleHead);
  FIELD(PropItem, petHead);
  FIELD(PropItem, itemIcon);
  void ShowOrHideFirstChargeBtn();
  void HideFirstCharge();
  void CheckAndSetFirstChargePosition();
  void ResetTopActivityPosition();
  HANDLER(OnClickTomorrowGet);

 private:
  // --- Life
  void Open();
  Routine LoadTeamRes();
  Routine LoadTeamResources();
  Routine UpdateMainGameInfo();
  Routine DelayShowRedPoint();
  void ShowSummary(const UserData& player);
  void ShowChapter();
  void PollEnergy();
  void CheckLevelCharge();
  void ChatCallBack(const Rec<TalkMessage>& tm);
  Routine DelayDisappear();

  // --- Functions
  Routine ShowOpenFunctionPanel(std::string iconName, float aside);
  Ref<SceneObject> Put(const Ref<SceneObject>& prototype, SceneObject& under, float aside = 0);
  void EndOpenings();

  // --- Red points
  void BeginDay();
  void ShowRoleRedPoint();
  void ShowQuizTime();

  // --- Windows
  enum class Popup { Waits, Opened, Next };  // the queue's first key stays; a window comes; the next key is due
  Popup ShowReBackAward();
  Popup ShowPromotion();
  Popup ShowActivity();
  Popup ShowActivityCenter();

  // --- Activities
  void showOrHideBtns();
  void viewActivityTipsInfo();
  void ShowOrHideTenYear();
  void ShowFestival(const List<AwardPack>& packs);
  void CheckDisplayPassportAcitvity();
  void CheckDisplayLimitAcitvity();
  void SetTomorrowGet();
  void CallBackSevenDaysAward(const List<AwardPack>& list);

  int lastHead = -1, lastHeadPlus = -1;
  std::string lastTitle;
  Guard laterActive{0.35};
  Rec<PushDefault> pd;
  Rec<RoutineRun> opening_;  // runs until the stage stands
  bool opened_ = false;
  int openings_ = 0;                     // new functions whose icons are on their way
  bool guideWaits_ = false;              // until these have arrived
  std::vector<Ref<SceneObject>> shown_;  // what these have put on the screen
};
