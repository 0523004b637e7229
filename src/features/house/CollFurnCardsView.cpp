/*
 * Shows the furniture sets as pages, each a background with a picture per piece, where only owned
 * pieces are visible. InitView groups the configured rows by set, builds the pages and puts the
 * first unclaimed one in sight. InitAwardGrid draws the name, awards and buttons for the page in
 * shown_, and runs again after each turn, refresh and claim. Sets are claimed in order, so the
 * claimed count is also the number of the last claimed set; group numbers therefore have to run
 * from 1 without gaps.
 */
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Collider.h"
#include "engine/Texts.h"
#include "engine/Tween.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/UIRoot.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseSet.h"
#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"
#include "features/house/CollFurnCardsController.h"
#include "features/house/Furniture.h"
#include "features/house/MangeDollHouse.h"
#include "requests/ReqQuest.h"
#include "state/Global.h"
#include "ui/Guard.h"
#include "ui/Replies.h"
#include "ui/View.h"

class CollFurnCardsView : public EasyBaseView<CollFurnCardsController> {
 public:
  FIELD(SceneObject, grid);  // the pages, side by side; one is in sight
  FIELD(SceneObject, a_grid);
  FIELD(PropItem, awareItem);
  FIELD(Label, label_name);
  FIELD(Button, button_get);
  FIELD(SceneObject, button_left);
  FIELD(SceneObject, button_right);
  FIELD(SceneObject, sprite_hasGet);
  FIELD(SceneObject, notYet);

  HANDLER(OnClickLeftButton);
  HANDLER(OnClickRightButton);
  HANDLER(OnClickGetButton);
  void InitView() override;
  void UpdateCurData();  // pieces that were got meanwhile show
  void OnClickFurniture(glm::vec2 at);

  static std::vector<glm::vec2> GetPoints(const std::string& points);

 private:
  void InitGridData();
  static void AddPicture(SceneObject& page, const std::string& name, glm::vec2 at, int depth);
  void MoveItem(int to);
  void InitAwardGrid();
  bool IsOwnAllFur() const;

  std::map<int, List<HouseSet>> tHouseSet;
  std::map<int, Ref<SceneObject>> pages_;
  int shown_ = 1;  // the set in sight
  Guard turn_{0.5};
};

namespace {
SCREEN(CollFurnCardsController, CollFurnCardsView, PrefabAttr("DollHouse/CollFurnCards/Prefab_CollFurnCards", REMOTE),
       NoStaticTop);
// One tap area for all pieces: they overlap, and the missing ones can be tapped as well.
class SetTaps : public TapArea {
 public:
  // The hit is passed on in the coordinates of the tap area, and the view finds out which piece
  // was meant.
  void Clicked(const Pointer& pointer) override {
    Object().GetInParents<CollFurnCardsView>()->OnClickFurniture(UIRoot::Current()->ToLocal(pointer.at, Object()));
  }
};
COMPONENT(SetTaps, TapArea::DescribeArea(a));

constexpr float kBeside = 530, kTurn = 0.5f;

bool Owns(int id) { return static_cast<bool>(Global->GetHouseItemBaseById(id)); }
// A player without a lasting record has claimed nothing.
int Claimed() {
  const Rec<LastingInfo>& info = UserInstance::instance->playerExtra->lastingInfo;
  return info ? info->houseCollectReceive : 0;
}
glm::vec2 PlaceOf(const HouseSet& piece) {
  return {Texts::ParseOr<float>(piece.x, 0), Texts::ParseOr<float>(piece.y, 0)};
}
}  // namespace

void CollFurnCardsController::DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) {
  // Reset at each opening, so a guide that wants it set has to do so after this call.
  isGuirder = false;
  EasyBaseController::DoShow(subMoudle, obj);
  // On a first opening the view may not exist yet; InitView then brings the pieces up to date
  // itself, by way of InitGridData.
  if (view) view->UpdateCurData();
}

// "x,y;x,y;": what follows the last ";" is no point.
std::vector<glm::vec2> CollFurnCardsView::GetPoints(const std::string& points) {
  std::vector<std::string> parts = Texts::Split(points, ";");
  // "0,0;9,0;9,5;" is cut into four parts, the last of them empty, and yields three corners.
  if (!parts.empty()) parts.pop_back();
  std::vector<glm::vec2> corners;
  for (const std::string& part : parts) {
    glm::vec2 corner{0};
    if (FromText(part, corner)) corners.push_back(corner);
  }
  return corners;
}

void CollFurnCardsView::InitView() {
  for (auto& row : XmlSysConfig::HouseSet()) tHouseSet[row->groupId].push_back(row);
  // With 2 sets claimed it opens on the third. Once all are claimed the count plus one would lie
  // past the end, so the last set is shown.
  shown_ = std::min(Claimed() + 1, static_cast<int>(tHouseSet.size()));
  InitGridData();
  for (auto& [set, page] : pages_)
    page->SetLocalPosition({set == shown_ ? 0 : set < shown_ ? -kBeside : kBeside, 0, 0});
}

// --- Pages

void CollFurnCardsView::AddPicture(SceneObject& page, const std::string& name, glm::vec2 at, int depth) {
  const Ref<SceneObject> object = SceneObject::Create(name, &page);
  object->SetLocalPosition({at, 0});
  const Ref<UITexture> picture = object->Add<UITexture>();
  picture->SetDepth(depth);
  MangeDollHouse::LoadDollHouseTexture2D(MangeDollHouse::path + ("CollCards/" + name),
                                         On(picture.get(), [picture](const Rec<Texture>& loaded) {
                                           // The size is taken after the texture is set, because
                                           // it comes from the texture.
                                           picture->SetMainTexture(loaded);
                                           picture->SetNaturalSize();
                                         }));
}

