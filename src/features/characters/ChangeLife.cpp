/*
 * Shows what a character gains from her next grade and what it costs, and carries the step out.
 * Show fills either the comparison or the page for the highest grade, and SetMaterial works out
 * the cost and whether the items suffice. That result decides if OnTouchChangeLife asks for
 * confirmation or refuses. After the server's answer the success panel plays its timed reveal,
 * while the tab behind it is redrawn.
 */
#include "features/characters/ChangeLife.h"

#include "assets/SoundLoaders.h"
#include "config/ItemIds.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "entities/FuncMall.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleConfig.h"
#include "features/characters/Growth.h"
#include "features/characters/RoleShowView.h"
#include "requests/ReqRole.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(ChangeLife);

constexpr int kWithoutGoldFrom = 20;  // two characters pay no gold for their last steps
constexpr int kWithoutGold[] = {18, 19};

// Indexed by grade, from 0 to 21, so PlayerRole::MAX_REBIRTH must not go beyond the last entry.
// Grade 5, for example, is plain orange.
const char* const kGrades[] = {"[82969c]白",   "[479a70]绿",   "[5197bf]蓝",   "[ca6b98]紫",   "[ca6b98]紫+1",
                               "[ce945a]橙",   "[ce945a]橙+1", "[ce945a]橙+2", "[cab449]金",   "[cab449]金+1",
                               "[cab449]金+2", "[cab449]金+3", "[FF0000]红",   "[FF0000]红+1", "[FF0000]红+2",
                               "[FF0000]红+3", "[FF00FF]彩",   "[FF00FF]彩+1", "[FF00FF]彩+2", "[FF00FF]彩+3",
                               "[FF00FF]彩+4", "[FF00FF]彩+5"};
const char* GradeName(int grade) { return grade >= 0 && grade <= PlayerRole::MAX_REBIRTH ? kGrades[grade] : ""; }

Growth::Four Base(int grade, int level, const RoleConfig& role) {
  return Growth::FourOf(*Growth::BaseOf(role, level, grade));
}

// Returns 0 when the grade opens no skill; InitSuccessPanel uses that to hide the icon.
int SkillOpenedAt(int grade, const RoleConfig& role) {
  return grade == 2 ? role.skill2 : grade == 3 ? role.skill3 : grade == 5 ? role.skill4 : 0;
}
}  // namespace

void ChangeLife::Awake() {
  // The pack can change at any time, so SetMaterial has to cope with there being no role.
  GlobalManager::instance->eventController->PushPackUpdateEvent.Add(On(this, &ChangeLife::SetMaterial));
}

void ChangeLife::Show() {
  const Rec<PlayerRole> role = Role();
  if (!role) return;
  const int grade = role->rebirth;
  const bool last = grade >= PlayerRole::MAX_REBIRTH;
  TopAttrPanel->SetActive(!last), MaxPhasePanel->SetActive(last);
  const auto now = Base(grade, role->level, *playConfig);
  // The highest grade has no successor, so this branch leaves before anything reads grade + 1.
  if (last) {
    lbMaxLevel->SetText(GradeName(grade));
    maxHeadIcon->SetHeadIcon(role->roleId, grade);
    return Growth::Show(maxArr, now);
  }
  lbCurLevel->SetText(GradeName(grade)), lbNextLevel->SetText(GradeName(grade + 1));
  curHeadIcon->SetHeadIcon(role->roleId, grade), nextHeadIcon->SetHeadIcon(role->roleId, grade + 1);
  Growth::Show(curArr, now), Growth::Show(nextArr, Base(grade + 1, role->level, *playConfig));
  SetMaterial();
}

