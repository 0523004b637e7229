/*
 * Shows the charm that a player draws from furniture and suits, in two tabs. InitView gathers what
 * stands in the house first, because the order of both the suits and the pieces is worked out from
 * that list. InitData then refreshes levels, totals and the open tab, and can run again without
 * gathering or sorting anew. The rows are FurnitureFaceItem lines, which look up in the same list
 * whether a piece stands in the house.
 */
#include <deque>

#include "config/XmlSysConfig.h"
#include "entities/HouseItem.h"
#include "features/activities/SortBy.h"
#include "features/house/Furniture.h"
#include "features/house/FurnitureFaceController.h"
#include "features/house/FurnitureItem.h"
#include "state/Global.h"
#include "ui/View.h"

class FurnitureFaceView : public EasyBaseView<FurnitureFaceController> {
 public:
  FIELD(Label, label_totalFace);
  FIELD(UITexture, sprite_title);
  FIELDS(Toggle, buttonList);  // furniture, suits
  FIELD(Grid, grid_face);
  FIELD(FurnitureFaceItem, item_face);
  FIELD(Grid, grid_suit);
  FIELD(FurnitureFaceItem, item_suit);

  HANDLER(OnClickCheckButton);
  void InitView() override;
  void InitData() override;  // also when the upgrade of a piece has closed

 private:
  bool Mine() const { return GetController()->playerId == UserInstance::UserData()->playerId; }
  void GetAllDataForPutInDollHouse();
  void SortSuitDic();
  void SortIsPutDollHouseData();
  void UpdataFaceAndTitleData();
  void ShowTab(int type);
  void InitFurintureScrollViewData();
  void InitSuitScrollViewData();

  List<DollHouseItem> dollHouseData;  // all that stands in the house
  // Filled once by SortSuitDic with the ids of the suits; each row looks its suit up again by id.
  std::vector<int> key;               // suits, those with most pieces there first
  std::deque<Rec<DollHouseItem>> sortHouseList;
  int tab_ = 0;
};

namespace {
SCREEN(FurnitureFaceController, FurnitureFaceView, Window,
       PrefabAttr("DollHouse/FurnitureFace/Prefab_furnitureFace", REMOTE), NoStaticTop, AppearEffect(SHRINK));
}  // namespace

void FurnitureFaceView::InitView() {
  GetAllDataForPutInDollHouse();
  SortSuitDic();
  SortIsPutDollHouseData();
  for (int type : {0, 1}) buttonList[static_cast<size_t>(type)]->onClick.Set(On(this, [this, type] { ShowTab(type); }));
  // The wish to open on the suits is used up here, so that it counts for one opening.
  tab_ = std::exchange(GetController()->selectType, 0);
}

void FurnitureFaceView::InitData() {
  if (Mine())
    for (const Rec<DollHouseItem>& piece : sortHouseList)
      if (const Rec<DollHouseItem> own = Global->GetHouseItemBaseById(piece->itemId)) piece->level = own->level;
  UpdataFaceAndTitleData();
  ShowTab(tab_);
}

// What stands on a piece of furniture is there as well.
void FurnitureFaceView::GetAllDataForPutInDollHouse() {
  for (const Rec<DollHouse>& room : GetController()->dollhouseList)
    for (const Rec<DollHouseItem>& item : room->items) {
      dollHouseData.push_back(item);
      // A 0 marks an empty slot. A piece in a slot is known by its id alone, so a new record with
      // nothing but the id set stands for it.
      for (int on : item->slotInfo)
        if (on) dollHouseData.push_back(New<DollHouseItem>()), dollHouseData.back()->itemId = static_cast<int16_t>(on);
    }
}

void FurnitureFaceView::SortSuitDic() {
  const auto& suits = XmlSysConfig::suitConfiIdList();
  for (const auto& [id, pieces] : suits) key.push_back(id);
  SortBy(key, [&](int id) {
    // The count is negated to put the fullest suit first: 5, 2 and 0 pieces there become -5, -2
    // and 0.
    return -std::ranges::count_if(suits.at(id),
                                  [&](int piece) { return FurnitureFaceItem::IsJoinHouse(dollHouseData, piece); });
  });
}

// Pieces in the house are pushed to the front and therefore end up in reverse order, the others
// keep theirs. Owned A, B, C, D with B and D in the house become D, B, A, C.
void FurnitureFaceView::SortIsPutDollHouseData() {
  for (const Rec<DollHouseItem>& own : GetController()->houseList) {
    // Ids below kFirst are dolls and get no row, so the next line drops them together with ids
    // that the table does not know.
    const Rec<HouseItem> row =
        own->itemId >= Furniture::kFirst ? XmlSysConfig::FindHouseItemById(own->itemId) : nullptr;
    if (!row || Furniture::IsDefault(*row)) continue;
    if (FurnitureFaceItem::IsJoinHouse(dollHouseData, own->itemId)) sortHouseList.push_front(own);
    else sortHouseList.push_back(own);
  }
}

void FurnitureFaceView::UpdataFaceAndTitleData() {
  const UserData& me = *UserInstance::UserData();
  const Rec<PlayerFriendInfo>& other = GetController()->friend_;
  // Without a friend record the player's own charm and title are shown, even if the id is
  // another's.
  const bool his = !Mine() && other;
  label_totalFace->SetText(his ? other->faceTotal : me.face);
  sprite_title->mainTextureLaterNoCache(his ? GameTool::GetFaceTitle(other->sex, other->faceLevel)
                                            : GameTool::GetFaceTitle(me.sex, me.faceLevel));
}

void FurnitureFaceView::ShowTab(int type) {
  tab_ = type;
  for (size_t i = 0; i < buttonList.size(); ++i) buttonList[i]->SetQuietly(static_cast<int>(i) == type);
  grid_face->Object().SetActive(type == 0), grid_suit->Object().SetActive(type == 1);
  type == 0 ? InitFurintureScrollViewData() : InitSuitScrollViewData();
}

void FurnitureFaceView::InitFurintureScrollViewData() {
  FillGrid<FurnitureFaceItem>(grid_face, item_face, sortHouseList,
                              [this](FurnitureFaceItem& row, const Rec<DollHouseItem>& piece) {
                                row.Init(piece, dollHouseData);
                                row.item->OnTap(On(this, [this, piece] {
                                  Furniture::Show({piece->itemId, piece->level, GetController()->houseList, Mine()});
                                }));
                              });
}
void FurnitureFaceView::InitSuitScrollViewData() {
  FillGrid<FurnitureFaceItem>(grid_suit, item_suit, key, [this](FurnitureFaceItem& row, int id) {
    row.Init(XmlSysConfig::suitConfig().Find([&](auto& suit) { return suit->id == id; }), dollHouseData);
  });
}

void FurnitureFaceView::OnClickCheckButton() { Furniture::ShowCharm(); }
