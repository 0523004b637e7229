/*
 * Shows a player's card in a popup and carries out what the viewer can do from it: look at teams,
 * pets and characters, befriend, chat, visit, invite or shield. The controller creates the view,
 * whose Init asks for the player; the answer fills the card through UpdateInfo, and a second query
 * adds the relation. _other keeps that first answer, while curOther is the record whose team is on
 * show. Friendship, invitation and shielding change the card only when the server has answered.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/ChatInfo.h"
#include "entities/DollHouse.h"
#include "entities/LeaguePlayer.h"
#include "entities/OtherPlayer.h"
#include "entities/OtherPlayerAndFriend.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFriendConst.h"
#include "entities/PlayerFriendInfo.h"
#include "entities/PlayerPet.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleGarment.h"
#include "entities/RingPassiveSkill.h"
#include "entities/RoleEquip.h"
#include "entities/TinyPlayerRole.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/formation/SinglePetInfoController.h"
#include "features/social/chat/ChatController.h"
#include "features/social/chat/ChatMsgMgr.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqRank.h"
#include "requests/ReqRole.h"
#include "requests/ReqZubChat.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/HeadInfo.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NameLabel.h"
#include "ui/Open.h"
#include "ui/PetHeadIcon.h"

class OtherPlayerInfoView : public EasySmallView {
 public:
  FIELD(Label, lbName);
  FIELD(Label, lbLevel);
  FIELD(Label, lbLeague);
  FIELD(Label, lbRank);
  FIELD(Label, lbFighting);
  FIELD(Sprite, spVIPLevel);
  FIELD(UITexture, spFaceTitle);
  FIELD(UITexture, teamHeadIco);
  FIELD(UITexture, headBgTex);
  FIELDS(Sprite, Privilege);
  FIELDS(HeadInfo, goTeamHeadIcon);
  FIELDS(PetHeadIcon, petList);
  FIELD(Button, btnSwitch);
  FIELD(SceneObject, goFriendPanel);
  FIELD(Button, goFriendBtn);
  FIELD(SceneObject, plus);
  FIELD(Label, friendLabel);
  FIELD(Button, goInviteJoinLeagueBtn);
  FIELD(Label, inviteLeagueLabel);
  FIELD(Button, shieldChatBtn);
  FIELD(Label, shieldLabel);

  void Init(int64_t id, Callback<> left);
  void AfterWindowClosed() override;
  HANDLER(OnClickMaskCollider);
  HANDLER(OnClickSwitch);
  HANDLER(OnClickBreakof);
  HANDLER(OnClickSendMessage);
  HANDLER(OnClickDollHouse);
  HANDLER(onClickInviteJoinLeague);
  HANDLER(onClickShieldChat);

 private:
  void GetOtherPlayer(const Rec<OtherPlayer>& other);
  void UpdateInfo();
  void ShowRelation(const Rec<OtherPlayerAndFriend>& other);
  void ShowTeam();
  void ShowPets();
  void ShowShield();
  void Change();
  void OnClickTeamHeadIcon(int roleId);
  void BreakOff();
  void Asked(bool done);
  bool IsMe() const { return _playerId == UserInstance::UserData()->playerId; }

  int64_t _playerId = 0;
  Callback<> left;
  Rec<OtherPlayer> _other, otherDefend, curOther;  // with the attack team, with the defence team, the one that shows
  // The first decides what the friend button does; the second is kept until the card has closed.
  bool _isFriends = false, isInvited = false;
};
POPUP(OtherPlayerInfoView, AppearEffect(SHRINK, true));

namespace {
// Counted from 0, so it is the sixth badge, "privilege_6".
constexpr size_t kOnlyWhenOwned = 5;  // the badge that hides where it isn't owned
ChatMsgMgr& Chats() { return *ChatMsgMgr::chatMsgMgr; }

// Who may invite: an officer.
bool IsOfficer(int title) { return title != LeaguePlayer::NONE_LEAGUE_MEMBER && title != LeaguePlayer::LEAGUE_MEMBER; }
}  // namespace

void OtherPlayerInfoController::ShowOtherPlayerInfo(int64_t id, Callback<> left) {
  // The view comes later, so id and left are copied into the callback. Init goes before
  // ShowWindow, so that the friend panel is already hidden when the card appears.
  CreateViewAysc("Common/Prefab_OtherPlayerInfo", On(this, [this, id, left](const Ref<OtherPlayerInfoView>& view) {
                   view->Init(id, left);
                   ShowWindow();
                 }));
}

void OtherPlayerInfoView::Init(int64_t id, Callback<> then) {
  _playerId = id, left = std::move(then);
  goFriendPanel->SetActive(false);
  ReqRank().QueryInfo(On(this, &OtherPlayerInfoView::GetOtherPlayer), id);
}
void OtherPlayerInfoView::GetOtherPlayer(const Rec<OtherPlayer>& other) {
  if (!other) return;
  // Both start as the same record, and Change compares them to tell which team is on show.
  _other = curOther = other;
  UpdateInfo();
}

void OtherPlayerInfoView::UpdateInfo() {
  const OtherPlayer& o = *_other;
  // Names are free text, so markup is off before they are set; one with tags in it shows as it was
  // written.
  lbName->SetMarkup(false), lbLeague->SetMarkup(false);
  ShowName(*lbName, o.name, 190), lbLevel->SetText(o.level), lbRank->SetText(o.rank);
  lbLeague->SetText(o.leagueName.empty() ? "未加入家族" : o.leagueName);
  spVIPLevel->SetName(std::to_string(o.vipLevel));
  teamHeadIco->mainTextureLater(GameTool::GetShowUserHeadIcon(o.head, o.headPlus));
  // A headPlus of 1 or more mirrors the picture by a width of -1.
  teamHeadIco->Object().SetLocalScale({o.headPlus >= 1 ? -1.f : 1.f, 1, 1});
  headBgTex->mainTextureLaterIfExists(GameTool::GetPlayerHeadBgBig(o.headFrame));
  spFaceTitle->mainTextureLater(GameTool::GetFaceTitle(o.sex, o.faceLevel));
  lbFighting->SetText(GameTool::DisplayValue(o.fighting));
  for (size_t i = 0; i < Privilege.size(); ++i) {
    // Badges beyond the end of the list count as not owned: with 3 entries the fourth becomes
    // "privilege_4_gray".
    const bool has = static_cast<int>(i) < o.cardList.size() && o.cardList[static_cast<int>(i)];
    Privilege[i]->SetName(fmt::format("privilege_{}{}", i + 1, has ? "" : "_gray"));
    if (i == kOnlyWhenOwned) Privilege[i]->Object().SetActive(has);
  }
  ShowTeam(), ShowPets();
  goFriendPanel->SetActive(!IsMe());
  // One's own card ends here: relation, invitation and shield are neither asked for nor set, and
  // the panel stays hidden.
  if (IsMe()) return;
  ReqRank().QueryOtherPlayerAndFriend(On(this, &OtherPlayerInfoView::ShowRelation), _playerId);
  // Needs both: the viewer is an officer, and the player on the card has title 0.
  goInviteJoinLeagueBtn->Object().SetActive(IsOfficer(UserInstance::UserData()->player->title) && o.title == 0);
  ShowShield();
}

// --- His teams

void OtherPlayerInfoView::ShowTeam() {
  for (size_t i = 0; i < goTeamHeadIcon.size(); ++i) {
    HeadInfo& head = *goTeamHeadIcon[i];
    const int at = static_cast<int>(i);
    // Icons beyond the team's length, gaps in the list and a missing curOther all give null, which
    // hides the icon instead of leaving the former team's face.
    const Rec<TinyPlayerRole> role = curOther && at < curOther->list.size() ? curOther->list[at] : nullptr;
    head.Object().SetActive(!!role);
    if (!role) continue;
    head.Init(role);
    // The icons are used again for the other team, so each tap is set anew with this role's id.
    // The rest is read from curOther at the tap, which is then the same team.
    head.Object().Get<TapArea>()->onClick.Set(On(this, [this, id = role->roleId] { OnClickTeamHeadIcon(id); }));
  }
}
void OtherPlayerInfoView::OnClickSwitch() {
  if (!_other) return;
  // Once the defence team is here, later presses only swap the two kept records.
  if (otherDefend) return Change();
  auto show = [this](const Rec<OtherPlayerAndFriend>& other) { otherDefend = other, Change(); };
  ReqRank().QueryOtherPlayerAndFriendDefend(On(this, show), _playerId);
}
void OtherPlayerInfoView::Change() {
  // If the record on show is _other, the attack team is visible and the defence comes next. The
  // button's sprite is named after the team that shows afterwards.
  const bool defends = curOther == _other;
  curOther = defends ? otherDefend : _other;
  btnSwitch->SetSprite(defends ? "Defense" : "Attack");
  ShowTeam();
}

void OtherPlayerInfoView::OnClickTeamHeadIcon(int roleId) {
  OtherPlayerInfoController::ShowRole({_playerId, roleId, curOther->list, curOther->level, _other->leagueId});
}

void OtherPlayerInfoController::ShowRole(const OtherRole& of) {
  // The answer comes after the caller's value is gone, so of is copied. Without a role no card
  // opens.
  auto show = [of](const Rec<PlayerRole>& role, const List<RoleEquip>& equipment, const List<RingPassiveSkill>& ring) {
    if (!role) return;
    List<int> ids;
    List<PlayerRole> roles;
    for (const Rec<TinyPlayerRole>& tiny : of.team) {
      // Gaps are left out of both lists, so ids and roles keep the same order and length. With a
      // team of 11, a gap and 12, and 12 asked for, ids is 11, 12, while roles holds a stub with
      // id and rebirth for 11 and the full record for 12.
      if (!tiny) continue;
      ids.push_back(tiny->roleId);
      Rec<PlayerRole> each = tiny->roleId == role->roleId ? role : New<PlayerRole>();
      if (each != role) each->roleId = tiny->roleId, each->rebirth = tiny->rebirth;
      roles.push_back(each);
    }
    Open<SingleRoleInfoController>([&](auto& card) {
      card.isOtherPlayer = true, card.PlayerId = of.playerId;
      card.otherPlayerLevel = of.level, card.otherLeagueId = of.leagueId;
      card.RoleId = role->roleId, card.palyerRoleList = roles;
      card.roleType = SingleRoleType::OTHER, card.rIds = ids;
      card.roleEquipList = equipment, card.ringPassskillList = ring;
    });
  };
  // A static method has no card to bind the answer to, so the login takes that place.
  ReqRole().QueryOneRole(On(UserInstance::Login(), show), of.playerId, of.roleId);
}

void OtherPlayerInfoView::ShowPets() {
  for (size_t i = 0; i < petList.size(); ++i) {
    PetHeadIcon& icon = *petList[i];
    const int at = static_cast<int>(i);
    // Pets come from _other whichever team is on show, so Change needn't draw them again.
    const Rec<PlayerPet> pet = at < _other->petList.size() ? _other->petList[at] : nullptr;
    icon.Object().SetActive(!!pet);
    if (!pet) continue;
    auto data = New<PetRoleData>(pet);
    icon.SetHeadItem(data);
    icon.Object().Get<TapArea>()->onClick.Set(
        [data, charm = _other->faceLevel] { SinglePetInfoController::ShowOthers(data, charm); });
  }
}

// --- Friends

void OtherPlayerInfoView::ShowRelation(const Rec<OtherPlayerAndFriend>& other) {
  if (!other) return;
  _isFriends = other->state == PlayerFriendConst::STATE_FRIEND;
  const bool applied = other->state == PlayerFriendConst::STATE_APPLY;
  goFriendBtn->SetEnabled(!applied);
  goFriendBtn->SetSprite(_isFriends ? "button_cream" : "button_honey_large");
  plus->SetActive(!_isFriends && !applied);
  // Any other state leaves the label's text as it was, though the button and the plus look as they
  // do for a stranger.
  if (_isFriends || applied || other->state == PlayerFriendConst::STATE_STRANGER)
    friendLabel->SetText(_isFriends ? "绝交" : applied ? "已申请" : "加好友");
}

void OtherPlayerInfoView::OnClickBreakof() {
  // One button serves both ways: a friendship ends only after the dialog is confirmed, while a
  // request goes out at once.
  if (_isFriends) return Dialog().Show("", "真的和这位好友绝交么？", On(this, &OtherPlayerInfoView::BreakOff), {});
  ReqPlayerFriend().Accost(On(this, &OtherPlayerInfoView::Asked), _playerId);
}
void OtherPlayerInfoView::BreakOff() {
  auto gone = [this](bool done) {
    if (!done) return;
    left();
    CloseWindow();
  };
  ReqPlayerFriend().Delete(On(this, gone), _playerId);
}
void OtherPlayerInfoView::Asked(bool done) {
  if (!done) return Toast("加好友失败！");
  Toast("增加好友信息已发送，请耐心等待对方通过");
  // Sets by hand what ShowRelation shows for STATE_APPLY, without a second query; the sprite is
  // already the one for a player who is no friend.
  friendLabel->SetText("已申请"), plus->SetActive(false), goFriendBtn->SetEnabled(false);
  left();
}

// --- What else one may do

void OtherPlayerInfoView::OnClickSendMessage() {
  const int needed = GameTool::GetFuncMallDataByKey("CANTALK");
  // Reaching the level is enough: were 20 needed, 19 would get the message and 20 would go on.
  if (UserInstance::UserData()->level < needed) return Toast(std::to_string(needed) + "级才能发送聊天信息哦");
  auto talk = [this](const List<ChatInfo>& lines) {
    // The partner is put together from the card and not from the lines, so an empty record of
    // talks still opens the chat with the right person.
    auto partner = New<ChatInfo>();
    partner->playerId = _playerId, partner->name = _other->name, partner->type = ChatInfo::CHAT_TYPE_PRIVATE;
    partner->vip = _other->vipLevel, partner->headId = _other->head, partner->headPlus = _other->headPlus;
    ChatController::instance().ShowPartner(partner, lines);
    CloseWindow();
  };
  ReqZubChat().QueryChatPrivateRecord(On(this, talk), _playerId);
}

void OtherPlayerInfoView::OnClickDollHouse() {
  auto visit = [this](const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments) {
    if (houses.empty()) return Dialog().Show("对方没有娃娃屋！");
    auto owner = New<PlayerFriendInfo>();
    owner->playerId = _playerId, owner->name = _other->name;
    owner->faceTotal = _other->faceTotal, owner->faceLevel = _other->faceLevel;
    GlobalManager::GoToDollHouse(houses, garments, owner, false);
  };
  ReqDollHouse().QueryOthersHouses(On(this, visit), _playerId);
}

void OtherPlayerInfoView::onClickInviteJoinLeague() {
  auto invited = [this](bool done) {
    if (!done) return;
    // Only noted here; AfterWindowClosed raises onInvited, so listeners don't act while the card
    // is still open.
    isInvited = true;
    goInviteJoinLeagueBtn->SetEnabled(false);
    inviteLeagueLabel->SetText("已邀请");
  };
  ReqLeagueInviteMgr().InviteJoinLeague(On(this, invited), _playerId);
}
void OtherPlayerInfoView::AfterWindowClosed() {
  if (isInvited) GlobalManager::instance->otherPlyerInfoController->onInvited(_playerId);
}
void OtherPlayerInfoView::OnClickMaskCollider() { CloseWindow(); }

// Reads the state from the chat's own list each time, so it serves for the first showing as well
// as after a change.
void OtherPlayerInfoView::ShowShield() { shieldLabel->SetText(Chats().isOtherShield(_playerId) ? "解除屏蔽" : "屏蔽"); }

void OtherPlayerInfoView::onClickShieldChat() {
  const int64_t id = _playerId;
  if (Chats().isOtherShield(id)) {
    auto lift = [id](bool done) {
      // The local list follows only a success, so it doesn't run ahead of the server; the chat is
      // reloaded after the change, to be built from the new list.
      if (done) Chats().RemoveShieldPlayer(id), ChatController::Reload();
    };
    return ReqZubChat().RemoveShieldPlayers(On(this, lift, &OtherPlayerInfoView::ShowShield), id);
  }
  auto shield = [](const Rec<SuperPlayerInfo>& player) {
    // Without a player in the answer the list stays as it was, and the label, read from it again,
    // still offers to shield.
    if (!player) return;
    Chats().AddShieldPlayer(player), ChatController::Reload();
    Toast("已屏蔽该玩家的聊天与好友请求");
  };
  ReqZubChat().ShieldPlayer(On(this, shield, &OtherPlayerInfoView::ShowShield), id);
}
