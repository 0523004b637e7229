#pragma once
#include "engine/Template.h"
#include "entities/PlayerFriendInfo.h"
#include "net/List.h"

// Asks a friend to pay for an offer; the thing comes as a mail. A panel of its own, UIPrefab/ShopMall/PayForAnother.
class PayForAnother : public Component {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, friendItem);

  void Init(int mallId, int num);
  HANDLER(OnClickPayForAnother, const UiEvent& e);  // of a friend's row
  HANDLER(CloseWindow);

 private:
  void ShowFriends(const List<PlayerFriendInfo>& friends);
  void Asked(bool success);
  int mallId = 0, num = 0;
  bool isUpdateData = false;  // the list is filled once
};
