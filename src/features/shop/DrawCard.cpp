/*
 * Draws one award on a card and can spin it once around. Init takes the quality from the item row,
 * sets the back and the shine by it, and then fills either the thing or, for a role, the face
 * through ShowFace. Spin only turns the card and hides its name meanwhile, so it can follow Init
 * directly.
 */
#include "features/shop/DrawCard.h"

#include "assets/SoundLoaders.h"
#include "config/ItemIds.h"
#include "config/XmlSysConfig.h"
#include "engine/Tween.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/ItemConst.h"
#include "entities/RoleConfig.h"
#include "state/ChapterHelper.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/Global.h"

namespace {
COMPONENT(DrawCard);
}

void DrawCard::Init(const Rec<Award>& award) {
  const bool isRole = award->type == Award::TYPE_ROLE;
  // A role has its quality on the row of its card, so the row is looked up by that card and not by
  // the award.
  const Rec<ItemBase> row =
      isRole ? Global->GetItemBaseById(DataHelper::CardOf(award->itemId)) : Global->GetItemBaseByAward(award);
  // An award without a row still gets a back, that of the lowest rarity used here as a fallback.
  const int quality = row ? row->quality : ItemConst::RARE_WHITE;
  // The quality becomes part of the sprite's name: 4 gives "prize_04".
  back->SetName(fmt::format("prize_0{}", quality));
  num->SetText(award->num > 1 ? "×" + GameTool::DisplayValue(award->num) : "");
  isNew->SetActive(isRole || award->type == Award::TYPE_DOLLHOUSEITEM);
  shine->SetActive(quality >= ItemConst::RARE_ORANGE);
  if (shine->ActiveSelf()) GameTool::PlaySoundEffect("uiCommon/CardShow");
  thing->SetEnabled(!isRole), face->SetEnabled(isRole);
  element->SetEnabled(isRole), roleClass->SetEnabled(isRole);
  if (isRole) return ShowFace(ItemIds::RoleOfCard(award->itemId));
  name->SetText(row ? row->name : "");
  thing->mainTextureLater(GameTool::GetTextureByName(ChapterHelper::AwardToImg(award)));
}

void DrawCard::ShowFace(int roleId) {
  face->mainTextureLater(GameTool::GetBigHeadIconByItemId(roleId));
  const auto role = XmlSysConfig::FindRole(roleId);
  // For an unknown role the name, element and class stay as they were; the face has been requested
  // already.
  if (!role) return;
  name->SetText(role->name);
  element->SetName(fmt::format("element_{}", role->element));
  roleClass->SetName(fmt::format("class_{}", role->roleClass));
}

void DrawCard::Spin(float seconds) {
  nameBg->SetActive(false);
  auto turn = [this](float angle) { Object().SetLocalAngles({0, angle, 0}); };
  // A full turn ends at the angle where it began, facing the player. EndWith ties the tween to the
  // card, whose raw pointer the step function holds.
  Tween::Value(0, 360, seconds, turn)->EndWith(this)->OnDone(On(this, [this] { nameBg->SetActive(true); }));
}
