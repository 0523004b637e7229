/*
 * Drives one screen's view through its life: load, show, cover, return and removal. DoInit finds a
 * template and hands it to Load, which builds the view, ties it to the controller and lets
 * EasyOnShow set it up. DoHide and DoShow then switch that view off and on, or may run DoInit
 * again where it is gone. Loading and hiding share covered_, so a hide that comes during a load
 * still takes effect. One appear or disappear tween at a time is held in turning_.
 */
#include "ui/BaseController.h"

#include "engine/Report.h"
#include "engine/Scenes.h"
#include "net/Log.h"
#include "ui/Frames.h"
#include "ui/MessageController.h"
#include "ui/Popups.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

// --- BaseView

void BaseView::InitBack() {
  if (controller) ScreenHooks::checkHideTop(*controller);
  InitData();
}
void BaseView::ClickBack() {
  if (controller) Rec<BaseController>(controller)->DoMoveBack(nullptr);
}
void BaseView::ClickHome() {
  if (controller) Rec<BaseController>(controller)->DoBackHome();
}
void BaseView::NoFunctionOnClick() { Dialog().Show(); }

// --- BaseController

void BaseController::BeforDoinit(Callback<> finished) {
  DoInit();
  // Runs as soon as DoInit returns, which for a remote template may be before the view exists.
  finished();
}

void BaseController::DoHide(bool isWin) {
  covered_ = !isWin;
  if (auto view = GetView()) view->Object().SetActive(isWin);
  else if (isWin) {
    UIManager::LockLoad();
    DoInit();
  }
  OnHide();
}

void BaseController::DoShow(Rec<BaseController> subMoudle, Rec<Counted>) {
  covered_ = false;
  auto view = GetView();
  if (!view) {
    Log::i("view null init " + Name());
    // No OnShow on this path: the load that DoInit starts calls it once the view is set up.
    if (!UIManager::IsLockedLoadModule(subMoudle)) DoInit();
    return;
  }
  view->Object().SetActive(true);
  Guarded("InitBack", [&] { view->InitBack(); });  // a fault in a screen doesn't keep it from coming back
  if (ViewType::Of(*view).noBackAppearEffect) TurnInFast();
  else TurnIn();
  OnShow();
}

void BaseController::DoDestory() {
  auto view = GetView();
  if (!view) return Log::i("DoDestory : view  is null ");
  if (view->ActiveAndEnabled()) TurnOutAndDestroy();
  else view->Object().Destroy();
}
void BaseController::DoDestoryImmediately() {
  if (auto view = GetView()) view->Object().DestroyNow();
}

void BaseController::DoMoveBack(Rec<Counted> obj) { UIManager::BackMoudle(this, std::move(obj)); }

void BaseController::DoBackHome() {
  Rec<BaseController> hub = ScreenType::Make("MainGameController");
  if (!hub) return Report("there is no MainGameController to go home to");
  auto go = [hub] {
    ClosePopups();
    if (Scenes::Current() == "Main") return UIManager::BackViewWithLoading(hub);
    UIManager::TurnNextMoudle(hub, nullptr);
    UIManager::LoadLevel("Main");
  };
  // On a true answer go is not run here. It was handed over and holds hub itself, so it doesn't
  // depend on this call's locals.
  if (!ScreenHooks::asksToSave(go)) go();
}

void BaseController::AfterShow() {
  if (!Type().noLoadingShow) UIManager::CloseMaskAtFrameEnd(*this);
  if (auto view = GetView(); view && forceParent) {
    view->Object().SetParent(forceParent.get());
    view->Object().SetLocalPosition({0, 0, 0});
  }
}

