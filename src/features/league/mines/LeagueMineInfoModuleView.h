#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/UITexture.h"
#include "features/league/mines/LeagueMineInfoMgr.h"

// What a mine yields, whose it is, and the button to rob it.
class LeagueMineInfoModuleView : public Component {
 public:
  FIELD(Label, topLabelInfo);
  FIELD(Label, leagueNameLabel);
  FIELD(Label, mineStatusLabel);
  FIELD(Label, awardNumLabel);
  FIELD(UITexture, generateTexture);
  FIELD(UITexture, getTexture);
  FIELD(UITexture, iconSprite);
  FIELD(Label, progerssLabel);
  FIELD(ProgressBar, progressBar);
  FIELD(Label, timeTipsLabel);
  FIELD(Label, timeCountDownLabel);
  FIELD(SceneObject, robGameobject);
  FIELD(SceneObject, bottomObject);
  HANDLER(onClickRobBtn);

  void init(const Rec<LeagueMineConf>& conf);

 private:
  void initCurrentInfos();
  void initMineStatusInfos();
  void countDownInit();
  void setProgress(int count);
  void Rob();
  void Robbed(const Rec<LeagueMine>& mine);
  Routine MoveOn();
  Rec<LeagueMineConf> leagueMineConf;
  bool useScoreDisplay = false;   // the holder's text is a score
  std::string localProgressTips;  // what that score yields
};
