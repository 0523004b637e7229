/*
 * Runs the bar with the player's resources. CheckHideTop gets a screen through a hook, WhoseBar
 * finds the screen that decides for it, and that one's marks choose the design and whether the bar
 * shows. ShowStaticMoudle reuses a bar of the right design; otherwise Create loads a template and
 * Build makes the bar from it. All of this shares one Top record, so a resource or a hide that
 * comes while no bar exists is applied to the next one. The view refreshes its own numbers and
 * passes back and home to the current screen.
 */
#include "ui/StaticModelController.h"

#include "assets/SoundLoaders.h"
#include "engine/Clock.h"
#include "engine/ui/Label.h"
#include "net/Log.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/Frames.h"
#include "ui/MessageController.h"
#include "ui/ScreenHooks.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

namespace {
constexpr const char* kCharge = "ChargeAndVIPController";
constexpr int kFullEnergy = 200;
constexpr int kLionPower = 97;  // its item
constexpr double kRefresh = 2.5, kBetweenBackAndHome = 1;
}  // namespace

class StaticModelView : public BaseView {
 public:
  FIELD(Label, labelGold);
  FIELD(Label, labelDiamond);
  FIELD(Label, labelEnergy);
  FIELD(Label, label_friendMedal);
  FIELD(Label, label_leagueContribution);
  FIELD(Label, label_personContributionl);
  OPTIONAL(Label, label_lingxiPower);
  OPTIONAL(Label, label_lionPower);
  FIELD(Transform, obj_gold);
  FIELD(Transform, obj_enery);
  FIELD(Transform, obj_friend);
  FIELD(Transform, obj_leagueContribution);
  FIELD(Transform, obj_personContribution);
  FIELD(Transform, obj_lingxiPower);
  OPTIONAL(Transform, obj_lionPower);
  OPTIONAL(SceneObject, blocker);  // catches taps while a window of the screen dims the bar

  void Awake() override;
  void OnEnable() override { StartRoutine(KeepFresh()); }
  void LateUpdate() override;
  void Show(StaticModelController::Resource resource);
  void UpdateInfo();

  HANDLER(TurnBack);
  HANDLER(BackHome);
  HANDLER(OnClickGold);
  HANDLER(OnClickEnergy);
  HANDLER(OnClickDiamond);
  HANDLER(OnClickLingxiPower);
  HANDLER(OnClickFriendMedal);
  HANDLER(OnClickLeagueContribution);

 private:
  Routine KeepFresh();
  bool Leave(double& last, double other);
  // One second in the past, so that a tap at clock zero already passes Leave.
  double lastClickBack = -kBetweenBackAndHome, lastClickHome = -kBetweenBackAndHome;
};
POPUP(StaticModelView);

// --- The bar itself

void StaticModelView::Awake() {
  // Brings changes at once; KeepFresh reads everything again every 2.5 seconds besides.
  GlobalManager::instance->eventController->UserDataChangeEvent.Add(On(this, &StaticModelView::UpdateInfo));
}

void StaticModelView::LateUpdate() {
  constexpr float kDimmed = 0.28f;
  const auto top = UIManager::getCurrUIController();
  const auto view = top ? top->GetView() : Ref<BaseView>();  // a full page may lie over a screen with an open window
  const bool dimmed = WindowFrame::DimsBehind(UIManager::kTopBarDepth, view ? view->Object().SiblingIndex() : 0);
  // The blocker's own state remembers the last result, so the alpha is set only when it changes.
  if (dimmed == blocker->ActiveSelf()) return;
  blocker->SetActive(dimmed);
  Get<Panel>()->SetAlpha(dimmed ? kDimmed : 1);
}

Routine StaticModelView::KeepFresh() {
  for (;;) {
    UpdateInfo();
    co_await Seconds(kRefresh);
  }
}

void StaticModelView::UpdateInfo() {
  const auto& player = UserInstance::UserData();
  // With no player known the labels keep their text.
  if (!player) return;
  labelGold->SetText(GameTool::DisplayValueResource(player->gold));
  labelDiamond->SetText(player->diamond);
  labelEnergy->SetText(GameTool::DisplayValueResource(player->energy) + " / " + std::to_string(kFullEnergy));
  label_friendMedal->SetText(player->friendShip);
  label_leagueContribution->SetText(GameTool::DisplayValueResource(player->leagueContribution));
  label_personContributionl->SetText(GameTool::DisplayValueResource(player->personContribution));
  label_lingxiPower->SetText(player->power);
  label_lionPower->SetText(UserInstance::GetCountInPack(kLionPower));
}

