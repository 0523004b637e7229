/*
 * Fills the two lists through which people join: players to invite and applicants to judge, both
 * built from CheckItem rows. A row sends its own request and changes its own buttons once the
 * answer is there; a row of the applications then also calls back to its panel, which recounts who
 * is left. The league held by LeagueInfoMgr is shared, so an approval stores the new league there
 * before the member count is drawn again. The time of the next world invitation lives in
 * Preferences, outside the panel.
 */
#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "features/league/hall/HallTabs.h"
#include "features/league/hall/MyLeagueMgrView.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "requests/ReqZubChat.h"
#include "ui/Countdown.h"
#include "ui/View.h"

// How players come into the league: by an invitation, or by applying.
namespace {
COMPONENT(CheckItem);
COMPONENT(LeagueInviteMgrView);
COMPONENT(LeagueCheckMgrView);
constexpr const char* kWorldInviteTime = "worldInviteTimeKey";  // when this device may invite the world again
constexpr int64_t kWorldInviteEach = 600'000;                   // milliseconds
}  // namespace

// --- A row of either list

void CheckItem::init(const PlayerFriendInfo& player, Callback<> decided) {
  // The invitation list passes no callback. decided_ is called from Decided alone, which the agree
  // and refuse buttons lead to.
  playerId_ = player.playerId, decided_ = decided;
  nameLabel->SetMarkup(false), nameLabel->SetText(player.name);
  levelLabel->SetText("Lv" + std::to_string(player.level));
  head->mainTextureLater(GameTool::GetShowUserHeadIcon(player.head, player.headPlus));
  // From headPlus 1 on, the head is a fifth larger and mirrored by its negative x.
  head->Object().SetLocalScale(player.headPlus >= 1 ? glm::vec3(-1.2f, 1.2f, 1.2f) : glm::vec3(1));
}
void CheckItem::OnClickHead() { GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(playerId_); }

void CheckItem::setInviteBtn(bool isInvited) { inviteBtn->SetActive(!isInvited), applied->SetActive(isInvited); }
void CheckItem::OnClickInvite() {
  auto invited = [this](bool done) {
    if (done) setInviteBtn(true), Toast("发出邀请成功");
  };
  ReqLeagueInviteMgr().InviteJoinLeague(On(this, invited), playerId_);
}

// Agreeing and refusing both end here, after the answer. The buttons go before decided_ runs, so
// one row cannot be judged twice.
void CheckItem::Decided(bool accepted) {
  agreeBtn->SetActive(false), refuseBtn->SetActive(false);
  agreed->SetActive(accepted), refused->SetActive(!accepted);
  decided_();
  Toast(accepted ? "已邀请加入..." : "已拒绝...");
}
void CheckItem::OnClickAgree() {
  auto taken = [this](const Rec<League>& league) {
    // Has to precede Decided: that runs the panel's callback, and ShowMembers takes its count from
    // this very league.
    LeagueInfoMgr::Instacne->League = league;
    Decided(true);
  };
  ReqLeagueMemberMgr().AgreeJoinLeague(On(this, taken), playerId_);
}
void CheckItem::OnClickRefuse() {
  auto done = [this](bool refused) {
    if (refused) Decided(false);
  };
  ReqLeagueMemberMgr().RecectJoinLeague(On(this, done), playerId_);
}

// --- Invitations

