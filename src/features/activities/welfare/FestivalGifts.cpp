/*
 * Lists the festival gifts that the server sends, each with its date and picture. Load asks for
 * them, and ShowHolidayPanel keeps those with a known festival in gifts_, fills the grid and sets
 * the red point. A claim names Load as its next step, so the rows come anew from the server.
 */
#include "config/XmlSysConfig.h"
#include "entities/Festival.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/AwardPacks.h"
#include "features/activities/welfare/WelfarePanel.h"
#include "requests/ReqFestivalGift.h"
#include "state/GameTool.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"

namespace {
// A gift for each festival of the year. Until it comes, the row tells its date.
class FestivalGifts : public WelfarePanel {
 public:
  FIELD(SceneObject, holidayGrid);
  FIELD(SceneObject, holidayItem);
  void Load() override { ReqFestivalGift().Query(On(this, &FestivalGifts::ShowHolidayPanel)); }
  // Scrolls by the gifts kept from the last reply. When new ones arrive, ShowHolidayPanel scrolls
  // again itself.
  void Open() override {
    WelfarePanel::Open();
    AwardPacks::ScrollToFirst(*holidayGrid, gifts_);
  }

 private:
  void ShowHolidayPanel(const List<AwardPack>& awardPackList);
  void OnClickHolidayGetAward(int festival);
  void GetHolidayAward(int festival) { ReqFestivalGift().ReceiveAward(Claimed(this, &FestivalGifts::Load), festival); }
  List<AwardPack> gifts_;  // of the festivals that the calendar knows
};
COMPONENT(FestivalGifts);

void FestivalGifts::ShowHolidayPanel(const List<AwardPack>& awardPackList) {
  gifts_ = awardPackList;
  // This has to come before the grid is filled, because each row reads the festival without a null
  // check.
  gifts_.RemoveIf([](auto& pack) { return !XmlSysConfig::GetFestivalById(pack->id); });
  FillGrid<ActivityItem>(holidayGrid, holidayItem, gifts_, [this](ActivityItem& row, const Rec<AwardPack>& pack) {
    const Rec<Festival> day = XmlSysConfig::GetFestivalById(pack->id);
    row.InitItem(day->name, "领取", "", pack, On(this, &FestivalGifts::OnClickHolidayGetAward));
    // A lunar festival with month 8 and date 15 reads 农历8月15日开启.
    row.timeText->SetText((day->isLunar ? "农历" : "") + std::to_string(day->month) + "月" + std::to_string(day->date) +
                          "日开启");
    row.replaceBg->mainTextureLaterIfExists(GameTool::GetBigBackground("Festival/" + std::to_string(pack->id)));
  });
  AwardPacks::ScrollToFirst(*holidayGrid, gifts_);
  Points().hasFestivalAward = AwardPacks::AnyToTake(gifts_);
  // Set only once the reply is shown, not when it is asked for.
  loaded_ = true;
}

void FestivalGifts::OnClickHolidayGetAward(int festival) {
  if (!ADPlayHelper::IsOpen()) return GetHolidayAward(festival);
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_HOLIDAY_AD, On(this, [this, festival] { GetHolidayAward(festival); }));
}
}  // namespace
