#pragma once
#include "engine/ui/ProgressBar.h"
#include "entities/LeagueBoss.h"
#include "entities/LeagueChallengeBossRank.h"
#include "features/league/fights/LeagueBossBattleController.h"
#include "features/league/TimeInfoMgr.h"
#include "ui/AwardStrip.h"
#include "ui/StageBehind.h"
#include "ui/View.h"

// A row of the ranking, or a fight that has ended.
class LeagueBossInfoItem : public Component {
 public:
  OPTIONAL(Label, challengeInfoLabel);  // of a fight
  OPTIONAL(Sprite, rankBack);
  OPTIONAL(Label, rankLabel);
  OPTIONAL(Label, nameLabel);
  OPTIONAL(Label, bloodValueLabel);

  static std::string GetBloodValueDisplay(const LeagueChallengeBossRank& row);
  static std::string getRecordDesc(const LeagueChallengeBossRank& row);
  void initRankItem(const LeagueChallengeBossRank& row, int rank);
};

class LeagueBossBattleView : public EasyBaseView<LeagueBossBattleController> {
 public:
  FIELD(StageBehind, stage);
  FIELD(Label, introduceLabel);  // what the time beside it means
  FIELD(TimeInfoMgr, timeInfoMgr);
  FIELD(Label, myRankLabel);
  FIELD(Label, myBloodLabel);
  FIELD(Label, bloodLabel);
  FIELD(ProgressBar, bloodBar);
  FIELD(Label, challengeInfoLabel);
  FIELD(Label, challengeTimesLabel);
  FIELD(Sprite, challengeOver);
  FIELD(SceneObject, challengeBtn);
  FIELD(SceneObject, awardPanel);
  FIELD(AwardStrip, awardOfFight);
  FIELD(AwardStrip, awardOfVictory);
  FIELD(SceneObject, rankGrid);
  FIELD(SceneObject, rankItem);
  FIELD(SceneObject, noRank);
  FIELD(SceneObject, eventGrid);
  FIELD(SceneObject, eventItem);
  FIELD(SceneObject, noEvent);
  HANDLER(onClickChallengeBtn);
  HANDLER(onClickAwardBtn);
  HANDLER(onClickCloseBtn);

  void InitView() override;
  void updateLeagueBossRecord(const std::string& name, int64_t hp);  // a member has fought

 private:
  using Ranks = List<LeagueChallengeBossRank>;
  void ShowAll(const Ranks& ranks, const Rec<LeagueBoss>& boss, int left);
  void ShowModel();
  void initRankInfo();
  void initBattleRecords();
  void initBloodStrip(int64_t damage);
  void initTimeInfo();
  void initChallengeInfo();
  Routine LookAgain();

  Ranks leagueChallengeBossRanks;  // fights that end while the screen is open stand above them in the list of fights
  Rec<LeagueBoss> leagueBoss;
  bool isBattleStart = false;  // its hours run
};
