/*
 * Fills the window that lists the ways to get one item, and carries out the button pressed on a
 * row. Init takes up to four key words from the item's record: "PVE" becomes a row for each gate
 * found by FindLootPVE, and other words become one row each. Pressing a button passes through
 * Press, which checks the level and the window's guard before the stored action runs. For ordinary
 * rows that action is Go, which closes the window first and then leads on by the table in Ways or
 * to robbing.
 */
#include "features/shop/GoodsDetailsGotView.h"

#include "config/XmlSysConfig.h"
#include "engine/ui/Arrangement.h"
#include "entities/ChallengeDefine.h"
#include "entities/DailyInfo.h"
#include "entities/GateDefine.h"
#include "entities/GateLoot.h"
#include "entities/ItemBase.h"
#include "entities/VipConst.h"
#include "entities/WeightAward.h"
#include "features/challenges/GoldBattleController.h"
#include "features/league/LeagueTerritoryController.h"
#include "features/pvp/robbing/PVPSearchController.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "features/shop/NameOnPaper.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/Jumps.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

POPUP(GoodsDetailsGotView, AppearEffect(SHRINK, true));

namespace {
COMPONENT(GoodsDetailsItemView);

GoodsDetailsGotController& Sources() { return *GlobalManager::instance->goodsDetailsGotController; }
// Gives null when no challenge has that module, which CheckCanEnter takes as no level limit.
Rec<ChallengeDefine> Challenge(const std::string& module) {
  return XmlSysConfig::ChallengeDefineList().Find([&](auto& row) { return row->module == module; });
}

// --- From a source's key word to its feature

void GoToGoldBattle() {
  // Hands the screen the challenge found under "Exp", the same one whose level CheckCanEnter tests
  // for EXPERIENCE.
  Open<GoldBattleController>([](auto& battle) { battle.challengeDefine = Challenge("Exp"); });
}
void GoToLeague() {  // the guardian's screen stands over the league's home
  const auto top = UIManager::getCurrUIController();
  // Going back uncovers the league that is already open below; a top screen that has no view
  // cannot go back, so the league is opened instead.
  if (top && top->Name() == "LeagueMonsterShowController" && top->GetView()) top->GetView()->ClickBack();
  else Open<LeagueTerritoryController>();
}
void GoToDollHouse() { GotoHelper(UIManager::instance().get()).OnClickDollHouse(); }

// The key words that lead straight to a screen; the table is built on the first call and then
// kept. A word entered here gets its button in the row's Init without further code, but a level
// limit also needs an entry in CheckCanEnter. PVP, ROB and PVE are missing on purpose: Go handles
// the first two, and CreateItem turns the third into rows of gates.
const Jumps& Ways() {
  static const Jumps ways{{"COMBINE", ScreenNamed("CompoundController")},
                          {"EXPERIENCE", &GoToGoldBattle},
                          {"LEAGUE", &GoToLeague},
                          {"DOLLHOUSE", &GoToDollHouse},
                          {"ACTIVITY", ScreenNamed("ActivityCenterController")},
                          {"PERMIT", ScreenNamed("PermitController")},
                          {"ARMY", ScreenNamed("ArmyInformationController")},
                          {"QUEST", ScreenNamed("TaskAchievementController")},
                          {"SUPERARENA", ScreenNamed("SuperPvpController")},
                          {"FRIENDS", ScreenNamed("FriendsController")},
                          {"MAGICSHOP", ScreenNamed("TenLuckyDrawController")},
                          {"SHOP", ScreenNamed("ShopMallController")},
                          {"RANK", ScreenNamed("RankListController")},
                          {"STARPVE", ScreenNamed("StarpveController")},
                          {"PAGODA", ScreenNamed("DreamTowerController")},
                          {"ARENA", ScreenNamed("ArenaController")}};
  return ways;
}
// Both words count as robbing in three places: the note with the tries left, the button, and the
// branch taken in Go.
bool IsRobbing(const std::string& module) { return module == "PVP" || module == "ROB"; }

// Some open with a level, which their challenge tells.
bool CheckCanEnter(const std::string& module) {
  static const std::unordered_map<std::string, std::string> challenges{{"PVP", "Pk"},
                                                                       {"EXPERIENCE", "Exp"},
                                                                       {"STARPVE", "Starpve"},
                                                                       {"SUPERARENA", "SuperPvp"},
                                                                       {"PAGODA", "DreamTower"}};
  // A word outside the map, or one whose challenge is not found, is let through. With an
  // enterLimit of 12, a player of level 11 gets the toast and false, while one of level 12 passes.
  const auto known = challenges.find(module);
  const auto challenge = known == challenges.end() ? nullptr : Challenge(known->second);
  if (!challenge || UserInstance::UserData()->level >= challenge->enterLimit) return true;
  return Toast(fmt::format("该功能{}级开放", challenge->enterLimit)), false;
}

// --- The gates that drop an item

struct LootGate {
  Rec<GateDefine> gate;
  bool isElite;
};
// Searches in the order of the gate list, the normal loot of a gate before its elite loot, and
// stops at four finds. A gate that drops the item both ways takes two of the four places. Loot
// that a gate lacks is skipped.
std::vector<LootGate> FindLootPVE(int goodsId) {
  constexpr size_t kMost = 4;
  std::vector<LootGate> found;
  for (auto& gate : XmlSysConfig::GateDefine())
    for (bool elite : {false, true})
      if (auto& loot = elite ? gate->elite : gate->normal)
        for (auto& award : loot->itemList) {
          if (award->itemId == goodsId) found.push_back({gate, elite});
          if (found.size() == kMost) return found;
        }
  return found;
}

// Ten tries a day, plus those bought, plus the VIP level's extra, less those used. With 2 bought,
// 3 from VIP and 12 used, 2 + 3 - 12 + 10 leaves 3; with 16 used the sum is -1 and 0 is shown. A
// VIP level without a record adds nothing, and without daily info the answer is 0.
int RobberiesLeft() {
  constexpr int kDaily = 10;
  const auto daily = UserInstance::DailyInfo();
  const auto vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  if (!daily) return 0;
  return std::max(0, daily->robBuyCount + (vip ? vip->pvpRevenge : 0) - daily->robCount + kDaily);
}
}  // namespace

