/*
 * Presents the guardian beast of the league that holds the mine. init asks for it by league, and
 * Show keeps the answer in leagueMonster, fills texts, skills and equipment from it, and finally
 * places the model found through the configuration. The kept monster also serves the skill hints,
 * which are looked up anew at each press.
 */
#include "features/league/mines/LeagueMineGuardMonsterView.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/MonsterSkillInfo.h"
#include "entities/PetConfig.h"
#include "entities/PlayerRoleAttr.h"
#include "features/league/guardian/LeagueMonsterShowController.h"
#include "features/league/guardian/LeagueMonsterSkill.h"
#include "features/league/mines/LeagueMineInfoMgr.h"
#include "requests/ReqLeagueMine.h"
#include "ui/ModelAnchor.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueMineGuardMonsterView);
}

void LeagueMineGuardMonsterView::init() {
  const LeagueMine& mine = *LeagueMineInfoMgr::leagueMineInfoMgr->LeagueMine;
  // Only a defender of this mine gets the way to the upgrade window.
  goToUpgradeMonsterBtn->SetActive(LeagueMineInfoMgr::RoleIn(mine) == LeagueMineInfoMgr::Defender);
  ReqLeagueMine().QueryLeagueMonster(On(this, &LeagueMineGuardMonsterView::Show), mine.leagueId);
}

// Gives an empty result when the monster has no such skill, so callers test it. leagueMonster must
// be set before the call.
Rec<MonsterSkillInfo> LeagueMineGuardMonsterView::SkillOf(int skillId) const {
  return leagueMonster->monsterSkillInfos.Find([=](auto& info) { return info->skillId == skillId; });
}

void LeagueMineGuardMonsterView::Show(const Rec<LeagueMonster>& monster, const List<LeagueMonsterEquip>& equips) {
  if (!monster) return;
  // Kept before the skills are drawn, because showSkill finds their levels through SkillOf, which
  // reads this field.
  leagueMonster = monster;
  monsterName->SetText(monster->name);
  monsterLevel->SetText(fmt::format("Lv.{}", monster->level));
  monsterFighting->SetText(GameTool::DisplayValue(monster->fighting));
  monsterPowerInfo->SetText("神兽将会抵御矿战争夺的第一关卡");

  // The icon needs only the id; the level label keeps its text when the monster has no entry for
  // that skill.
  auto showSkill = [this](PropItem& icon, Label& level, int id) {
    icon.InitSkillTexture(std::to_string(id));
    if (auto info = SkillOf(id)) level.SetText(fmt::format("Lv.{}", info->level));
  };
  showSkill(*propertySkill, *propertyLv, monster->skillId), showSkill(*buffSkill, *buffLv, monster->buffId);

  const PlayerRoleAttr& attr = *monster->attr;
  // The order has to match the labels of attributeDataList. The first four can grow large and go
  // through DisplayValue; the others are written as they are.
  const std::string values[] = {GameTool::DisplayValue(attr.attack),
                                GameTool::DisplayValue(attr.defence),
                                GameTool::DisplayValue(attr.speed),
                                GameTool::DisplayValue(attr.maxhp),
                                std::to_string(attr.hit),
                                std::to_string(attr.hitRes),
                                std::to_string(attr.crit),
                                std::to_string(attr.critRes)};
  for (size_t i = 0; i < std::min(attributeDataList.size(), std::size(values)); ++i)
    attributeDataList[i]->SetText(values[i]);
  // Stops at the shorter list, so frames without equipment are left as they were.
  for (size_t i = 0; i < equipmentFrame.size() && static_cast<int>(i) < equips.size(); ++i)
    equipmentFrame[i]->Show(equips[static_cast<int>(i)]->type, equips[static_cast<int>(i)]->level);

  const auto row = XmlSysConfig::FindLeagueMonsterById(monster->monsterId);
  // Everything above needs only the reply. Element and model need the configuration row, and
  // without it they stay unchanged.
  if (!row) return;
  monsterType->SetName(fmt::format("element_{}", row->type));
  // zoomRate is a percentage: 150 gives a scale of 1.5, thanks to the cast before the division.
  // Without a pet of the same model the scale is 1.
  const auto pet = XmlSysConfig::PetConfig().Find([&](auto& p) { return p->modelId == row->modelId; });
  ModelAnchor::Show(modelPosition->Place(), {.path = GameTool::GetRoleModelPath(fmt::format("M{}", row->modelId)),
                                             .fallbacks = {GameTool::GetRoleModelPath("M2")},
                                             .scale = pet ? static_cast<float>(pet->zoomRate) / 100 : 1,
                                             .angles = {0, 130, 0}});
}

// Handles press and release alike. The source tells the buff icon from the other; a press fills
// the hint before showing it, a release hides it. Before the monster has arrived nothing happens.
void LeagueMineGuardMonsterView::onPressSkillItem(const UiEvent& e) {
  if (!leagueMonster) return;
  const auto info = SkillOf(e.source.get() == &buffSkill->Object() ? leagueMonster->buffId : leagueMonster->skillId);
  if (e.on && info) skillIntroduceItem->initSkillInfo(*info);
  skillIntroduceItem->Object().SetActive(e.on && info);
}

void LeagueMineGuardMonsterView::onClickUpGradeMonster() { Open<LeagueMonsterShowController>(); }
