/*
 * Lists the online-time rewards and leads each through its steps: an advertisement becomes
 * available, is watched, and then the reward can be taken. InitView asks for the packs; the answer
 * is kept in awardPacks, from which all rows are built. Taps send a request, and its answer
 * changes the kept pack's status and fills the grid again, without a new query.
 */
#include "entities/AdConfig.h"
#include "entities/AwardPack.h"
#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ADPlayHelper.h"
#include "not_used_yet/OnlineRewardsController.h"
#include "requests/ReqThirtyMinutes.h"
#include "state/DisplayHelper.h"
#include "ui/View.h"

namespace {
// The values are compared with AwardPack's status, so their order matters. It is not the order of
// the steps, which run Locked, Ready, Watched, Taken.
enum Status { Locked, Ready, Taken, Watched };

class OnlineRewardItem : public Component {
 public:
  FIELD(PropItem, propItem);
  FIELD(Label, nameLabel);
  FIELD(SceneObject, isGet);
  FIELD(Button, receiveBtn);
  FIELD(Button, adBtn);

  // Each of the four states shows one thing: the advertisement button for Locked and Ready, the
  // receive button for Watched, the mark for Taken. Only the first award of a pack gets a picture.
  void init(const AwardPack& pack, Callback<> watch, Callback<> receive) {
    if (!pack.awards.empty()) propItem->Show(pack.awards[0]);
    nameLabel->SetText(pack.name);
    isGet->SetActive(pack.status == Taken);
    receiveBtn->Object().SetActive(pack.status == Watched);
    adBtn->Object().SetActive(pack.status == Locked || pack.status == Ready);
    // The button looks available in both states, and the red point tells Ready from Locked.
    DisplayHelper::ShowRedPoint(&adBtn->Object(), pack.status == Ready);
    receiveBtn->onClick.Set([receive](TapArea&) { receive(); });
    adBtn->onClick.Set([watch](TapArea&) { watch(); });
  }
};
}  // namespace

class OnlineRewardsView : public EasyBaseView<OnlineRewardsController> {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, onlineRewardItem);
  FIELD(Label, onlineTimeLabel);
  FIELD(Label, adLabel);
  void InitView() override;

 private:
  void reqThirtyMinutesCallBack(const List<AwardPack>& packs, int minutes);
  void initAwardPackageInfos();
  void refreshAwardPackInfos(int id, int status);
  void onClickADBtn(const AwardPack& pack);
  void onClickReceiveBtn(int id);
  List<AwardPack> awardPacks;
};
SCREEN(OnlineRewardsController, OnlineRewardsView, Window, PrefabAttr("AD/Prefab_OnlineRewards"), NoStaticTop);

void OnlineRewardsView::InitView() {
  adLabel->SetText(std::to_string(UserInstance::GetCountInPack(ADPlayHelper::kTicket)));
  // Opening the screen clears the reminder, before any reward has been taken.
  UserInstance::instance->RedPoint.hasOnLineRedPoint = 0;
  ReqThirtyMinutes().Query(On(this, &OnlineRewardsView::reqThirtyMinutesCallBack));
}
void OnlineRewardsView::reqThirtyMinutesCallBack(const List<AwardPack>& packs, int minutes) {
  UserInstance::instance->playerExtra->lastingInfo->onLineMinuteTime = minutes;
  onlineTimeLabel->SetText("当前在线时长：" + std::to_string(minutes) + "分钟");
  // Must be stored before the rows are built, since they read this list and not the argument.
  awardPacks = packs;
  initAwardPackageInfos();
}

void OnlineRewardsView::initAwardPackageInfos() {
  FillGrid<OnlineRewardItem>(grid, onlineRewardItem, awardPacks,
                             [this](OnlineRewardItem& row, const Rec<AwardPack>& pack) {
                               // The pack itself is captured, so its status is read at the tap and
                               // not when the row was filled.
                               row.init(*pack, On(this, [this, pack] { onClickADBtn(*pack); }),
                                        On(this, [this, id = pack->id] { onClickReceiveBtn(id); }));
                             });
}
void OnlineRewardsView::refreshAwardPackInfos(int id, int status) {
  // Only the local copy changes; an unknown id leaves the statuses alone and the rows are still
  // refilled.
  if (Rec<AwardPack> pack = awardPacks.Find([&](auto& p) { return p->id == id; })) pack->status = status;
  initAwardPackageInfos();
}

// A view that was watched counts, whether the screen is still open or not.
void OnlineRewardsView::onClickADBtn(const AwardPack& pack) {
  if (pack.status != Ready) return Toast("您暂时还没有达到在线时间条件哦");
  // The view is held as a Ref and tested only in the last answer, so the viewing is recorded even
  // after the screen has closed.
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_ON_LINE_AD,
                           [view = Ref<OnlineRewardsView>(this), id = pack.id](int64_t recordId) {
                             ReqThirtyMinutes().RecordPlayerAdRecord(
                                 [view, id](bool counted) {
                                   // The pack turns to Watched only once the record has been
                                   // accepted; until then the advertisement button stays.
                                   if (view && counted) view->refreshAwardPackInfos(id, Watched);
                                 },
                                 id, static_cast<int32_t>(recordId));
                           });
}
void OnlineRewardsView::onClickReceiveBtn(int id) {
  ReqThirtyMinutes().ReceiveAward(On(this,
                                     [this, id](const List<Award>& awards) {
                                       ShowAwards(awards);
                                       // Taken is set in the answer to the request, not at the
                                       // tap, so the receive button remains until the awards have
                                       // come.
                                       refreshAwardPackInfos(id, Taken);
                                     }),
                                  id);
}
