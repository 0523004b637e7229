/*
 * Keeps the stack of controllers and changes it by opening, going back and jumping down. Opening
 * passes the checks, raises the wait mask and starts routines that push and initialise the screen
 * over some frames; CloseMaskAtFrameEnd later ends the wait. Since other calls can come in
 * between, the routines check again who is on top or still on the stack. Going back first shows
 * what lies beneath, then closes, then tells the new top. The state outlives the scene, so
 * InitUIList can find the screen to reopen by its name.
 */
#include <algorithm>

#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "net/InnerSender.h"
#include "net/Log.h"
#include "state/Global.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

namespace {
constexpr int kLongestWaitForNextView = 25;  // fixed steps

struct Opening {
  Ref<BaseController> screen;
  double at;
};
struct Stack {
  std::vector<Rec<BaseController>> list;  // the last one is on top; the bottom one may be none
  bool exists = false;
  std::string nextSceneName;  // the screen to reopen in the next scene
  Rec<BaseModel> nextSceneObject;
  std::vector<Ref<BaseController>> opening;     // each raised the wait mask and does not show yet
  std::vector<Opening> opened;                  // on the stack, or on their way to it
  Rec<BaseController> closing, lockMoudleInit;  // during a Back: whose view was made again already
};
PerRun<Stack> stack;

// Such a controller can tell whether its view has loaded, which HideLater relies on.
bool IsTyped(const Rec<BaseController>& bc) { return dynamic_cast<IEasyBaseController*>(bc.get()); }
}  // namespace

// --- The list

const std::vector<Rec<BaseController>>& UIManager::UIList() { return stack->list; }
bool UIManager::Has(const BaseController* bc) {
  return bc && std::ranges::any_of(stack->list, [&](auto& other) { return other == bc; });
}

Rec<BaseController> UIManager::getCurrUIController() {
  if (!stack->exists) Log::i("UILIST is null");
  return stack->list.empty() ? nullptr : stack->list.back();
}

void UIManager::Push(const Rec<BaseController>& bc) {
  stack->exists = true;
  stack->list.push_back(bc);
  // One that is pushed again must not look as if it had left, or OpenMoudle would give it up.
  if (bc) bc->left_ = false;
}

void UIManager::Remove(const Rec<BaseController>& bc) {
  auto& list = stack->list;
  // Searches from the top, so of a controller that is listed twice the upper entry goes.
  auto at = std::ranges::find_if(list.rbegin(), list.rend(), [&](auto& other) { return other == bc; });
  // In a list of A, B, C with B wanted, the step forward and base() together point at B itself;
  // base() alone would point at C.
  if (at != list.rend()) list.erase(std::next(at).base());
  // Still listed further down, it has not left, and its wait goes on.
  if (!bc || Has(bc.get())) return;
  bc->left_ = true;
  if (Opened(bc.get())) UILoading::Close(UILoading::LOADINGRES);  // nobody will show it any more
}

void UIManager::Close(const Rec<BaseController>& bc) {
  // The temporary copy holds the controller during DoDestory, even if that call drops other
  // references to it.
  if (bc) Rec<BaseController>(bc)->DoDestory();
  Remove(bc);
}

int UIManager::IndexAboveBottom(const std::string& name) {
  auto& list = stack->list;
  // Takes the uppermost match and stops before index 0, so the bottom screen is never found.
  for (int i = static_cast<int>(list.size()) - 1; i > 0; --i)
    if (list[i] && list[i]->Name() == name) return i;
  return -1;
}

// The screen at the index stays; -1 closes the whole stack.
void UIManager::CloseAbove(int index) {
  while (static_cast<int>(stack->list.size()) > index + 1) Close(Rec<BaseController>(stack->list.back()));
}

Rec<BaseController> UIManager::Lowest(std::type_index type) {
  for (auto& bc : stack->list)
    if (const BaseController* c = bc.get(); c && typeid(*c) == type) return bc;
  return {};
}

// --- Opening

// Two taps may have asked the server before the first answer opened the screen: the second answer opens no other one.
bool UIManager::OpenedMeanwhile(BaseController& next) {
  // If Asked() gives 10.0 and a screen of this class was opened at 10.3, another one is refused;
  // one opened at 9.0 does not count.
  auto same = [&](const Opening& other) {
    const BaseController* screen = other.screen.get();
    return screen && screen != &next && typeid(*screen) == typeid(next) && other.at >= InnerSender::Asked();
  };
  std::erase_if(stack->opened, [](const Opening& other) { return !other.screen || other.screen->left_; });
  if (!next.Type().repeats && std::ranges::any_of(stack->opened, same)) return true;
  // One opening can pass this check twice, as from NextMoudle to NextMoudleForNewWin. It is
  // recorded once and never stands in its own way.
  if (!std::ranges::count(stack->opened, &next, [](const Opening& other) { return other.screen.get(); }))
    stack->opened.push_back({&next, Clock::Real()});
  return false;
}

