/*
 * Shows the rewards for invited friends in five tabs, one for each number of login days in
 * kPanels. Opening the screen and switching a tab both call Load, whose reply reaches Fill. Fill
 * sorts the packs of the chosen tab into rows and sets that tab's red point in the state shared
 * through UserInstance. A click on a row runs Claim, which keeps to the order of the steps and may
 * play an advertisement first, then Receive, which sends the request and loads again once
 * something was won.
 */
#include "battle_screens/Sharing.h"
#include "engine/Texts.h"
#include "engine/ui/Toggle.h"
#include "entities/AdConfig.h"
#include "entities/PlayerInvitation.h"
#include "features/activities/ActivityItem.h"
#include "features/social/profile/ShareController.h"
#include "requests/ReqInvitationCode.h"
#include "state/DisplayHelper.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/Replies.h"

class ShareView : public EasyBaseView<ShareController> {
 public:
  FIELDS(Toggle, goTabList);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, LevelItem);

  void InitView() override;
  HANDLER(TabOnClick, const UiEvent& e);

 private:
  void Load();
  void Fill(const List<int32_t>& claimed, const List<PlayerInvitation>& invited, const List<AwardPack>& packs);
  void Claim(int id);
  void Receive(int id);
  void UpdateRedPointInfo();
  size_t panel = 0;
  List<AwardPack> awardGetList;  // that can be claimed: one by one, from the first
  Newest newest;
};
SCREEN(ShareController, ShareView, Window, PrefabAttr("Share/Prefab_Share", REMOTE), NoStaticTop);

namespace {
struct Panel {
  int days;
  const char* title;
  // A pointer to a member lets one table serve both for reading the red points and for setting
  // them.
  int RedPoint::* dot;
};
constexpr Panel kPanels[] = {
    {1, "[956A44]累计邀请[-][ff0000]{}人[-][956A44]即可获得[-]", &RedPoint::hasEntryAward},
    {2, "[956A44]累计[-][ff0000]{}位[-][956A44]朋友登录2天即可获得[-]", &RedPoint::hasAssistanceAward},
    {3, "[956A44]累计[-][ff0000]{}位[-][956A44]朋友登录3天即可获得[-]", &RedPoint::hasSuperAward},
    {5, "[956A44]累计[-][ff0000]{}位[-][956A44]朋友登录5天即可获得[-]", &RedPoint::hasTogetherAward},
    {7, "[956A44]累计[-][ff0000]{}位[-][956A44]朋友登录7天即可获得[-]", &RedPoint::hasFamilyAward}};
constexpr float kLook = 2;  // seconds between two looks at the red points
RedPoint& Dots() { return UserInstance::instance->RedPoint; }
}  // namespace

void ShareView::InitView() {
  goTabList[panel]->SetQuietly(true);
  Load();
  Invoke(&ShareView::UpdateRedPointInfo, 0, kLook);
}
void ShareView::UpdateRedPointInfo() {
  for (size_t i = 0; i < std::size(kPanels); ++i)
    DisplayHelper::ShowRedPoint(&goTabList[i]->Object(), Dots().*kPanels[i].dot == 1);
}
void ShareView::TabOnClick(const UiEvent& e) {
  // The tab that goes off reports too; only the one that goes on may load.
  if (!e.on) return;
  // The text has to be a number from 0 to 4, as it indexes kPanels and goTabList.
  panel = static_cast<size_t>(Texts::ToInt(e.text));
  Load();
}
void ShareView::Load() { ReqInvitationCode().QueryAccountInvitationInfo(newest(On(this, &ShareView::Fill))); }

void ShareView::Fill(const List<int32_t>& claimed, const List<PlayerInvitation>& invited,
                     const List<AwardPack>& packs) {
  const Panel& p = kPanels[panel];
  // A friend with 5 login days counts in the tabs for 1, 2, 3 and 5 days.
  const int count = static_cast<int>(std::ranges::count_if(invited, [&](auto& i) { return i->loginDays >= p.days; }));
  List<AwardPack> reached, later, taken;
  for (const Rec<AwardPack>& pack : packs) {
    // A pack's id is days * 100 + friends: 305 belongs to the tab of 3 days and needs 5 friends. A
    // claimed pack counts as taken, whatever the count says.
    if (pack->id / 100 != p.days) continue;
    (claimed.Contains(pack->id) ? taken : count >= pack->id % 100 ? reached : later).push_back(pack);
  }
  // Keeps the order of packs, since Claim accepts the first entry alone.
  awardGetList = reached;
  Dots().*p.dot = reached.empty() ? 0 : 1;
  UpdateRedPointInfo();
  List<AwardPack> rows = reached;
  rows.Add(later), rows.Add(taken);
  FillGrid<ActivityItem>(grid, LevelItem, rows, [&](ActivityItem& row, const Rec<AwardPack>& pack) {
    row.InitItemShare(fmt::format(fmt::runtime(p.title), pack->id % 100), "可领取", "分享", count,
                      claimed.Contains(pack->id), pack, On(this, &ShareView::Claim));
  });
}

void ShareView::Claim(int id) {
  if (awardGetList.empty()) return;
  // The list holds packs of one tab, so comparing the friends is enough: with 305 first, a click
  // on 310 only shows the message.
  if (id % 100 != awardGetList[0]->id % 100) return Dialog().Show("请先领取低等级的奖励！");
  if (!ADPlayHelper::IsOpen()) return Receive(id);
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_LEVEL_AWARD_AD, On(this, [this, id] { Receive(id); }));
}
void ShareView::Receive(int id) {
  auto took = [this](const List<Award>& awards) {
    // An empty reply leaves the rows as they are.
    if (!awards.empty()) ShowAwards(awards, On(this, &ShareView::Load));
  };
  ReqInvitationCode().ReceiveAccountInviteAward(On(this, took), id / 100, id % 100);
}
