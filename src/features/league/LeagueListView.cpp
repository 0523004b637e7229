/*
 * Lists leagues and sends applications to join them. The first reply is kept in all_, and Fill
 * draws whichever list it is given, so a search changes the rows without losing the full list.
 * Each row holds its own league and marks itself as applied once its request has succeeded.
 */
#include "engine/Texts.h"
#include "engine/ui/InputField.h"
#include "entities/LeagueApply.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueMainController.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "ui/Replies.h"
#include "ui/View.h"

namespace {
class LeagueListItem : public Component {
 public:
  FIELD(Sprite, flag);
  FIELD(Label, levelLabel);
  FIELD(Label, nameLabel);
  FIELD(Label, ownerLabel);
  FIELD(Label, memberLabel);
  FIELD(Label, fightingLabel);
  FIELD(SceneObject, applyBtn);
  FIELD(SceneObject, applied);
  HANDLER(OnClickApply);
  HANDLER(OnClickSlogan);

  void Show(const Rec<LeagueApply>& offer, int index) {
    constexpr int kColours = 5;
    league_ = offer->league;
    // Both names come from players, so tags typed into them must show as plain text.
    for (Label* text : {nameLabel.get(), ownerLabel.get()}) text->SetMarkup(false);
    // The flags repeat after five rows: index 7 gives "league_flag_2".
    flag->SetName("league_flag_" + std::to_string(index % kColours));
    levelLabel->SetText(league_->level);
    nameLabel->SetText(league_->name);
    ownerLabel->SetText("族长  " + league_->gmName);
    memberLabel->SetText(LeagueInfoMgr::Members(*league_));
    memberLabel->SetColour(LeagueInfoMgr::IsFull(*league_) ? kFull : kRoom);
    fightingLabel->SetText(std::to_string(league_->fighting));
    // The two exclude each other, and a status other than these two hides both.
    applyBtn->SetActive(offer->status == LeagueApply::STATUS_IDLE);
    applied->SetActive(offer->status == LeagueApply::STATUS_ING);
  }

 private:
  static constexpr glm::vec4 kFull{0.85f, 0.2f, 0.35f, 1}, kRoom{0.337f, 0.22f, 0.2f, 1};
  Rec<League> league_;
};
COMPONENT(LeagueListItem);

void LeagueListItem::OnClickApply() {
  // Tested against the count that came with the list, not a fresh one.
  if (LeagueInfoMgr::IsFull(*league_)) return Toast("家族人数已满，无法加入家族!");
  auto sent = [this](bool done) {
    if (!done) return;
    Toast("加入家族申请发送，等待审核");
    // Swapped only after success, so that a failed request leaves the button there for another
    // try.
    applyBtn->SetActive(false), applied->SetActive(true);
  };
  // The last argument is where the invitation window passes the id of its mail. An application
  // from the list has none and sends -1.
  ReqLeagueInviteMgr().JoinLeague(On(this, sent), league_->id, UserInstance::UserData()->playerId, -1);
}
void LeagueListItem::OnClickSlogan() { Dialog().Show("宣言", league_->slogan, {}); }
}  // namespace

class LeagueListView : public EasyBaseView<LeagueListController> {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, leagueItem);
  FIELD(InputField, searchInput);
  HANDLER(OnClickSearch);
  void InitView() override;

 private:
  void Fill(const List<LeagueApply>& leagues);
  List<LeagueApply> all_;
  Newest newest_;
};
SCREEN(LeagueListController, LeagueListView, PrefabAttr("League/Prefab_LeagueList", REMOTE));

void LeagueListView::InitView() {
  ReqLeague().QueryLeagueList(On(this, [this](const List<LeagueApply>& leagues) {
    all_ = leagues;
    Fill(all_);
  }));
}
void LeagueListView::Fill(const List<LeagueApply>& leagues) {
  FillGrid<LeagueListItem>(
      grid, leagueItem, leagues,
      [](LeagueListItem& row, const Rec<LeagueApply>& offer, int index) { row.Show(offer, index); });
}
void LeagueListView::OnClickSearch() {
  // Searching for nothing brings back the full list without a request. Before the first reply all_
  // is still empty.
  if (Texts::Trim(searchInput->Text()).empty()) return Fill(all_);
  auto found = [this](const List<LeagueApply>& leagues) {
    if (!leagues.empty()) return Fill(leagues);
    // When nothing matches, the rows on screen stay as they are and only the search text is
    // cleared.
    Toast("没有对应的联盟");
    searchInput->SetText("");
  };
  // The test above trims the text, but the search gets it as typed.
  ReqLeague().SearchLeague(newest_(On(this, found)), searchInput->Text());
}
