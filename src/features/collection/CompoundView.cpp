/*
 * Lists the recipes of the chosen category and shows the product, price and pieces of the chosen
 * recipe. A tap on a category goes through InitCompoundDataByType, which fills the grid, and on to
 * UpdateAllData, which redraws the lock, the red points and the recipe at curIndex. The choice is
 * also written back into the controller, so that a later opening can find the same recipe. While
 * the guide runs, the piece counts on display are made up instead of read from the pack.
 */
#include "features/collection/CompoundView.h"

#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "state/DisplayHelper.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/NewbieGuideView.h"
#include "ui/UIManager.h"

namespace {
SCREEN(CompoundController, CompoundView, PrefabAttr("Compound/Prefab_Compound", REMOTE));

using namespace Recipes;
// toggleList[i] stands for kTabs[i], so both must keep the same order and toggleList must not be
// the longer one.
constexpr int kTabs[] = {people, faery, furniture, start, rob};  // in the template's order
constexpr int kLesson = 28, kRobs = 5, kMakesIt = 10;  // the guide's, its step that robs, the one that compounds
constexpr int kGuidedFirst = 3200, kGuidedMissing = 3201, kGuidedLast = 3210;

const char* WhereFrom(int category) {
  return category == start ? "星石来自星座棋盘。\n集齐以后，可以在角色的升阶页使用。"
                           : "在“大师”和“伙伴”里点击缺少的碎片，\n选择“抢夺”，就能从其他玩家那里抢来！";
}

// Characters show their face, all else its picture; both in the frame of what they are worth.
void ShowPicture(PropItem& icon, int itemId) {
  constexpr int kFirstCard = 3000, kLastCard = 3999;
  const Rec<ItemBase> item = Global->GetItemBaseById(itemId);
  // The character's number is in the tens of the card's: 3071 gives 71 / 10 = 7. An item without a
  // table row has no quality for the frame, so it falls back to its plain picture.
  if (item && itemId > kFirstCard && itemId <= kLastCard)
    icon.InitRoleTexture((itemId - kFirstCard) / 10, item->quality);
  else icon.InitTexture(itemId);
}

GoodsDetailsGotController& Sources() { return *GlobalManager::instance->goodsDetailsGotController; }
void ShowSources(int itemId) { Sources().GuiderShowDetails(itemId); }
}  // namespace

void CompoundView::InitView() {
  product->SetChosen(true);
  // The sources window is shared through GlobalManager, so each opening has to point its robbing
  // handlers at this view.
  Sources().rob = On(this, &CompoundView::GoToRobplayerUI);
  Sources().guiderRob = On(this, &CompoundView::GuiderClickRob);
  Sources().Closed.Add(On(this, &CompoundView::UpdateAllData));
  recipes_ = Recipes::All();
  for (size_t i = 0; i < toggleList.size(); ++i)
    toggleList[i]->onClick.Set(On(this, [this, i] { InitCompoundDataByType(kTabs[i], 0); }));
  // Sets isGuider, which the check below and HaveCount rely on, so it must come before any pieces
  // are drawn.
  JoinGuide();

  // ChooseGuided only rewrites the controller's fields; the lookup below then searches for the
  // guide's recipe instead of the one that was asked for.
  if (isGuider && UserInstance::Guider().IsStep(kLesson, kMakesIt)) ChooseGuided();
  const CompoundController& opened = *GetController();
  if (opened.isDefalut) return InitCompoundDataByType(people, 0);
  const List<Combine>& list = recipes_[opened.type];
  // The grid works with places, not ids. An id that isn't in the list, such as the 0 saved for an
  // empty category, leads to the first place.
  const auto wanted = std::ranges::find_if(list, [&](const Rec<Combine>& r) { return r->id == opened.itemId; });
  InitCompoundDataByType(opened.type, wanted == list.end() ? 0 : static_cast<int>(wanted - list.begin()));
}

void CompoundView::InitData() { UpdateAllData(); }

void CompoundView::JoinGuide() {
  // After a lost robbery it goes on in the window above.
  if (!UserInstance::Guider().IsStep(kLesson, kRobs)) UserInstance::CheckSubGuide(kLesson);
  isGuider = NewbieGuideView::Open();
  if (isGuider)
    NewbieGuideView::Join("compound", this,
                          {{"OnClickFaeryButton", [](CompoundView* v) { v->InitCompoundDataByType(faery, 0); }},
                           {"GuiderOnclickTiePi", &CompoundView::GuiderOnclickTiePi},
                           {"GuiderClickDebirs", &CompoundView::GuiderClickDebirs},
                           {"GuiderClickRob", [](CompoundView*) { Sources().GuiderGoToRob(); }},
                           {"GuiderCompound", &CompoundView::GuiderCompound}});
}

void CompoundView::ClickBack() {
  // Screens of a doll house that has gone meanwhile, for a battle, have nothing to stand in. Those under a hub are of an
  // earlier visit.
  const auto& screens = UIManager::UIList();
  const auto under = std::find_if(screens.rbegin(), screens.rend(), [](auto& screen) {
    return screen && (screen->Name() == "MainGameController" || screen->Name().ends_with("DollHouseController"));
  });
  // With neither kind of screen in the list, under is rend() and must not be dereferenced; going
  // back then works as usual.
  const bool overHouse = under != screens.rend() && (*under)->Name() != "MainGameController";
  overHouse && !SceneObject::FindInScene("DollHouse") ? ClickHome() : EasyBaseView::ClickBack();
}

// --- Recipes

