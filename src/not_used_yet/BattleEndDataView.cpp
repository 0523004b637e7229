/*
 * Shows a screen that ranks the units of both sides by one measure at a time. Each of the three
 * tabs calls Fill with its type, which sets the names and has FillSide filter, sort and list the
 * shared battle data for each side. The screen opens on the damage tab.
 */
#include "battle/BattleEndData.h"
#include "battle/BattleInstance.h"
#include "battle_screens/HtredPanel.h"
#include "entities/PvpFightInfo.h"
#include "entities/TinyRole.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/BaseController.h"
#include "ui/FillGrid.h"

struct BattleEndDataControl : EasyBaseController<class BattleEndDataView> {};

// Compares both sides of the last battle against a player, unit by unit: damage, threat, healing.
class BattleEndDataView : public EasyBaseView<BattleEndDataControl> {
 public:
  FIELD(HtredItem, item);
  FIELD(Label, leftName);
  FIELD(Label, rightName);
  FIELD(SceneObject, leftgrid);
  FIELD(SceneObject, reghtgrid);
  HANDLER(onAttactClicked);
  HANDLER(onHatredClicked);
  HANDLER(onTreatClicked);
  void InitView() override { onAttactClicked(); }

 private:
  void Fill(int type);
  void FillSide(const Ref<SceneObject>& grid, int type, bool left);
};

namespace {
SCREEN(BattleEndDataControl, BattleEndDataView, PrefabAttr("BattleVictory/BattleVictoryData"));
}

void BattleEndDataView::onAttactClicked() { Fill(BattleEndData::DAMAGE); }
void BattleEndDataView::onHatredClicked() { Fill(BattleEndData::HATRED); }
void BattleEndDataView::onTreatClicked() { Fill(BattleEndData::TREATMENT); }

void BattleEndDataView::Fill(int type) {
  // Without battle data the screen keeps what it shows, names included.
  if (Global->BATTLE_END_DATA.empty()) return;
  const Rec<PvpFightInfo>& enemy = BattleInstance::instance->PVP_FIGHT_INFO;
  leftName->SetText(UserInstance::UserData()->name);
  rightName->SetText(enemy ? enemy->name : "");
  FillSide(leftgrid, type, true);
  FillSide(reghtgrid, type, false);
}

void BattleEndDataView::FillSide(const Ref<SceneObject>& grid, int type, bool left) {
  std::vector<Rec<BattleEndData>> units;
  for (const Rec<BattleEndData>& unit : Global->BATTLE_END_DATA)
    if (unit->type == type && unit->isLeft == left) units.push_back(unit);
  // Highest value first; the negated id puts the lower roleId first among equals. Values 50 (id
  // 7), 80 (id 9) and 50 (id 3) come out as ids 9, 3, 7.
  std::ranges::sort(units, std::greater(), [](auto& unit) { return std::pair(unit->value, -unit->roleId); });
  FillGrid<HtredItem>(grid, item, units, [&](HtredItem& row, const Rec<BattleEndData>& unit) {
    row.Show(*unit->tinyRole, left ? 0.64f : 0.65f, left);
    row.SetHtredValue(unit->value);
    // After sorting, the first unit holds the side's largest value, so the bars of each side have
    // their own scale.
    row.SetbarValue(units[0]->value);
  });
}
