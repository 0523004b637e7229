/*
 * Fills the cells of the collection book, one Init for each kind of thing. Each shows a picture
 * and a name, dims what the player doesn't have, and ties a tap to the screen with the details.
 * The tap handlers outlive the call of Init, so they hold their own copies of what they need.
 */
#include "features/collection/HandBookItems.h"

#include "config/XmlSysConfig.h"
#include "engine/ui/TapArea.h"
#include "entities/HouseItem.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "entities/RoleGarmentConf.h"
#include "features/characters/RoleShowController.h"
#include "features/formation/SinglePetInfoController.h"
#include "features/house/SingleFurnitureInfoController.h"
#include "state/DataHelper.h"
#include "state/Global.h"
#include "ui/Open.h"

namespace {
COMPONENT(HandBookRoleItem);
COMPONENT(HandBookFitmentItem);
COMPONENT(HandBookPetItem);
COMPONENT(HandBookFashionItem);

constexpr glm::vec4 kMissing{.8f, .8f, .8f, 1};
constexpr float kFaded = 0.5f;  // the name of what the player doesn't have

void OnTap(Component& cell, std::function<void()> open) {
  // The tap area is added if the cell has none, and Set puts this cell's present thing behind the
  // tap.
  cell.Object().GetOrAdd<TapArea>()->onClick.Set(On(&cell, std::move(open)));
}

void ShowRole(const Rec<RoleConfig>& role, const List<TempRole>& listed) {
  Open<RoleShowController>([&](auto& detail) { detail.tempList = listed, detail.roleConfig = role; });
}
}  // namespace

void HandBookRoleItem::Init(const Rec<TempRole>& role, const List<TempRole>& listed) {
  headIconItem->SetHeadIcon(role->roleId);
  label_Name->SetText(role->roleConfig->name);
  iconMask->SetActive(!role->isHave);
  label_Name->SetAlpha(role->isHave ? 1 : kFaded);
  // The list is captured by value, since the caller's is a local that is gone by the time of the
  // tap.
  OnTap(*this, [role, listed] { ShowRole(role->roleConfig, listed); });
}

void HandBookFitmentItem::Init(const Rec<HouseItem>& item, bool isHave) {
  propItem->InitTextureWithoutGD(item->id);
  label_Name->SetText(item->name);
  iconMask->SetActive(!isHave);
  label_Name->SetAlpha(isHave ? 1 : kFaded);
  // Only the id is kept; the item's row and the player's furniture are fetched at the tap, so they
  // are up to date then.
  OnTap(*this, [id = item->id] {
    Open<SingleFurnitureInfoController>([id](auto& card) {
      card.itemBase = Global->GetItemBaseById(id), card.dollhouseList = Global->playerExtra()->houseItemList;
    });
  });
}

void HandBookPetItem::Init(const Rec<PetRoleData>& pet) {
  head->haveMask = true;
  head->SetHeadItem(pet);
  label_Name->SetText(pet->name);
  label_Name->SetAlpha(pet->isHave ? 1 : kFaded);
  OnTap(*this, [pet] { SinglePetInfoController::Show(pet, SinglePetInfoController::Source); });
}

void HandBookFashionItem::Init(const Rec<RoleGarmentConf>& garment, bool isHave, const List<TempRole>& roles) {
  constexpr int kCard = 3009;  // her portrait stands in for a dress without a picture
  // A garment that gives neither face nor suit counts as the one she starts with: its "+0" is
  // hidden and a caption says so.
  const bool first = !garment->face && !garment->suit;
  // For character 7 this is 70 + 3009 = 3079, a number within her own ten cards.
  propItem->Init(garment->garmentId, DataHelper::CardOf(garment->roleId * 10 + kCard));
  face->SetText("+" + std::to_string(garment->face));
  fashionName->SetText(garment->name), roleName->SetText(garment->brief);
  face->Object().SetActive(!first), faceIcon->SetActive(!first);
  spInfo->SetText(first ? "初始时装" : "");
  if (!isHave) selfBg->SetColour(kMissing);
  // The arrows of the opened screen step through characters, not garments, so the list of
  // characters goes along.
  OnTap(*this, [id = garment->roleId, roles] { ShowRole(XmlSysConfig::GetRoleConfig(id), roles); });
}