Rec<Combine> CompoundView::Current() const {
  // at() throws for a category without an entry, and a const method can't add one.
  // InitCompoundDataByType and ShowRedPoints add it beforehand through operator[]. An index past
  // the end, as in an empty category, gives none.
  const List<Combine>& list = recipes_.at(buttonCateg);
  return curIndex < list.size() ? list[curIndex] : nullptr;
}

void CompoundView::InitCompoundDataByType(int type, int index) {
  buttonCateg = type;
  for (size_t i = 0; i < toggleList.size(); ++i) toggleList[i]->SetQuietly(kTabs[i] == type);
  const List<Combine>& list = recipes_[type];
  recipeGo->SetActive(!list.empty());
  from->SetActive(list.empty()), label_From->SetText(WhereFrom(type));
  FillGrid<PropItem>(grid, goItem, list, [this](PropItem& cell, const Rec<Combine>& recipe, int place) {
    // The id serves as the cell's name, by which ShowRedPoints and UpdateCompoundIconData find it
    // again.
    cell.Object().name = std::to_string(recipe->id);
    cell.Init(Global->GetItemBaseById(recipe->id), 0, false, On(this, &CompoundView::UpdateCompoundIconData), place, 0);
    ShowPicture(cell, recipe->id);
    cell.debris->Object().SetActive(false);
  });
  // Must be set before UpdateAllData, which shows the recipe at curIndex; the index of the former
  // category could lie past the end of this list.
  curIndex = index;
  UpdateAllData();
}

// What the player has may have changed.
void CompoundView::UpdateAllData() {
  ShowLock(), ShowRobCount();
  ShowRedPoints();
  UpdateCompoundIconData(curIndex);
}

void CompoundView::ShowRedPoints() {
  const auto canBeMade = [](const Rec<Combine>& recipe) { return CanBeMade(*recipe); };
  for (size_t i = 0; i < toggleList.size(); ++i)
    DisplayHelper::ShowRedPoint(&toggleList[i]->Object(), std::ranges::any_of(recipes_[kTabs[i]], canBeMade));
  // The grid holds cells of buttonCateg alone, so the grid and buttonCateg must change together.
  for (const Rec<Combine>& recipe : recipes_[buttonCateg])
    DisplayHelper::ShowRedPoint(grid->Object().Child(std::to_string(recipe->id)), CanBeMade(*recipe));
}

void CompoundView::UpdateCompoundIconData(int index) {
  curIndex = index;
  const Rec<Combine> recipe = Current();
  CompoundController& opened = *GetController();  // after a robbery it opens here again
  // Saved before the return below, so that an empty category is remembered too, with item 0.
  opened.isDefalut = false, opened.type = buttonCateg, opened.itemId = recipe ? recipe->id : 0;
  if (!recipe) return;
  ShowPieces(*recipe);
  label_Gold->SetText(GameTool::DisplayValue(recipe->gold));
  ShowPicture(*product, recipe->id);
  label_Name->SetText(GameTool::GetNameByItemId(recipe->id));
  for (const Ref<PropItem>& cell : grid->Object().GetAllInChildren<PropItem>())
    cell->SetChosen(cell->Object().name == std::to_string(recipe->id));
}

// --- Its pieces, in a ring. The first stands at the top, the others follow to the left.

void CompoundView::ShowPieces(const Combine& recipe) {
  constexpr float kWide = 1.3f;  // an oval, as the stage is
  const glm::vec3 top = goPiece->Object().LocalPosition();
  const int count = recipe.baseInfo.size();
  FillGrid<PropItem>(ring, goPiece, recipe.baseInfo, [&](PropItem& icon, const Rec<Award>& piece, int place) {
    // Full circle divided by the pieces, with the template's height as radius. Of four pieces,
    // place 1 is at 90 degrees: x = -1.3 * top.y, y = 0, so to the left; place 2 is at 180,
    // straight below. Three pieces would stand at 120 and 240, but are raised to 100 and 265.
    float turn = 360.f * static_cast<float>(place) / static_cast<float>(count);
    if (count == 3 && place) turn = place == 1 ? 100 : 265;  // clear of the button
    icon.Init(Global->GetItemBaseById(piece->itemId), 2, true, &ShowSources, piece->itemId, piece->num,
              HaveCount(piece->itemId));
    const float angle = glm::radians(turn);
    icon.Object().SetLocalPosition({-std::sin(angle) * top.y * kWide, std::cos(angle) * top.y, 0});
  });
}

// The guide's player has all but one piece, until he gets it.
int CompoundView::HaveCount(int itemId) const {
  // Before the last step, piece 3201 counts 9, the others from 3200 to 3210 count 10, and anything
  // else 0. These numbers are for display; OnClickCompoundButton asks Recipes::MostTimes instead.
  if (!isGuider) return UserInstance::GetCountInPack(itemId);
  if (UserInstance::Guider().IsStep(kLesson, kMakesIt)) return 10;
  if (itemId == kGuidedMissing) return 9;
  return itemId >= kGuidedFirst && itemId <= kGuidedLast ? 10 : 0;
}

// --- For the guide

void CompoundView::GuiderOnclickTiePi() {
  constexpr int kHers = 7;
  // A place in the faery list, counted from 0, so it means nothing while another category is open.
  if (buttonCateg == faery) UpdateCompoundIconData(kHers);
}
void CompoundView::ChooseGuided() {
  // Changes no widget: the fields take effect when InitView next reads them. Choosing another
  // recipe overwrites the type and item again.
  CompoundController& opened = *GetController();
  opened.isDefalut = false, opened.isGuider = true, opened.itemId = kGuidedFirst, opened.type = faery;
}
void CompoundView::GuiderClickDebirs() {
  ChooseGuided();
  Sources().GuiderShowDetails(kGuidedMissing, HaveCount(kGuidedMissing));
}
