/*
 * Shows the guardian's level, strength and attributes, and raises the level with items. init
 * chooses between the attributes and one piece of equipment, folds the experience part away and
 * calls Fill, which draws from the stored guardian. An upgrade click leads through the material to
 * the request; Raised stores the answer before Fill, so the new level also brings its own material
 * and red point.
 */
#include "features/league/guardian/LeagueMonsterProperty.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/LeagueMonsterLevel.h"
#include "entities/PlayerRoleAttr.h"
#include "features/league/guardian/LeagueMonsterEquipment.h"
#include "features/league/guardian/LeagueMonsterShowView.h"
#include "requests/ReqLeagueMonster.h"
#include "state/DisplayHelper.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueMonsterProperty);
}

void LeagueMonsterProperty::init(int touchEqumentType) {
  const bool attributes = touchEqumentType == kNoEquipment;
  topAttributeContanier->SetActive(attributes);
  equipmentContanier->Object().SetActive(!attributes);
  if (!attributes) equipmentContanier->init(touchEqumentType);
  // Each opening starts folded. Fill runs even when a piece of equipment is on show, because the
  // level and the fighting strength are set there too.
  ShowExperience(false);
  Fill();
}

void LeagueMonsterProperty::Fill() {
  const LeagueMonster& monster = Monster();
  monsterElement->SetName(fmt::format("element_{}", monster.type));
  monsterLevel->SetText(fmt::format("{}级", monster.level));
  monsterFight->SetText(GameTool::DisplayValue(monster.fighting));
  // With no sentence for this type and level, the label keeps its earlier text.
  if (const std::string power = LeagueMonsterInfoMgr::PowerOf(monster); !power.empty())
    monsterPower->SetText("[2f2117]（等级可提升力量加成）\n" + power);
  monsterExp->SetText(fmt::format("{}/{}", monster.exp, monster.levelMaxExp));
  expProgress->SetValue(static_cast<float>(monster.exp) / static_cast<float>(std::max(monster.levelMaxExp, 1)));

  const PlayerRoleAttr& attr = *monster.attr;
  // The order has to match the labels in the layout; fewer labels cut off the end of the list.
  const int64_t values[] = {attr.attack, attr.defence, attr.speed, attr.maxhp,
                            attr.hit,    attr.hitRes,  attr.crit,  attr.critRes};
  for (size_t i = 0; i < std::min(attributeDataList.size(), std::size(values)); ++i)
    attributeDataList[i]->SetText(GameTool::DisplayValue(values[i]));

  // The material depends on the level, so it is set before its number is asked for the red point.
  if (auto row = XmlSysConfig::LeagueMonsterLevelConfig().Find([&](auto& r) { return r->lv == monster.level; }))
    materialItem->Show(row->itemId);
  DisplayHelper::ShowRedPoint(btnUp, materialItem->Owned() > 0);
}

// --- Its level

void LeagueMonsterProperty::ShowExperience(bool open) {
  isExperienceOpen = open;
  experienceContanier->SetActive(open), bottomContanier->SetActive(!open);
  // The text names what the next click does: fold when open, raise when folded.
  btnTextLabel->SetText(open ? "收起" : "升级");
}
void LeagueMonsterProperty::OnClickExperience() { ShowExperience(!isExperienceOpen); }

void LeagueMonsterProperty::OnClickUpgrade() {
  materialItem->Inject("道具数量不足!", On(this, [this](int count) {
                         ReqLeagueMonster().UpgradeMonsteLv(On(this, &LeagueMonsterProperty::Raised), count);
                       }));
}
void LeagueMonsterProperty::Raised(const Rec<LeagueMonster>& monster) {
  // An empty answer changes nothing: the stored guardian stays and Done is not called.
  if (!monster) return;
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  GuardianMaterial::Done();
  Fill();
}

void LeagueMonsterProperty::OnClickTips() {
  if (auto screen = LeagueMonsterShowView::instance()) screen->viewTips();
}
