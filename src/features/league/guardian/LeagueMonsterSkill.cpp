/*
 * Shows the guardian's skills and lets the player exchange, raise and read about them. init()
 * draws the two that are set and the pool of eight, and is also where a change of skill and the
 * closing of the level panel lead back to. The items hold a reference to the tab and pass their
 * taps and presses to it, and the tab opens a panel or sends the request. Each reply is stored in
 * LeagueMonsterInfoMgr before anything is drawn again, because the drawing reads the guardian from
 * there.
 */
#include "features/league/guardian/LeagueMonsterSkill.h"

#include <glm/glm.hpp>

#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/FuncMall.h"
#include "entities/LeagueMonsterConfig.h"
#include "features/characters/SkillShow.h"
#include "features/league/guardian/LeagueMonsterShowView.h"
#include "requests/ReqLeagueMonster.h"
#include "state/DisplayHelper.h"
#include "ui/View.h"

namespace {
COMPONENT(LeagueMonsterSkill);
COMPONENT(MonsterSkillItem);
COMPONENT(MonsterSkillInfoView);
COMPONENT(UpgradeMonsterSkillLevelView);

constexpr int kThing = 77;
// In seconds, as the sum of Clock::Delta() is measured against it.
constexpr float kLongPress = 0.2f;

using Skills = std::array<int, 4>;
// skill2 to skill5 can go in the guardian's skill slot, skill6 to skill9 in its buff slot. Which
// of the two lists holds an id decides the choices offered and the request sent.
Skills Active(const LeagueMonsterConfig& row) { return {row.skill2, row.skill3, row.skill4, row.skill5}; }
Skills Buffs(const LeagueMonsterConfig& row) { return {row.skill6, row.skill7, row.skill8, row.skill9}; }
bool Has(const Skills& skills, int id) { return std::ranges::count(skills, id) > 0; }

bool IsSet(int skillId) {
  const LeagueMonster& monster = *LeagueMonsterInfoMgr::instance->leagueMonster;
  // Either slot counts, so the same test serves skills and buffs.
  return skillId == monster.skillId || skillId == monster.buffId;
}
}  // namespace

Rec<MonsterSkillInfo> LeagueMonsterSkill::Learnt(int skillId) {
  return Monster().monsterSkillInfos.Find([=](auto& info) { return info->skillId == skillId; });
}
Rec<SkillConst> LeagueMonsterSkill::Row(int skillId) {
  return XmlSysConfig::SkillList().Find([=](auto& row) { return row->id == skillId; });
}

// --- The tab

void LeagueMonsterSkill::init() {
  // Puts the tab back to its list whichever of its panels was open.
  skillInfosPanel->SetActive(true);
  skillConfigPanel->SetActive(false), upgradeLevelPanel->Object().SetActive(false);
  const LeagueMonster& monster = Monster();
  // These two come from the guardian itself and need no configuration row, so they are drawn
  // before the row is looked up.
  propertyItem->init(*this, monster.skillId, true), buffItem->init(*this, monster.buffId, true);
  const auto row = XmlSysConfig::FindLeagueMonsterById(monster.monsterId);
  if (!row) return;
  const bool canRise = UserInstance::GetCountInPack(kThing) > 0;
  const Skills active = Active(*row), buffs = Buffs(*row);
  // The first four places take the active skills and the next four the buffs: place 5 gets
  // buffs[1]. The smaller bound allows for a pool with fewer than eight items.
  for (size_t i = 0; i < std::min(skillPool.size(), 2 * active.size()); ++i)
    skillPool[i]->initSkillPool(*this, i < active.size() ? active[i] : buffs[i - active.size()], canRise);
}

