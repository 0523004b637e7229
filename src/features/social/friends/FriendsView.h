#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "entities/PageInfo.h"
#include "entities/PlayerFriendInfo.h"
#include "features/social/friends/FriendPanels.h"
#include "features/social/friends/FriendsController.h"
#include "state/DateTime.h"
#include "ui/LoopScrollView.h"
#include "ui/Replies.h"

class FriendsItem;

class FriendsView : public EasyBaseView<FriendsController> {
 public:
  enum OnClickType { Friends, AddFriend, AccostFriend };
  static constexpr int kEnergyADay = 20;

  FIELDS(Toggle, toggleList);
  FIELD(LoopScrollView, loopScrollView);
  FIELD(PageItem, loopPageItem);
  FIELD(Label, lbFriendCount);
  FIELD(Label, lbGetEnergyCount);
  FIELD(Button, goBtnGetEnergyAll);
  FIELD(Button, btnSendEnergyAll);
  FIELD(SceneObject, goBottomInfoPanel);
  FIELD(SceneObject, goSearchBox);
  FIELD(InputField, inputFeild);
  FIELD(SceneObject, goNoSearchResult);
  FIELD(Label, nofeiendLabel);
  FIELD(BuyFriendCeiling, buyFriendCeiling);
  FIELD(FriendSend, sendItemPanel);

  void InitView() override;
  HANDLER(OnClickToggle, const UiEvent& e);
  HANDLER(OnClickSearch);
  HANDLER(OnClickGetEnergyAll);
  HANDLER(OnClickMutliEngry);

  // --- What the rows ask
  OnClickType clickType = Friends;
  int curGetEnergyCount() const;     // today
  bool IsFull();                     // at the cap: offers more places
  void SetGetEnergyCount(int more);  // one was received
  void Reload() { UpdateData(clickType); }
  void RemoveRow(int64_t playerId);  // his card has made or unmade a friend of him
  void ShowGifts(int64_t playerId) { sendItemPanel->InitPanel(playerId); }
  void CallBackAddFriendCeiling();

 private:
  void UpdateData(OnClickType type);
  void TakePage(const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends);
  void AskMore();
  void TakeAll(OnClickType type, List<PlayerFriendInfo> players);
  void Show(int count);
  void Fill(FriendsItem& row, int index);
  void FillAgain();
  void ShowCounts();
  bool SomeoneGives() const;  // among those whom the list knows
  void UpdateRedPointInfo();

  Rec<PageInfo> pageInfo;
  List<PlayerFriendInfo> shown;                        // as the rows stand: who calls for help comes first
  std::vector<std::pair<Ref<FriendsItem>, int>> rows;  // with the place in the list that each shows
  bool asking = false;                                 // for the next page
  Newest newest;
  DateTime day;  // which the list is of
};
