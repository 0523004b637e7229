/*
 * Shows a tabbed list of ways to grow, each row with a button that leads to another screen or
 * opens an explanation. InitView first asks the server for a switch record; ShowTabs runs with the
 * answer, or with null after a refusal, and OnToggleClick then fills the page of the chosen kind.
 * A row's button gives its module name to OpenClick, which finds the matching jump in a table.
 */
#include "boot/platform/WxCustomerService.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UITexture.h"
#include "entities/Combine.h"
#include "entities/MoudleSwitch.h"
#include "entities/WantStrong.h"
#include "features/characters/RoleController.h"
#include "features/collection/CompoundController.h"
#include "features/collection/StrongController.h"
#include "features/shop/ChargeAndVIPController.h"
#include "features/social/profile/ArmyInformationController.h"
#include "requests/ReqMoudleSwitch.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "ui/AppearEffect.h"
#include "ui/FillGrid.h"
#include "ui/GotoHelper.h"
#include "ui/Jumps.h"
#include "ui/Open.h"
#include "ui/Replies.h"

// One way to grow.
struct StrongItem : Component {
  FIELD(UITexture, itemIcon);
  FIELD(Label, itemDesc);
  FIELD(Button, openButton);
};

class StrongView : public EasyBaseView<StrongController> {
 public:
  FIELD(Label, label_Title);
  FIELDS(Toggle, toggleList);
  FIELD(Table, rows);
  FIELD(StrongItem, strongItem);
  FIELD(SceneObject, scrollView);
  // A text of the server, with the way to its people
  FIELD(SceneObject, descripetionPanel);
  FIELD(Label, descripetionInfo);
  FIELD(Button, joinButton);
  HANDLER(onClickJoinQQ);
  // Explanations
  FIELD(SceneObject, baseInfo);  // which element beats which
  FIELD(SceneObject, AttrInfo);  // what the marks over heads mean
  HANDLER(OnClickInfoMask);

  void InitView() override;

 private:
  // The values index kTabs, and the first three are also compared with xtype in the config, so
  // order and numbers can't change here alone.
  enum STRONG_TYPE { TYPEOFROLE, TYPEOFFACE, TYPEOFFIGHT, TYPEDESCRIPETION };
  void ShowTabs(const Rec<MoudleSwitch>& answer);
  void OnToggleClick(int kind);
  void OpenClick(const std::string& module);
  void Explain(const Field<SceneObject>& panel);

  // Null after a refusal. The text tab, which reads it, is offered only when the record is there
  // and its display is 1.
  Rec<MoudleSwitch> moudleSwitch;
  Ref<WidgetTween> turning_;
};
SCREEN(StrongController, StrongView, PrefabAttr("Strong/Prefab_Strong", REMOTE));

namespace {
COMPONENT(StrongItem);

constexpr struct {
  const char *name, *icon;
} kTabs[] = {{"角色", "icon_arrow-up-bold"}, {"颜值", "icon_heart"}, {"战斗", "icon_sword"}, {"说明", "icon_help"}};

std::function<void()> Grow(RoleController::GotoType place) {
  // The place is captured by value, since the function runs after Grow has returned.
  return [place] { Open<RoleController>([place](auto& roles) { roles.At(place); }); };
}
void GrowBonds() {
  OpenWindow<RoleController>([](auto& roles) { roles.At(roles.RELATION); });
}
void GrowRing() {
  Open<RoleController>([](auto& roles) { roles.At(roles.SOPHI), roles.goToSophi = true; });
}
}  // namespace

void StrongView::InitView() {
  ReqMoudleSwitch(WhenRefused(On(this, [this] {
    ShowTabs(nullptr);
  }))).QueryMoudleSwitch(On(this, &StrongView::ShowTabs), MoudleSwitch::SWITCH_我要变强_ID);
}

// The server's text comes first, if it has one to show.
void StrongView::ShowTabs(const Rec<MoudleSwitch>& answer) {
  moudleSwitch = answer;
  std::vector<int> kinds{TYPEOFROLE, TYPEOFFACE, TYPEOFFIGHT};
  // With the text in front the kinds are 3, 0, 1, 2, so a tab's position no longer equals its
  // kind. That is why the click handler below captures the kind and not the index.
  if (answer && answer->display == 1) kinds.insert(kinds.begin(), TYPEDESCRIPETION);
  for (size_t i = 0; i < toggleList.size(); ++i) {
    Toggle& tab = *toggleList[i];
    tab.Object().SetActive(i < kinds.size());
    // Toggles beyond the kinds are only hidden; going on would read past the end of the list.
    if (i >= kinds.size()) continue;
    tab.SetText(kTabs[kinds[i]].name);
    tab.Object().Child("Icon")->Get<Sprite>()->SetName(kTabs[kinds[i]].icon);
    tab.onClick.Set(On(this, [this, kind = kinds[i]] { OnToggleClick(kind); }));
  }
  toggleList[0]->SetQuietly(true);
  // The pages hang on the tabs' clicks, so the first one is filled by a direct call.
  OnToggleClick(kinds[0]);
}

