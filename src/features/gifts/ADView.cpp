/*
 * Fills three tabs: a sign-in calendar, the gifts of the day and a board of who watched most.
 * Turning a tab on sends its request, and the reply draws the page. The red points live in
 * UserInstance and not in the view, so the handlers first write the flag there and then call
 * InitData, which redraws the marks and the ticket count. Claims refresh their page with new data:
 * the calendar by asking again, the gifts from the claim's own reply.
 */
#include "engine/Texts.h"
#include "engine/ui/ScrollView.h"
#include "entities/AdConfig.h"
#include "entities/AdRank.h"
#include "entities/AdSignInConfig.h"
#include "entities/AwardPack.h"
#include "entities/GameITN.h"
#include "features/activities/ADPlayHelper.h"
#include "features/activities/AwardPacks.h"
#include "features/activities/SignInItem.h"
#include "features/gifts/ADController.h"
#include "features/gifts/AdPause.h"
#include "features/gifts/TurntableController.h"
#include "requests/ReqPlayerAd.h"
#include "requests/ReqRank.h"
#include "requests/ReqSignIn.h"
#include "state/DisplayHelper.h"
#include "ui/View.h"

namespace {
// Only a Pass that returns true moves the pause on, so tapping too early does not make the wait
// longer.
PerRun<AdPause> dailyTime;

// A gift of the day: for so many advertisements.
class ADDailyItem : public Component {
 public:
  FIELD(PropItem, item);
  FIELD(Label, timesLabel);
  FIELD(Button, playBtn);
  FIELD(Button, getBtn);
  FIELD(SceneObject, getted);

  // The pack's status picks one of three looks: play, take or taken. With 2 views and an extra of
  // "5" the label reads "2/5". Only the first award is drawn, and a pack without awards leaves the
  // item as it was.
  void Init(const AwardPack& pack, int times, Callback<> play, Callback<> get) {
    timesLabel->SetText(std::to_string(times) + "/" + std::to_string(Texts::ToInt(pack.extra)));
    if (!pack.awards.empty()) item->Show(pack.awards[0]);
    playBtn->Object().SetActive(pack.status == Award::CANNOT_GET);
    getBtn->Object().SetActive(pack.status == Award::CAN_GET);
    getted->SetActive(pack.status == Award::ALEADY_GET);
    playBtn->onClick.Set([play](TapArea&) { play(); });
    getBtn->onClick.Set([get](TapArea&) { get(); });
  }
};

COMPONENT(ADDailyItem);

class ADRankItem : public Component {
 public:
  FIELD(Label, rankLabel);
  FIELD(Label, nameLabel);
  FIELD(Label, lookTimes);
  FIELD(SceneObject, reward);
  FIELD(Label, rewardLabel);
  FIELD(Sprite, rewardSprite);

  // A place without awards hides the reward and returns early, since awards[0] below needs at
  // least one entry. An award of type 3 takes the sprite named "-3".
  void Init(const AdRank& row) {
    rankLabel->SetText(std::to_string(row.rank));
    nameLabel->SetText(row.name);
    lookTimes->SetText(std::to_string(row.times));
    const List<Award> awards = AwardText::stringToAwardList(row.award);
    reward->SetActive(!awards.empty());
    if (awards.empty()) return;
    rewardLabel->SetText("X" + std::to_string(awards[0]->num));
    rewardSprite->SetName("-" + std::to_string(awards[0]->type));
  }
};
COMPONENT(ADRankItem);
}  // namespace

class ADView : public EasyBaseView<ADController> {
 public:
  FIELDS(Toggle, uiToggles);
  FIELD(Button, lotteryBtn);
  FIELD(Label, adLabel);
  FIELD(SceneObject, signInItem);
  FIELD(SceneObject, signInGrid);
  FIELD(Label, signInLabel);
  FIELD(ScrollView, signInScroolView);
  FIELD(SceneObject, DailyGrid);
  FIELD(SceneObject, DailyItem);
  FIELD(SceneObject, RankGrid);
  FIELD(SceneObject, RankItem);
  HANDLER(OnClickTab, const UiEvent& e);
  HANDLER(OnClickLottery);
  void InitView() override;
  void InitData() override;  // the wheel may have been turned

 private:
  void Load(int tab);
  void ShowSignInPanel(const Rec<AdSignInConfig>& config, bool today, int count, const List<int>&);
  void OnClickSignInItem(int day);
  void ShowDailyPanel(const List<AwardPack>& packs, const List<GameITN>& progress);
  void OnClickPlay(int giftId);
  void OnClickGet(int giftId);
  void ShowRankPanel(const List<AdRank>& rows);
  void UpdateRedPoints();
};
SCREEN(ADController, ADView, Window, PrefabAttr("AD/Prefab_ADView", REMOTE), NoStaticTop);

// One branch loads directly because the toggle is already on; the other only turns it on and
// leaves the loading to OnClickTab. Doing both could send the request twice. tabType must be a
// valid index into uiToggles.
void ADView::InitView() {
  const auto first = static_cast<size_t>(GetController()->tabType);
  if (uiToggles[first]->IsOn()) Load(GetController()->tabType);
  else uiToggles[first]->Set(true);
}
// Sends no request and only redraws from UserInstance, so the reply handlers can call it whenever
// they have changed a flag or the tickets may have changed.
void ADView::InitData() {
  adLabel->SetText(std::to_string(UserInstance::GetCountInPack(ADPlayHelper::kTicket)));
  UpdateRedPoints();
}