void ChangeLife::SetMaterial() {
  const Rec<PlayerRole> role = Role();
  if (!role) return;
  // Cleared first, so that each early return below leaves the step refused. It becomes true only
  // once a usable cost has been found.
  itemLocalCheck_ = false;
  for (auto& cell : spMaterial) cell->Object().SetActive(false);
  // The cost row is keyed by the grade she has now, not by the one she will reach.
  const Rec<FuncMall> cost = XmlSysConfig::ShowFuncMall(FuncMall::JINJIE + std::to_string(role->rebirth));
  const std::vector<int> needs = cost ? Texts::Ints(cost->extra) : std::vector<int>();
  // The numbers are, in order, cards, star stones, gold and grade stones. Fewer than four, or a
  // zero for the gold, means that no cost is shown and the step stays refused.
  if (needs.size() < 4 || !needs[2]) return;
  const std::pair<int, int> materials[] = {{Growth::CardOf(playConfig->id), needs[0]},
                                           {Growth::StarStoneOf(playConfig->starId), needs[1]},
                                           {ItemIds::kGradeStone, needs[3]}};
  itemLocalCheck_ = true;
  // There are three materials, so spMaterial may hold no more than three cells.
  for (size_t i = 0; i < spMaterial.size(); ++i) {
    auto [item, need] = materials[i];
    // A material that isn't needed keeps its cell hidden and has no say in the check.
    if (!need) continue;
    spMaterial[i]->Object().SetActive(true);
    // The &= still calls ShowMaterial after an earlier shortage, so each needed cell is filled in.
    itemLocalCheck_ &= Growth::ShowMaterial(*spMaterial[i], item, need);
  }
  // Laid out only now, when it is settled which cells are visible.
  costGrid->Get<Arrangement>()->Reposition();
  // Both conditions must hold: character 18 sees the other area at grade 20 but still the gold at
  // 19, and character 17 sees the gold at either grade.
  const bool free = role->rebirth >= kWithoutGoldFrom && std::ranges::count(kWithoutGold, playConfig->id);
  lbCost->SetText(GameTool::DisplayValueResource(needs[2]));
  goldCostArea->SetActive(!free), conditionArea->SetActive(free);
}

void ChangeLife::OnTouchHelp() { helpPanel->Open(); }

// --- The step

void ChangeLife::OnTouchChangeLife() {
  if (!itemLocalCheck_) return Toast("升阶道具不足！");
  Dialog().Show("", "是否确定升阶？", On(this, &ChangeLife::OkClick), {});
}
void ChangeLife::OkClick() { ReqRole().Rebirth(hers(On(this, &ChangeLife::RebirthCallBack)), playConfig->id); }

void ChangeLife::RebirthCallBack(const Rec<PlayerRole>& role) {
  InitSuccessPanel(*role);
  Show();
  roleShow->UpdateRedPointInfo();
}

// Expects the role as it is after the step, so the old values come from one grade below. On
// reaching grade 3 it compares 2 with 3 and shows skill3.
void ChangeLife::InitSuccessPanel(const PlayerRole& role) {
  const int skill = SkillOpenedAt(role.rebirth, *playConfig);
  headIcon->SetHeadIcon(role.roleId, role.rebirth);
  Growth::Show(oldArrt, Base(role.rebirth - 1, role.level, *playConfig));
  Growth::Show(curArrt, Base(role.rebirth, role.level, *playConfig));
  skillIcon->Object().SetActive(skill);
  if (skill) skillIcon->InitSkillTexture(std::to_string(skill));
  successPanel->SetActive(true);
  Growth::PlayEffect("jueseshengjie", successPanel, 4);
  GameTool::PlaySoundEffect("uiCommon/RoleStrong");
  StartRoutine(Reveal());
}

// First the light, then what it brought; only then a tap closes it.
Routine ChangeLife::Reveal() {
  // The content appears after 2.5 seconds and the mask after 3.5, counted from the start of the
  // routine.
  contentPanel->SetActive(false), SucceessMask->SetActive(false);
  co_await Seconds(2.5f);
  contentPanel->SetActive(true);
  co_await Seconds(1);
  SucceessMask->SetActive(true);
}
void ChangeLife::CloseSuccessPanel() {
  // A reveal that is still waiting must end here, or it would switch its objects on after the
  // panel was closed. OnDisable comes through here as well.
  StopRoutines();
  successPanel->SetActive(false);
}
