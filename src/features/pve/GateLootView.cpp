/*
 * Lists the gates that drop an item and leads from a row to the choice of a team and on to the
 * battle. The list comes from the controller if it is there, otherwise from the server, and both
 * ways meet in GetGate. That method stores the list on the controller, so opening the view again
 * with the same controller needs no new request unless the list was empty.
 */
#include "battle_screens/BattleStart.h"
#include "battle_screens/ChooseRoleController.h"
#include "engine/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/TapArea.h"
#include "entities/GateSimple.h"
#include "entities/PlayerCareer.h"
#include "features/pve/GateLootController.h"
#include "requests/ReqCareer.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/Open.h"

class GateLootView : public EasyBaseView<GateLootController> {
 public:
  FIELD(SceneObject, gateGrid);
  FIELD(SceneObject, gateItem);
  void InitView() override;
  void GetGate(const List<GateSimple>& list);
};

namespace {
SCREEN(GateLootController, GateLootView, Window, PrefabAttr("GateLoot/Prefab_GateLoot", REMOTE));

class GateLootItem : public Component {
 public:
  FIELD(Label, labGateInfo);
  FIELD(Label, labPower);
  FIELDS(SceneObject, startList);
  FIELD(SceneObject, disable);
  HANDLER(OnClick);

  void Show(const Rec<GateSimple>& gate) {
    // Must come first, since IsElite reads the mode from gate_.
    gate_ = gate;
    labGateInfo->SetText((IsElite() ? "精英" : "普通") + std::to_string(gate->gateId));
    labPower->SetText(fmt::format("消耗{}体力", gate->power));
    // With 2 stars, the objects at index 0 and 1 are on and the rest are off.
    for (int i = 0; i < static_cast<int>(startList.size()); ++i) startList[i]->SetActive(i < gate->star);
    disable->SetActive(!gate->isOpen);
  }

 private:
  bool IsElite() const { return gate_->mode == PlayerCareer::MODE_ELITE; }
  Rec<GateSimple> gate_;
};
COMPONENT(GateLootItem);

void GateLootItem::OnClick() {
  if (!gate_->isOpen) return;
  // The fight is built now and copied into team.start, so the start does not depend on this row,
  // which may be gone by then.
  BattleStart::GateFight fight{.gateId = gate_->gateId, .mode = gate_->mode, .type = RoleExecuteType::PVE_PROP};
  Open<ChooseRoleController>([&](auto& team) {
    team.start = [fight] { BattleStart::Gate(fight); };
    team.executeType = RoleExecuteType::PVE_PROP;
    team.gateId = gate_->gateId, team.common = !IsElite(), team.hanging = true;
  });
}
}  // namespace

void GateLootView::InitView() {
  const GateLootController& opened = *GetController();
  if (!opened.gateList.empty()) return GetGate(opened.gateList);
  ReqCareer().QueryGateLoot(On(this, &GateLootView::GetGate), opened.propId);
}

void GateLootView::GetGate(const List<GateSimple>& list) {
  GetController()->gateList = list;
  // An empty answer brings the message, and the grid is still filled from the empty list.
  if (list.empty()) Dialog().Show("没有找到对应副本，重新选择道具~~(+v+)!");
  FillGrid<GateLootItem>(gateGrid, gateItem, list,
                         [](GateLootItem& row, const Rec<GateSimple>& gate) { row.Show(gate); });
}
