/*
 * Compares the two sides of a battle on one panel. InitBattleAttr fills everything in one pass:
 * the enemy's figures from the live battle's right side, the player's from his own data, and then
 * a grid of units for each side. The click handlers just show and hide the panel, so what it tells
 * is as old as the last InitBattleAttr.
 */
#include "battle/BattleHooks.h"
#include "battle/BattleInstance.h"
#include "battle/Live.h"
#include "battle_screens/BattleView.h"
#include "config/XmlSysConfig.h"
#include "entities/Attacker.h"
#include "entities/BattlePosInfo.h"
#include "entities/FaceConst.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"

// Both sides compared: power, charm and what it brings, and who fights.

namespace {
constexpr int kLastRole = 99;  // beyond are monsters, who bring their name

// Takes hundredths of a percent: 1250 becomes "12.5%", and 1200 becomes "12%" because the g format
// drops trailing zeros.
std::string Percent(float hundredths) { return fmt::format("{:g}%", hundredths / 100); }

void ShowUnits(const Ref<Grid>& grid, const Ref<SceneObject>& row, const List<Attacker>& attackers) {
  FillGrid<SceneObject>(grid, row, attackers, [](SceneObject& shown, const Rec<Attacker>& unit) {
    const TinyRole& looks = *unit->roleInfo;
    std::string name = looks.name;
    // A unit's own name wins. The configured one fills in only when that is empty and the model id
    // is at most 99.
    if (const auto known = XmlSysConfig::GetRoleConfig(looks.modelId);
        name.empty() && looks.modelId <= kLastRole && known)
      name = known->name;
    Label& label = *shown.Child("name")->Get<Label>();
    label.SetText(name);
    BattleHooks::ShowName(label, looks.rebirth, name);
    shown.Child("icon")->Get<Sprite>()->SetName(fmt::format("element_{}", looks.element));
  });
}
}  // namespace

void BattleView::InitBattleAttr() {
  const Rec<TeamPosInfo> enemies = live ? live->GetRightPosInfo() : nullptr;
  // Outside PvP the figures are hidden, but the enemy's units are still listed at the end, where
  // only their presence is asked for.
  if (enemies && BattleInstance::IsPVP()) {
    enemyfight->SetText(enemies->fighting);
    enemyface->SetText(enemies->faceLevel);
    for (const Field<Label>* label : {&enemybonus, &enemydefense})
      (*label)->SetText(Percent(static_cast<float>(enemies->tmpEffect)));
  } else {
    enemyfight->SetText("?");
    for (const Field<Label>* label : {&enemyface, &enemybonus, &enemydefense}) (*label)->SetText("无");
  }
  const auto& player = UserInstance::instance->playerExtra;
  // The enemy's figures are already set here; without a login or a team, the player's figures and
  // both grids are left as they are.
  if (!UserInstance::isLogin() || !player || !player->playerDefaultRole) return;
  const int face = UserInstance::UserData()->faceLevel;
  const Rec<FaceConst> row = XmlSysConfig::faceConst().Find([&](auto& f) { return f->lv == face; });
  myfight->SetText(Hooks::TeamPower(player->playerDefaultRole->rIds));
  myface->SetText(face);
  // A face level without a row in the table shows "0%" in both labels.
  for (const Field<Label>* label : {&mybonus, &mydefense}) (*label)->SetText(Percent(row ? row->missionBonusMulti : 0));
  if (const auto& start = BattleInstance::PosInfo(); start && !start->left.empty())
    ShowUnits(myGrid, myAttrItem, start->left[0]->attackers);
  if (enemies) ShowUnits(enemyGrid, enemyAttrItem, enemies->attackers);
}

void BattleView::OnClick_OpenAttr() { battleAttrPanle->SetActive(true); }
void BattleView::OnClick_CloseAttr() { battleAttrPanle->SetActive(false); }
