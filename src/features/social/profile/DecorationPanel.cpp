/*
 * Lists the decorations of one kind, owned and missing, and lets the player put one on or buy it.
 * Show sets the kind, makes sure that the standard piece is owned and subscribes Fill to changes
 * of the player's data. Fill sorts the table into two grids whose taps lead to OnClickChangeBg or
 * OnClickBuyBg. A diamond purchase ends in the same change as a tap on an owned piece, while a
 * money order only redraws the lists. After a change the local player data is set, the hub reloads
 * and the page closes the panel.
 */
#include "features/social/profile/DecorationPanel.h"

#include "assets/ContentStore.h"
#include "boot/platform/VqSDKController.h"
#include "config/XmlSysConfig.h"
#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"
#include "entities/Mall.h"
#include "entities/Player.h"
#include "entities/PlayerDecoration.h"
#include "entities/PlayerExtra.h"
#include "features/social/profile/ArmyInformationView.h"
#include "hub/MainGameController.h"
#include "hub/UIMainGameTeam.h"
#include "requests/ReqPlayerDecoration.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(DecorationPanel);

constexpr int kByActivitiesOnly = 9000;  // a price in money above this says so
constexpr int kBuyType = 11;             // of orders

struct Range {
  int first, last, standard;
  const char* question;
};
// Indexed by Kind, so the head frames must stay first and the backgrounds second. The id range
// decides what a panel lists: 1005 falls among the frames and 5 among the backgrounds.
constexpr Range kKinds[] = {{1000, 1999, DecorationConf::ID_默认头框, "花费{}钻石购买头像背景"},
                            {1, 999, DecorationConf::ID_默认背景, "花费{}钻石购买背景"}};

Player& Me() { return *UserInstance::UserData()->player; }
List<PlayerDecoration>& Own() { return UserInstance::instance->playerExtra->playerDecorationList; }
bool Has(int id) {
  return !!Own().Find([&](auto& d) { return d->decorationId == id; });
}

class ModifyBgItem : public Component {
 public:
  FIELD(UITexture, bgTex);
  FIELD(UITexture, frameTex);
  FIELD(Label, bgName);
  FIELD(SceneObject, charm);
  FIELD(Label, bgFaceAdd);
  FIELD(Label, bgPrice);
  FIELD(SceneObject, spDiamond);
  FIELD(SceneObject, worn);

  void Init(const DecorationConf& row, bool isGet, bool isWorn) {
    bgName->SetText(row.name);
    charm->SetActive(row.faceAdd >= 1), bgFaceAdd->SetText("颜值+" + std::to_string(row.faceAdd));
    (row.xtype == DecorationConf::TYPE_头像框 ? frameTex : bgTex)->mainTextureLater(DecorationPanel::PictureOf(row.id));
    worn->SetActive(isWorn);
    // An owned piece shows no price. For the others the diamond sign appears only when there is no
    // price in money.
    bgPrice->Object().SetActive(!isGet), spDiamond->SetActive(!isGet && row.rmb < 1);
    // The cases are tried in order. With rmb 0 and diamond 300 the text is "300"; rmb 30 gives
    // "￥30" while charging is on; 9001 gives the note about events. 9000 itself still counts as a
    // price.
    bgPrice->SetText(row.rmb < 1                   ? std::to_string(row.diamond)
                     : row.rmb > kByActivitiesOnly ? "限定活动获取"
                     : Global->ShowCharge()        ? "￥" + std::to_string(row.rmb)
                                                   : "即将上线");
  }
};
}  // namespace

std::string DecorationPanel::PictureOf(int id) { return "MainBg/" + std::to_string(id); }

int DecorationPanel::Worn() const {
  const int worn = kind == Background ? Me().bg : Me().headFrame;
  // Zero means that nothing was chosen, so the standard piece of this kind counts as worn.
  return worn ? worn : kKinds[kind].standard;
}

void DecorationPanel::Show(Kind which) {
  kind = which;
  for (auto& mode : advanced) mode->SetQuietly(Texts::ToInt(mode->param) == Preferences::GetInt("mainBgMode"));
  // If the player's data lacks the standard piece, it is added to the shared list in memory, so
  // that Fill shows it as owned. The check keeps repeated openings from adding it twice.
  if (!Has(kKinds[kind].standard)) {
    auto standard = New<PlayerDecoration>();
    standard->decorationId = kKinds[kind].standard;
    standard->xtype = kind == Background ? DecorationConf::TYPE_背景 : DecorationConf::TYPE_头像框;
    Own().push_back(standard);
  }
  // Removed before it is added, so that opening the panel again does not leave Fill subscribed
  // twice.
  GlobalManager::instance->eventController->UserDataChangeEvent.Remove(On(this, &DecorationPanel::Fill));
  GlobalManager::instance->eventController->UserDataChangeEvent.Add(On(this, &DecorationPanel::Fill));  // a payment
  Fill();
}

