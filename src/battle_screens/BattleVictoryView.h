#pragma once
#include "battle/AutoClickController.h"
#include "battle/BattleScreens.h"
#include "battle_screens/UpdateLabelNumer.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "ui/PropItem.h"

// The end of a battle that was won: stars, what it brought, how the characters have grown, and where to go from here. All of
// it is read from the battle that has just run.
//
// BattleVictoryView.cpp: what shows when; BattleVictoryRewards.cpp: what the battle brought; BattleVictoryButtons.cpp.
class BattleVictoryView : public EasyBaseView<BattleVictoryController> {
 public:
  VALUE(float, prop_time, 2.3f);  // seconds until the rewards show
  VALUE(float, role_time, 1.8f);  // and the characters

  FIELD(SceneObject, obj_victory);
  FIELDS(SceneObject, obj_startList);
  FIELD(Label, battleInfo);
  FIELD(Label, scoreLabel);
  FIELD(SceneObject, infoPill);  // around battleInfo

  // --- Rewards
  FIELD(SceneObject, awards);
  FIELD(SceneObject, card);      // under all of this
  FIELD(SceneObject, paidPill);  // what a battle without this card brought, as text
  FIELD(Label, paid);
  FIELD(SceneObject, propRward);
  FIELD(Grid, propGrid);
  FIELD(PropItem, propItem);
  FIELD(Label, noAward);  // where nothing lies
  FIELD(SceneObject, awardsHeading);
  FIELD(Grid, propGoldGrid);
  FIELD(UpdateLabelNumer, propGoldItem);

  // --- Characters
  FIELD(SceneObject, headExpBar);
  FIELD(SceneObject, roleHead);
  FIELD(SceneObject, roleExpAndProc);
  FIELD(Grid, roleHeadGrid);
  FIELD(UpdateLabelNumer, roleHeadItem);
  FIELD(Grid, roleProcessGrid);
  FIELD(UpdateLabelNumer, roleProcessItem);

  // --- Ranks and scores
  FIELD(SceneObject, arenaTopChangeGo);
  FIELD(Label, labels);
  FIELD(Label, highestRanking);
  FIELD(Label, currRanking);
  FIELD(Label, upRankNum);
  FIELD(SceneObject, hightextAward);
  FIELD(Label, arenaReward);
  FIELD(SceneObject, superPvpInfo);
  FIELD(Label, rankLabel);
  FIELD(Label, rankNumLabel);
  FIELD(SceneObject, rankUpNumObject);
  FIELD(Label, rankUpNum);
  FIELD(SceneObject, superPvpReward);
  FIELD(Label, superPvpCnt);
  FIELD(SceneObject, leagueTrialObj);
  FIELD(Label, leagueScroe);

  // --- A pet that the player had already
  FIELD(SceneObject, infoPanel);
  FIELD(SceneObject, headIcon1);
  FIELD(SceneObject, headIcon2);
  FIELD(Label, price1);
  FIELD(Label, price2);
  FIELD(Label, info);
  FIELD(TapArea, mask);

  // --- Buttons
  FIELDS(SceneObject, buttons);  // groups; one of them shows
  FIELD(Button, button_next);
  FIELD(Label, sprite_newChapter);
  FIELD(AutoClickController, autoClick);
  FIELD(SceneObject, share_Btn);
  HANDLER(NextClick);
  HANDLER(CloseCurPanel);
  HANDLER(OnClickDataButton);  // and battles do not go on by themselves any more
  HANDLER(PlayFightVideo);
  HANDLER(OnClickShare);
  HANDLER(OnClickCloseRnakUp);
  HANDLER(ClosePetInfo);

  void InitView() override;
  void Update() override;
  void InitData() override;
  // The pop-up of a new player level, as the guide shows it; then the callback.
  static void ShowTeamLevel(Callback<> callback);

 private:
  // What shows when
  Routine LoadPageData();
  void ReadResult();
  void ShowTip();
  void StartCallAnimation();
  Routine Stars();
  Routine Reveal();
  void DelayShowButtons();
  void Guider();
  void InitUpRankHightest();
  Routine InitSuperPvpRank();
  void InitLeagueTrialResultInfo();
  void ShowScore();

  // What the battle brought
  void ListRewards();
  void FitRewards();
  void ListRoles();
  void AddCounter(int64_t amount, int kind);
  void StartBars();
  void ShowPetAward();
  void LetPetInfoClose() { mask->SetCollider(true); }
  void CheckLevelUp();

  // Buttons
  void CheckNewChapter();
  void ReplayChain();

  Rec<BattleResult> br_;
  bool isPVE_ = true;
  int totalStar_ = 1, totalGold_ = 0, totalAppleGold_ = 0, showButton_ = 0;
  std::vector<Ref<UpdateLabelNumer>> roleProcessList_;
};
