/*
 * Declares the tabs of the league's hall and the row that stands for a player who applies or may
 * be invited. Each tab is loaded by its requestInfo, and its private methods put the replies on
 * the labels, buttons and grids. What later taps depend on is kept in a few members, such as the
 * selected player or the kind of ending that is running. The tabs don't refer to each other here.
 */
#pragma once
#include "engine/Field.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Toggle.h"
#include "entities/League.h"
#include "entities/LeagueEvent.h"
#include "entities/LeagueMemberConfig.h"
#include "entities/LeaguePlayer.h"
#include "entities/OtherPlayer.h"
#include "entities/PlayerFriendInfo.h"
#include "ui/PlayerBaseInfo.h"
#include "ui/Replies.h"

// The tabs of the league's hall. Each lies on its panel and asks the server when it is first chosen.

// What the league is, its news, and how it ends or changes hands.
class LeagueInfoMgrView : public Component {
 public:
  FIELD(Label, nameLabel);
  FIELD(Label, ownerLabel);
  FIELD(Label, memberLabel);
  FIELD(Label, fightingLabel);
  FIELD(Label, levelLabel);
  FIELD(Label, expLabel);
  FIELD(ProgressBar, expBar);
  FIELD(Label, sloganLabel);
  FIELD(SceneObject, newsGrid);
  FIELD(SceneObject, newsItem);
  // ShowButtons hands these out by office: the chief may rename, disband and hand over, the deputy
  // may change the slogan as well as the chief, and everybody but the chief may quit.
  FIELD(SceneObject, renameBtn);
  FIELD(SceneObject, disbandBtn);
  FIELD(SceneObject, handOverBtn);
  FIELD(SceneObject, sloganBtn);
  FIELD(SceneObject, quitBtn);
  // Takes the place of disbandBtn and handOverBtn while an ending is running.
  FIELD(SceneObject, cancelBtn);
  FIELD(Label, timeLabel);
  HANDLER(OnClickRename);
  HANDLER(OnClickDisband);
  HANDLER(OnClickHandOver);
  HANDLER(OnClickSlogan);
  HANDLER(OnClickQuit);
  HANDLER(OnClickCancel);
  HANDLER(OnClickUpgrade);
  HANDLER(OnClickOwner);

  // type is the player's own position in the league, and ShowButtons receives it as such.
  void requesCallBack(int type, int64_t weekContribution, const Rec<League>& league, const List<LeagueEvent>& events);
  void requestInfo();

 private:
  void ShowButtons(int position, const League& league);
  void ShowCard(const League& league);
  // Disbanding and handing over share this path and differ only in their texts and in the status
  // sent.
  void Ask(const std::string& title, const std::string& text, int status);
  // end is the moment at which the ending takes effect. isDisbandStaus_ must be right before the
  // call, since the wording is chosen by it.
  void CountDown(int64_t end);
  void Over();
  // True when the league itself is ending, false when only its chief changes. Over() goes by it:
  // the first leaves the hall, the second loads it again.
  bool isDisbandStaus_ = false;
};

// The members, and what an officer may do with them.
class LeagueMemberMgrView : public Component {
 public:
  FIELD(Label, weekLabel);
  FIELD(Label, deputyLabel);
  FIELD(Label, elderLabel);
  FIELD(Label, ownerLabel);
  FIELD(Label, memberLabel);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, memberItem);
  FIELD(PlayerBaseInfo, card);
  FIELD(Label, positionLabel);
  FIELD(Label, loginLabel);
  FIELD(Label, joinLabel);
  FIELD(SceneObject, appointBtn);
  FIELD(SceneObject, kickBtn);
  HANDLER(OnClickAppoint);
  HANDLER(OnClickKick);
  HANDLER(OnClickHead);

  void requestInfo();
  // Only asks for the profile; the selection moves once the reply is there.
  void Select(int64_t playerId);

 private:
  // Sorts the members before keeping them, so members_ has the order of the rows.
  void Show(List<LeaguePlayer> members, const Rec<LeagueMemberConfig>& caps);
  void ShowSelected(const Rec<OtherPlayer>& player);
  // Holds the player too, whose own office decides which buttons show for the selected member.
  List<LeaguePlayer> members_;
  // How many may hold each office; the window for appointing gets it along with the members.
  Rec<LeagueMemberConfig> caps_;
  // 0 until the first profile has arrived.
  int64_t selected_ = 0;
  // The list and the profile are asked for independently, so each has its own.
  Newest list_, profile_;
};

// A player who applies, or who may be invited.
class CheckItem : public Component {
 public:
  FIELD(UITexture, head);
  FIELD(Label, nameLabel);
  FIELD(Label, levelLabel);
  // The row serves both for inviting and for deciding on an applicant, so the parts that belong to
  // just one of these are optional.
  OPTIONAL(SceneObject, inviteBtn);
  OPTIONAL(SceneObject, applied);
  OPTIONAL(SceneObject, agreeBtn);
  OPTIONAL(SceneObject, refuseBtn);
  OPTIONAL(SceneObject, agreed);
  OPTIONAL(SceneObject, refused);
  HANDLER(OnClickHead);
  HANDLER(OnClickInvite);
  HANDLER(OnClickAgree);
  HANDLER(OnClickRefuse);

  // decided has a default, so a row that has nothing to report can leave it out.
  void init(const PlayerFriendInfo& player, Callback<> decided = {});
  void setInviteBtn(bool isInvited);
  int64_t PlayerId() const { return playerId_; }

 private:
  void Decided(bool accepted);
  int64_t playerId_ = 0;
  Callback<> decided_;
};

class LeagueInviteMgrView : public Component {
 public:
  FIELD(SceneObject, searchBox);
  FIELD(InputField, searchInput);
  FIELD(SceneObject, playerInviteChoose);
  FIELD(SceneObject, friendInviteChoose);
  FIELD(SceneObject, emptyPanel);
  FIELD(Label, emptyLabel);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, inviteItem);
  FIELD(SceneObject, worldInviteSprite);
  FIELD(Label, timeLabel);
  HANDLER(onClickPlayerInvieBtn);
  HANDLER(OnClickFriends);
  HANDLER(OnClickSearch);
  HANDLER(OnClickWorldInvite);

  void requestInfo();

 private:
  // The return type is deduced from the body, so the body must come before the first call, in the
  // same source file.
  auto Show(const char* whenEmpty);
  void initTimeLabel();
  Newest newest_;
};

class LeagueCheckMgrView : public Component {
 public:
  FIELD(Label, memberLabel);
  FIELD(SceneObject, noMumbersToReview);
  FIELD(Toggle, autoPassToggle);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, checkItem);
  HANDLER(OnAutoPass, const UiEvent& e);

  void requestInfo();

 private:
  void ShowMembers();
  void Wait(int applicants);
  int waiting_ = 0;
};

// What a week brings, by office, and what it takes.
class LeagueWelfareMgrView : public Component {
 public:
  FIELD(PlayerBaseInfo, card);
  FIELD(Label, positionLabel);
  FIELD(Label, contributionLabel);
  FIELD(Label, joinLabel);
  FIELD(Label, weekLabel);
  FIELD(Label, levelNeeded);
  FIELD(Label, weekNeeded);
  FIELD(Label, ownNeeded);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, welfareItem);

  void requestInfo();
};
