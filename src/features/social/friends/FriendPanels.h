#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"

class FriendsView;

// Sells places for more friends.
class BuyFriendCeiling : public Component {
 public:
  FIELD(Label, upNumberLabel);
  FIELD(Label, curBuyCountLabel);
  FIELD(Label, costLabel);
  void Show(FriendsView& view);
  HANDLER(OnClickBuy);
  HANDLER(OnClickClose);

 private:
  void UpdateCurBuyCountLabel();
  void NameVip();
  Ref<FriendsView> friendView;
};

// What of the bag may be given to a friend.
class FriendSend : public Component {
 public:
  FIELD(SceneObject, PrefabGrid);
  FIELD(SceneObject, PrefabItem);
  void InitPanel(int64_t friendId);
  HANDLER(ClosePanel);
};
