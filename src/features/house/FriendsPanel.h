#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"
#include "engine/WidgetTween.h"
#include "entities/DollHouse.h"
#include "entities/PageInfo.h"
#include "entities/PlayerFriendInfo.h"
#include "entities/PlayerRoleGarment.h"
#include "ui/LoopScrollView.h"

class FriendsPanel;

// A friend, and the way to his house; or one who can be invited to repair something.
class FriendHouseInfo : public Component {
 public:
  FIELD(Label, label_name);
  FIELD(Label, label_face);
  FIELD(UITexture, sprite_title);
  FIELD(UITexture, headItem);
  OPTIONAL(Button, button_name);
  OPTIONAL(SceneObject, obj_hasSend);
  static constexpr int64_t GmId = 19;  // a handsome house, as an example for everybody

  void Init(const PlayerFriendInfo& info);
  void InitVisit(const PlayerFriendInfo& info);
  void InitInvite(const PlayerFriendInfo& info);
};

// The doll house's friends: a panel that slides in from the left.
class FriendsPanel : public Component {
 public:
  FIELD(SceneObject, friendTrans);
  FIELD(SceneObject, obj_mask);
  FIELD(SceneObject, sprite_arrow);
  FIELD(FriendHouseInfo, item_my);
  FIELD(SceneObject, scrollView_friend);
  FIELD(LoopScrollView, loopScrollView);
  FIELD(PageItem, loopPageItem);
  FIELD(SceneObject, scrollView_invite);
  FIELD(Grid, grid_friend);
  FIELD(FriendHouseInfo, item_friend);
  FIELD(SceneObject, noFriends);

  void OnClickFriendButton();                 // in or out
  void InitInviateFriendInfo(int64_t event);  // who could repair this

 private:
  bool IsOpen() const;
  void Slide();
  void ShowMe();

  // --- Friends, page by page
  void Load();
  void TakePage(const Rec<PageInfo>& page, const List<PlayerFriendInfo>& friends);
  void AskMore();
  void Fill(FriendHouseInfo& row, int index);
  void OnClickGoFriendsHome(const Rec<PlayerFriendInfo>& info);

  // --- Who can be invited
  void ShowInvitations(const List<PlayerFriendInfo>& list);
  void Invite(const Ref<FriendHouseInfo>& row, const Rec<PlayerFriendInfo>& info);

  Rec<PageInfo> pageInfo;
  List<PlayerFriendInfo> friendList;  // as they show: the example's owner first
  std::vector<std::pair<Ref<FriendHouseInfo>, int>> rows_;
  bool asking_ = false;
  int64_t tmpEventId = 0;
};
