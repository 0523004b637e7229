/*
 * Runs a prize wheel on which a turn follows an advertisement. Opening it shows the remaining
 * turns and asks the server for the prizes. A tap on play leads through the advertisement to the
 * draw, whose answer brings the award, the angle and the new count. The count is kept in the
 * player's daily data and not in the view, so all steps read it from there.
 */
#include "engine/WidgetTween.h"
#include "entities/AdConfig.h"
#include "entities/DailyInfo.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ADPlayHelper.h"
#include "features/gifts/AdPause.h"
#include "features/gifts/TurntableController.h"
#include "requests/ReqAd.h"
#include "ui/View.h"

class TurntableView : public EasyBaseView<TurntableController> {
 public:
  FIELDS(PropItem, propItems);  // counter-clockwise from the top
  FIELD(UITexture, texture);
  FIELD(TweenRotation, pointer);
  FIELD(Button, close);
  FIELD(Button, play);
  FIELD(Label, times);
  HANDLER(OnClickPlay);
  void InitView() override;

 private:
  void CallBackGetLotteryAwards(const List<std::string>& texts);
  void GetLotteryAward();
  void CallBackStartLottery(const Rec<Award>& award, int index);
  void ShowAward();
  void ShowTimes();
  Rec<Award> won;
};
SCREEN(TurntableController, TurntableView, Window, PrefabAttr("AD/Prefab_TurntableView", REMOTE), NoStaticTop);

namespace {
// Lives outside the view, so opening the window anew doesn't start it afresh.
PerRun<AdPause> dailyTime;
DailyInfo& Today() { return *UserInstance::instance->playerExtra->dailyInfo; }

// Prizes lie on the wheel without a frame, their number below them.
void ShowPrize(PropItem& item, const Rec<Award>& award) {
  constexpr float kBelow = -30, kNumber = 19;
  item.Show(award);
  item.SetName(""), item.frame->SetName("");
  item.num->SetAlign(TextLayout::Center), item.num->SetFontSize(kNumber);
  item.num->Object().SetLocalPosition({0, kBelow, 0});
}
}  // namespace

void TurntableView::InitView() {
  texture->mainTextureLaterNoCache(GameTool::GetBigBackground("Turntable"));
  ShowTimes();
  ReqAd().GetAdLotteryAwards(On(this, &TurntableView::CallBackGetLotteryAwards));
}
void TurntableView::ShowTimes() { times->SetText(std::to_string(Today().turnTableTimes)); }

void TurntableView::CallBackGetLotteryAwards(const List<std::string>& texts) {
  // With too few texts no slot is filled; surplus ones are ignored.
  if (texts.size() < static_cast<int>(propItems.size())) return;
  for (size_t i = 0; i < propItems.size(); ++i) {
    const List<Award> awards = AwardText::stringToAwardList(texts[static_cast<int>(i)]);
    if (!awards.empty()) ShowPrize(*propItems[i], awards[0]);
  }
}

void TurntableView::OnClickPlay() {
  // Comes before the advertisement, so that nobody watches one without a turn left.
  if (Today().turnTableTimes < 1) return Toast("今日抽奖次数已用完，请明天再来");
  if (dailyTime->Pass())
    ADPlayHelper::CallPlayAD(AdConfig::TYPE_FIRST_LOGIN, On(this, &TurntableView::GetLotteryAward));
}
void TurntableView::GetLotteryAward() {
  // The count must be stored before CallBackStartLottery runs, which reads it again for the label
  // and the red point.
  ReqAd().StartLottery(On(
      this, [](const Rec<Award>&, int, const Rec<DailyInfo>& daily) { Today().turnTableTimes = daily->turnTableTimes; },
      [this](const Rec<Award>& award, int index) { CallBackStartLottery(award, index); }));
}

// The index is the angle at which the prize stands. The award comes by a call, which a screen above doesn't stop.
void TurntableView::CallBackStartLottery(const Rec<Award>& award, int index) {
  constexpr float kTurns = 10, kCircle = 360, kUntilAward = 5.5f;
  won = award;
  // Until ShowAward the window can't be closed by its button, nor can another draw replace the
  // award that waits in won.
  close->SetEnabled(false), play->SetEnabled(false);
  // Whole turns don't change where the pointer rests: index 90 gives 90 - 3600 = -3510, the same
  // direction as 90.
  pointer->to = {0, 0, static_cast<float>(index) - kTurns * kCircle};
  // Without this a second draw would start from the end of the first one's turning.
  pointer->ResetToBeginning();
  pointer->PlayForward();
  Invoke(&TurntableView::ShowAward, kUntilAward);
  ShowTimes();
  if (!Today().turnTableTimes) UserInstance::instance->RedPoint.hasAdLottery = 0;
}
void TurntableView::ShowAward() {
  close->SetEnabled(true), play->SetEnabled(true);
  ShowAwards({won});
}
