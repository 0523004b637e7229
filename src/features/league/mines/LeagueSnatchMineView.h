/*
 * Declares the screen of a fight and the panels of its two phases. The screen owns the course of
 * the fight: it asks the server, hands each panel its part of the answer through init(), and keeps
 * the list of events for both. The mine itself is not stored here but read from LeagueMineInfoMgr,
 * so one must be chosen there before the screen opens.
 */
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "entities/LeagueDefendInfor.h"
#include "entities/LeagueMineBattleRecord.h"
#include "entities/LeagueMineBossRecord.h"
#include "entities/LeagueMineUiInfo.h"
#include "features/league/mines/LeagueMineInfoMgr.h"
#include "features/league/mines/LeagueSnatchMineController.h"
#include "ui/StageView.h"

// Declared only, as the panel below merely names it as the type of a field.
class MineDefendPlayer;

// First phase: the mine's guardian, whose hit points all attackers wear down together.
class LeagueMineBattleMonster : public Component {
 public:
  FIELD(Label, hpLabel);
  FIELD(ProgressBar, progressbar);
  FIELD(SceneObject, attackObj);
  FIELD(Label, numLabel);
  FIELD(StageView, bossPos);
  FIELD(Label, countDownStatusLabel);
  FIELD(Label, countDownLabel);
  HANDLER(onClickAttackBtn);

  void init(int monsterId, const Rec<LeagueMineBossRecord>& boss, const LeagueMineUiInfo& counts);
  // Called with the number from each battle result for this mine, also after the guardian has
  // fallen.
  void initBloodStrip(int64_t reduceHpValue);

 private:
  Rec<LeagueMineBossRecord> leagueMineBossRecord;
};

// Second phase: the defenders, one by one.
class LeagueMineBattleTeam : public Component {
 public:
  FIELD(Label, battleNumbers);
  FIELD(SceneObject, grid);
  FIELD(MineDefendPlayer, teamMemberItem);
  FIELD(Label, countDownStatusLabel);
  FIELD(Label, countDownLabel);

  void init(const List<LeagueDefendInfor>& defenders, const LeagueMineUiInfo& counts);
  // Takes the list by value, so putting it in order leaves the caller's list as it was.
  static List<LeagueDefendInfor> classfiyTeamMember(List<LeagueDefendInfor> defenders);  // in the order of the list
};

class LeagueSnatchMineView : public EasyBaseView<LeagueSnatchMineController> {
 public:
  FIELD(LeagueMineBattleMonster, leagueMineBattleMonster);
  FIELD(LeagueMineBattleTeam, leagueMineBattleTeam);
  FIELD(Label, sanchStatusLabel);
  FIELD(Label, countDownStatusLabel);
  FIELD(Label, countDownLabel);
  FIELD(Label, monsterGetMineralsLabel);
  FIELD(Sprite, monsterPhaseStatusSprite);
  FIELD(Label, monsterPhaseStatusLabel);
  FIELD(Label, teamGetMineralsLabel);
  FIELD(Sprite, teamPhaseStatusSprite);
  FIELD(Label, teamPhaseStatusLabel);
  FIELD(SceneObject, eventGrid);
  FIELD(Label, eventItem);
  FIELD(SceneObject, battleNotBegin);

  static Ref<LeagueSnatchMineView> instance();  // the one set up last
  // Runs again on the same view whenever a phase countdown ends.
  void InitView() override;

  void resreshRecords(int mineId, int64_t hp, const std::string& content);  // somebody has fought
  void GotoNextPhase();                                                     // the guardian has fallen
  // Works on the labels it is given, so each phase can count on its own. Zero or fewer seconds
  // stop the countdown and clear both labels.
  void CountPhase(const Ref<Label>& caption, const Ref<Label>& time, const char* text, int64_t seconds);

 private:
  // Also called after each result of the second phase, to fetch the defenders anew.
  void initPhaseView();
  void ShowMonster(int monsterId, const List<LeagueMineBattleRecord>& records, const Rec<LeagueMineBossRecord>& boss,
                   const Rec<LeagueMineUiInfo>& counts);
  void ShowTeam(const List<LeagueDefendInfor>& defenders, const List<LeagueMineBattleRecord>& records,
                const Rec<LeagueMineUiInfo>& counts, const Rec<LeagueMine>& mine);
  void TakeRecords(const List<LeagueMineBattleRecord>& records);
  void ShowRecords();
  void refreshTipsUI();
  // The time for this week's fights has run out.
  void WindowOver();
  void Over();
  void Leave(const char* why);  // if nothing covers it
  void Changed(const Rec<LeagueMine>& mine);
  // The state at the last look; Changed() compares with it to notice the end of the fight.
  bool isFoughtFor = false;
  List<LeagueMineBattleRecord> leagueMineCurrentBattleRecords;  // the newest first
};