void LeagueInviteMgrView::requestInfo() {
  // MyLeagueMgrView::Choose calls requestInfo once for each hall view, so the handler below is not
  // added again when the tab is reopened.
  initTimeLabel();
  onClickPlayerInvieBtn();
  // Somebody may be invited from his own card as well.
  GlobalManager::instance->otherPlyerInfoController->onInvited.Add(On(this, [this](int64_t playerId) {
    for (auto& row : grid->GetAllInChildren<CheckItem>())
      if (row->PlayerId() == playerId) row->setInviteBtn(true);
  }));
}
// Makes the handler shared by recommendations, friends and search, which fill the same grid and
// differ in the text for an empty list. whenEmpty is kept as a bare pointer, so pass literals,
// which outlive the request. The auto return type needs this body to stay above its callers.
auto LeagueInviteMgrView::Show(const char* whenEmpty) {
  return newest_(On(this, [this, whenEmpty](const List<PlayerFriendInfo>& players) {
    emptyLabel->SetText(whenEmpty);
    FillGrid<CheckItem>(
        grid, inviteItem, players, [](CheckItem& row, const Rec<PlayerFriendInfo>& player) { row.init(*player); },
        emptyPanel);
  }));
}
void LeagueInviteMgrView::onClickPlayerInvieBtn() {
  searchBox->SetActive(true), playerInviteChoose->SetActive(true), friendInviteChoose->SetActive(false);
  ReqLeagueInviteMgr().QueryRecommendPlayers(Show("未搜索到玩家!"));
}
void LeagueInviteMgrView::OnClickFriends() {
  searchBox->SetActive(false), playerInviteChoose->SetActive(false), friendInviteChoose->SetActive(true);
  ReqLeagueInviteMgr().QueryFriendList(Show("未搜索到好友!"));
}
void LeagueInviteMgrView::OnClickSearch() {
  ReqLeagueInviteMgr().Search(Show("未搜索到该角色的玩家!"), searchInput->Text());
}

// Shows either the invite button or the time left. With no saved time ParseOr gives 0, which is
// past, so the button shows. Sent at 1,000,000, the next invitation is due at 1,600,000, and the
// label starts from 10:00. The countdown gets this method as its callback, which puts the button
// back.
void LeagueInviteMgrView::initTimeLabel() {
  const auto until = Texts::ParseOr<int64_t>(Preferences::GetString(kWorldInviteTime), 0);
  const bool waits = until > UserInstance::GetServerTime();
  worldInviteSprite->SetActive(!waits), timeLabel->Object().SetActive(waits);
  auto text = [](TimeSpan left) {
    return fmt::format("{:02}:{:02}后可再次发送邀请", left.TotalMinutes(), left.Seconds());
  };
  if (waits) Countdown::Until(timeLabel, until, On(this, &LeagueInviteMgrView::initTimeLabel), text);
}
void LeagueInviteMgrView::OnClickWorldInvite() {
  // The wait starts only after a successful answer; a failed one leaves the button usable. Server
  // time is saved because initTimeLabel compares with server time.
  auto sent = [this](bool done) {
    if (!done) return;
    Toast("世界邀请发送成功!!!");
    Preferences::SetString(kWorldInviteTime, std::to_string(UserInstance::GetServerTime() + kWorldInviteEach));
    initTimeLabel();
  };
  ReqZubChat().SendLeagueInvite(On(this, sent));
}

// --- Applications

void LeagueCheckMgrView::requestInfo() {
  ShowMembers();
  // Each decision lowers the count by one without asking for the list again: with 3 applicants,
  // the third decision reaches Wait(0).
  auto decided = [this] { ShowMembers(), Wait(waiting_ - 1); };
  auto show = [this, decided](const List<PlayerFriendInfo>& players, int autoPass) {
    FillGrid<CheckItem>(
        grid, checkItem, players,
        [&](CheckItem& row, const Rec<PlayerFriendInfo>& player) { row.init(*player, On(this, decided)); },
        noMumbersToReview);
    Wait(players.size());
    autoPassToggle->Object().SetActive(autoPass != League::AUTO_PASS_HIDE);
    // Set quietly, since this shows the stored choice and is not a change to send back through
    // OnAutoPass.
    autoPassToggle->SetQuietly(autoPass == League::AUTO_PASS_YES);
  };
  ReqLeagueMemberMgr().QueryApplyPlayers(On(this, show));
}
void LeagueCheckMgrView::Wait(int applicants) {  // the red point goes with the last one
  // An empty list arrives here as 0 too. The flag is cleared before the hall is told, because
  // ShowApplications reads it, and the hall may already be gone.
  waiting_ = applicants;
  if (applicants) return;
  UserInstance::instance->RedPoint.hasLeagueMemberCheck = 0;
  if (auto hall = MyLeagueMgrView::ins()) hall->ShowApplications();
}
void LeagueCheckMgrView::ShowMembers() {
  memberLabel->SetText("家族成员 " + LeagueInfoMgr::Members(*LeagueInfoMgr::Instacne->League));
}
void LeagueCheckMgrView::OnAutoPass(const UiEvent& e) {
  ReqLeagueMemberMgr().UpdateAutoPass({}, e.on ? League::AUTO_PASS_YES : League::AUTO_PASS_NO);
}