void StaticModelView::Show(StaticModelController::Resource resource) {
  using enum StaticModelController::Resource;
  // Gold gives way only to the two league counters; every other resource stands beside it.
  obj_gold->SetActive(resource != LEAGUECONTRI);
  obj_enery->SetActive(resource == ENERY);
  obj_friend->SetActive(resource == FRIENDSHIP);
  obj_leagueContribution->SetActive(resource == LEAGUECONTRI);
  obj_personContribution->SetActive(resource == LEAGUECONTRI);
  obj_lingxiPower->SetActive(resource == LINGXIPOWER);
  obj_lionPower->SetActive(resource == LIONPOWER);
}

// Back and home are one under the other's finger: a second tap must not go home as well.
bool StaticModelView::Leave(double& last, double other) {
  // Only the other button's time counts: after back at 10.0 s, home at 10.4 s is refused, but back
  // at 10.4 s passes. A refused tap leaves the times alone.
  if (Clock::Real() - other < kBetweenBackAndHome) return false;
  last = Clock::Real();
  GameTool::PlaySoundEffect("uiCommon/ClosePanel");
  return true;
}
void StaticModelView::TurnBack() {
  auto top = UIManager::getCurrUIController();
  // Leave comes first, so the tap sounds and counts even if there is no view to go back from.
  if (Leave(lastClickBack, lastClickHome) && top && top->GetView()) top->GetView()->ClickBack();
}
void StaticModelView::BackHome() {
  auto top = UIManager::getCurrUIController();
  if (Leave(lastClickHome, lastClickBack) && top && top->GetView()) top->GetView()->ClickHome();
}

void StaticModelView::OnClickGold() { ScreenHooks::buyGold(); }
void StaticModelView::OnClickEnergy() { ScreenHooks::buyEnergy(); }
void StaticModelView::OnClickDiamond() {
  auto top = UIManager::getCurrUIController();
  // On the charge screen itself the tap does nothing.
  if (!top || top->Name() != kCharge) ScreenNamed(kCharge).With("gotoPanel", 0).Open();
}
void StaticModelView::OnClickLingxiPower() { ScreenNamed("GainLingxiPowerController").Open(); }
void StaticModelView::OnClickFriendMedal() { Dialog().Show("帮助好友打扫和修理娃娃屋可以获得友谊勋章"); }
void StaticModelView::OnClickLeagueContribution() { Dialog().Show("完成指定的家族任务可以获得家族贡献与个人贡献"); }

// --- When it shows