bool UIManager::Refused(BaseController& next) {
  if (OpenedMeanwhile(next)) return true;
  if (!next.Type().appleIOSLimit || Global->ShowCharge()) return false;
  Toast("敬请期待");
  return true;
}

void UIManager::RaiseMask(BaseController& next) {
  if (!dynamic_cast<IEasyBaseController*>(&next) || next.Type().noLoadingShow) return;
  stack->opening.emplace_back(&next);
  UILoading::Show(UILoading::LOADINGRES);
}

Rec<BaseController> UIManager::NextMoudle(Rec<BaseController> next) {
  if (!next || !next->CheckModuleEnable() || !instance()) return {};
  if (Refused(*next)) return next;
  Rec<BaseController> top = getCurrUIController();
  const bool overWindow = top && top->type == MoudleType::window;
  // A window over a module takes the window's way; a window over another window goes the general
  // way below.
  if (next->type == MoudleType::window && top && !overWindow) {
    NextMoudleForNewWin(next);
    return next;
  }
  if (next->type == MoudleType::module) {
    // HidePrevious will take care of the top one alone, so a module that opens over a window first
    // hides everything under that window.
    if (overWindow) HideBeforeAll(top);
    ScreenHooks::hubTweensIn(true);
  }
  return NextMoudleForNewMoudleByMask(next);
}

Rec<BaseController> UIManager::NextMoudleForNewMoudleByMask(Rec<BaseController> next) {
  if (!instance()) return {};
  RaiseMask(*next);
  instance()->StartRoutine(OpenMoudle(next));
  return next;
}

Routine UIManager::OpenMoudle(Rec<BaseController> next) {
  Rec<BaseController> previous = getCurrUIController();
  // Pushed before the first wait, so that whoever asks in the same frame already sees it on top.
  Push(next);
  co_await EndOfFrame();
  // It may have been closed during the wait; initialising it now would show a screen that is no
  // longer on the stack.
  if (next->left_) co_return;
  next->DoInit();
  co_await EndOfFrame();
  HidePrevious(previous, next);
}

void UIManager::NextMoudleForNewWin(Rec<BaseController> next) {
  if (!next || !instance() || Refused(*next)) return;
  ScreenHooks::hubTweensIn(false);
  RaiseMask(*next);
  instance()->StartRoutine(OpenWindow(next));
}

Routine UIManager::OpenWindow(Rec<BaseController> next) {
  co_await EndOfFrame();
  // Whatever is on top by now goes into the background, which need not be what was there when the
  // window was asked for.
  if (auto top = getCurrUIController()) top->DoHide(true);
  co_await EndOfFrame();
  // Makes a window of it whatever type it had, before Push and DoInit can look at that.
  next->type = MoudleType::window;
  Push(next);
  next->DoInit();
}

Rec<BaseController> UIManager::NextMoudleForNewMoudle(Rec<BaseController> next) {
  Rec<BaseController> previous = getCurrUIController();
  Push(next);
  next->DoInit();
  // With an effect the old screen has to stay for a while; without one it goes at once, provided
  // the new one did not fail and leave during DoInit.
  if (AppearEffect::HasTurnInEffect()) HidePrevious(previous, next);
  else if (previous && Has(next.get())) previous->DoHide(false);
  return next;
}

Rec<BaseController> UIManager::NextMoudleImmediately(Rec<BaseController> next) {
  Rec<BaseController> previous = getCurrUIController();
  Push(next);
  next->DoInit();
  if (previous && Has(next.get())) previous->DoHide(false);
  return next;
}

Rec<BaseController> UIManager::ToNextMudelRemoveBefore(Rec<BaseController> next) {
  // Checked before the current screen is destroyed, although NextMoudle checks again.
  if (!next || !next->CheckModuleEnable() || Refused(*next)) return {};  // the current screen stays
  if (auto top = getCurrUIController()) {
    top->DoDestoryImmediately();
    Remove(top);
  }
  return NextMoudle(next);
}

