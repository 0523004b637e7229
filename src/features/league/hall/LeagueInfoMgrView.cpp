/*
 * Fills the league's own page and carries out what its buttons ask for. requestInfo loads the
 * league, and requesCallBack stores it and spreads it over buttons, card and news; windows that
 * change the league get requestInfo as their callback. An ending, whether just begun through Ask
 * or found running in the loaded league, goes through CountDown and finishes in Over unless it is
 * called off. Both ways set isDisbandStaus_ first, because the wording and the outcome depend on
 * it.
 */
#include "features/league/hall/HallTabs.h"
#include "features/league/hall/LeagueWindows.h"
#include "features/league/hall/MyLeagueMgrView.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqLeague.h"
#include "ui/Countdown.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueInfoMgrView);

// What it changes shows at once.
template <class Window>
void Change(LeagueInfoMgrView* page) {
  Open<Window>([page](auto& window) { window.refreshCallBack = On(page, &LeagueInfoMgrView::requestInfo); });
}
}  // namespace

void LeagueInfoMgrView::requestInfo() { ReqLeague().QueryLeagueForSelf(On(this, &LeagueInfoMgrView::requesCallBack)); }

void LeagueInfoMgrView::requesCallBack(int type, int64_t weekContribution, const Rec<League>& league,
                                       const List<LeagueEvent>& events) {
  // Without a league nothing is touched, and the page and LeagueInfoMgr keep what they had.
  if (!league) return;
  // Stored before anything is drawn. The members' tab takes the week's contribution from here, and
  // OnClickOwner the chief's id.
  LeagueInfoMgr::Instacne->League = league, LeagueInfoMgr::Instacne->WeekContribution = weekContribution;
  ShowButtons(type, *league);
  ShowCard(*league);
  FillGrid<SceneObject>(newsGrid, newsItem, events, [](SceneObject& row, const Rec<LeagueEvent>& event) {
    const auto text = row.Child("Label")->Get<Label>();
    // Markup goes off before the text goes in, so a code such as [ffe400] within an event shows as
    // written and colours nothing.
    text->SetMarkup(false), text->SetText(event->content);
  });
}

void LeagueInfoMgrView::ShowButtons(int position, const League& league) {
  const bool chief = position == LeaguePlayer::LEAGUE_MASTER, deputy = position == LeaguePlayer::LEAGUE_DEPUTY_OWNER;
  // Any status but the normal one is an ending, but only the chief sees it run: the others get
  // neither countdown nor button to cancel.
  const bool ending = chief && league.staus != League::LEAGUE_NORAL_STATUS;
  renameBtn->SetActive(chief), sloganBtn->SetActive(chief || deputy), quitBtn->SetActive(!chief);
  disbandBtn->SetActive(chief && !ending), handOverBtn->SetActive(chief && !ending), cancelBtn->SetActive(ending);
  // Must come before CountDown, which picks its word by it.
  isDisbandStaus_ = league.staus == League::LEAGUE_DISBAND_STATUS;
  if (ending) CountDown(league.cdTime);
}

void LeagueInfoMgrView::ShowCard(const League& league) {
  constexpr float kLeast = 0.01f;
  // Names and slogan are text that people choose, so colour codes in them are shown as plain
  // characters.
  for (Label* text : {nameLabel.get(), ownerLabel.get(), sloganLabel.get()}) text->SetMarkup(false);
  nameLabel->SetText(league.name), ownerLabel->SetText(league.gmName), sloganLabel->SetText(league.slogan);
  memberLabel->SetText(LeagueInfoMgr::Members(league)), fightingLabel->SetText(league.fighting);
  levelLabel->SetText("Lv." + std::to_string(league.level));
  const auto level = LeagueInfoMgr::LevelOf(league);
  const int64_t full = level ? level->maxExp : 0;
  expLabel->SetText(fmt::format("{}/{}", league.exp, full));
  // 50 of 200 gives 0.25. With no experience, or when the level isn't found and full is 0, the bar
  // stands at 0.01; testing full first also avoids a division by zero.
  expBar->SetValue(std::max(kLeast, full ? static_cast<float>(league.exp) / static_cast<float>(full) : 0));
}

