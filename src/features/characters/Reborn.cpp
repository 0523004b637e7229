/*
 * Shows what resetting a character would give back, and carries the reset out. Show puts up the
 * price and asks for a preview, whose answer fills five grids, one for each kind of growth.
 * OnClickReborn sends the real request, and its answer goes through the same filling method to
 * empty them.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/Award.h"
#include "entities/FuncMall.h"
#include "entities/ResetReturn.h"
#include "entities/RoleConfig.h"
#include "features/characters/RoleTab.h"
#include "requests/ReqRole.h"
#include "ui/FillGrid.h"
#include "ui/PropItem.h"

// Takes back how a character has grown, and gives back what that has cost. It shows first what would come back.
class Reborn : public RoleTab {
 public:
  FIELD(SceneObject, levelGrid);
  FIELD(SceneObject, equipGrid);
  FIELD(SceneObject, rebirthGrid);
  FIELD(SceneObject, shiftGrid);
  FIELD(SceneObject, skillGrid);
  FIELD(SceneObject, propGo);
  FIELD(SceneObject, helpPanel);
  FIELD(Label, rebronCost);
  HANDLER(OnClickReborn);
  HANDLER(ShowHelpPanel, const UiEvent& e);

 protected:
  void Show() override;

 private:
  void GetRebornRetrun(const Rec<ResetReturn>& rr);
  void ReBorn(const Rec<ResetReturn>& rr);
};

namespace {
COMPONENT(Reborn);
}

void Reborn::Show() {
  auto price = XmlSysConfig::ShowFuncMall(FuncMall::SAMSARA);
  // Without a price row question marks are shown, and the preview is requested all the same.
  rebronCost->SetText(price ? std::to_string(price->price) : "?????");
  ReqRole().PreviewSamsara(hers(On(this, &Reborn::GetRebornRetrun)), playConfig->id);
}

void Reborn::GetRebornRetrun(const Rec<ResetReturn>& rr) {
  // All five grids are filled in the same way and share propGo for their items.
  auto fill = [this](const ObjectOf& grid, const List<Award>& awards) {
    FillGrid<PropItem>(grid, propGo, awards, [](PropItem& item, const Rec<Award>& award) { item.Show(award); });
  };
  fill(levelGrid, rr->expReturn), fill(equipGrid, rr->equipReturn), fill(rebirthGrid, rr->rebirthReturn);
  fill(shiftGrid, rr->shapeShiftingReturn), fill(skillGrid, rr->skillReturn);
}

void Reborn::OnClickReborn() { ReqRole().Samsara(hers(On(this, &Reborn::ReBorn)), playConfig->id); }
void Reborn::ReBorn(const Rec<ResetReturn>& rr) {
  // A fresh ResetReturn brings no awards, which clears the grids; a null answer leaves the preview
  // standing.
  if (rr) GetRebornRetrun(New<ResetReturn>());  // nothing more comes back
}
void Reborn::ShowHelpPanel(const UiEvent& e) { helpPanel->SetActive(e.on); }