void StrongView::OnToggleClick(int kind) {
  const bool isText = kind == TYPEDESCRIPETION;
  descripetionPanel->SetActive(isText), scrollView->SetActive(!isText);
  label_Title->SetText(isText ? moudleSwitch->name : "我要变强");
  if (isText) {
    // Where charging is not shown, the word for it is taken out of the server's text and the rest
    // stays.
    descripetionInfo->SetText(Global->ShowCharge() ? moudleSwitch->content
                                                   : Texts::Replace(moudleSwitch->content, "充值", ""));
    // Ends here for the text page: the list is hidden, and its rows stay as they were until
    // another tab fills them.
    return joinButton->SetText(moudleSwitch->extral);
  }
  List<WantStrong> ways;
  for (const Rec<WantStrong>& way : XmlSysConfig::StrongList())
    if (way->xtype == kind) ways.push_back(way);
  FillGrid<StrongItem>(rows, strongItem, ways, [this](StrongItem& row, const Rec<WantStrong>& way) {
    // Spaces around the name in the config would otherwise become part of the key that OpenClick
    // looks up.
    const std::string module = Texts::Trim(way->module);
    row.itemIcon->mainTextureLater(GameTool::GetModuleIconByName(way->icon));
    row.itemDesc->SetText(way->description);
    row.openButton->onClick.Set(On(this, [this, module] { OpenClick(module); }));
    // The search starts at the second character, so TIPS_FACE gets the caption for details, while
    // ROLE keeps the button's own text.
    if (way->module.find('_', 1) != std::string::npos) row.openButton->SetText("详细");
  });
}

void StrongView::onClickJoinQQ() { WxCustomerService::WeChatCustomerServiceForStrong(moudleSwitch->url); }

// --- Where the buttons lead

void StrongView::OpenClick(const std::string& module) {
  const GotoHelper go(this);
  // Built anew for each click. Some entries capture the local helper by reference, so they are
  // valid only until this method returns.
  const Jumps ways{
      {"ROLE", Grow(RoleController::GRADE)},
      {"ROLESKILL", Grow(RoleController::SKILL)},
      {"ROLESOPH", &GrowRing},
      {"ROLEEQUIP", Grow(RoleController::EQUIP)},
      {"ROLEEXP", Grow(RoleController::LEVELUP)},
      {"ROLEGARMENT", Grow(RoleController::FASHION)},
      {"ROLESHIFT", Grow(RoleController::SHIFT)},
      {"ROLERELATION", &GrowBonds},
      {"COMBINE", [&] { go.OnClickCompound(); }},
      {"ROB",
       [&] {
         auto recipes = New<CompoundController>();
         // The category is chosen before the controller is handed on, which sets this entry apart
         // from the plain COMBINE one.
         recipes->At(Combine::CATEGORY_ORNAMENT);
         go.OnClickCompound(recipes);
       }},
      {"DOLLHOUSE", [&] { go.OnClickDollHouse(); }},
      {"HOUSEITEM", [&] { go.OnClickHouseItem(); }},
      {"RADAR", [&] { go.OnClickRadar(); }},
      {"LINEUP", ScreenNamed("PreFightController")},
      {"MAGICSHOP", ScreenNamed("TenLuckyDrawController")},
      {"CHARGE", &ChargeAndVIPController::ToCharge},
      {"TIPS_FACE", [] { Open<ArmyInformationController>([](auto& page) { page.defalutPanel = page.kTitles; }); }},
      {"TIPS_ELEMENT", [&] { Explain(baseInfo); }},
      {"TIPS_BUFF", [&] { Explain(AttrInfo); }}};
  ways.Go(module);
}

void StrongView::Explain(const Field<SceneObject>& panel) {
  panel->SetActive(true);
  AppearEffect(AppearType::SHRINK).EasyTurnIn(*panel, turning_);
}
void StrongView::OnClickInfoMask() {
  // One handler closes either explanation. When baseInfo is not active it takes AttrInfo
  // unchecked, so it counts on at most one of them being open.
  AppearEffect(AppearType::SHRINK).EasyTurnOut(baseInfo->ActiveSelf() ? *baseInfo : *AttrInfo, turning_);
}
