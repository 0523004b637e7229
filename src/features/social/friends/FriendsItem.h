/*
 * Declares the row's widgets and its click handlers; which widgets show is decided in one private
 * method, from the player's record and the open tab.
 */
#pragma once
#include "engine/Field.h"
#include "engine/ui/Button.h"
#include "engine/ui/UITexture.h"
#include "entities/PlayerFriendInfo.h"

class FriendsView;

// One player of the friends' screen, with what one may do with him there.
class FriendsItem : public Component {
 public:
  FIELD(Label, lbName);
  FIELD(Label, lbLevel);
  FIELD(UITexture, spIcon);
  FIELD(SceneObject, goSos);
  // Shown on the friends' tab only; the energy buttons have conditions of their own besides.
  FIELD(SceneObject, friendButtons);
  FIELD(SceneObject, goBtnGetEnergy);
  FIELD(SceneObject, goEnergyGeted);
  FIELD(SceneObject, goBtnGiveEnergy);
  FIELD(SceneObject, goEnergyGived);
  FIELD(SceneObject, goBtnAddFriend);
  FIELD(SceneObject, goApplied);
  FIELD(SceneObject, goBtnPass);
  FIELD(SceneObject, goBtnReject);
  FIELD(SceneObject, goRejected);

  void InitView(const Rec<PlayerFriendInfo>& info, FriendsView& view);

  HANDLER(OnClickIcon);
  HANDLER(OnClickPvp);
  HANDLER(OnClickSendItem);
  HANDLER(OnClickGetEnergy);
  HANDLER(OnClickGiveEnergy);
  HANDLER(OnClickAddFriend);
  HANDLER(OnClickReject);
  HANDLER(OnClickPass);
  HANDLER(OnClickDollHouse);

 private:
  // To be called after each change of a state in the record, since nothing here watches it.
  void UpdateButtons();
  // Replies hold this record too, and may change it after the row has moved on to another player.
  Rec<PlayerFriendInfo> info;
  Ref<FriendsView> friendView;
};
