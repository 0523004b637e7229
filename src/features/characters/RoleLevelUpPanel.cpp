/*
 * Shows a title with the gains of a step and hides itself after kShown seconds. The Init methods
 * differ only in the title; Open fills the labels and starts the countdown anew.
 */
#include "features/characters/RoleLevelUpPanel.h"

#include "engine/Template.h"
#include "entities/PlayerRoleAttr.h"
#include "state/GameTool.h"

namespace {
COMPONENT(RoleLevelUpPanel);
constexpr float kShown = 2.3f;  // seconds
}  // namespace

void RoleLevelUpPanel::InitPanel(int level, const PlayerRoleAttr& gains) {
  Open(fmt::format("成功升到{}级", level), gains);
}
void RoleLevelUpPanel::InitStrongPanel(int level, const PlayerRoleAttr& gains) {
  Open(fmt::format("成功强化到{}级", level), gains);
}
void RoleLevelUpPanel::InitLionUpPanel(const PlayerRoleAttr& gains) { Open("金狮强化总计提升", gains); }

void RoleLevelUpPanel::Open(const std::string& title, const PlayerRoleAttr& a) {
  // The order has to match that of the labels in lbAttribute, as both are paired by index. If
  // there are fewer labels, the last values are left out.
  const int64_t values[] = {a.attack, a.defence, a.speed, a.maxhp, a.hit, a.hitRes, a.crit, a.critRes};
  lbTitle->SetText(title);
  for (size_t i = 0; i < std::min(lbAttribute.size(), std::size(values)); ++i)
    lbAttribute[i]->SetText("+" + GameTool::DisplayValue(values[i]));
  Object().SetActive(false);  // ends the waiting of the one before
  Object().SetActive(true);
  StartRoutine(CloseSoon());
}

Routine RoleLevelUpPanel::CloseSoon() {
  co_await Seconds(kShown);
  OnClickClose();
}
void RoleLevelUpPanel::OnClickClose() { Object().SetActive(false); }
