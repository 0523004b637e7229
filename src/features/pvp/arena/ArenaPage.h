#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/ArenaTopInfo.h"
#include "entities/DailyArenaInfo.h"
#include "entities/DailyInfo.h"
#include "entities/PvpArenaRecord.h"
#include "features/pvp/arena/ExchangePanel.h"
#include "ui/BaseView.h"
#include "ui/StageBehind.h"

class ArenaPage;

// An opponent, or one of the first three.
class ArenaRankItem : public Component {
 public:
  FIELD(Label, label_Num);  // his rank
  FIELD(Label, label_name);
  FIELD(Label, label_fight);
  OPTIONAL(Label, topLevel);
  HANDLER(OnClickChallenge);
  HANDLER(OnClickLookTeamInfo);

  void Init(const Rec<ArenaTopInfo>& who, ArenaPage& page);  // none: nobody is there
  Rec<ArenaTopInfo> ati;

 private:
  Ref<ArenaPage> view;
};

// A report of a fight.
class ArenaBattleRecodeItem : public Component {
 public:
  FIELD(Sprite, upDown);
  FIELD(Label, upDownNum);
  FIELD(UITexture, headIco);
  FIELD(Label, nameLabel);
  FIELD(Label, level);
  FIELD(Label, info);
  HANDLER(OnClickReplay);

  void Init(const Rec<PvpArenaRecord>& record, int rank);
  static std::string GetInfoText(const PvpArenaRecord& record);

 private:
  Rec<PvpArenaRecord> par;
  int Rank = 0;
};

// What both arenas do alike: the player and three opponents on a stage, the pause after a fight and the ways to end it, more
// fights, the first three, the awards of the ranks, reports, and a shop. What differs is asked of the screens.
class ArenaPage : public BaseView {
 public:
  FIELD(StageBehind, stage);
  FIELD(Label, label_MyRankNum);
  FIELD(Label, label_MyName);
  FIELD(Label, label_MyNum);  // fights left
  FIELD(Label, label_Time);
  FIELD(Label, batchText);
  FIELD(SceneObject, currPanel);
  FIELD(SceneObject, topPanel);
  FIELDS(ArenaRankItem, rankTips);
  FIELDS(ArenaRankItem, topRankTips);
  FIELD(Button, arenaRecord);

  FIELD(SceneObject, clearTimePanel);
  FIELD(SceneObject, adBtn);
  FIELD(SceneObject, share_Btn);
  FIELD(Label, adLabel);

  FIELD(SceneObject, buyPanel);
  FIELD(Label, label_BuyTip);
  FIELD(SceneObject, VipMessage);

  FIELD(SceneObject, awardPanel);
  FIELD(SceneObject, awardGrid);
  FIELD(SceneObject, awardItem);
  FIELD(Label, bestRank);
  FIELD(Label, currRank);
  FIELD(Label, currAwardGem);
  FIELD(Label, currAwardApple);

  FIELD(SceneObject, battleRecodePanel);
  FIELD(SceneObject, battleRecodeGrid);
  FIELD(SceneObject, battleRecodeItem);
  FIELD(SceneObject, NoRecodePnael);

  FIELD(ExchangePanel, exchangePanel);

  HANDLER(OnClickBatch);
  HANDLER(OnClickShowTopPanel);
  HANDLER(OnClickShowCurrPanel);
  HANDLER(OnClickRank);
  HANDLER(OnClickLineUp);
  HANDLER(OpenAward);
  HANDLER(CloseAward);
  HANDLER(OnClickWarRecord);
  HANDLER(CloseBattleRecode);
  HANDLER(OnClickExchange);
  HANDLER(OnClickCostDiamond);
  HANDLER(OnClickPlayAD);
  HANDLER(ShareToRefrsh);
  HANDLER(CloseClearTimePanel);
  HANDLER(OpenBuy);
  HANDLER(OnClikcBuy);
  HANDLER(CloseBuy);
  HANDLER(OpenLookVip);
  HANDLER(NotLookVip);
  HANDLER(LookVip);

  void InitViewExtend() override { InitView(), InitBack(); }
  void InitView() override;

  void Challenge(const Rec<ArenaTopInfo>& who);
  virtual void LookAt(int64_t playerId) = 0;
  virtual int64_t FightingOf(const ArenaTopInfo& who) const = 0;

 protected:
  using Seen = List<ArenaTopInfo>;
  virtual void AskIndex(Callback<Seen, Rec<ArenaTopInfo>, int32_t> done) = 0;
  virtual void AskSearch(Callback<Seen> done) = 0;
  virtual void AskTop3(Callback<Seen> done) = 0;
  virtual void AskClear(Callback<bool> done) = 0;
  virtual void AskBuy(Callback<bool, Rec<DailyInfo>> done) = 0;
  virtual void AskReports(Callback<List<PvpArenaRecord>> done) = 0;
  virtual void AskFight(int64_t enemy) = 0;
  virtual ExchangeShop Shop() const = 0;
  virtual Rec<DailyArenaInfo> Today() const = 0;
  virtual const char* AwardKey() const = 0;
  virtual void SetLabels();
  struct Numbers {
    int board;           // the ranking board of this arena
    int ad;              // the kind of its advertisement …
    int cleared;         // … and what that clears
    int shared;          // what a share clears
    const char* shares;  // how many are left today
    const char* teams;   // the screen of the own line-ups
  };
  virtual Numbers GetNumbers() const = 0;

  void GetArenaAll(const Seen& opponents, const Rec<ArenaTopInfo>& own, int32_t waitEnd);
  void GetArenaTop(const Seen& opponents);
  void ClearTimeCallBack(bool done);
  Rec<ArenaTopInfo> ourAti;

 private:
  void RandomChange();
  void GetTopList(const Seen& top);
  void Show(bool isTop);
  void SetModel(const char* place, const Rec<ArenaTopInfo>& who);
  void ShowWait(bool waits);
  void SetBtnTime(int64_t end);
  void ClearTime();
  void GetBattleRecode(const List<PvpArenaRecord>& records);
  bool Waits() const;
  int FightsToBuy() const;  // today

  Seen cacheArenaList, topRankList;
  double exchangeTime = 0;
};
