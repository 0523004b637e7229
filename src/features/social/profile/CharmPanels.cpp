/*
 * Shows how the player's charm is made up and what each charm level brings. LookTeamFace::Init
 * adds up the sources it can count from local data in Shares, puts the remainder down to suits,
 * and corrects the total and the suits when the server answers. Its buttons lead to places where
 * charm is raised, and some first check the player's level. TitleInfor lists the levels in table
 * order and then scrolls to the player's own. CharmBonus gives both panels the text of the bonus.
 */
#include "features/social/profile/CharmPanels.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/DecorationConf.h"
#include "entities/DollHouseItem.h"
#include "entities/FaceConst.h"
#include "entities/OpenLevelDefine.h"
#include "entities/PetConfig.h"
#include "entities/Player.h"
#include "entities/PlayerDecoration.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerPet.h"
#include "entities/PlayerRole.h"
#include "entities/RoleGarment.h"
#include "entities/RoleGarmentConf.h"
#include "features/characters/RoleController.h"
#include "features/collection/HandBookController.h"
#include "features/social/profile/ArmyInformationView.h"
#include "requests/ReqLogin.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/GotoHelper.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace {
COMPONENT(LookTeamFace);
COMPONENT(TitleInfor);

constexpr int kHighestGrade = 1500, kFirstFurniture = 9000;
constexpr glm::vec4 kMine{.85f, .38f, .16f, 1};  // the bonus that the player has

const Player& Me() { return *UserInstance::UserData()->player; }

// What each kind of thing brings.
struct Shares {
  int furniture = 0, garments = 0, grades = 0, decorations = 0, pets = 0;
  Shares() {
    const PlayerExtra& x = *UserInstance::instance->playerExtra;
    // Items numbered below 9000 are left out. The value depends on the piece's level as well as on
    // its id.
    for (const Rec<DollHouseItem>& piece : x.houseItemList)
      if (piece->itemId >= kFirstFurniture) furniture += GameTool::GetFurnitureFace(piece->itemId, piece->level);
    // A garment counts only when its configuration names the same role as the owned one, so an
    // unknown or mismatched garment adds nothing.
    for (const Rec<RoleGarment>& own : x.roleGarmentList)
      if (auto row = XmlSysConfig::FindRoleGarmentConfByGarmentId(own->garmentId); row && row->roleId == own->roleId)
        garments += row->face;
    // Only fighters at the highest rebirth count, each with a flat 1500: two of them give 3000,
    // and one that is a step short gives 0.
    for (const Rec<PlayerRole>& role : x.fighters)
      if (role->rebirth >= PlayerRole::MAX_REBIRTH) grades += kHighestGrade;
    for (const Rec<PlayerDecoration>& own : x.playerDecorationList)
      if (auto row = XmlSysConfig::DecorationList().Find([&](auto& d) { return d->id == own->decorationId; }))
        decorations += row->faceAdd;
    // Quality 6 and up doubles the pet's charm, 5 counts it once and lower gives none: with a face
    // of 40 that is 80, 40 or 0.
    for (const Rec<PlayerPet>& pet : x.petList)
      if (auto row = XmlSysConfig::FindPetConfigById(pet->petId))
        pets += row->face * (pet->quality >= 6 ? 2 : pet->quality >= 5 ? 1 : 0);
  }
  int Sum() const { return furniture + garments + grades + decorations + pets; }
};

// If not, it says from which level on.
bool IsOpen(std::string_view feature) {
  const auto opening = XmlSysConfig::OpenLevelDefineList().Find([=](auto& row) { return row->ico == feature; });
  // A feature without a row has no level limit and counts as open.
  if (!opening || Me().level >= opening->level) return true;
  return Toast(fmt::format("该功能{}级开放", opening->level)), false;
}

class FaceLvItem : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(Label, label_faceLv);
  FIELD(UITexture, sprite_title);
  FIELD(Label, label_faceV);
  FIELD(Label, label_addProperty);

  // from is the charm at which the level begins; the player's own row shows his exact charm in its
  // place.
  void Init(const FaceConst& row, int from) {
    const bool current = row.lv == Me().faceLevel;
    back->SetName(current ? "row_on" : "row");
    label_faceLv->SetText(std::to_string(row.lv) + "级");
    sprite_title->mainTextureLater(GameTool::GetFaceTitle(Me().sex, row.lv));
    label_faceV->SetText(current ? Me().face : from);
    label_addProperty->SetText(CharmBonus(row.lv));
    if (current) label_addProperty->SetColour(kMine);
  }
};
}  // namespace