void DecorationPanel::Fill() {
  // The subscription outlasts the closing of the panel, so a change may arrive while it is hidden.
  // The next Show fills the lists anew.
  if (!Object().Active()) return;
  const Range& range = kKinds[kind];
  List<DecorationConf> own, missing;
  for (const Rec<DecorationConf>& row : XmlSysConfig::DecorationList()) {
    if (row->id < range.first || row->id > range.last) continue;
    // Owned pieces are listed whatever their display flag says; the flag holds back only those
    // that the player lacks.
    if (Has(row->id)) own.push_back(row);
    else if (row->display == DecorationConf::VISIBLE) missing.push_back(row);
  }
  FillGrid<ModifyBgItem>(grid_get, item, own, [this](ModifyBgItem& cell, const Rec<DecorationConf>& row) {
    cell.Init(*row, true, row->id == Worn());
    // The id is copied because row is only a reference to the argument, while the tap comes later.
    cell.Object().Get<TapArea>()->onClick.Set(On(this, [this, id = row->id] { OnClickChangeBg(id); }));
  });
  FillGrid<ModifyBgItem>(grid_lock, item, missing, [this](ModifyBgItem& cell, const Rec<DecorationConf>& row) {
    cell.Init(*row, false, false);
    cell.Object().Get<TapArea>()->onClick.Set(On(this, [this, row] { OnClickBuyBg(row); }));
  });
  // Both grids may have changed in size, so the table is laid out after them.
  list->Reposition();
}

// --- Choosing

void DecorationPanel::OnClickChangeBg(int id) {
  if (id == Worn()) return Toast("现在您已经是这个背景咯");
  // A stage that cannot be loaded is not chosen, or the hub would stand without one.
  const std::string stage = "MainBg/MainUI" + std::to_string(id) + ".prefab";
  if (kind == Background && !ContentStore::Has<SceneObject>(stage)) return Toast("敬请期待");
  auto changed = [this, id](bool done) {
    if (done) ChangeBgResult(id);
  };
  // The local data stays as it is until the server agrees. The kind goes out as its number, 0 for
  // a frame and 1 for a background.
  ReqPlayerDecoration().UpdateHeadFrameOrBackGround(On(this, changed), kind, id);
}
void DecorationPanel::ChangeBgResult(int id) {
  // The player's data is set first, because closing the panel can redraw the page from it.
  if (kind == Background) Me().bg = id, MainGameController::ReloadStage();
  else Me().headFrame = id, MainGameController::ReloadHeadBackground(id);
  Toast(kind == Background ? "背景更换成功!!!" : "头像背景更换成功!!!");
  if (auto page = Object().GetInParents<ArmyInformationView>()) page->ClosePanel();
}
void DecorationPanel::OnClickMod(const UiEvent& e) {
  // A toggle also reports being switched off; only the one switched on carries the new mode.
  if (!e.on) return;
  GameTool::SetMainBgScaleConfig(Texts::ToInt(e.text));
  // Without a hub stage there is nothing to rescale, and no message appears.
  if (auto stage = UIMainGameTeam::Instance()) stage->ReloadScale(), Toast("背景模式切换成功");
}

// --- Buying

void DecorationPanel::OnClickBuyBg(const Rec<DecorationConf>& row) {
  // Such a price is a marker and not a sum, so it must be turned away before an order is made.
  if (row->rmb > kByActivitiesOnly) return Toast("请通过活动获得");
  if (!Global->ShowCharge()) return Toast("敬请期待");
  if (row->rmb < 1) return BuyByDiamond(row);
  auto offer = New<Mall>();
  offer->mallId = row->id, offer->cost = row->rmb, offer->name = row->name;
  // The order's text joins type, id and rank: id 1005 with rank 2 gives "11,1005,2". The callback
  // redraws the lists but neither records the piece nor puts it on.
  VqSDKController::ins()->RequestCreateOrder(offer, row->id, row->rmb,
                                             fmt::format("{},{},{}", kBuyType, row->id, row->sortRank),
                                             On(this, &DecorationPanel::Fill));
}
void DecorationPanel::BuyByDiamond(const Rec<DecorationConf>& row) {
  // Once paid for, the piece is recorded if it is not there yet and then put on as if it had been
  // tapped, with the same check of the stage.
  auto bought = [this, id = row->id, type = row->xtype](bool done) {
    if (!done) return;
    if (!Has(id)) {  // the push has brought it already, or will
      auto own = New<PlayerDecoration>();
      own->decorationId = id, own->xtype = type;
      Own().push_back(own);
    }
    OnClickChangeBg(id);
  };
  auto buy = [this, row, bought] {
    ReqPlayerDecoration().BuyHeadFrameOrBackGround(On(this, bought), row->id, row->sortRank);
  };
  // The question is picked at run time, so fmt cannot check it while compiling. Each one needs a
  // single {} for the price.
  Dialog().Show("提示", fmt::format(fmt::runtime(kKinds[kind].question), row->diamond), On(this, buy), {});
}
