/*
 * Shows the collection book page by page, with a count of what the player has. InitView builds the
 * sorted lists of characters, furniture and pets once; after that each tap on a page or a right
 * tab comes to InitDate, which redraws the tabs, picks the grid and calls the page's own update.
 * These updates filter their list, or cut a slice from the garments, and hand it to Show together
 * with a test for ownership. Part 0 means everything, except for garments, where it is the first
 * hundred.
 */
#include "config/XmlSysConfig.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseItem.h"
#include "entities/ItemBase.h"
#include "entities/PetConfig.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "entities/RoleGarment.h"
#include "entities/RoleGarmentConf.h"
#include "features/collection/HandBookController.h"
#include "features/collection/HandBookItems.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"

class HandBookView : public EasyBaseView<HandBookController> {
 public:
  // A button's place is its page number, so the order must be that of HandBookController::TopType.
  FIELDS(Toggle, topButtonList);  // one for each page
  FIELD(Grid, rightTabs);
  FIELD(Toggle, rightTab);
  FIELD(Label, descriptionLabel);  // "26/36"
  FIELD(Grid, grid);
  FIELD(Grid, fashionGrid);  // its cells are larger
  FIELD(HandBookRoleItem, handBookRoleItem);
  FIELD(HandBookFitmentItem, fitmentItem);
  FIELD(HandBookPetItem, petItem);
  FIELD(HandBookFashionItem, fashionItem);

  void InitView() override;

 private:
  struct Part {
    std::string icon, name;
  };
  std::vector<Part> PartsOf(int page) const;
  void InitDate(int page, int part);
  void UpdateRole(int part);
  void UpdateFitment(int part);
  void UpdatePet(int part);
  void UpdateFashion(int part);
  template <class Item, class Things, class Has, class Fill>
  void Show(const Ref<Grid>& on, const Ref<Item>& cell, const Things& things, Has isHave, Fill fill);

  // Whether a character is owned is settled when this list is made, while furniture and garments
  // are looked up among the player's things at each redraw.
  List<TempRole> RoleList;
  List<HouseItem> houseItemList;
  List<PetRoleData> PetData;
};
SCREEN(HandBookController, HandBookView, PrefabAttr("HandBook/Prefab_HandBook", REMOTE));

namespace {
// Indexed by the right tab. The 0 only fills the place of the tab for everything and is not
// compared with a type; the 900 after it is also the lowest type that GetHouseItemList lets in.
constexpr int kFurniture[] = {0, 900, 1000, 1100};  // the kinds of the right tabs
constexpr int kGarmentsOfTab = 100;

// By rising quality; a quality beyond the known ones comes last.
template <class List, class Quality>
void SortByQuality(List& list, int first, int last, Quality quality) {
  const List unsorted = std::exchange(list, {});
  // One pass for each quality and one more for the rest, so things of equal quality keep their
  // order in the table. With 1 to 6, a quality of 0 or 9 is treated as 7 and comes in the last
  // pass.
  for (int q = first; q <= last + 1; ++q)
    for (const auto& thing : unsorted) {
      const int own = quality(*thing);
      if (q == (own < first || own > last ? last + 1 : own)) list.push_back(thing);
    }
}

List<TempRole> GetRoleTypeList() {
  List<TempRole> all;
  for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList()) {
    // Rows that aren't for display are left out here, so they don't count in the total either.
    if (!row->display) continue;
    auto role = New<TempRole>();
    role->roleConfig = row, role->roleId = row->id, role->roleClass = row->roleClass;
    role->roleType = row->isMaster ? 0 : 1;
    // The assignment inside the condition is meant: role stays none for a character the player
    // lacks, and isHave and rebirth keep their 0.
    if ((role->role = UserInstance::MyRole(row->id))) role->isHave = 1, role->rebirth = role->role->rebirth;
    all.push_back(role);
  }
  SortByQuality(all, 0, 8, [](const TempRole& role) {
    // An owned character is ranked by how far the player has brought her, a missing one by the
    // quality in her table row.
    return HeadIconItem::GetIndexByPhase(role.roleId, role.isHave ? role.rebirth : role.roleConfig->quality);
  });
  return all;
}

List<HouseItem> GetHouseItemList() {
  List<HouseItem> all;
  for (const Rec<HouseItem>& item : XmlSysConfig::houseItem())
    if (item->type >= kFurniture[1]) all.push_back(item);
  SortByQuality(all, 1, 6, [](const HouseItem& item) {
    const Rec<ItemBase> card = Global->GetItemBaseById(item.id);
    // Furniture without an item row gets 0, which lies below the first quality and so puts it at
    // the end.
    return card ? card->quality : 0;
  });
  return all;
}

List<PetRoleData> GetPetDataList() {
  List<PetRoleData> all;
  for (const Rec<PetConfig>& row : XmlSysConfig::PetConfig()) all.push_back(New<PetRoleData>(row));
  SortByQuality(all, 0, 8, [](const PetRoleData& pet) { return pet.quality; });
  return all;
}

// Keeps the order of the list, so what was sorted once stays sorted in each part. The records are
// shared with it, not copied.
template <class T, class F>
List<T> Those(const List<T>& all, F wanted) {
  List<T> some;
  for (const Rec<T>& thing : all)
    if (wanted(*thing)) some.push_back(thing);
  return some;
}
}  // namespace