namespace {
struct Top {
  Ref<StaticModelView> bar;  // goes with its scene
  // design is what the next show wants, built what the present bar was made from.
  StaticTopType design = StaticTopType::OLD, built = StaticTopType::OLD;
  StaticModelController::Resource resource = StaticModelController::ENERY;
  Ref<const BaseController> owner;  // the screen that it shows for
  bool shown = false;
  // Raised by Forget and Create; a template that arrives under an older number is dropped.
  int load = 0;
};
PerRun<Top> top;

// A window dims the bar with all that is behind it, so it neither brings it nor takes it away, unless its marks say so.
const BaseController* WhoseBar(const BaseController* bc) {
  const auto view = bc->GetView();
  // Before the view exists the controller's type has to tell; afterwards its WindowFrame does.
  const bool window = view ? static_cast<bool>(view->Get<WindowFrame>()) : bc->type == MoudleType::window;
  // forceNoStaticTop counts here when it is set at all, also to false: the window then decides for
  // itself.
  if (!window || bc->forceNoStaticTop || bc->Type().noStaticTop) return bc;
  const auto& list = UIManager::UIList();
  const auto at = std::ranges::find_if(list, [&](auto& other) { return other == bc; });
  // Goes down the list until a screen decides: with a page and two unmarked windows over it, the
  // upper window asks the lower one, and that one the page. A window that has nothing before it,
  // or isn't listed, decides itself.
  return at == list.end() || at == list.begin() || !at[-1] ? bc : WhoseBar(at[-1].get());
}

// Over its screen, also where that one stands over a window.
void Place() {
  SceneObject& bar = top->bar->Object();
  auto current = UIManager::getCurrUIController();
  auto view = current ? WhoseBar(current.get())->GetView() : nullptr;
  float depth = UIManager::kTopBarDepth;
  // A page whose z is below the bar's would cover it, so the bar takes that page's depth and the
  // place right after it.
  if (view && view->Object().LocalPosition().z < depth && !view->Get<WindowFrame>()) {
    depth = view->Object().LocalPosition().z;
    const int index = view->Object().SiblingIndex();
    // Taking the bar out from before the view moves the view down by one. Bar 2, view 5: the view
    // becomes 4 and the bar goes to 5. Bar 7, view 5: the view stays and the bar goes to 6.
    bar.SetSiblingIndex(bar.SiblingIndex() < index ? index : index + 1);
  }
  bar.SetLocalPosition({0, 0, depth});
}

void Forget() {
  if (top->bar) top->bar->Object().Destroy();
  top->bar = nullptr;
  // Also drops a template still on its way, which would bring the bar back.
  ++top->load;
}

void Build(const Rec<SceneObject>& prototype, StaticTopType design) {
  // The bar stays empty, so the next ShowStaticMoudle tries again.
  if (!prototype) return Log::i("没有找到StaticModel");
  auto object = UIManager::AddPanel(prototype, typeid(StaticModelView));
  object->name = design == StaticTopType::NEW ? "TOP_NEW" : "TOP_OLD";
  top->bar = object->Get<StaticModelView>(), top->built = design;
  Place();
  top->bar->Show(top->resource);
  // The bar may have been hidden while its template loaded; then only top->shown knows.
  object->SetActive(top->shown);
}

void Create() {
  // Copied, because top->design can change during the load. The bar is noted under the design it
  // was loaded for, and the next show compares the two.
  const StaticTopType design = top->design;
  const int load = ++top->load;
  auto build = [design, load](Rec<SceneObject> prototype) {
    if (load == top->load) Build(prototype, design);
  };
  const bool isNew = design == StaticTopType::NEW;
  UIManager::LoadRemotePanel(isNew ? "StaticModel/Prefab_StaticTopNew" : "StaticModel/Prefab_StaticTop",
                             On(UIManager::instance().get(), build));
}

// Runs during static initialization, so the hooks are set before a screen opens.
[[maybe_unused]] const bool registered =
    ScreenHooks::checkHideTop.Set(&StaticModelController::CheckHideTop) && ScreenHooks::forgetTopBar.Set(&Forget);
}  // namespace

void StaticModelController::SetLabelState(Resource resource) {
  top->resource = resource;
  if (top->bar) top->bar->Show(resource);
}

// Only notes the wish; a standing bar is exchanged by the next ShowStaticMoudle.
void StaticModelController::DoChangeDisplayType(StaticTopType type) { top->design = type; }

void StaticModelController::CheckHideTop(const BaseController& screen) {
  const BaseController& bc = *WhoseBar(&screen);
  // The resource is reset only when the deciding screen changes, so an unmarked window that opens
  // and closes over a page leaves the page's choice alone.
  if (std::exchange(top->owner, &bc) != &bc) SetLabelState(ENERY);  // until the new screen asks for another one
  const auto& prefab = bc.Type().prefab;
  DoChangeDisplayType(prefab ? prefab->staticTopType : StaticTopType::OLD);
  // A set forceNoStaticTop beats the mark in both directions.
  const bool hide = bc.forceNoStaticTop.value_or(bc.Type().noStaticTop);
  Log::i("HideTop:" + bc.Name() + (hide ? ",HideStaticMoudle" : ",ShowStaticMoudle"));
  hide ? HideStaticMoudle() : ShowStaticMoudle();
}

void StaticModelController::ShowStaticMoudle() {
  if (!UIManager::instance()) return;
  top->shown = true;
  if (top->bar && top->built == top->design) {
    Place();
    return top->bar->Object().SetActive(true);
  }
  // Also reached while a load is under way: that one is made stale and a new one starts.
  Forget();
  Create();
}

void StaticModelController::HideStaticMoudle() {
  auto current = UIManager::getCurrUIController();
  // The charge screen keeps the bar; leaving before top->shown changes lets a bar still loading
  // appear too.
  if (current && current->Name() == kCharge) return;
  top->shown = false;
  if (top->bar) top->bar->Object().SetActive(false);
}
