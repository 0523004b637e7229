/*
 * Fills a window with two lists of quiz prizes from a single request: one by place in the day's
 * ranking, one by number of right answers. Opening the view sends the request, and its reply sorts
 * both lists and builds a row for each pack.
 */
#include "features/quiz/AnswerQuestionAwardController.h"

#include "entities/AwardPack.h"
#include "features/activities/SortBy.h"
#include "requests/ReqDailyQuestion.h"
#include "ui/AwardStrip.h"
#include "ui/View.h"

class AnswerQuestionAwardView : public EasyBaseView<AnswerQuestionAwardController> {
 public:
  FIELD(SceneObject, gridRank);
  FIELD(SceneObject, gridNormal);
  FIELD(SceneObject, awardItem);
  void InitView() override;

 private:
  void SetAwardList(List<AwardPack> rankList, List<AwardPack> normalList);
};
SCREEN(AnswerQuestionAwardController, AnswerQuestionAwardView, Window,
       PrefabAttr("AnswerQuestion/Prefab_AnswerQuestionAward", REMOTE), NoStaticTop);

namespace {
class AnswerQuestionAwardItem : public Component {
 public:
  FIELD(Label, titleLabel);
  FIELD(AwardStrip, awards);
  void setItem(const std::string& title, const List<Award>& awardList) {
    titleLabel->SetText(title);
    awards->Show(awardList);
  }
};
COMPONENT(AnswerQuestionAwardItem);

// Covers 0 to 9 and gives an empty string from 10 up. The number indexes the table directly, so it
// must not be negative.
std::string Numeral(int number) {
  constexpr const char* kNumerals[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
  return number < static_cast<int>(std::size(kNumerals)) ? kNumerals[number] : "";
}
}  // namespace

void AnswerQuestionAwardView::InitView() {
  ReqDailyQuestion().GetAwardConfig(On(this, &AnswerQuestionAwardView::SetAwardList));
}

void AnswerQuestionAwardView::SetAwardList(List<AwardPack> rankList, List<AwardPack> normalList) {
  SortBy(rankList, [](auto& pack) { return pack->id; });
  // The negated key puts the highest count of right answers first: ids 3, 5, 10 come out as 10, 5,
  // 3.
  SortBy(normalList, [](auto& pack) { return -pack->id; });
  using Row = AnswerQuestionAwardItem;
  FillGrid<Row>(gridRank, awardItem, rankList, [](Row& row, const Rec<AwardPack>& pack, int i) {
    // The place comes from the row's position and not from the id, so the title relies on the
    // ascending sort above: row 0 reads 第一.
    row.setItem("每日排行第" + Numeral(i + 1), pack->awards);
  });
  FillGrid<Row>(gridNormal, awardItem, normalList, [](Row& row, const Rec<AwardPack>& pack) {
    row.setItem("答对" + std::to_string(pack->id) + "题", pack->awards);
  });
}
