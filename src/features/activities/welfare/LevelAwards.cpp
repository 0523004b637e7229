/*
 * Shows a row for each level pack and lets the player claim one at a time. Load asks for the
 * packs, ShowLevelPanel fills the grid and keeps the first pack's level in next_, and a tap on
 * that level claims it, after an ad where ads are open. The claim's reply leads back to Load, so
 * next_ and the red dot follow the server's list.
 */
#include "features/activities/ActivityItem.h"
#include "features/activities/AwardPacks.h"
#include "features/activities/Obtained.h"
#include "features/activities/welfare/WelfarePanel.h"
#include "requests/ReqLevelAwards.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"

namespace {
// A pack for each of the player's levels that counts. They are taken from the lowest one up.
class LevelAwards : public WelfarePanel {
 public:
  FIELD(SceneObject, LevelGrid);
  FIELD(SceneObject, LevelItem);
  void Load() override { ReqLevelAwards().Query(On(this, &LevelAwards::ShowLevelPanel)); }

 private:
  void ShowLevelPanel(const List<AwardPack>& awardPackList);
  void OnClickLevelGetAward(int level);
  void GetLevelAward(int level) { ReqLevelAwards().ReceiveAward(On(this, &LevelAwards::CallBackLevelGetAward), level); }
  void CallBackLevelGetAward(const List<Award>& list) { ShowObtained(list, On(this, &LevelAwards::Load)); }
  int next_ = 0;  // the level whose pack comes first
};
COMPONENT(LevelAwards);

void LevelAwards::ShowLevelPanel(const List<AwardPack>& awardPackList) {
  const List<AwardPack> sorted = AwardPacks::InOrder(awardPackList);
  FillGrid<ActivityItem>(LevelGrid, LevelItem, sorted, [this](ActivityItem& row, const Rec<AwardPack>& pack) {
    row.InitItem(std::to_string(pack->id) + "级礼包", "可领取", "加油升级", pack,
                 On(this, &LevelAwards::OnClickLevelGetAward));
  });
  const bool any = AwardPacks::AnyToTake(sorted);
  // Zero means that nothing can be taken, so a tap on a positive level is refused. Otherwise this
  // relies on InOrder putting the pack to take in front.
  next_ = any ? sorted[0]->id : 0;
  Points().hasLevelAward = any;
  loaded_ = true;
}

void LevelAwards::OnClickLevelGetAward(int level) {
  if (level != next_) return Dialog().Show("请先领取低等级的奖励！");
  if (!ADPlayHelper::IsOpen()) return GetLevelAward(level);
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_LEVEL_AWARD_AD, On(this, [this, level] { GetLevelAward(level); }));
}
}  // namespace