void CollFurnCardsView::InitGridData() {
  constexpr int kBackground = 7;
  for (const auto& [set, rows] : tHouseSet) {
    const Ref<SceneObject> page = SceneObject::Create(std::to_string(set), grid.get());
    AddPicture(*page, page->name, {0, 0}, kBackground);
    // The row's id becomes the name of its object, by which UpdateCurData finds it again. Its
    // levels value is the drawing depth, and OnClickFurniture uses the same number to choose among
    // overlapping pieces.
    for (const Rec<HouseSet>& row : rows) AddPicture(*page, std::to_string(row->id), PlaceOf(*row), row->levels);
    pages_[set] = page;
  }
  UpdateCurData();
}

void CollFurnCardsView::UpdateCurData() {
  for (const auto& [set, rows] : tHouseSet)
    for (const Rec<HouseSet>& row : rows)
      pages_[set]->Child(std::to_string(row->id))->SetActive(Owns(row->id));  // its shape is in the background
  InitAwardGrid();
}

void CollFurnCardsView::MoveItem(int to) {
  // The page is tested first, so a click towards a page that doesn't exist doesn't use up the
  // guard. The guard's 0.5 equals kTurn, which keeps a new turn from starting in the middle of a
  // slide.
  if (!pages_.contains(to) || !turn_.Pass()) return;
  // To a higher page, the new one comes from 530 to 0 while the old one leaves for -530; to a
  // lower page the signs are swapped.
  const float way = to > shown_ ? kBeside : -kBeside;
  pages_[to]->SetLocalPosition({way, 0, 0});
  Tween::MoveLocal(pages_[to].get(), {0, 0, 0}, kTurn);
  Tween::MoveLocal(pages_[shown_].get(), {-way, 0, 0}, kTurn);
  // Changed only after both slides have started, as the outgoing page is found by the old number,
  // and before InitAwardGrid, which draws for the new one.
  shown_ = to;
  InitAwardGrid();
}
void CollFurnCardsView::OnClickLeftButton() { MoveItem(shown_ - 1); }
void CollFurnCardsView::OnClickRightButton() { MoveItem(shown_ + 1); }

// --- Awards

bool CollFurnCardsView::IsOwnAllFur() const {
  // at() throws for an unknown set, so the caller has to know that the set exists; InitAwardGrid
  // has tested this before.
  return std::ranges::all_of(tHouseSet.at(shown_), [](auto& row) { return Owns(row->id); });
}

void CollFurnCardsView::InitAwardGrid() {
  if (!tHouseSet.contains(shown_)) return;
  // Name and awards belong to the whole set and are read from its first row.
  const HouseSet& set = *tHouseSet[shown_][0];
  label_name->SetText(set.groupName);
  FillGrid<PropItem>(a_grid, awareItem, AwardText::stringToAwardList(set.awards),
                     [](PropItem& icon, const Rec<Award>& award) { icon.Show(award); });
  // With 2 claimed, set 2 shows as received and set 3 can be claimed once complete, while set 4
  // shows notYet even if all its pieces are owned. Exactly one of the three marks is visible.
  const bool got = shown_ <= Claimed(), ready = shown_ == Claimed() + 1 && IsOwnAllFur();
  sprite_hasGet->SetActive(got);
  button_get->Object().SetActive(ready);
  notYet->SetActive(!got && !ready);
  button_left->SetActive(shown_ > 1), button_right->SetActive(pages_.contains(shown_ + 1));
}

// The server's own copy may come before the answer or after it: the count becomes the claimed set's number.
void CollFurnCardsView::OnClickGetButton() {
  // The button shows only on the page after the last claimed one, so this is the set in sight. It
  // is fixed here, because Claimed() may already have moved on when the answer comes.
  const int set = Claimed() + 1;
  button_get->SetEnabled(false);
  // Taking the larger value makes the order harmless: if the count is already 3 when set 3 is
  // confirmed, it stays 3, where adding one would make it 4.
  auto keep = [set] {
    if (const Rec<LastingInfo>& info = UserInstance::instance->playerExtra->lastingInfo)
      info->houseCollectReceive = std::max<int>(info->houseCollectReceive, set);
  };
  auto show = [this, set] {
    button_get->SetEnabled(true);
    ShowAwards(tHouseSet[set][0]->awards, On(this, &CollFurnCardsView::InitAwardGrid));
    InitAwardGrid();
  };
  // A refusal has to enable the button again too, or the set couldn't be claimed until the next
  // opening.
  auto refused = [this] { button_get->SetEnabled(true); };
  ReqQuest(WhenRefused(On(this, refused))).ReceiveHouseItemGroupSet(On(this, keep, show), set);
}

// --- Pieces

void CollFurnCardsView::OnClickFurniture(glm::vec2 at) {
  if (GetController()->isGuirder) return;
  const HouseSet* tapped = nullptr;  // the foremost one there
  // Corners are relative to the piece's own place: a tap at (110, 60) on a piece at (100, 50) is
  // tested as (10, 10).
  for (const Rec<HouseSet>& row : tHouseSet[shown_])
    if (InPolygon(GetPoints(row->points), at - PlaceOf(*row)) && (!tapped || row->levels > tapped->levels))
      tapped = row.get();
  if (!tapped) return;
  const Rec<DollHouseItem> own = Global->GetHouseItemBaseById(tapped->id);
  // A piece that isn't owned is shown with level 0.
  Furniture::Show({tapped->id, own ? own->level : 0, UserInstance::instance->playerExtra->houseItemList});
}
