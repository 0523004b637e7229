/*
 * Lets the player make up for yesterday's tasks on one side and runs on the other, each with a
 * free part and a part for card holders. One request fills all of it, and the same request runs
 * again after the card was bought. A claim goes through an advertisement if those are open, then
 * marks its item as taken on the spot. The red point is derived from what the items show, so it is
 * worked out last.
 */
#include "entities/AdConfig.h"
#include "entities/PlayerSecondAward.h"
#include "features/activities/ADPlayHelper.h"
#include "features/gifts/ReplenishmentController.h"
#include "features/gifts/ReplenishmentItem.h"
#include "requests/ReqQuest.h"
#include "ui/View.h"

class ReplenishmentView : public EasyBaseView<ReplenishmentController> {
 public:
  FIELDS(ReplenishmentItem, replenishmentItems);  // by the kind of their claim
  FIELD(UITexture, banner);
  FIELD(SceneObject, RulePanel);
  FIELD(SceneObject, leftNoReward);
  FIELD(SceneObject, rightNoReward);
  FIELD(UITexture, leftTexture);
  FIELD(UITexture, rightTexture);
  HANDLER(OnClickTips);
  HANDLER(OnClickCloseTips);
  void InitView() override;

 private:
  void Load() { ReqQuest().ReceiveSecondAward(On(this, &ReplenishmentView::CallBackSecondAward)); }
  void CallBackSecondAward(const Rec<PlayerSecondAward>& award, int days, const Rec<Mall>& mall);
  void OnClickGet(int kind);
  void CallBackGet(int kind, const List<Award>& awards);
  void UpdateRedPoint();
};
SCREEN(ReplenishmentController, ReplenishmentView, Window, PrefabAttr("Replenishment/Prefab_Replenishment", REMOTE));

void ReplenishmentView::InitView() {
  banner->mainTextureLaterNoCache(GameTool::GetBigBackground("Rep/banner"));
  leftTexture->mainTextureLaterNoCache(GameTool::GetBigBackground("Rep/wangmo"));
  rightTexture->mainTextureLaterNoCache(GameTool::GetBigBackground("Rep/tesna"));
  Load();
}

void ReplenishmentView::CallBackSecondAward(const Rec<PlayerSecondAward>& award, int days, const Rec<Mall>& mall) {
  using P = PlayerSecondAward;
  // Fills a pair of neighbours: the free part at kind and the card's part at kind + 1. With kind 2
  // these are items 2 and 3, and the same numbers are sent as claims. The kinds in
  // PlayerSecondAward must therefore stay consecutive and match the order of the items.
  auto show = [&](int kind, const std::string& free, const std::string& forCard, int state) {
    replenishmentItems[static_cast<size_t>(kind)]->Init(free, state, On(this, [this, kind] { OnClickGet(kind); }));
    // The first callback has already copied kind, so it keeps the lower number while the second
    // takes the raised one.
    ++kind;
    replenishmentItems[static_cast<size_t>(kind)]->InitAll(
        forCard, state, days, mall, On(this, [this, kind] { OnClickGet(kind); }), On(this, &ReplenishmentView::Load));
  };
  // A side needs data and a free award that is not empty; the card's award is not looked at. Runs
  // also need the player's level to reach OPENG_COPY_LEVEL.
  const bool tasks = award->normalType != P::NO_DATA && !award->normaAward.empty();
  const bool runs = UserInstance::UserData()->level >= P::OPENG_COPY_LEVEL && award->copyType != P::NO_DATA &&
                    !award->copyAward.empty();
  if (tasks) show(P::GET_TYPE_NORMAL_70, award->normaAward, award->normalExtralAward, award->normalType);
  if (runs) show(P::GET_TYPE_COPY_70, award->copyAward, award->copyExtralAward, award->copyType);
  leftNoReward->SetActive(!tasks);
  rightNoReward->SetActive(!runs);
  UpdateRedPoint();
}

void ReplenishmentView::OnClickGet(int kind) {
  // Kept as one callback so that both ways below make the same claim: directly, or once the
  // advertisement calls back.
  const auto claim = On(this, [this, kind] {
    ReqQuest().GetSecondAward(
        On(this, [this, kind](const Rec<PlayerSecondAward>&, const List<Award>& awards) { CallBackGet(kind, awards); }),
        kind);
  });
  if (!ADPlayHelper::IsOpen()) return Callback<>(claim)();
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_REPLENISHMENT_AD, claim);
}
void ReplenishmentView::CallBackGet(int kind, const List<Award>& awards) {
  // Comes before UpdateRedPoint, which would otherwise still count this item as one to take. The
  // other items keep their state, so nothing is loaded again.
  replenishmentItems[static_cast<size_t>(kind)]->SetTaken();
  UpdateRedPoint();
  ShowAwards(awards);
}

// The tasks' screen shows it too.
void ReplenishmentView::UpdateRedPoint() {
  // CanBeTaken looks only at the button's own flag, which can be on inside a hidden item. The
  // item's Active test keeps such a side from lighting the red point.
  UserInstance::instance->RedPoint.hasSecondAwardRedPoint =
      std::ranges::any_of(replenishmentItems, [](auto& item) { return item->Object().Active() && item->CanBeTaken(); });
}

void ReplenishmentView::OnClickTips() { RulePanel->SetActive(true); }
void ReplenishmentView::OnClickCloseTips() { RulePanel->SetActive(false); }
