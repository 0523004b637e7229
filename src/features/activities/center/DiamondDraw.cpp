#include "engine/Texts.h"
#include "entities/ActivityInfo.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/Obtained.h"
#include "requests/ReqActivity.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"
#include "ui/PropItem.h"

namespace {
constexpr int kGap[] = {5, 6, 9, 10};  // cells in the middle of the ring, where the price stands

// Draws from a pool that all can see, for diamonds. In one activity each award can be won once, and the pool begins anew
// when it is empty or for a price; in the other one they come again and again.
class DiamondDraw : public ActivityPanel {
 public:
  FIELD(SceneObject, grid_diamond);
  FIELD(SceneObject, item_diamond);
  FIELD(Label, label_vip);
  FIELD(Label, label_afterPrice);
  FIELD(Label, label_beforePrice);
  FIELD(Label, label_buyTimes);
  FIELD(Label, label_descDiamond);
  FIELD(Label, label_refreshPrice);
  FIELD(Button, refreshDiamondGetBtn);
  HANDLER(OnClickDiamondButton);
  HANDLER(onClickRefreshDiamondGet);
  void Open() override;

 private:
  enum Type { Once = 1, Repeated = 2 };
  Type Kind() const { return id == ActivityControl::TYPE_仙境礼包 ? Once : Repeated; }
  void Load() { ReqActivity().GetActivityDraw(On(this, &DiamondDraw::ShowPool), Kind()); }
  void ShowPool(const Rec<ActivityInfo>& pool);
  void ShowCells();
  void Won(const Rec<ActivityInfo>& draw);
  Rec<ActivityInfo> info;
};
COMPONENT(DiamondDraw);

struct DiamondItem : Component {
  FIELD(SceneObject, cell);
  FIELD(Sprite, paper);
  FIELD(PropItem, icon);
  FIELD(SceneObject, obj_get);  // it was won
};
COMPONENT(DiamondItem);

void DiamondDraw::Open() {
  time->SetText(Texts::Replace(time->Text(), "-2", "-\n2"));  // the end stands below the beginning
  label_descDiamond->SetText(activity->description);
  refreshDiamondGetBtn->Object().SetActive(Kind() == Once);
  label_refreshPrice->SetText("100");
  if (!info) Load();
}

void DiamondDraw::ShowPool(const Rec<ActivityInfo>& pool) {
  if (!pool || pool->pool.empty()) return Toast("奖励池获取异常:0");
  info = pool;
  ShowCells();
}

void DiamondDraw::ShowCells() {
  List<Award> cells = info->pool;
  for (int gap : kGap) cells.insert(cells.begin() + std::min(gap, cells.size()), nullptr);
  FillGrid<DiamondItem>(grid_diamond, item_diamond, cells, [](DiamondItem& item, const Rec<Award>& award) {
    item.cell->SetActive(!!award);
    if (!award) return;
    auto shown = New<Award>(*award);
    shown->num = std::abs(award->num);  // what was won counts below 0
    item.icon->Show(shown);
    item.obj_get->SetActive(award->num < 0);
    item.paper->SetName(award->num < 0 ? "card_off" : "card");
  });
  label_afterPrice->SetText("折扣价" + std::to_string(info->vipPrice));
  label_beforePrice->SetText(info->price);
  const std::string count = std::to_string(info->count);
  label_buyTimes->SetText(Kind() == Repeated ? "购买" + count + "次" : "第" + count + "次购买");
  label_vip->SetText("VIP" + std::to_string(std::max(1, UserInstance::UserData()->vipLevel)));
}

void DiamondDraw::OnClickDiamondButton() { ReqActivity().Draw(On(this, &DiamondDraw::Won), Kind()); }

void DiamondDraw::Won(const Rec<ActivityInfo>& draw) {
  if (!draw || !draw->award) return;
  const Rec<Award>& won = draw->award;
  if (won->type == Award::TYPE_ROLE || won->type == Award::TYPE_PET) ShowObtained({won});
  else ShowAwards({won});
  if (Kind() == Once) return Load();  // which things are left; what was given may be another one than the pool shows
  info->price = draw->price, info->vipPrice = draw->vipPrice, info->count = draw->count;
  ShowCells();
}

void DiamondDraw::onClickRefreshDiamondGet() {
  ReqActivity().ResetDraw(On(this, [this](bool done) {
    if (done) Load();
  }));
}
}  // namespace