void ADView::UpdateRedPoints() {
  const RedPoint& points = UserInstance::instance->RedPoint;
  DisplayHelper::ShowRedPoint(&lotteryBtn->Object(), points.hasAdLottery == 1);
  DisplayHelper::ShowRedPoint(&uiToggles[ADController::SIGNIN]->Object(), points.hasAdSign == 1);
  DisplayHelper::ShowRedPoint(&uiToggles[ADController::DALIY]->Object(), points.hasDailyGift == 1);
}

// A toggle that goes off is ignored, so a change of tab loads one page. The event's text must be a
// number of TabType: "0" is the calendar, "1" the gifts, "2" the board.
void ADView::OnClickTab(const UiEvent& e) {
  if (e.on) Load(Texts::ToInt(e.text));
}
void ADView::Load(int tab) {
  if (tab == ADController::SIGNIN) ReqSignIn().QueryAdSignIn(On(this, &ADView::ShowSignInPanel));
  if (tab == ADController::DALIY) ReqPlayerAd().QueryGift(On(this, &ADView::ShowDailyPanel));
  if (tab == ADController::RANK) ReqRank().QueryAdRank(On(this, &ADView::ShowRankPanel));
}

// --- The calendar

void ADView::ShowSignInPanel(const Rec<AdSignInConfig>& config, bool today, int count, const List<int>&) {
  signInLabel->SetText("已签到" + std::to_string(count) + "次，签到" + std::to_string(config->award.size()) +
                       "次刷新奖励");
  // With count 3 and today false, cells 0 to 2 are Signed, cell 3 is Today and the rest are
  // Coming. Once today is true, cell 3 is Coming as well, so no cell can be tapped until the next
  // day.
  FillGrid<SignInItem>(
      signInGrid, signInItem, config->award, [&](SignInItem& cell, const Rec<SignInAward>& award, int i) {
        const bool now = i == count && !today;
        Callback<int> tapped;
        // Cells that are not due keep an empty callback; only the one for today leads to a
        // sign-in.
        if (now) tapped = On(this, &ADView::OnClickSignInItem);
        const auto state = i < count ? SignInItem::Signed : now ? SignInItem::Today : SignInItem::Coming;
        // Cells count from 0 but days from 1, hence i + 1.
        cell.InitSignInItem(*award, i + 1, state, tapped);
      });
  // The scroll is moved from the 15th signed day on; with exactly 14 it stays where it is.
  constexpr int kShownFirst = 14;
  if (count > kShownFirst) signInScroolView->SetValue(1);
}
void ADView::OnClickSignInItem(int day) {
  // The sign-in is requested only from the advertisement's callback, so breaking off before that
  // leaves the day open.
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_EVERY_LOGIN, On(this, [this, day] {
                             ReqSignIn().SignInAd(On(this,
                                                     [this](const Rec<Award>& award) {
                                                       // Without an award nothing is changed: the red point
                                                       // stays and the calendar is not asked for again.
                                                       if (!award) return;
                                                       // Must be cleared before InitData, which draws the
                                                       // mark from this flag. Load then fetches the new
                                                       // count, so the cell turns to Signed by the reply
                                                       // and not by hand.
                                                       UserInstance::instance->RedPoint.hasAdSign = 0;
                                                       InitData(), Load(ADController::SIGNIN);
                                                       ShowAwards({award});
                                                     }),
                                                  day);
                           }));
}

// --- Gifts of the day

void ADView::ShowDailyPanel(const List<AwardPack>& packs, const List<GameITN>& progress) {
  FillGrid<ADDailyItem>(DailyGrid, DailyItem, packs, [&](ADDailyItem& row, const Rec<AwardPack>& pack) {
    // Packs and progress are separate lists joined by id. A gift nobody has begun has no progress
    // entry and counts as 0 views.
    const Rec<GameITN> watched = progress.Find([&](auto& p) { return p->id == pack->id; });
    // The id is copied into both callbacks because the buttons are tapped long after this loop has
    // ended.
    row.Init(*pack, watched ? watched->times : 0, On(this, [this, id = pack->id] { OnClickPlay(id); }),
             On(this, [this, id = pack->id] { OnClickGet(id); }));
  });
  // Worked out anew from the packs on each draw, so it also goes out after the last gift is taken.
  // It has to come before InitData, which reads it.
  UserInstance::instance->RedPoint.hasDailyGift = AwardPacks::AnyToTake(packs);
  InitData();
}
// A view that was watched counts, whether the screen is still open or not.
void ADView::OnClickPlay(int giftId) {
  // Pass also starts the next pause when it succeeds, so call it once for each view and directly
  // before playing.
  if (!dailyTime->Pass()) return;
  // The view is held by a Ref and tested only in the last reply, where the page is reloaded.
  // Binding the whole callback to the view with On would tie the recording to the screen as well.
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_EVERY_TASK, [view = Ref<ADView>(this), giftId](int64_t recordId) {
    ReqPlayerAd().RecordEveryGiftAd(
        [view](bool) {
          if (view) view->Load(ADController::DALIY);
        },
        static_cast<int32_t>(recordId), giftId);
  });
}
void ADView::OnClickGet(int giftId) {
  // The reply brings the new packs and progress along, so the page is redrawn without a second
  // query.
  ReqPlayerAd().ReceiveGift(
      On(this,
         [this](const List<Award>& awards, const List<AwardPack>& packs, const List<GameITN>& progress) {
           ShowAwards(awards);
           ShowDailyPanel(packs, progress);
         }),
      giftId);
}

// --- Who watched most

void ADView::ShowRankPanel(const List<AdRank>& rows) {
  FillGrid<ADRankItem>(RankGrid, RankItem, rows, [](ADRankItem& row, const Rec<AdRank>& place) { row.Init(*place); });
}

void ADView::OnClickLottery() { Open<TurntableController>(); }