std::string CharmBonus(int faceLevel) {
  // The table's value is a hundred times the percentage, so 400 becomes "4%". A level without a
  // row gives "0%".
  const Rec<FaceConst> row = XmlSysConfig::faceConst().Find([&](auto& r) { return r->lv == faceLevel; });
  return row ? Texts::Number(row->missionBonusMulti / 100, "0.##") + "%" : "0%";
}

void LookTeamFace::Init() {
  const Player& p = Me();
  const Shares shares;
  label_faceValue->SetText(p.face);
  label_addProperty->SetText(CharmBonus(p.faceLevel));
  sprite_title->mainTextureLater(GameTool::GetFaceTitle(p.sex, p.faceLevel));
  label_houseFaceValue->SetText(0);
  label_furintureFaceValue->SetText(shares.furniture);
  label_clothFaceValue->SetText(shares.garments);
  label_colorFiveFaceValue->SetText(shares.grades);
  label_headFrameFaceValue->SetText(shares.decorations);
  label_petFaceValue->SetText(shares.pets);
  // Whatever the counted sources leave over is shown as suits: a charm of 5000 with shares of 4200
  // gives 800. It stands until the server's figure arrives.
  label_houseFacePutValue->SetText(p.face - shares.Sum());
  doll->mainTextureLater(GameTool::GetBigBackground("Role/" + std::to_string(p.head)));
  // Replaces the total and the suits; the other shares keep their local values.
  auto exact = [this](int total, int suits) {
    label_faceValue->SetText(total), label_houseFacePutValue->SetText(suits);
  };
  ReqLogin().ShowActiveSuitFace(On(this, exact));
}

void LookTeamFace::OnClickLookDollHouse() {
  if (IsOpen("dollhouse")) GotoHelper(this).OnClickDollHouse();
}
void LookTeamFace::OnClickLookFurniture() {
  if (IsOpen("furniture")) GotoHelper(this).OnClickHouseItem();
}
void LookTeamFace::OnClickLookFashion() {
  Open<RoleController>([](auto& roles) { roles.At(roles.FASHION); });
}
void LookTeamFace::OnClickLookGallery() {
  Open<HandBookController>([](auto& book) { book.type = book.Pet; });
}
void LookTeamFace::OnClickLookDecoration() {
  // The page decides which panel is open, so the request goes up to it. Outside that page the
  // button does nothing.
  if (auto page = Object().GetInParents<ArmyInformationView>()) page->OnClickChangeBgButton();
}

void TitleInfor::UpdateCurInfo() {
  // Each level's face is where the next one begins: faces of 100, 300 and 600 give rows that start
  // at 0, 100 and 300. This needs the table in ascending order, and the cells filled in that order
  // before the call returns, as from is a local.
  int from = 0;
  FillGrid<FaceLvItem>(
      grid_face, item_face, XmlSysConfig::faceConst(),
      [&](FaceLvItem& row, const Rec<FaceConst>& level) { row.Init(*level, std::exchange(from, level->face)); });
  StartRoutine(ScrollToPos());
}
// The player's own level stands in the middle, unless it is among the first.
Routine TitleInfor::ScrollToPos() {
  constexpr int kFirst = 5, kBelow = 2;  // levels
  co_await EndOfFrame();                 // the list has been laid out
  const auto& rows = grid_face->Children();
  const auto mine = std::ranges::find(XmlSysConfig::faceConst(), Me().faceLevel, [](auto& row) { return row->lv; });
  const size_t at = static_cast<size_t>(mine - XmlSysConfig::faceConst().begin());
  // Aims two rows past the player's own: level 7 at index 6 scrolls to index 8, held to the last
  // row. The check on at also covers a level that is not in the table, and an empty grid, where
  // size minus one would wrap round.
  if (Me().faceLevel >= kFirst && at < rows.size()) scrollView->ScrollTo(*rows[std::min(at + kBelow, rows.size() - 1)]);
}
