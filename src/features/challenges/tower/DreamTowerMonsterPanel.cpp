/*
 * Shows the current floor with its boss, health and stars, and leads on to the team panel or out
 * of the run. DoInit stores the view first, because the other methods read the run through it.
 * Giving up sends a reset whose answer goes straight to the tower view.
 */
#include "features/challenges/tower/DreamTowerMonsterPanel.h"

#include "config/XmlSysConfig.h"
#include "entities/DailyInfo.h"
#include "entities/DreamPagoda.h"
#include "entities/DreamPagodaRoleInfo.h"
#include "entities/NpcRole.h"
#include "entities/PetConfig.h"
#include "entities/VipConst.h"
#include "features/challenges/tower/DreamTowerView.h"
#include "requests/ReqDreamPagoda.h"
#include "state/PetRoleData.h"
#include "ui/ModelAnchor.h"
#include "ui/View.h"

namespace {
COMPONENT(DreamTowerMonsterPanel);

Rec<NpcRole> BossOf(const DreamPagoda& run) {
  constexpr int kBosses = 15000, kLeads = 1;
  // The id is 15000 plus the mode, so mode 3 looks up 15003. The result is null if none of the
  // NPCs has the lead type.
  return XmlSysConfig::ShowNpcRole(kBosses + run.gateMode, run.modeRandom).Find([](auto& npc) {
    return npc->npcType == kLeads;
  });
}
}  // namespace

void DreamTowerMonsterPanel::DoInit(DreamTowerView& view) {
  dreamTowerView = &view;
  const DreamPagoda& run = *view.dreamPagoda;
  gateNameLabel->SetText(fmt::format("第 {}/{} 层    {}", run.progress, run.maxGate, run.gateName));
  dreamSyncLabel->SetText(run.totalStar);
  ShowReset();
  const Rec<NpcRole> boss = BossOf(run);
  // Clears the place, so that no earlier boss stays standing there.
  if (!boss) return ModelAnchor::Clear(bossPos->Place());
  InitBloodStrip(*boss);
  CreateBossModel(*boss);
}

void DreamTowerMonsterPanel::InitBloodStrip(const NpcRole& npcRole) {
  constexpr int kApart = 256;  // the server may count bosses on beyond their own numbers
  for (const Rec<DreamPagodaRoleInfo>& now : dreamTowerView->dreamPagoda->npcInfoList) {
    // The remainder folds higher ids back: 258 % 256 = 2 matches NPC 2. This works only for NPC
    // ids below 256. An hpMax of 0 is skipped before it could be a divisor.
    if (now->roleId % kApart != npcRole.roleId || now->hpMax <= 0) continue;
    progressbar->SetValue(static_cast<float>(now->hp) / static_cast<float>(now->hpMax));
    hpLabel->SetText(fmt::format("{}/{}", now->hp, now->hpMax));
  }
}

void DreamTowerMonsterPanel::CreateBossModel(const NpcRole& npcRole) {
  // The scale comes from the pet that uses the same model; without one it is 1.
  const Rec<PetConfig> pet = XmlSysConfig::PetConfig().Find([&](auto& row) { return row->modelId == npcRole.modelId; });
  ModelAnchor::Show(bossPos->Place(), {.path = GameTool::GetRoleModelPath("M" + std::to_string(npcRole.modelId)),
                                       .fallbacks = {GameTool::GetRoleModelPath("M2")},
                                       .scale = pet ? PetRoleData::GetScale(pet->zoomRate).x : 1,
                                       .angles = {0, 8, 0}});
}

// --- Giving the run up

void DreamTowerMonsterPanel::ShowReset() {
  const bool fought = dreamTowerView->dreamPagoda->tryCount != 0;
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // The last 1 is the reset on offer: with a limit of 5 and 2 used, 2 remain after it. A missing
  // VIP row counts as a limit of 0, and the display stops at 0.
  const int left = (vip ? vip->maxDreamTry : 0) - UserInstance::DailyInfo()->dreamPagodaResetCount - 1;
  resetCountInfoLabel->SetText(fought ? fmt::format("剩余重新挑战次数：[ffd978]{}[-]", std::max(left, 0))
                                      : "挑战未开始可以直接返回");
  resetButtonLabel->SetText(fought ? "重置" : "返回");
}
void DreamTowerMonsterPanel::OnGiveUp() {
  // A run without a try is left at once; otherwise the player has to confirm.
  if (dreamTowerView->dreamPagoda->tryCount == 0) return DoGiveUp();
  Dialog().Show("提示", "是否放弃本轮挑战回到难度选择界面？", On(this, &DreamTowerMonsterPanel::DoGiveUp), {});
}
void DreamTowerMonsterPanel::DoGiveUp() {
  ReqDreamPagoda().Reset(On(dreamTowerView.get(), &DreamTowerView::OnDreamPagodaData));
}

// --- Fighting

void DreamTowerMonsterPanel::OnClickAttackBtn() {
  dreamTowerView->ToggleBattleTeamPanel(true);
  // Done on each click, so the team panel is set up from the run as it stands now.
  dreamTowerView->battleTeamPanel->DoInit(*dreamTowerView);
}
void DreamTowerMonsterPanel::ShowNewStar(int stars) {
  // ReadyBattleAnim calls this after fights and sweeps alike; an unchanged total returns here and
  // the label does not pulse.
  if (dreamSyncLabel->Text() == std::to_string(stars)) return;
  dreamSyncLabel->SetText(stars);
  const auto grows = dreamSyncLabel->Get<TweenScale>();
  grows->ResetToBeginning(), grows->PlayForward();
}
