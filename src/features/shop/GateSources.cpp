#include "config/XmlSysConfig.h"
#include "entities/GateDefine.h"
#include "entities/NpcRole.h"
#include "features/pve/GateRules.h"
#include "features/shop/GoodsDetailsGotView.h"
#include "state/GameTool.h"

// A gate that drops the item.

void GoodsDetailsItemView::InitGate(GoodsDetailsGotView& window, const Rec<GateDefine>& gate, bool elite) {
  superView = &window, moduleName = "PVE", gateId = gate->gateId, isElite = elite;
  ShowTexts(fmt::format("第{}季 第{}章 {}", gate->chapterId, gate->sectionId, elite ? "[d0641b][精英][-]" : ""),
            gate->name);
  const List<NpcRole>& enemies = XmlSysConfig::ShowNpcRole(gateId, elite);
  if (!enemies.empty()) spIcon->mainTextureLater(GameTool::GetBigHeadIconByItemId(enemies.back()->modelId));
  headFrame->SetActive(true);
  ShowPVE();
}

void GoodsDetailsItemView::ShowPVE() { Offer("前往", On(this, &GoodsDetailsItemView::GoToGate)); }

void GoodsDetailsItemView::GoToGate() {
  if (ChapterHelper::GotoFB(gateId, isElite)) superView->CloseWindow();
}