void LeagueMonsterSkill::onClickShowConfigPanel(int skillId) {
  const auto row = XmlSysConfig::FindLeagueMonsterById(Monster().monsterId);
  if (!row) return;
  skillConfigPanel->SetActive(true);
  // The choices come from the list that the present skill belongs to, so a buff is exchanged only
  // for a buff.
  FillGrid<MonsterSkillItem>(grid, configSkillItem, Has(Buffs(*row), skillId) ? Buffs(*row) : Active(*row),
                             [this](MonsterSkillItem& item, int id) { item.init(*this, id, false); });
}
void LeagueMonsterSkill::onClickMask() { skillConfigPanel->SetActive(false); }

void LeagueMonsterSkill::onClickConfig(int skillId) {
  const auto row = XmlSysConfig::FindLeagueMonsterById(Monster().monsterId);
  auto set = On(this, &LeagueMonsterSkill::setSkillCallBack);
  // An id that isn't found among the buffs is set as the fighting skill.
  if (row && Has(Buffs(*row), skillId)) ReqLeagueMonster().SetBuffId(set, skillId);
  else ReqLeagueMonster().SetSkillId(set, skillId);
}
void LeagueMonsterSkill::setSkillCallBack(const Rec<LeagueMonster>& monster) {
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  // Redraws both slots from the guardian just stored and closes the panel of choices as well.
  init();
}

void LeagueMonsterSkill::initUpgradeMoudle(int skillId) {
  skillInfosPanel->SetActive(false);
  upgradeLevelPanel->Object().SetActive(true);
  upgradeLevelPanel->init(skillId);
}
// Going through init() draws the pool afresh, so a level gained in the panel shows there too.
void LeagueMonsterSkill::closeUpGradePanel() { init(); }

void LeagueMonsterSkill::Explain(int skillId, bool on) {
  const auto info = Learnt(skillId);
  // The text is filled in before the panel appears. Letting go comes here with on false, which
  // hides the panel and brings the guardian back.
  if (on && info) introducePanel->initSkillInfo(*info);
  introducePanel->Object().SetActive(on && info);
  if (auto screen = LeagueMonsterShowView::instance()) screen->ShowModel(!on);  // it stands where the text comes
}

// --- One skill

bool MonsterSkillItem::Find(LeagueMonsterSkill& tab, int id) {
  const auto info = LeagueMonsterSkill::Learnt(id);
  const auto row = LeagueMonsterSkill::Row(id);
  // An item that fails here on its first skill keeps tab_ empty, and OnPress and OnClickConfig do
  // nothing without it.
  if (!info || !row) return false;
  tab_ = &tab, skillId = id;
  skillIcon->InitSkillTexture(std::to_string(id));
  skillLv->SetText(fmt::format("Lv.{}", info->level));
  skillName->SetText(row->name);
  skillIntroduce->SetText(SkillShow::ShowEffectStr(*row, info->level));
  isSetSprite->SetActive(IsSet(id));
  return true;
}

void MonsterSkillItem::init(LeagueMonsterSkill& tab, int id, bool isOpenPanelBtn) {
  if (!Find(tab, id)) return;
  opensChoice_ = isOpenPanelBtn;
  // A slot always holds a set skill, so the mark would tell nothing there.
  if (opensChoice_) isSetSprite->SetActive(false);
  // In a slot the button always shows. Among the choices it is missing on the skill already set,
  // which leaves nothing to change.
  skillConfigBtn->SetActive(opensChoice_ || !IsSet(id));
}
void MonsterSkillItem::OnClickConfig() {
  if (!tab_) return;
  opensChoice_ ? tab_->onClickShowConfigPanel(skillId) : tab_->onClickConfig(skillId);
}

void MonsterSkillItem::initSkillPool(LeagueMonsterSkill& tab, int id, bool isVisible) {
  // From now on OnPress waits to tell a tap from a long press; items outside the pool explain
  // their skill at once.
  inPool_ = true;
  if (Find(tab, id)) DisplayHelper::ShowRedPoint(&Object(), isVisible);
}

