/*
 * Fills the entry screen with a row for each difficulty, the tries left, today's stars and the
 * basic loot of one difficulty. A row is open if the one before it has stars. While the grid is
 * being filled, the last open row calls ShowBasicLoot itself, so loot is shown before any click.
 * Starting a row passes its index to the tower view.
 */
#include "features/challenges/tower/DreamTowerEnterSelectPanel.h"

#include "config/XmlSysConfig.h"
#include "entities/ChallengeDefine.h"
#include "entities/ChallengeInfo.h"
#include "entities/DailyInfo.h"
#include "entities/DreamPagoda.h"
#include "entities/VipConst.h"
#include "features/challenges/tower/DreamTowerView.h"
#include "ui/SoundPlayer.h"
#include "ui/View.h"

namespace {
// The position is the difficulty, 0 to 9. It also picks the stars and the boss, so the order
// matters, and the array's length sets the number of rows.
constexpr const char* gateName[] = {"简单", "普通", "困难", "噩梦", "夜魔", "地狱", "炼狱", "史诗", "逆天", "传说"};
constexpr int kBosses = 15000;  // their gates, one for each difficulty

class DreamTowerEnterItem : public DifficultyItem {
 public:
  HANDLER(OnClickBattle);
  HANDLER(OnClickBackBg);

  void Init(int difficulty, DreamTowerEnterSelectPanel& panel) {
    // Both are set before IsOpen is asked, because StarsOf reaches the challenge info through
    // panel_.
    index = difficulty, panel_ = &panel;
    ShowLeader(kBosses + index, 1);
    // The bound is checked before IsOpen(index + 1), as the last row has no successor. The max
    // keeps row 0, which has no predecessor, inside the array.
    ShowOpen(IsOpen(index), index + 1 < static_cast<int>(std::size(gateName)) && IsOpen(index + 1), StarsOf(index),
             false, fmt::format("开启条件\n通关{}难度", gateName[static_cast<size_t>(std::max(index - 1, 0))]));
    // Picks the open row whose successor is closed. With stars {3, 2, 0} rows 0 to 2 are open and
    // row 3 is not, so row 2 shows its loot.
    if (IsOpen(index) && (index + 1 == std::size(gateName) || !IsOpen(index + 1))) OnClickBackBg();
  }

 private:
  int StarsOf(int difficulty) const {
    const Rec<ChallengeInfo>& ci = panel_->dreamTowerView->ci;
    // Missing info or a list too short for this difficulty counts as no stars.
    return ci && difficulty < ci->stars.size() ? ci->stars[difficulty] : 0;
  }
  bool IsOpen(int difficulty) const { return difficulty == 0 || StarsOf(difficulty - 1) > 0; }
  Ref<DreamTowerEnterSelectPanel> panel_;
};
COMPONENT(DreamTowerEnterSelectPanel);
COMPONENT(DreamTowerEnterItem);

void DreamTowerEnterItem::OnClickBattle() { panel_->dreamTowerView->OnSelectGate(index); }
void DreamTowerEnterItem::OnClickBackBg() { panel_->ShowBasicLoot(index); }
}  // namespace

void DreamTowerEnterSelectPanel::InitView(DreamTowerView& view) {
  // Set before the grid is filled, since the rows read the stars and loot through it.
  dreamTowerView = &view;
  SoundPlayer::PlayBGM("Main_background");
  scene->SetPath("pictures/mode_DreamTower");
  if (const Rec<ChallengeDefine>& define = view.GetController()->challengeDefine) title->SetText(define->name);
  dailyBestStar->SetText(view.dreamPagoda->totalStarToday);
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // Without a VIP row the label reads 0/0. A limit of 5 with 2 resets used gives 3/5, and a count
  // above the limit stops at 0.
  const int most = vip ? vip->maxDreamTry : 0;
  label_RemaiNum->SetText(fmt::format("(每日05:00重置) 剩余次数 {}/{}",
                                      std::max(most - UserInstance::DailyInfo()->dreamPagodaResetCount, 0), most));
  FillGrid<DreamTowerEnterItem>(gateGrid, gateItem, gateName,
                                [this](DreamTowerEnterItem& row, const char*, int index) { row.Init(index, *this); });
}

void DreamTowerEnterSelectPanel::ShowBasicLoot(int difficulty) {
  diffiLabel->SetText(gateName[static_cast<size_t>(difficulty)] + std::string("难度每层基础奖励："));
  const Rec<ChallengeInfo>& ci = dreamTowerView->ci;
  FillGrid<PropItem>(propGrid, propItem, ci ? LootsOf(*ci, difficulty) : List<Award>(),
                     [](PropItem& row, const Rec<Award>& award) { row.Show(award); });
}
