/*
 * Lists the league's members and shows one of them in detail, with the buttons that the player's
 * own office allows. requestInfo loads the list; Show sorts and keeps it, draws the rows and
 * selects the first; Select fetches a profile, and ShowSelected completes the choice. selected_
 * changes only in that last step, together with the marked row and the buttons, and appointing and
 * kicking act on it. A member kicked out, or the callback of the window for appointing, starts it
 * all again at requestInfo.
 */
#include "features/league/hall/HallTabs.h"
#include "features/league/hall/LeagueWindows.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "ui/NameLabel.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueMemberMgrView);
using Is = LeaguePlayer;

class MemberInfoItem : public Component {
 public:
  FIELD(Sprite, paper);
  FIELD(Sprite, office);
  FIELD(Label, nameLabel);
  FIELD(Label, positionLabel);
  FIELD(Label, levelLabel);
  FIELD(Label, contributionLabel);
  FIELD(Label, weekLabel);

  void init(const LeaguePlayer& member, Callback<> select) {
    playerId = member.playerId;
    nameLabel->SetMarkup(false), nameLabel->SetText(member.name);
    // Position 3 shows the sprite league_office_3, so there has to be one for each position.
    office->SetName("league_office_" + std::to_string(member.position));
    positionLabel->SetText(LeagueInfoMgr::PositionName(member.position));
    levelLabel->SetText(member.level), contributionLabel->SetText(member.contribution);
    weekLabel->SetText(member.weekContribution);
    paper->Get<TapArea>()->onClick.Set([select] { select(); });
  }
  void SetChosen(bool chosen) { paper->SetName(chosen ? "row_on" : "row"); }
  // ShowSelected finds the row to mark by it.
  int64_t playerId = 0;
};
COMPONENT(MemberInfoItem);

std::string Date(int64_t ms) { return GameTool::GetNowTime(ms).Format("yyyy年MM月dd日"); }

// The leaders first, then whoever has contributed most this week.
void Sort(List<LeaguePlayer>& members) {
  // A lower position is a higher office. False sorts before true, which puts the leaders on top;
  // their contribution counts as 0, so their office orders them. For the rest it is negated: 500
  // becomes -500 and comes before -200. Equal ones go by office and then by id, which keeps the
  // order the same at each load.
  std::ranges::sort(members, {}, [](auto& m) {
    const bool leads = m->position <= Is::LEAGUE_DEPUTY_OWNER;
    return std::tuple(!leads, leads ? 0 : -m->weekContribution, m->position, m->playerId);
  });
}
}  // namespace

void LeagueMemberMgrView::requestInfo() {
  ReqLeagueMemberMgr().QueryLeagueMembers(list_(On(this, &LeagueMemberMgrView::Show)),
                                          LeagueInfoMgr::Instacne->LeagueId());
}

void LeagueMemberMgrView::Show(List<LeaguePlayer> members, const Rec<LeagueMemberConfig>& caps) {
  // Must come before the list is kept and drawn, as the first entry is the one selected below.
  Sort(members);
  members_ = members, caps_ = caps;
  LeagueInfoMgr::Instacne->League->playerCount = members.size();  // other tabs show it too
  auto holding = [&](int position) {
    return std::ranges::count_if(members_, [&](auto& m) { return m->position == position; });
  };
  const auto level = LeagueInfoMgr::LevelOf(*LeagueInfoMgr::Instacne->League);
  weekLabel->SetText(fmt::format("[fff1e7]周总贡献：[-][f7ed96]{}", LeagueInfoMgr::Instacne->WeekContribution));
  deputyLabel->SetText(fmt::format("副族长 {}/{}", holding(Is::LEAGUE_DEPUTY_OWNER), caps->maxViceAdmin));
  elderLabel->SetText(fmt::format("长老 {}/{}", holding(Is::LEAGUE_PRESBYTER), caps->maxElder));
  ownerLabel->SetText(fmt::format("堂主 {}/{}", holding(Is::LEAGUE_OWNER), caps->maxOwner));
  // Counts all members, whatever their office. The limit comes from the league's level, and from
  // caps only when that level isn't found.
  memberLabel->SetText(fmt::format("族员 {}/{}", members_.size(), level ? level->maxPlayer : caps->maxPlayer));
  FillGrid<MemberInfoItem>(grid, memberItem, members_, [this](MemberInfoItem& row, const Rec<LeaguePlayer>& member) {
    // The id is copied into the callback, which runs long after this loop has ended.
    row.init(*member, On(this, [this, id = member->playerId] {
      // Compared at the time of the tap: another tap on the member already shown sends no request.
      if (id != selected_) Select(id);
    }));
  });
  // This holds after a reload too, so a member who was just kicked out doesn't stay selected.
  if (!members_.empty()) Select(members_[0]->playerId);
}

void LeagueMemberMgrView::Select(int64_t playerId) {
  ReqLeagueMemberMgr().QueryLeaguePlayerInfo(profile_(On(this, &LeagueMemberMgrView::ShowSelected)), playerId);
}
void LeagueMemberMgrView::ShowSelected(const Rec<OtherPlayer>& player) {
  card->init(player);
  ShowName(*card->nameLabel, player->name, 190);
  auto find = [&](int64_t id) { return members_.Find([&](auto& m) { return m->playerId == id; }); };
  // The player is looked up in the same list, because his rights follow from the office he holds
  // there.
  const Rec<LeaguePlayer> member = find(player->playerId), me = find(UserInstance::UserData()->playerId);
  if (!member) return;
  selected_ = member->playerId;
  for (auto& row : grid->GetAllInChildren<MemberInfoItem>()) row->SetChosen(row->playerId == selected_);
  positionLabel->SetText(LeagueInfoMgr::PositionName(member->position));
  loginLabel->SetText(Date(member->loginTime)), joinLabel->SetText(Date(member->joinTime));
  // Only someone of lower office, which is a higher number, can be acted on. A player at 2 keeps
  // his 2 facing a member at 3; facing another 2, or himself, he counts as a plain member. So does
  // a player who isn't in the list.
  const int mine = me && member->position > me->position ? me->position : Is::LEAGUE_MEMBER;
  // Appointing takes at least a deputy, while kicking is open to an elder as well.
  appointBtn->SetActive(mine <= Is::LEAGUE_DEPUTY_OWNER), kickBtn->SetActive(mine <= Is::LEAGUE_PRESBYTER);
}

void LeagueMemberMgrView::OnClickAppoint() {
  Open<AppointLeaguePositionController>([this](auto& window) {
    // The window works with the members and limits loaded here, and the reload afterwards brings
    // the new offices into the rows and counts.
    window.playerId = selected_, window.leaguePlayers = members_, window.lmc = caps_;
    window.refreshCallBack = On(this, &LeagueMemberMgrView::requestInfo);
  });
}
void LeagueMemberMgrView::OnClickKick() {
  auto gone = [this](bool done) {
    Toast(done ? "踢出成功" : "踢出失败");
    // The rows, the counts and the league's playerCount all follow from the new list.
    if (done) requestInfo();
  };
  // gone is copied along, since the dialog is answered after this method has returned.
  auto kick = [=, this] { ReqLeagueMemberMgr().KickOutLeaguePlayer(On(this, gone), selected_); };
  Dialog().Show("", "确认踢出该成员吗？", On(this, kick), {});
}
void LeagueMemberMgrView::OnClickHead() {
  // Until the first profile has arrived there is nobody to show.
  if (selected_) GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(selected_);
}
