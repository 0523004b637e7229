/*
 * Shows a pop-up with the privileges of a new VIP level. A hook registered with SessionHooks
 * passes the level to the controller, which finds its row, creates the view, fills it and shows
 * it. The callback given by the hook then refreshes the charge screens in the UI list.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "entities/VipConst.h"
#include "features/shop/ChargeAndVIPController.h"
#include "features/shop/VipLevelUpContriller.h"
#include "net/session/SessionHooks.h"
#include "state/GlobalManager.h"
#include "ui/FillGrid.h"

class VipLevelUpView : public EasySmallView {
 public:
  FIELD(Label, lbTitle);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, line);
  void Init(const VipConst& row);
  HANDLER(Close);
};
POPUP(VipLevelUpView, OverAll, AppearEffect(NONE, true));

namespace {
class VipLevelUpLine : public Component {
 public:
  FIELD(Label, text);
};

// The charge screen below it shows the new level at once.
void RefreshCharge() {
  for (auto& screen : UIManager::UIList())
    if (auto charge = dynamic_cast<ChargeAndVIPController*>(screen.get())) charge->DoRefresh();
}
// The variable exists for its initialiser, which sets the hook while globals are initialised.
// GlobalManager::instance is looked up when the hook is called, so it need not exist yet at that
// point.
[[maybe_unused]] const bool registered = SessionHooks::ShowVipLevelUp.Set(
    [](int level) { GlobalManager::instance->vipLevelUpContriller->Show(level, &RefreshCharge); });
}  // namespace

void VipLevelUpContriller::Show(int vipLevel, Callback<> callBack) {
  const auto row = XmlSysConfig::FindVipByLevel(vipLevel);
  // Without a row for the level nothing is shown and callBack does not run.
  if (!row) return;
  // The view arrives later, so row and callBack are captured by value and outlive this call.
  CreateViewAysc("Common/Prefab_VipLevelUp", [this, row, callBack](Ref<VipLevelUpView> view) {
    view->Init(*row);
    ShowWindow();
    callBack();
  });
}

void VipLevelUpView::Init(const VipConst& row) {
  lbTitle->SetText(fmt::format("VIP {} 特权升级", row.vipLevel));
  FillGrid<VipLevelUpLine>(grid, line, Texts::Split(row.description, ";"),
                           [](VipLevelUpLine& l, const std::string& privilege) { l.text->SetText(privilege); });
}
void VipLevelUpView::Close() { CloseWindow(); }
