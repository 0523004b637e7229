/*
 * Offers packs in two steps: a grid of families, and a panel with the packs of the one that is
 * viewed. One answer brings both the families and the player's purchases; it replaces the two
 * lists and redraws the grid, and the panel too if it is open. LeftOf sets a pack against the
 * purchases, and the order, the button and the sold-out mark of each row follow from it. Buy only
 * starts an order; new counts come with the next load.
 */
#include "boot/platform/VqSDKController.h"
#include "entities/GameITN.h"
#include "entities/GiftConfigType.h"
#include "entities/Mall.h"
#include "entities/MallRmbConfig.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/SortBy.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqActivity.h"
#include "state/GameTool.h"
#include "ui/AwardStrip.h"
#include "ui/FillGrid.h"

namespace {
// Packs that are bought with money, in families of one kind.
class DirectChargeActivity : public ActivityPanel {
 public:
  FIELD(Label, directChargeInfo);
  FIELD(SceneObject, typePackageGrid);
  FIELD(SceneObject, typePackageItem);
  FIELD(SceneObject, packageListPanel);
  FIELD(Label, packageTitle);
  FIELD(SceneObject, packageGrid);
  FIELD(SceneObject, packageItem);
  HANDLER(onClickClosePackageListPanel);
  void Open() override;
  void Start() override;

 private:
  void Load() { ReqActivity().QueryGiftByRMB(On(this, &DirectChargeActivity::queryGiftByRMBCallBack)); }
  void queryGiftByRMBCallBack(const List<GiftConfigType>& types, const List<GameITN>& bought);
  void viewPackageListPanel(int id);
  int LeftOf(const MallRmbConfig& pack) const;
  void Buy(const MallRmbConfig& pack);
  List<GiftConfigType> giftConfigTypes;
  // Matched to the packs by id; a pack that is missing here has not been bought yet.
  List<GameITN> directChargegameITNs;  // how often the player has bought each pack
  // Keeps its value when the panel closes, and is read only while the panel is active.
  int currentId = 0;                   // the family whose packs show
};
COMPONENT(DirectChargeActivity);

struct PackageFamily : Component {
  FIELD(UITexture, bgTex);
  FIELD(Label, name);
  FIELD(Label, price);
  FIELD(Button, viewBtn);
};
COMPONENT(PackageFamily);

struct PackageRow : Component {
  FIELD(AwardStrip, packageItems);
  FIELD(Button, buyBtn);
  FIELD(SceneObject, bought);
  FIELD(Label, remainBuyTimes);
};
COMPONENT(PackageRow);

// Load is hooked rather than Open, which would ask for nothing once the families are there.
void DirectChargeActivity::Start() { SessionHooks::RefreshChargeScreens.Add(On(this, &DirectChargeActivity::Load)); }

void DirectChargeActivity::Open() {
  directChargeInfo->SetText(activity->description);
  // If the last answer left no family to show, the next Open asks again.
  if (giftConfigTypes.empty()) Load();
}

void DirectChargeActivity::queryGiftByRMBCallBack(const List<GiftConfigType>& types, const List<GameITN>& bought) {
  giftConfigTypes = types, directChargegameITNs = bought;
  // A hidden family is gone for the panel as well, which looks it up in this same list.
  giftConfigTypes.RemoveIf([](auto& type) { return type->display == 0; });
  SortBy(giftConfigTypes, [](auto& type) { return type->sort; });
  FillGrid<PackageFamily>(
      typePackageGrid, typePackageItem, giftConfigTypes, [this](PackageFamily& row, const Rec<GiftConfigType>& type) {
        row.bgTex->mainTextureLaterNoCache(GameTool::GetBigBackground("Activity/direct" + std::to_string(type->id)));
        row.name->SetText(type->presentation);
        row.price->SetText("￥" + std::to_string(type->startPrice) + "-" + std::to_string(type->endPrice));
        // Only the id is kept. The family is looked up when the button is tapped, so the panel
        // shows what the latest answer holds.
        row.viewBtn->onClick.Set(On(this, [this, id = type->id] { viewPackageListPanel(id); }));
      });
  // The open panel is drawn again, as its counts are from the answer before.
  if (packageListPanel->ActiveSelf()) viewPackageListPanel(currentId);
}

int DirectChargeActivity::LeftOf(const MallRmbConfig& pack) const {
  const Rec<GameITN> bought = directChargegameITNs.Find([&](auto& b) { return b->id == pack.id; });
  // With 3 allowed and 1 bought, 2 are left. More bought than allowed would go below 0 and is held
  // at 0, which the tests for sold-out packs rely on.
  return std::max(0, pack.times - (bought ? bought->times : 0));
}

// What is sold out stands last.
void DirectChargeActivity::viewPackageListPanel(int id) {
  const Rec<GiftConfigType> type = giftConfigTypes.Find([&](auto& t) { return t->id == id; });
  // A reload may have removed the family that was on show; its panel closes then.
  if (!type) return onClickClosePackageListPanel();
  currentId = id;
  packageTitle->SetText(type->presentation);
  packageListPanel->SetActive(true);
  List<MallRmbConfig> packs = type->mallRmbConfigs;
  // Pairs compare their first part first, and false comes before true: a pack with sort 9 that can
  // still be bought stands above a sold-out one with sort 1.
  SortBy(packs, [this](auto& pack) { return std::pair(LeftOf(*pack) == 0, pack->sort); });
  FillGrid<PackageRow>(packageGrid, packageItem, packs, [this](PackageRow& row, const Rec<MallRmbConfig>& pack) {
    const int left = LeftOf(*pack);
    row.packageItems->Show(pack->award);
    row.remainBuyTimes->SetText("剩余：" + std::to_string(left) + "次");
    // Exactly one of the mark and the button shows, since what is left is never below 0.
    row.bought->SetActive(left == 0);
    row.buyBtn->Object().SetActive(left > 0);
    row.buyBtn->SetText("￥" + std::to_string(pack->price));
    row.buyBtn->onClick.Set(On(this, [this, pack] { Buy(*pack); }));
  });
}
void DirectChargeActivity::onClickClosePackageListPanel() { packageListPanel->SetActive(false); }

// Nothing is counted here: the server tells what was bought once it is paid.
void DirectChargeActivity::Buy(const MallRmbConfig& pack) {
  auto mall = New<Mall>();
  // The order bears the name of the family, read from the panel's title, so it is right only while
  // the panel shows the family that the pack belongs to.
  mall->mallId = pack.mallId, mall->cost = pack.price, mall->name = packageTitle->Text();
  // Three numbers joined by commas, the pack's own id last: for pack 7 the text ends in ",7". The
  // mall id goes separately and does not replace it.
  const std::string what = std::to_string(MallRmbConfig::BUY_TYPE_GIFT) + "," +
                           std::to_string(MallRmbConfig::TYPE_GIFT) + "," + std::to_string(pack.id);
  VqSDKController::ins()->RequestCreateOrder(mall, pack.mallId, pack.price, what, {});
}
}  // namespace