// --- The window

void GoodsDetailsGotController::GuiderShowDetails(int itemId, int have) {
  CreateViewAysc("Common/Prefab_GoodsDetailsGot", [this, itemId, have](Ref<GoodsDetailsGotView> view) {
    // Must come before Init, which already shows the count and reads this value.
    view->saidToHave = have;
    view->Init(itemId);
    ShowWindow();
  });
}

void GoodsDetailsGotController::GuiderGoToRob() {
  // Does nothing, and leaves the window open, when the screen that set the callback is gone.
  if (!guiderRob.GetOwner().Lives()) return;
  guiderRob();
  CloseWindow();
}

void GoodsDetailsGotView::Init(int goodsID) {
  goodsId = goodsID;
  // The count follows the pack while the window is open, so a sweep or purchase shows without a
  // reopening.
  GlobalManager::instance->eventController->PushPackUpdateEvent.Add(
      On(this, &GoodsDetailsGotView::UpdateItemCountInfo));
  // Stands before the lookup, so the count is shown even for an id that has no item record.
  UpdateItemCountInfo();
  const auto item = Global->GetItemBaseById(goodsId);
  if (!item) return;
  ShowNameOnPaper(*lbTitle, *item);
  lbExplain->SetText(item->info);
  propItem->InitTextureWithoutGD(goodsId);
  const std::pair<std::string, std::string> sources[] = {{item->gotModule1, item->gotName1},
                                                         {item->gotModule2, item->gotName2},
                                                         {item->gotModule3, item->gotName3},
                                                         {item->gotModule4, item->gotName4}};
  // Empty slots are passed over wherever they stand, so a record may fill the first and third and
  // leave the second blank.
  for (auto& [module, name] : sources)
    if (!module.empty()) CreateItem(module, name);
  // The grid is laid out once, after the last row has been added.
  grid->Get<Grid>()->RepositionLater();
}

