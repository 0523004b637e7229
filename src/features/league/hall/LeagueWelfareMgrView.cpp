/*
 * Shows what a week of contributions brings to each office. requestInfo first writes what is known
 * locally, the player's office and the week's contribution, then asks the server for the award
 * rows and fills the grid and the conditions from the answer.
 */
#include "engine/Texts.h"
#include "entities/AwardConfig.h"
#include "features/league/hall/HallTabs.h"
#include "features/league/LeagueInfoMgr.h"
#include "requests/ReqLeague.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueWelfareMgrView);

// One office with its awards. The loot list is read by place: diamonds, gold, experience.
class LeagueWelfareItem : public Component {
 public:
  FIELD(Sprite, office);
  FIELD(Label, positionLabel);
  FIELD(Label, diamondLabel);
  FIELD(Label, goldLabel);
  FIELD(Label, expLabel);

  void init(const AwardConfig& row) {
    office->SetName("league_office_" + std::to_string(row.subType));
    positionLabel->SetText(LeagueInfoMgr::PositionName(row.subType));
    const List<Award> awards = AwardText::stringToAwardList(row.lootInfo);
    // With fewer than three awards the places mean nothing certain, so the amounts stay untouched
    // while the office is still named.
    if (awards.size() < 3) return;
    diamondLabel->SetText(awards[0]->num);
    goldLabel->SetText(GameTool::DisplayValue(awards[1]->num)),
        expLabel->SetText(GameTool::DisplayValue(awards[2]->num));
  }
};
COMPONENT(LeagueWelfareItem);
}  // namespace

void LeagueWelfareMgrView::requestInfo() {
  const int position = UserInstance::UserData()->title;
  // A title below 1 is shown as that of an ordinary member.
  positionLabel->SetText(LeagueInfoMgr::PositionName(position < 1 ? int{LeaguePlayer::LEAGUE_MEMBER} : position));
  card->initMyInfo();
  weekLabel->SetText(fmt::format("[fff1e7]周总贡献：[-][f7ed96]{}", LeagueInfoMgr::Instacne->WeekContribution));
  auto show = [this](const List<AwardConfig>& rows, int64_t contribution, int64_t joined) {
    FillGrid<LeagueWelfareItem>(grid, welfareItem, rows,
                                [](LeagueWelfareItem& item, const Rec<AwardConfig>& row) { item.init(*row); });
    // What it takes: the league's level, the week's total, and what is asked of each.
    auto needed = Texts::Split(rows.empty() ? "" : rows[0]->extra, ",");
    // The conditions are taken from the first row alone. An extra of "5,1000,200" asks for league
    // level 5, 1000 for the week and 200 from each; the resize keeps the three indexes valid when
    // parts or all rows are absent.
    needed.resize(3);
    levelNeeded->SetText("[FF0000]" + needed[0] + "[-][000000]  级，并且达到周总贡献[-]");
    weekNeeded->SetText(GameTool::DisplayValue(Texts::ToInt(needed[1]))), ownNeeded->SetText(needed[2]);
    contributionLabel->SetText(GameTool::DisplayValue(contribution));
    joinLabel->SetText(GameTool::GetNowTime(joined).Format("yyyy年MM月dd日"));
  };
  ReqLeague().QueryLeaugeWeekContributionAwards(On(this, show));
}