void HandBookView::InitView() {
  // The lists must be there before InitDate, which draws from them at once.
  RoleList = GetRoleTypeList(), houseItemList = GetHouseItemList(), PetData = GetPetDataList();
  for (size_t page = 0; page < topButtonList.size(); ++page)
    topButtonList[page]->onClick.Set(On(this, [this, page] { InitDate(static_cast<int>(page), 0); }));
  InitDate(GetController()->type, 0);
}

// --- Pages and their parts

std::vector<HandBookView::Part> HandBookView::PartsOf(int page) const {
  // The order of the parts is a contract with the update methods: for characters it is roleType +
  // 1, for furniture the index into kFurniture, for pets the number of the element.
  switch (page) {
    case HandBookController::Role: return {{"view-module", "全部"}, {"crown", "大师"}, {"flower", "伙伴"}};
    case HandBookController::Furniture:
      return {{"view-module", "全部"}, {"star", "装饰"}, {"bank", "装潢"}, {"sofa", "摆设"}};
    case HandBookController::Pet:
      return {{"view-module", "全部"}, {"terrain", "地"}, {"water", "水"}, {"fire", "火"}, {"weather-windy", "风"}};
  }
  std::vector<Part> books;
  const int garments = XmlSysConfig::roleGarment().size();
  // 250 garments make three books, starting at 0, 100 and 200; without garments there are no tabs.
  for (int first = 0; first < garments; first += kGarmentsOfTab)
    books.push_back({"hanger", fmt::format("第{}册", books.size() + 1)});
  return books;
}

void HandBookView::InitDate(int page, int part) {
  for (size_t i = 0; i < topButtonList.size(); ++i) topButtonList[i]->SetQuietly(static_cast<int>(i) == page);
  // The tabs are filled anew even when one of them was tapped, as their number, texts and handlers
  // depend on the page.
  FillGrid<Toggle>(rightTabs, rightTab, PartsOf(page), [&](Toggle& tab, const Part& row, int index) {
    tab.SetText(row.name);
    tab.Object().Child("Icon")->Get<Sprite>()->SetName("icon_" + row.icon);
    tab.SetQuietly(index == part);
    tab.onClick.Set(On(this, [this, page, index] { InitDate(page, index); }));
  });
  grid->Object().SetActive(page != HandBookController::Fashion);
  fashionGrid->Object().SetActive(page == HandBookController::Fashion);
  switch (page) {
    case HandBookController::Role: return UpdateRole(part);
    case HandBookController::Furniture: return UpdateFitment(part);
    case HandBookController::Pet: return UpdatePet(part);
    case HandBookController::Fashion: return UpdateFashion(part);
  }
}

// isHave is asked for each cell and again for the count, so it must give the same answer both
// times and change nothing. The total is that of the part on show, not of the whole page.
template <class Item, class Things, class Has, class Fill>
void HandBookView::Show(const Ref<Grid>& on, const Ref<Item>& cell, const Things& things, Has isHave, Fill fill) {
  FillGrid<Item>(on, cell, things, [&](Item& item, const auto& thing) { fill(item, thing, isHave(thing)); });
  descriptionLabel->SetText(fmt::format("{}/{}", std::ranges::count_if(things, isHave), things.size()));
}

void HandBookView::UpdateRole(int part) {
  // Masters have roleType 0 and come under part 1, the others have 1 and come under part 2.
  const List<TempRole> listed = Those(RoleList, [=](auto& role) { return !part || role.roleType + 1 == part; });
  // The cells get the filtered list, so stepping on from a character stays within the part that is
  // open.
  Show(
      grid, handBookRoleItem, listed, [](const Rec<TempRole>& role) { return role->isHave; },
      [&](HandBookRoleItem& cell, const Rec<TempRole>& role, bool) { cell.Init(role, listed); });
}

void HandBookView::UpdateFitment(int part) {
  const auto& own = UserInstance::instance->playerExtra->houseItemList;
  Show(
      grid, fitmentItem, Those(houseItemList, [=](auto& item) { return !part || item.type == kFurniture[part]; }),
      [&](const Rec<HouseItem>& item) {
        // The player's furniture is matched by itemId; having several of a kind still counts once.
        return static_cast<bool>(own.Find([&](auto& o) { return o->itemId == item->id; }));
      },
      [](HandBookFitmentItem& cell, const Rec<HouseItem>& item, bool isHave) { cell.Init(item, isHave); });
}

void HandBookView::UpdatePet(int part) {
  Show(
      grid, petItem, Those(PetData, [=](auto& pet) { return !part || pet.element == part; }),
      [](const Rec<PetRoleData>& pet) { return pet->isHave; },
      [](HandBookPetItem& cell, const Rec<PetRoleData>& pet, bool) { cell.Init(pet); });
}

void HandBookView::UpdateFashion(int part) {
  const List<RoleGarmentConf>& all = XmlSysConfig::roleGarment();
  // Of 250 garments, part 2 runs from 200 to min(300, 250) = 250, so the last book holds 50. The
  // part must be one that PartsOf has made: a higher one would start past the end of the list.
  const int first = part * kGarmentsOfTab, last = std::min(first + kGarmentsOfTab, all.size());
  const auto& own = UserInstance::instance->playerExtra->roleGarmentList;
  Show(
      fashionGrid, fashionItem, List<RoleGarmentConf>(all.begin() + first, all.begin() + last),
      [&](const Rec<RoleGarmentConf>& row) {
        return static_cast<bool>(own.Find([&](auto& g) { return g->garmentId == row->garmentId; }));
      },
      [this](HandBookFashionItem& cell, const Rec<RoleGarmentConf>& row, bool isHave) {
        // All characters go along here, not just those with a garment in this book.
        cell.Init(row, isHave, RoleList);
      });
}
