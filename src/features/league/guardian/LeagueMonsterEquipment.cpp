/*
 * Shows one worn piece with its two attributes at this level and at the next, and puts items into
 * it. init picks the piece out of the shared list by its kind, and Fill draws it from the kPieces
 * table and the level's configuration. OnClickPour sends the chosen count; Raised writes the
 * answer back to the shared state first and then redraws the piece if it is still the one on show.
 */
#include "features/league/guardian/LeagueMonsterEquipment.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/RoleEquipConf.h"
#include "features/league/guardian/LeagueMonsterShowView.h"
#include "requests/ReqLeagueMonster.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueMonsterEquipment);

// What each kind is called, and the two attributes that it raises.
struct Piece {
  int type;
  const char* name;
  // Pointers to members let one table row read the same attribute from two records, that of this
  // level and that of the next.
  int RoleEquipConf::* values[2];
  const char* icons[2];
};
const Piece kPieces[] = {
    {RoleEquipConf::TYPE_HELMET, "头盔", {&RoleEquipConf::hp, &RoleEquipConf::hitRes}, {"32003", "32006"}},
    {RoleEquipConf::TYPE_NECKLACE, "项链", {&RoleEquipConf::speed, &RoleEquipConf::hit}, {"32004", "32005"}},
    {RoleEquipConf::TYPE_BREAST_PLATE, "胸甲", {&RoleEquipConf::defence, &RoleEquipConf::critRes}, {"32002", "32008"}},
    {RoleEquipConf::TYPE_CLAW_COVER, "爪套", {&RoleEquipConf::attack, &RoleEquipConf::crit}, {"32001", "32007"}}};
}  // namespace

void LeagueMonsterEquipment::init(int touchEqumentType) {
  // When no piece has this kind the result is empty, and nothing is drawn.
  leagueMonsterEquip =
      LeagueMonsterInfoMgr::instance->monsterEquips.Find([=](auto& equip) { return equip->type == touchEqumentType; });
  if (leagueMonsterEquip) Fill();
}

void LeagueMonsterEquipment::Fill() {
  const LeagueMonsterEquip& own = *leagueMonsterEquip;
  const Piece* piece = std::ranges::find(kPieces, own.type, &Piece::type);
  const Rec<RoleEquipConf> now = XmlSysConfig::RoleEquip(own.type, own.level);
  if (piece == std::end(kPieces) || !now) return;
  Rec<RoleEquipConf> next = XmlSysConfig::RoleEquip(own.type, own.level + 1);
  if (!next) next = now;  // it cannot rise any further

  equipmentFrame->Show(own.type, own.level);
  equipmentName->SetText(piece->name);
  equipmentLv->SetText(fmt::format("Lv.{}", own.level));
  for (size_t i = 0; i < attributeLabel.size(); ++i) {
    attributeIcon[i]->SetName(piece->icons[i % 2]);
    // Labels 0 and 1 read this level, 2 and 3 the next one, and the remainder picks the attribute:
    // label 3 shows the second attribute of the next level.
    attributeLabel[i]->SetText(fmt::format("+{}", (i < 2 ? *now : *next).*piece->values[i % 2]));
  }
  // A level without a cost leaves the material and the progress as they were.
  if (now->upgrade.empty()) return;
  const int need = now->upgrade[0]->num;
  materialIcon->Show(now->upgrade[0]->itemId);
  expLabel->SetText(fmt::format("{}/{}", own.exp, need));
  expProgress->SetValue(static_cast<float>(own.exp) / static_cast<float>(std::max(need, 1)));
}

void LeagueMonsterEquipment::OnClickPour() {
  materialIcon->Inject("道具数量不足", On(this, [this](int count) {
                         ReqLeagueMonster().UpgradeEquipLv(On(this, &LeagueMonsterEquipment::Raised),
                                                           leagueMonsterEquip->type, count);
                       }));
}
void LeagueMonsterEquipment::Raised(const Rec<LeagueMonster>& monster, const Rec<LeagueMonsterEquip>& equip) {
  GuardianMaterial::Done();
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  LeagueMonsterInfoMgr::instance->updateSingleEquip(equip);
  if (auto screen = LeagueMonsterShowView::instance()) screen->initEquipment();
  // The shared list above is brought up to date in either case; just the drawing depends on which
  // piece is open.
  if (leagueMonsterEquip->type != equip->type) return;  // another piece shows by now
  leagueMonsterEquip = equip;
  Fill();
}