// Of the eight a tap raises one, and only a longer press explains it.
void MonsterSkillItem::OnPress(const UiEvent& e) {
  if (!tab_) return;
  if (!inPool_) return tab_->Explain(skillId, e.on);
  if (!e.on) {
    // isPress still stands only if Update hasn't seen the time run out. Let go after 0.1 s, it is
    // true and the level panel opens; after 0.3 s Update has cleared it, and the explanation
    // closes.
    const bool tapped = std::exchange(isPress, false);
    return tapped ? tab_->initUpgradeMoudle(skillId) : tab_->Explain(skillId, false);
  }
  // The time starts from zero, or short presses would add up to a long one.
  isPress = true, times = 0;
}
void MonsterSkillItem::Update() {
  if (!isPress) return;
  times += Clock::Delta();
  if (times < kLongPress) return;
  // Ends the count, so that Explain is called once for a press, and tells OnPress that this was no
  // tap.
  isPress = false;
  tab_->Explain(skillId, true);
}

void MonsterSkillInfoView::initSkillInfo(const MonsterSkillInfo& info) {
  const auto row = LeagueMonsterSkill::Row(info.skillId);
  if (!row) return;
  skillIcon->InitSkillTexture(std::to_string(info.skillId));
  skillName->SetText(fmt::format("{}  Lv.{}", row->name, info.level));
  skillIntroduce->SetText(row->info);
  // Unlike the text above, this one is made for the level the guardian has reached.
  skillDetailIntroduce->SetText(SkillShow::ShowEffectStr(*row, info.level));
}

// --- Its level

void UpgradeMonsterSkillLevelView::init(int id) {
  // Kept for later: the request and the redraw after its reply both use it.
  skillId = id;
  const auto info = LeagueMonsterSkill::Learnt(id);
  const auto row = LeagueMonsterSkill::Row(id);
  if (!info || !row) return;
  skillIcon->InitSkillTexture(std::to_string(id));
  skillName->SetText(row->name);
  skillLv->SetText(fmt::format("Lv.{}", info->level));
  skillIntroduce->SetText(SkillShow::ShowEffectStr(*row, info->level));

  // The price goes by the present level: at level 3 the key is LEAGUE_MONSTER_SKILL_UP-3. Its
  // extra must hold three numbers, the second naming the material and the third the experience
  // needed. Without such a price the costs are hidden and the rest is skipped.
  const auto price = XmlSysConfig::ShowFuncMall(fmt::format("LEAGUE_MONSTER_SKILL_UP-{}", info->level));
  const auto parts = price ? Texts::Ints(price->extra) : std::vector<int>();
  costs->SetActive(parts.size() == 3);
  if (parts.size() != 3) return;
  material->Show(parts[1]);
  progressLabel->SetText(fmt::format("{}/{}", info->exp, parts[2]));
  // 30 of 120 puts the bar at 0.25. The lower bound of 1 avoids a division by zero.
  slider->SetValue(static_cast<float>(info->exp) / static_cast<float>(std::max(parts[2], 1)));
  // Set again on each draw, because raising a skill uses up the material that the point stands
  // for.
  if (auto screen = LeagueMonsterShowView::instance())
    screen->setRedPoint(LeagueMonsterShowView::Skill, material->Owned() > 0);
}

void UpgradeMonsterSkillLevelView::onClickPourBtn() {
  material->Inject("道具数量不足!", On(this, [this](int count) {
                     // Nothing is sent until Inject calls back with a count.
                     ReqLeagueMonster().UpgradeMonsterSkill(
                         On(this, &UpgradeMonsterSkillLevelView::upgradeMonsterSkillCallBack), skillId, count);
                   }));
}
void UpgradeMonsterSkillLevelView::upgradeMonsterSkillCallBack(const Rec<LeagueMonster>& monster) {
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  GuardianMaterial::Done();
  // The same skill stays open with its new level, experience and price, ready to be raised
  // further.
  init(skillId);
}