// The old screen goes when the new one is there; its routine ends with its view.
void UIManager::HidePrevious(const Rec<BaseController>& previous, const Rec<BaseController>& next) {
  // The old screen is on top again if the new one failed to open, and then it must stay.
  if (!previous || previous == getCurrUIController() || !Has(previous.get())) return;
  if (next->type == MoudleType::window && previous->type == MoudleType::module) return;  // it stays visible
  auto view = previous->GetView();
  // The routine runs on the old view, so that has to be active; otherwise the screen is hidden
  // directly.
  if (IsTyped(next) && view && view->Object().Active()) view->StartRoutine(HideLater(next, previous));
  else previous->DoHide(false);
}

Routine UIManager::HideLater(Rec<BaseController> next, Rec<BaseController> previous) {
  Ref<WidgetTween> tween = previous->TurnOut();
  if (tween) {
    auto* typed = static_cast<IEasyBaseController*>(next.get());
    // Waits for at most 25 fixed steps, so a view that never loads can't keep the old screen
    // there. Without a tween there is no wait.
    for (int i = kLongestWaitForNextView; i > 0 && !typed->CheckLoadViewFinish(); --i) co_await FixedStep();
  }
  // The player may have come back to it in the meantime.
  if (previous != getCurrUIController()) previous->DoHide(false);
  if (!tween) co_return;
  tween->ResetToBeginning();  // it may show again under a window, without an effect of its own
  tween->Destroy();
}

// --- The wait mask

bool UIManager::Opened(const BaseController* bc) {
  // The number erased becomes the answer: none gives false.
  return std::erase_if(stack->opening, [&](auto& other) { return other == bc; });
}

void UIManager::CloseMaskAtFrameEnd(const BaseController& shown) {
  Opened(&shown);
  if (auto manager = instance()) manager->StartRoutine(CloseMask());
}
Routine UIManager::CloseMask() {
  co_await EndOfFrame();
  // A pending opening keeps the mask if it is on top or not yet pushed, as a window is during its
  // first frames. One that lies further down does not.
  for (auto& next : stack->opening)  // the mask belongs to a newer opening by now
    if (next && (next == getCurrUIController().get() || !Has(next.get()))) co_return;
  UILoading::Close(UILoading::LOADINGRES);
}

void UIManager::OpeningFailed(Rec<BaseController> bc) {
  UILoading::Close(UILoading::LOADINGRES);
  // Taken off the pending ones first, so that Remove, which follows in both cases, doesn't close
  // the mask a second time.
  Opened(bc.get());
  if (bc == getCurrUIController()) BackMoudle(bc);
  else Remove(bc);
}

// --- Going back

void UIManager::LockLoad() { stack->lockMoudleInit = stack->closing; }
// True between LockLoad and the end of BackMoudle, for the controller being closed; outside a Back
// the lock is empty.
bool UIManager::IsLockedLoadModule(const Rec<BaseController>& bc) {
  return stack->lockMoudleInit && stack->lockMoudleInit == bc;
}

void UIManager::BackMoudle(Rec<BaseController> sub, Rec<Counted> obj) {
  stack->closing = sub;
  // While it is still on the stack its place tells what lies under it, so this has to come before
  // Close.
  ShowBeforeWin(sub);
  Close(sub);
  // Asks for the top anew, since making the lower screens again may have removed some.
  if (auto top = getCurrUIController()) top->DoShow(sub, std::move(obj));
  stack->closing = stack->lockMoudleInit = nullptr;
}

void UIManager::BackModuleFromWin(Rec<BaseController> sub) {
  ShowBeforeWin(sub);
  Close(sub);
  if (auto top = getCurrUIController()) ScreenHooks::checkHideTop(*top);  // the window may have hidden the bar
}
void UIManager::BackUIMainGameView() {
  if (auto top = getCurrUIController()) top->DoBackHome();
}

void UIManager::ShowBeforeWin(const Rec<BaseController>& bc) {
  const auto list = stack->list;  // a screen that cannot be made again leaves the stack
  auto at = std::ranges::find_if(list, [&](auto& other) { return other == bc; });
  if (!bc || at == list.end()) return;
  while (at != list.begin()) {
    const Rec<BaseController>& under = *--at;
    if (!under) continue;
    under->DoHide(true);
    // With modules M1 and M2 under windows W1 and W2, going back from W2 reaches W1 and M2 and
    // leaves M1 alone. A module that dropped out on the way doesn't count, and the search goes on
    // below it.
    if (under->type == MoudleType::module && Has(under.get())) return;
  }
}