// --- How it ends, or gets another chief: both take a day, and may be called off until then

void LeagueInfoMgrView::Ask(const std::string& title, const std::string& text, int status) {
  // Runs once the player confirms. The page changes only when the server has answered with the end
  // time, so a dialog that is dismissed leaves it as it was.
  auto begin = [this, status] {
    auto begun = [this, status](int64_t end) {
      isDisbandStaus_ = status == League::LEAGUE_DISBAND_STATUS;
      CountDown(end);
    };
    ReqLeague().DisbandLeagueOrChangeLeagueTitle(On(this, begun), LeagueInfoMgr::Instacne->LeagueId(), status);
  };
  Dialog().Show(title, text, On(this, begin), {});
}
void LeagueInfoMgrView::OnClickDisband() {
  Ask("解散家族", "家族解散，所有成员都会自动退出家族，无法恢复，24小时后正式解散，在倒计时以内可取消解散",
      League::LEAGUE_DISBAND_STATUS);
}
void LeagueInfoMgrView::OnClickHandOver() {
  Ask("卸任族长", "族长卸任后，副族长继任，24小时后您将成为普通成员，倒计时以内可取消，确认要卸任么？",
      League::LEAGUE_CHANGE_STATUS);
}

void LeagueInfoMgrView::CountDown(int64_t end) {
  disbandBtn->SetActive(false), handOverBtn->SetActive(false), cancelBtn->SetActive(true);
  // The word is fixed when the countdown starts, so a later change of isDisbandStaus_ wouldn't
  // alter it. [ffe400] colours the time and [-] ends the colour.
  auto text = [what = isDisbandStaus_ ? "解散" : "卸任"](TimeSpan left) {
    return fmt::format("{}倒计时[ffe400]{}[-]点击可取消", what, GameTool::DisplayTimeCountdown(left));
  };
  Countdown::Until(timeLabel, end, On(this, &LeagueInfoMgrView::Over), text);
}
void LeagueInfoMgrView::Over() {
  // With the league gone there is nothing left to show here. After a change of chief the page
  // stays, and the hall is loaded again for the new offices.
  if (isDisbandStaus_) return UIManager::BackUIMainGameView();
  cancelBtn->SetActive(false);
  auto reload = [](const Rec<League>&) {
    // The hall may have been closed before the reply comes.
    if (auto hall = MyLeagueMgrView::ins()) hall->initLeagueInfo();
  };
  ReqLeague().RefreshLeagueStaus(On(this, reload), LeagueInfoMgr::Instacne->LeagueId());
}
void LeagueInfoMgrView::OnClickCancel() {
  auto cancelled = [this](bool done) {
    // The ending still stands, so the countdown and its button stay.
    if (!done) return Toast("取消失败");
    // Otherwise it would run on and reach Over for an ending that was called off.
    Countdown::Stop(timeLabel);
    // These can be shown without asking for the office, as only a chief gets the button to cancel.
    disbandBtn->SetActive(true), handOverBtn->SetActive(true), cancelBtn->SetActive(false);
  };
  ReqLeague().CancelDisbandLeagueOrChangeLeagueTitle(On(this, cancelled), LeagueInfoMgr::Instacne->LeagueId(),
                                                     League::LEAGUE_NORAL_STATUS);
}

// --- The other buttons

void LeagueInfoMgrView::OnClickQuit() {
  auto left = [](bool done) {
    Toast(done ? "已退出家族" : "退出家族失败");
    // The page would go on showing a league that the player no longer belongs to.
    if (done) UIManager::BackUIMainGameView();
  };
  Dialog().Show("退出家族", "退出家族，贡献可保留，需要加入家族才能使用，确认退出？",
                On(this, [=, this] { ReqLeague().QuitLeague(On(this, left)); }), {});
}
void LeagueInfoMgrView::OnClickRename() { Change<ChangeLeagueNameController>(this); }
void LeagueInfoMgrView::OnClickSlogan() { Change<ChangeLeagueSloganController>(this); }
void LeagueInfoMgrView::OnClickUpgrade() { Change<UpgradeLeagueController>(this); }
void LeagueInfoMgrView::OnClickOwner() {
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(LeagueInfoMgr::Instacne->League->gmId);
}