void GoodsDetailsGotView::UpdateItemCountInfo() {
  // Any count from 0 up was named by the guide and stays as it is, even when the pack changes;
  // only a negative one means the pack is counted. So 0 shows 0, and the default of -1 shows what
  // the player owns.
  haveNum->SetText(saidToHave < 0 ? UserInstance::GetCountInPack(goodsId) : saidToHave);
}

// Copies the template row into the grid and switches the copy on, so that it shows even if the
// template itself is kept hidden.
GoodsDetailsItemView& GoodsDetailsGotView::AddRow() {
  Ref<SceneObject> row = gotFromItem->Clone(grid.get());
  row->SetActive(true);
  return *row->Get<GoodsDetailsItemView>();
}

// The name is used only for rows that are not gates. An item with the word PVE that no gate drops
// gets no row for it.
void GoodsDetailsGotView::CreateItem(const std::string& module, const std::string& name) {
  if (module != "PVE") return AddRow().Init(*this, module, name);
  for (auto& [gate, elite] : FindLootPVE(goodsId)) {
    GoodsDetailsItemView& row = AddRow();
    row.InitGate(*this, gate, elite);
    // Kept so that Refresh can redraw these rows; the others do not change with a sweep.
    subItemListView.emplace_back(&row);
  }
}

void GoodsDetailsGotView::Refresh() {
  // Opens the guard that Press asks, so the redrawn rows can be used at once.
  isRequesting.Open();
  for (auto& row : subItemListView) row->ShowPVE();
}

void GoodsDetailsGotView::ClickBack() { CloseWindow(); }
// Raised here and not in ClickBack, because Go and GuiderGoToRob close the window without passing
// through ClickBack.
void GoodsDetailsGotView::AfterWindowClosed() { Sources().Closed(); }

// --- A row

void GoodsDetailsItemView::Init(GoodsDetailsGotView& window, const std::string& module, const std::string& name) {
  superView = &window, moduleName = module;
  // Only robbing has a note below the name; an empty note also makes ShowTexts centre the name.
  ShowTexts(name,
            IsRobbing(module) ? fmt::format("[2f2117]今日还可抢夺[-][ff3000]{}[-][2f2117]次[-]", RobberiesLeft()) : "");
  constexpr float kWithEdge = 59;  // a tile of 48 in its picture
  spIcon->SetSize({kWithEdge, kWithEdge});
  spIcon->mainTextureLater(GameTool::GetTextureByName(module));
  // A word that leads nowhere still shows its name and picture, but is offered no action.
  if (Ways().Has(module) || IsRobbing(module)) Offer("前往", On(this, &GoodsDetailsItemView::Go));
}

void GoodsDetailsItemView::ShowTexts(const std::string& name, const std::string& note) {
  constexpr float kAboveNote = 13;
  title->SetText(name), subTitle->SetText(note);
  // The name moves up by 13 to make room for a note and sits at 0 without one; its x is kept from
  // the prefab.
  title->Object().SetLocalPosition({title->Object().LocalPosition().x, note.empty() ? 0 : kAboveNote, 0});
}

void GoodsDetailsItemView::Offer(const std::string& caption, Callback<> action) {
  btn1->Object().SetActive(true), btn2->Object().SetActive(false);
  btn1->SetText(caption), btn1->SetSprite("button_mint_small");
  // Only stored here; it runs when OnClick1 hands it to Press.
  action1 = std::move(action);
}

void GoodsDetailsItemView::OnClick1() { Press(action1); }
void GoodsDetailsItemView::OnClick2() { Press(action2); }
void GoodsDetailsItemView::Press(const Callback<>& action) {
  // The level is checked first, so a press refused for the level never reaches the guard and does
  // not hold up the next one.
  if (CheckCanEnter(moduleName) && superView->isRequesting.Pass()) action();
}

void GoodsDetailsItemView::Go() {
  // Both values are copied out before the window closes, since the row and its window may not
  // outlive CloseWindow.
  const std::string module = moduleName;
  const int goodsId = superView->goodsId;
  superView->CloseWindow();
  if (!IsRobbing(module)) Ways().Go(module);
  else if (Sources().rob.GetOwner().Lives()) Sources().rob(goodsId);
  else Open<PVPSearchController>([goodsId](auto& search) { search.propId = goodsId; });
}
