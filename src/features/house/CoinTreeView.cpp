/*
 * Fills the coin tree window from the tree record that SweepManager holds, and sends its buttons
 * on as requests. The answers to farming and fertilising end in Changed, which stores the new
 * tree, brings its state up to date and has InitData draw the window anew. Without fertiliser the
 * upgrade button leads to the shop instead, and ShowMoney keeps the top bar in sight as long as
 * the shop is open. The preview is a second panel of the same window, filled when it opens.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/ProgressBar.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "features/house/CoinTreeController.h"
#include "features/house/MainDollHouseView.h"
#include "features/house/MangeDollHouse.h"
#include "features/house/SweepManager.h"
#include "features/shop/GoodsAttributeController.h"
#include "requests/ReqDollHouseEvent.h"
#include "state/DisplayHelper.h"
#include "ui/Countdown.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

class CoinTreeView : public EasySmallView {
 public:
  FIELD(SceneObject, obj_MainPanel);
  FIELD(SceneObject, obj_PreviewPanel);
  FIELD(Sprite, sprite_frame);
  FIELD(Sprite, sprite_bg);
  FIELD(UITexture, texture_tree);
  FIELD(PropItem, texture_icon);  // fertiliser
  FIELD(Label, label_helpTimes);
  FIELD(Label, label_helpedTimes);
  FIELD(Label, label_oldLv);
  FIELD(Label, label_newLv);
  FIELD(Label, label_oldCoin);
  FIELD(Label, label_newCoin);
  FIELD(Label, label_percent);
  FIELD(Label, label_cards);
  FIELD(Label, label_coll);
  FIELD(Label, label_times);
  FIELD(ProgressBar, porgressBar);
  FIELD(Button, button_coll);
  FIELD(Button, button_quickly);
  FIELDS(SceneObject, objMax);  // what leads to the next level
  FIELD(Grid, grid);
  FIELD(SceneObject, item);

  HANDLER(OnClickStarCollButton);
  HANDLER(OnClickQuickUpgrade);
  HANDLER(OnClickPreviewButton);
  HANDLER(OnClickClosePreviewButton);
  HANDLER(OnClickClose);
  void InitData() override;

 private:
  void Changed(const Rec<DollHouseTreeInfo>& tree);
  void Farmed(const Rec<DollHouseTreeInfo>& tree, const Rec<Award>& award);
  void Fertilised(const Rec<DollHouseTreeInfo>& tree);
  void BuyFertiliser();
  void FertiliserBought();
  Routine ShowMoney();
};

namespace {
POPUP(CoinTreeView, AppearEffect(SHRINK, true));

constexpr int kFertiliser = 75;
SweepManager& House() { return *SweepManager::Ins(); }
// Hours don't wrap at a day, and parts of a second are cut off: 90,061,500 ms gives 25:01:01.
std::string HoursOf(TimeSpan left) {
  const int64_t seconds = left.ms / 1000;
  return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
// The sprite names take the model number through a two-digit pattern, the picture's path takes it
// plain, as in "tree3". The picture itself comes later, through the callback.
void ShowLook(Sprite& bg, Sprite& frame, UITexture& picture, int modelId) {
  const std::string look = Texts::Format("{0:00}", modelId);
  bg.SetName("headframe_bg_" + look), frame.SetName("headframe_" + look);
  MangeDollHouse::LoadDollHouseTexture2D(
      MangeDollHouse::path + ("tree" + std::to_string(modelId)),
      On(&picture, [&picture](const Rec<Texture>& tree) { picture.SetMainTexture(tree); }));
}

// A level of the preview.
class TreeItem : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(Sprite, frame);
  FIELD(Label, label_title);
  FIELD(Label, label_coin);
  FIELD(UITexture, texture_icon);
  FIELD(SceneObject, now);

  void Init(const TinyDollHouseTreeInfo& row, int level) {
    label_title->SetText("摇钱树Lv" + std::to_string(row.level));
    label_coin->SetText(row.gold);
    ShowLook(*back, *frame, *texture_icon, row.modelId);
    // The preview lists odd levels only, so an even level belongs to the card below it: at level 3
    // and at level 4 alike, the card of level 3 is marked.
    now->SetActive(level == row.level || level == row.level + 1);
  }
};
}  // namespace

void CoinTreeController::Show() {
  CreateViewAysc("DollHouse/CoinTree/Prefab_CoinTree", On(this, [this] {
                   // The view is there only once this callback runs, so it is filled here, before
                   // the window shows.
                   goView->InitData();
                   ShowWindow();
                 }));
}
void CoinTreeController::Refresh() {
  // Both can be absent: the view while the window is closed, the manager when there is no house.
  // InitData reads the tree through the manager without a test of its own.
  if (goView && SweepManager::Ins()) goView->InitData();
}

// Sets each label and button anew from the record and keeps nothing of its own, so it can run
// again after every change.
void CoinTreeView::InitData() {
  const DollHouseTreeInfo& tree = *House().dhTreeInfo;
  const bool grows = tree.level < tree.maxLevel;
  ShowLook(*sprite_bg, *sprite_frame, *texture_tree, tree.modelId);
  texture_icon->Show(kFertiliser);
  label_helpedTimes->SetText(fmt::format("{}/{}", tree.helpedCount, tree.maxHelpedCount));
  label_helpTimes->SetText(fmt::format("{}/{}", tree.helpCount, tree.maxHelpCount));
  label_cards->SetText(tree.muckNum);
  label_oldLv->SetText("Lv" + std::to_string(grows ? tree.level : tree.maxLevel));
  label_newLv->SetText("Lv" + std::to_string(tree.level + 1));
  label_oldCoin->SetText(tree.gold), label_newCoin->SetText(tree.nextLevelGold);

  // A level without a needed amount gives 0 rather than a division by zero; the percentage below
  // relies on this, as it divides only when part is above 0.
  const float part = tree.levelExp > 0 ? static_cast<float>(tree.exp) / static_cast<float>(tree.levelExp) : 0;
  // Whole-number division rounds down, so 999 of 1000 shows 99 and not 100. The product is taken
  // in 64 bits, because exp * 100 could overflow an int.
  const int percent = part <= 0 ? 0 : grows ? static_cast<int>(int64_t{tree.exp} * 100 / tree.levelExp) : 100;
  label_percent->SetText(std::to_string(percent) + "%");
  porgressBar->SetValue(grows ? part : 1);

  const bool farming = tree.state == SweepManager::Farming, ripe = tree.state == SweepManager::Ripe;
  // The two labels take turns: the time left while the tree is farming, otherwise what the button
  // would do.
  label_coll->Object().SetActive(!farming), label_times->Object().SetActive(farming);
  label_coll->SetText(ripe ? "领取" : "开始采集");
  DisplayHelper::ShowRedPoint(&button_coll->Object(), ripe);
  if (farming) Countdown::Until(label_times, House().ripeAt, {}, &HoursOf);
  else Countdown::Stop(label_times);
  for (auto& part : objMax) part->SetActive(grows);
  button_quickly->SetEnabled(grows);
}

// --- Farming

void CoinTreeView::OnClickStarCollButton() {
  // A tree that is neither ripe nor idle falls out of the switch to the message below, and no
  // request is sent.
  switch (House().dhTreeInfo->state) {
    case SweepManager::Ripe: return ReqDollHouseEvent().EndFarm(On(this, &CoinTreeView::Farmed));
    case SweepManager::Idle: return ReqDollHouseEvent().StartFarm(On(this, &CoinTreeView::Changed));
  }
  Toast("金币采集中，等待采集结束.....");
}
void CoinTreeView::Changed(const Rec<DollHouseTreeInfo>& tree) {
  // An answer can come when the house is already gone, and House() must not be called then. One
  // without a tree leaves the window as it is.
  if (!tree || !SweepManager::Ins()) return;
  House().SetTree(tree);
  // The state has to follow the new tree before InitData, which picks the button's text, the red
  // point and the countdown by it.
  House().UpdateTreeState();
  InitData();
}
void CoinTreeView::Farmed(const Rec<DollHouseTreeInfo>& tree, const Rec<Award>& award) {
  if (!tree || !award) return;
  ShowAwards(List<Award>{award});
  Changed(tree);
}

// --- Growing

void CoinTreeView::OnClickQuickUpgrade() {
  // All the fertiliser goes into one request: with 7 in stock, 7 are used. With none, the same
  // button opens the purchase.
  const int count = House().dhTreeInfo->muckNum;
  count > 0 ? ReqDollHouseEvent().UseMuck(On(this, &CoinTreeView::Fertilised), count) : BuyFertiliser();
}
void CoinTreeView::Fertilised(const Rec<DollHouseTreeInfo>& tree) {
  if (!tree || !SweepManager::Ins()) return;
  // Taken before Changed puts the new tree in its place; afterwards there would be nothing to
  // compare with.
  const Rec<DollHouseTreeInfo> before = House().dhTreeInfo;
  Changed(tree);
  // Growth is judged by the model and not by the level: a level gained with the same modelId
  // brings only the message.
  if (tree->modelId <= before->modelId) return Toast("摇钱树升级经验成功....");
  House().old_dhTreeInfo = before;
  House().ShowGrown();
}

void CoinTreeView::BuyFertiliser() {
  // Fertiliser can be bought only while the mall lists it, so the offer is looked up at each click
  // and may be missing.
  const Rec<Mall> offer =
      UserInstance::instance->playerExtra->mallInfo.Find([](auto& mall) { return mall->goodsId == kFertiliser; });
  if (!offer) return Toast("商城暂时没有肥料");
  GoodsAttributeController& shop = *GlobalManager::instance->goodsAttributeController;
  shop.callBackWhitParam = On(this, &CoinTreeView::FertiliserBought);
  shop.Show(offer);
  // The routine waits twice: first until the shop has a view, which may not exist right after
  // Show, then until that view is gone. Without the first wait it would end at once and put
  // everything back.
  StartRoutine(ShowMoney());
}
// The top bar, as long as the purchase is open: over this window, and in place of what the house shows there.
Routine CoinTreeView::ShowMoney() {
  const GoodsAttributeController& shop = *GlobalManager::instance->goodsAttributeController;
  struct Aside {  // comes back also when this window goes first
    Ref<Panel> panel;
    ~Aside() {
      if (panel) panel->SetAlpha(1);
    }
  } home{MainDollHouseView::Instance()->Get<Panel>()};
  if (home.panel) home.panel->SetAlpha(0);
  // Kept so that the window returns to its own depth afterwards; until then it stands at the depth
  // of the top bar.
  const glm::vec3 place = Object().LocalPosition();
  Object().MoveFirst(), Object().SetLocalPosition({place.x, place.y, UIManager::kTopBarDepth});
  StaticModelController::SetLabelState(StaticModelController::FRIENDSHIP);
  StaticModelController::ShowStaticMoudle();
  while (!shop.goView) co_await NextFrame();
  while (shop.goView) co_await NextFrame();
  Object().SetLocalPosition(place);
  StaticModelController::SetLabelState(StaticModelController::ENERY);
  if (const auto screen = UIManager::getCurrUIController()) StaticModelController::CheckHideTop(*screen);
}
void CoinTreeView::FertiliserBought() {
  // The count is read from the bag rather than added up, and goes into the tree record too: the
  // upgrade button decides by muckNum, and would open the shop again if only the label changed.
  House().dhTreeInfo->muckNum = GameTool::GetBagPropNumById(kFertiliser);
  label_cards->SetText(House().dhTreeInfo->muckNum);
}

// --- The levels to come: every second one

void CoinTreeView::OnClickPreviewButton() {
  // Only the visibility of the panels is swapped, so the main one comes back as it was filled
  // last.
  obj_MainPanel->SetActive(false), obj_PreviewPanel->SetActive(true);
  List<TinyDollHouseTreeInfo> odd;
  for (const Rec<TinyDollHouseTreeInfo>& row : House().previeList)
    if (row->level % 2) odd.push_back(row);
  FillGrid<TreeItem>(grid, item, odd, [](TreeItem& card, const Rec<TinyDollHouseTreeInfo>& row) {
    // The card compares the tree's present level with its row, so the mark is right each time the
    // preview is opened.
    card.Init(*row, House().dhTreeInfo->level);
  });
}
void CoinTreeView::OnClickClosePreviewButton() { obj_MainPanel->SetActive(true), obj_PreviewPanel->SetActive(false); }
void CoinTreeView::OnClickClose() { CloseWindow(); }