void BaseController::EndTween() {
  if (turning_) turning_->Destroy();
  turning_ = nullptr;
  leaving_ = false;
}
void BaseController::TurnIn() {
  EndTween();
  if (auto view = GetView()) turning_ = AppearEffect::Find(*view).TurnIn(view->Object());
}
void BaseController::TurnInFast() {
  Log::i("Turn in Fast " + Name());
  TurnIn();
  if (turning_) turning_->duration = 0.01f;
}
Ref<WidgetTween> BaseController::TurnOut() {
  EndTween();
  auto view = GetView();
  if (view && view->ActiveAndEnabled()) turning_ = AppearEffect::Find(*view).TurnOut(view->Object());
  return turning_;
}
void BaseController::TurnOutAndDestroy() {
  // A second call during the leaving tween would restart it through TurnOut, so it is ignored.
  if (leaving_ && turning_) return;
  auto view = GetView();
  if (!view || !view->ActiveAndEnabled()) return EndTween();
  if (TurnOut()) {
    // Set after TurnOut, because TurnOut calls EndTween, which clears the flag.
    leaving_ = true;
    turning_->onFinished.Add(On(&view->Object(), [o = &view->Object()] { o->Destroy(); }));
  } else {
    view->Object().Destroy();
  }
}

// --- IEasyBaseController

std::string IEasyBaseController::TemplatePath() const {
  if (auto& prefab = Type().prefab) return prefab->path;
  std::string word = Name();
  // 10 is the length of "Controller"; every occurrence goes, so ShopController gives
  // "Shop/Prefab_Shop".
  for (size_t at; (at = word.find("Controller")) != word.npos;) word.erase(at, 10);
  return word + "/Prefab_" + word;
}

void IEasyBaseController::DoInit() {
  // The callback's copy of this keeps the controller alive until a remote answer has come.
  Rec<BaseController> hold(this);
  auto& prefab = Type().prefab;
  const std::string path = RewritePath(TemplatePath());
  Log::i("Path" + path);
  covered_ = false;
  // Each load takes a new number. If DoInit runs twice before a remote answer, the loads are 1 and
  // 2; answer 1 finds load_ at 2 and is dropped.
  const int load = ++load_;
  ScreenHooks::checkHideTop(*this);
  if (path.empty()) {
    InitData();
    OnShow();
    AfterShow();
  } else if (prefab && prefab->loading == LoadingFrom::REMOTE) {
    // The scene's manager owns the answer: one that arrives in another scene is not this screen's any more.
    UIManager::LoadRemotePanel(path, On(UIManager::instance().get(), [hold, this, load, path](Rec<SceneObject> found) {
                                 if (load == load_) Load(found, path);
                               }));
  } else {
    Load(UIManager::FindPanel(path), path);
  }
}

void IEasyBaseController::Load(Rec<SceneObject> prototype, const std::string& path) {
  if (left_) return;
  if (!prototype) {
    Log::i(path + " go is null");
    return UIManager::OpeningFailed(this);
  }
  // Only after the template was found, so a failed load leaves the old view untouched here.
  if (auto old = GetView()) old->Object().Destroy();
  auto object = UIManager::AddPanel(prototype, Type().view);
  auto view = object->Get<BaseView>();
  if (!view) {
    Report("template " + path + " has no view for " + Name());
    object->Destroy();
    return UIManager::OpeningFailed(this);
  }
  // Both links must stand before EasyOnShow: the view's set-up reaches the top bar and the opening
  // fields through controller.
  SetView(view.get());
  view->controller = this;
  if (object->Get<WindowFrame>()) {
    UIManager::BringForward(*object, UIManager::kWindowDepth);  // it dims the top bar too
    // Opened like a full screen, it would stand before nothing.
    if (std::exchange(type, MoudleType::window) == MoudleType::module) UIManager::ShowBeforeWin(this);
  }
  UIManager::PutInOrder(*this);
  EasyOnShow(*view);
}

void IEasyBaseController::EasyOnShow(BaseView& view) {
  // Set-up code may destroy its own view; the hold keeps the object readable for the Gone test
  // below.
  Keep<BaseView> hold(&view);
  TurnIn();
  Guarded("InitView", [&] { view.InitViewExtend(); });  // a fault in a screen leaves no mask over it
  Guarded("OnShow", [&] { OnShow(); });
  AfterShow();
  loadViewFinish = true;
  // A DoHide during the load found no view to switch off and left covered_ set.
  if (covered_ && !view.Gone()) view.Object().SetActive(false);
}
