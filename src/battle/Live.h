#pragma once
#include <array>

#include "battle/Charactor.h"
#include "battle/Team.h"
#include "net/RemoteContext.h"

struct AttackEffect;
struct Attacker;
struct AttackerSnap;
struct BattleField;
struct BattleLine;
struct BattlePosInfo;
class Runner;

// Replays the running battle: it asks the server for one wave after the other and plays each wave's lines in order, every
// line through a runner. It decides nothing: what happens stands in the record. One to a battle scene.
//
// Its concerns stand in files of their own: Live.cpp (start, waves asked for, lines, skip), LiveUnits.cpp (units follow
// the lines), LiveTeams.cpp, LiveSummon.cpp, LiveWaves.cpp (on to the next wave, bosses), LiveEnd.cpp (results, revival,
// statistics), LiveCamera.cpp (the player turns the stage).
class Live : public Component {
 public:
  // --- What is on stage
  Rec<BattlePosInfo> currPosInfo;  // the line-ups: left, and right for each wave
  std::array<Ref<Team>, 2> teams;  // 0 left, the player's; 1 right
  Team& TeamOf(bool left) const { return *teams[left ? 0 : 1]; }
  int currWave = 1;
  Rec<BattleField> bf;      // the wave being played; none until the first one came
  Rec<BattleField> lastBf;  // the finished one, from the way to the next on: while it is bf, the next has not come
  int totalRound = 0, roundIndex = 0;
  bool isOver = false;  // the player cannot turn the stage: something else moves the camera
  Ref<Charactor> summonChara;
  Ref<Runner> currentRunner;

  // --- Start
  void GoInStage(Callback<> arrived);  // both teams walk on
  void BeginBattle();                  // banner, boss, summon choice

  // --- Waves. The summon choice answers the first two; what the server sends goes to SetBattleField.
  void GetSummonWrapper(int summonId);
  void GetNextSummonWrapper(int summonId);
  void SetBattleField(Rec<BattleField> field);      // only one that is awaited, and once
  void Reconnection();                              // asks again, if a wave is awaited
  Callback<> OnReloadBattleData, OnReloadNextData;  // repeat the pending request
  int currBattleFieldWave = -1;
  int currSummon = 0;

  // --- Lines
  void OnScriptRunnOver();  // a runner's line has been played
  void SkipBattle();        // the rest of this wave
  // A skill's close-up lasts so many seconds more; the next line, which all shall see, ends it in any case.
  void HoldCloseup(float seconds);
  bool IsSummon() const;  // the line is a summoned creature's entry
  bool IsLastRound() const;
  bool IsBoss() const;  // the wave's first enemy is one
  Rec<TeamPosInfo> GetRightPosInfo() const;
  Rec<BattleLine> Line() const;  // the one being played, or none

  // --- Units follow the lines
  void UpdateChara(const BattleLine& line, Runner* runner, bool updateAnger);
  Ref<Charactor> GetChara(int roleId, bool left) const;
  Ref<Charactor> GetChara(const Rec<AttackerSnap>& snap) const;
  Ref<Charactor> GetChara(const Rec<AttackEffect>& effect) const;  // the struck one
  Ref<Charactor> GetCharaByModel(int modelId, bool left) const;
  std::vector<Ref<Charactor>> GetChara(const List<AttackerSnap>& snaps) const;
  void UpdateHpBarPos();
  void ShowOthers(const Ref<Charactor>& unit, bool show);  // to close-ups of this one
  static void ClearChara(Charactor& chara);                // ends what it does

  // --- Teams
  Routine CreatTeams();

  // --- End
  void RevieCreatTeam(Rec<BattleField> field);
  void ClickAddHp();          // all of the player's units at full hit points again
  bool showShareBtn = false;  // the victory screen offers sharing

  void Update() override;

 private:
  // Live.cpp
  Routine RunBeginning();
  void Ask(bool first, int summonId);
  void Excute();
  bool PlaySingleAttack(const Rec<BattleLine>& line);
  void ShowTexts(const Rec<BattleLine>& line);
  void ToWaitNext();
  Routine WaitNext();
  void EndWave();
  void EndCloseup();
  bool GoesOn() const;
  void Tidy();  // puts back what lines in mid-play have switched
  int CountRounds() const;

  // LiveUnits.cpp
  void UpdateHp(const Rec<AttackerSnap>& snap, Runner* runner, bool updateAnger);
  void UpdateCharaBuff(const Rec<AttackerSnap>& snap);
  void UpdateAttackEffect(const Rec<AttackEffect>& effect);
  void ApplyRest();

  // LiveTeams.cpp
  Routine CreatTeam(bool left, Rec<TeamPosInfo> lineUp);
  Rec<TeamPosInfo> LineUpOfWave(int wave) const;

  // LiveSummon.cpp
  Rec<Attacker> Pet() const;  // that of the line's side
  Routine ExcuteSummon();
  Routine ExitSummon();
  void CreateSummon(const Attacker& pet, bool left);
  void SetSummonCamera(const Attacker& pet, bool left);
  void HideTeam(bool left, bool show);
  void SendSummonAway();
  bool summonShown_ = false;

  // LiveWaves.cpp
  void SweepCamera();
  Routine ClickNext();
  void InitNextWave();
  Routine NextExecuter();
  Routine BossClose();
  Routine DoBossCloseUp();
  int arriving_ = 0;  // teams

  // LiveEnd.cpp
  Routine GameOver();
  Routine EndPvP(bool won);
  Routine BattleVictory();
  Routine CloseupWin();
  void GiveUpRevive();
  void ClearFxs();
  void CountStatistics() const;

  // LiveCamera.cpp
  bool isDown_ = false;
  float mouseX_ = 0;

  double closeupEnd_ = 0;  // 0: there is none
  bool awaitsWave_ = false;
  bool asksFirst_ = true;  // which of the two requests is pending
  bool isSkipped_ = false;
};
