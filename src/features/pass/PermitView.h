/*
 * Declares the view of the season pass, one class whose methods are spread over several sources by
 * tab. They share the player record: replies replace it, and the rows, the purchase checks and the
 * tab dots read it. The award lists are kept as well, because scrolling and the big award need
 * them between replies.
 */
#pragma once
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "entities/Mall.h"
#include "entities/PermitAwardInfo.h"
#include "entities/PlayerPermit.h"
#include "entities/QuestDetail.h"
#include "features/pass/PermitController.h"
#include "state/DayWatch.h"
#include "ui/View.h"

class PermitLevel;
class PermitOffer;

class PermitView : public EasyBaseView<PermitController> {
 public:
  // In the order of Tab, which is used as the index when a dot is shown.
  FIELDS(Toggle, tabList);
  FIELD(UITexture, top);
  FIELD(UITexture, left);
  FIELD(UITexture, bg);
  FIELD(Label, totalPetal);
  FIELD(Label, level);
  FIELD(Label, exeStick);
  FIELD(ProgressBar, exeBar);
  FIELD(Button, clickBuyPassport);
  FIELD(Label, price);
  HANDLER(TabOnClick, const UiEvent& e);
  HANDLER(ClickBuyPassPort);

  void InitView() override;
  void InitData() override;
  void LateUpdate() override;
  void ReqTopPanelDate();

  // --- What the levels pay: PermitAwards.cpp
  FIELD(ScrollView, awardScrollView);
  FIELD(SceneObject, awardGrid);
  FIELD(SceneObject, awardItem);
  FIELD(Button, clickAwardBtn);
  FIELD(SceneObject, bigAward);
  FIELD(Label, time);
  FIELD(Label, deadline);
  HANDLER(OneClickCollection);

  // --- Its tasks: PermitTasks.cpp
  FIELD(SceneObject, taskDayGrid);
  FIELD(SceneObject, taskWeekGrid);
  FIELD(SceneObject, taskItem);

  // --- What it sells: PermitOffers.cpp
  FIELD(SceneObject, exchangeGrid);
  FIELD(SceneObject, buyGrid);
  FIELD(SceneObject, offerItem);

 private:
  // The toggles carry these numbers as their parameter, so a change of order has to be made in the
  // prefab too.
  enum Tab { Awards, Tasks, Exchange, Offers };
  void GotoPanelByIndex(int index);
  void GetPlayerPermit(const Rec<PlayerPermit>& record);
  void ShowDot(Tab tab, bool on);
  int currentIndex = Awards;
  // Starts as an empty record and is never replaced by null, so the methods use it without a
  // check.
  Rec<PlayerPermit> player = New<PlayerPermit>();

  void ReqAwardPanelDate();
  void InitAwardItems(const Rec<PlayerPermit>& record, const List<PermitAwardInfo>& ordinary,
                      const List<PermitAwardInfo>& magic);
  // Also draws the big award beside the list, which is a row of the same kind.
  void Show(PermitLevel& row, int index);
  void Claim(const Rec<PermitAwardInfo>& award, int track);
  void ClickLock();
  void CallBackLevelGetAward(const List<Award>& awards);
  int UpdateCurrentItem();
  void ScrollToItem(int index);
  void UpdateBigAward();
  static int64_t SeasonEnd();  // 0: none runs
  void ShowEnd();
  DayWatch today;
  int64_t shownEnd = 0;  // of the season
  // Both hold level n at index n - 1; magic may be the shorter one.
  List<PermitAwardInfo> ordinary, magic;
  int shownBigAward = 0;  // its level

  bool once = false;  // the tasks are asked for once in each show
  void InitTaskItems();
  void GetTaskDetail(const List<QuestDetail>& details);

  void ReqExchangePanel();
  void ReqMallPanel();
  void ShowOffers(SceneObject& grid, const List<Mall>& offers);
  // Becomes 0 or less at the highest level.
  int Room() const;  // for experience
  // Returns the offer itself unless it sells experience.
  Rec<Mall> Fitting(const Rec<Mall>& offer) const;
  void Buy(const Rec<Mall>& offer, const Ref<PermitOffer>& card);
  void DoBuy(const Rec<Mall>& offer, const Ref<PermitOffer>& card);
  void Order(const Rec<Mall>& offer, Callback<> paid);
};