void UIManager::HideBeforeAll(const Rec<BaseController>& bc) {
  const auto list = stack->list;
  auto at = std::ranges::find_if(list, [&](auto& other) { return other == bc; });
  if (!bc || at == list.end()) return;
  // The step forward is undone by the first step back, so the screen itself is hidden first and
  // then those below.
  for (++at; at != list.begin();)
    if (const Rec<BaseController>& hidden = *--at) hidden->DoHide(false);
}

Rec<BaseController> UIManager::JumpTo(const std::string& name, Rec<BaseModel> handedBack) {
  const int index = IndexAboveBottom(name);
  if (index < 0) return {};
  // Closing from the top leaves the index valid.
  CloseAbove(index);
  Rec<BaseController> found = stack->list[index];
  found->DoShow(nullptr, handedBack);
  return found;
}

Rec<BaseController> UIManager::ToMoudle(const std::string& name, Rec<BaseModel> model) {
  const int index = IndexAboveBottom(name);
  if (index < 0) return {};
  CloseAbove(index);
  Rec<BaseController> found = stack->list[index];
  found->DoinitBack(std::move(model));
  // A window doesn't fill the screen by itself, so what lies under it has to be visible too.
  if (found->type == MoudleType::window) ShowBeforeWin(found);
  return found;
}

// Takes the upper screens off without DoDestory and shows nothing, which leaves both to the
// caller.
Rec<BaseController> UIManager::DropAbove(const std::string& name) {
  const int index = IndexAboveBottom(name);
  if (index < 0) return {};
  while (static_cast<int>(stack->list.size()) > index + 1) Remove(Rec<BaseController>(stack->list.back()));
  return stack->list[index];
}

void UIManager::ToNextModleAndRemoeModleByCnt(std::vector<std::type_index> close, std::type_index next) {
  auto isOf = [](const Rec<BaseController>& bc, std::type_index type) {
    const BaseController* c = bc.get();
    return c && typeid(*c) == type;
  };
  for (std::type_index type : close) {
    const auto list = stack->list;
    // Finds one screen for each entry, so a class that is listed twice loses its two topmost
    // screens.
    auto at = std::find_if(list.rbegin(), list.rend(), [&](auto& bc) { return isOf(bc, type); });
    if (at != list.rend()) Close(*at);
  }
  // Goes through a copy, because InitView may open or close screens.
  for (const Rec<BaseController>& bc : std::vector(stack->list))
    if (isOf(bc, next))
      if (auto view = bc->GetView()) {
        view->Object().SetActive(true);
        view->InitView();
      }
}

// --- Reopening after a scene change

void UIManager::TurnBackScene(const std::string& name, Rec<BaseModel> model) {
  stack->nextSceneName = name;
  stack->nextSceneObject = std::move(model);
}
void UIManager::TurnNextMoudleLater(const Rec<BaseController>& next, Rec<BaseModel> model) {
  TurnBackScene(next->Name(), std::move(model));
}
void UIManager::TurnNextMoudle(Rec<BaseController> next, Rec<BaseModel> model) {
  // Just pushed, not initialised: InitUIList finds it by name in the next scene, and ToMoudle sets
  // it up there. It needs an entry below it, since the bottom one is not searched.
  Push(next);
  TurnNextMoudleLater(next, std::move(model));
}

void UIManager::InitUIList() {
  // What was still opening belonged to the scene before and must not hold up the mask in this one.
  stack->opening.clear();
  Log::i(stack->nextSceneName + "--是否是从上一个场景跳转过来:" + (stack->nextSceneName.empty() ? "no" : "yes"));
  if (!stack->nextSceneName.empty() && IndexAboveBottom(stack->nextSceneName) > 0) {
    // Both are taken out before the call, so a screen that names another target while it opens
    // doesn't have it wiped.
    const std::string name = std::exchange(stack->nextSceneName, "");
    ToMoudle(name, std::exchange(stack->nextSceneObject, nullptr));
    return;
  }
  if (!instance()->isInGame) CreateFirstMoudle(ScreenHooks::firstScreen());
  else if (!stack->exists) Push(nullptr);  // a game scene that was started directly
  stack->nextSceneObject = nullptr;
}

void UIManager::CreateFirstMoudle(Rec<BaseController> first) {
  // Whatever an earlier session left goes first, so the new screen becomes the bottom one.
  ClearMoudle();
  if (!first) return;
  Push(first);
  first->DoInit();
}

void UIManager::ClearMoudle() {
  CloseAbove(-1);
  ScreenHooks::forgetTopBar();
}
