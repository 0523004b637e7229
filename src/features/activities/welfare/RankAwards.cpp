#include "features/activities/ActivityItem.h"
#include "features/activities/welfare/WelfarePanel.h"
#include "requests/ReqHighRankAwards.h"
#include "ui/FillGrid.h"

namespace {
// What the places on the ranking boards pay. It comes by mail, so nothing is claimed here.
class RankAwards : public WelfarePanel {
 public:
  FIELD(SceneObject, rankGrid);
  FIELD(SceneObject, rankItem);
  void Load() override { ReqHighRankAwards().Query(On(this, &RankAwards::ShowRankPanel)); }

 private:
  void ShowRankPanel(const List<AwardPack>& awardPackList);
};
COMPONENT(RankAwards);

// 10103 are the places 1 to 3 of the first board. Empty for a board that has no name.
std::string GetTitleStrById(int id) {
  constexpr const char* kBoards[] = {"战力榜", "竞技榜", "队伍榜", "颜值榜", "角色榜", "钻石榜", "副本榜", "灵犀榜"};
  const int board = id / 10000, first = id / 100 % 100, last = id % 100;
  if (board < 1 || board > static_cast<int>(std::size(kBoards))) return "";
  return kBoards[board - 1] + std::to_string(first) + "-" + std::to_string(last);
}

void RankAwards::ShowRankPanel(const List<AwardPack>& awardPackList) {
  List<AwardPack> named = awardPackList;
  named.RemoveIf([](auto& pack) { return GetTitleStrById(pack->id).empty(); });
  FillGrid<ActivityItem>(rankGrid, rankItem, named, [](ActivityItem& row, const Rec<AwardPack>& pack) {
    row.InitRankItem(pack->awards, GetTitleStrById(pack->id));
  });
  loaded_ = true;
}
}  // namespace
