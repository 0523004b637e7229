/*
 * Fills the one message box and decides which request may have it. Most requests pass through One
 * or Two, which get the box from view(), compare levels, and then set texts, buttons and handlers;
 * the box's click methods later run a handler through Answer. Since an open box is used again,
 * each request has to undo what the one before it left. Code that reaches the box through Hooks
 * can offer the charge screen or ask a question that is repeated until it is answered.
 */
#include "ui/MessageController.h"

#include <unordered_map>

#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "entities/PlayerExtra.h"
#include "state/DbArchive.h"
#include "state/Global.h"
#include "state/Hooks.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessagerView.h"
#include "ui/MsgToastController.h"
#include "ui/PropItem.h"
#include "ui/ScreenHooks.h"
#include "ui/ScreenNamed.h"

POPUP(MessagerView, OverAll, AppearEffect(SHRINK, true));

// --- The box

void MessagerView::InitView() { Open(UIManager::kMessageDepth); }

void MessagerView::SetPrompt(bool on) {
  lbTitle->Object().SetActive(!on);
  lbcontent->Object().SetActive(!on);
  defaultPrompt->SetActive(on);
}
// Also clears what an earlier request left in the box, the default prompt and the award list.
// SetAwards therefore has to come after it.
void MessagerView::SetTexts(const std::string& title, const std::string& content) {
  SetPrompt(false);
  list->SetActive(false);
  lbTitle->SetText(title.empty() ? "提示" : title);
  lbcontent->SetText(content);
}

void MessagerView::SetAwards(const List<Award>& awards) {
  list->SetActive(true);
  FillGrid<PropItem>(grid, goItem, awards, [](PropItem& item, const Rec<Award>& award) { item.Show(award); });
}

// A single button is btnKnow, not btnOK; ClickOut relies on this to tell a plain message from a
// choice. Three buttons are the usual two and btnSweep.
void MessagerView::SetButtons(int count) {
  btnKnow->Object().SetActive(count == 1);
  btnOK->Object().SetActive(count > 1);
  btnCancel->Object().SetActive(count > 1);
  btnSweep->Object().SetActive(count > 2);
}

void MessagerView::ClickOK() { Answer(actionOK); }
void MessagerView::ClickNot() { ClickOK(); }
void MessagerView::ClickCancel() { Answer(actionCancel); }
void MessagerView::ClickSweep() {
  Answer([] { ScreenHooks::playAd(ScreenHooks::kSweepAd); });
}
// A tap beside the box counts as OK if there is just one button. Where there is a choice it
// answers nothing.
void MessagerView::ClickOut() {
  if (btnKnow->Object().Active()) ClickOK();
  else Hesitate();
}

// --- Requests

Ref<MessagerView> MessageController::view() {
  // The box last used serves again only while its MessageEnabled holds; after that a new panel is
  // requested.
  if (_view && _view->MessageEnabled) return _view;
  auto box = UIManager::ShowPanel("Common/Prefab_Messager");
  return _view = box ? box->Get<MessagerView>() : nullptr;
}

bool MessageController::IsOpen() const { return _view && _view->MessageEnabled; }
void MessageController::Withdraw(const std::string& content) {
  // Compares the text because another request may have taken over the box since, and that message
  // must stay.
  if (IsOpen() && _view->lbcontent->Text() == content) _view->Withdraw();
}

void MessageController::One(int level, const std::string& title, const std::string& content, Callback<> actionOK) {
  auto box = view();
  // A box at kStays refuses even a request of its own level. Below that equal levels replace each
  // other, while an ordinary request (0) is refused by a box at kRetry (8).
  if (!box || box->level >= kStays || box->level > level) return;
  box->InitView();
  box->SetTexts(title, content);
  box->SetButtons(1);
  box->actionOK = std::move(actionOK);
}

void MessageController::Two(int level, const std::string& title, const std::string& content, const std::string& ok,
                            const std::string& cancel, Callback<> actionOK, Callback<> actionCancel) {
  auto box = view();
  // Only a higher level refuses here, so unlike in One a request at kStays can replace a box at
  // kStays.
  if (!box || box->level > level) return;
  // Later requests are measured against this level.
  box->level = level;
  box->InitView();
  if (!ok.empty()) box->btnOK->SetText(ok);
  if (!cancel.empty()) box->btnCancel->SetText(cancel);
  box->SetTexts(title, content);
  box->SetButtons(2);
  box->actionOK = std::move(actionOK), box->actionCancel = std::move(actionCancel);
}

void MessageController::Show(const std::string& title, const std::string& content, Callback<> actionOK) {
  One(kOrdinary, title, content, std::move(actionOK));
}
void MessageController::ShowPro(const std::string& content, Callback<> actionOK) {
  One(kStays, "", content, std::move(actionOK));
}
void MessageController::Show(const std::string& title, const std::string& content, Callback<> actionOK,
                             Callback<> actionCancel) {
  Two(kOrdinary, title, content, "", "", std::move(actionOK), std::move(actionCancel));
}
void MessageController::Show(const std::string& title, const std::string& content, const std::string& ok,
                             const std::string& cancel, Callback<> actionOK, Callback<> actionCancel) {
  Two(kOrdinary, title, content, ok, cancel, std::move(actionOK), std::move(actionCancel));
}
void MessageController::ShowPro(const std::string& title, const std::string& content, Callback<> actionOK,
                                Callback<> actionCancel, int level) {
  Two(level, title, content, "确定", "退出", std::move(actionOK), std::move(actionCancel));
}
void MessageController::ShowPro(const std::string& title, const std::string& content, Callback<> actionOK,
                                Callback<> actionCancel, const std::string& ok, const std::string& cancel, int level) {
  Two(level, title, content, ok, cancel, std::move(actionOK), std::move(actionCancel));
}

void MessageController::Show() {
  auto box = view();
  if (!box) return;
  box->InitView();
  box->SetPrompt(true);
  box->SetButtons(1);
}

// Takes over an open box whatever its level, as nothing is compared here.
void MessageController::Show(const std::string& title, const List<Award>& awards) {
  auto box = view();
  if (!box) return;
  box->InitView();
  box->SetTexts(title, "");
  box->SetAwards(awards);
  box->SetButtons(1);
  // An open box may still hold the handler of the request that it showed before; the button would
  // run that one.
  box->actionOK = {};
}

void MessageController::ShowADSweep(const std::string& title, const std::string& content, Callback<> actionOK,
                                    Callback<> actionCancel, bool isADSweep) {
  // Without isADSweep nothing is shown, and no box is created either.
  auto box = isADSweep ? view() : nullptr;
  if (!box) return;
  // Passing the box's own level gets the request through the check in Two and leaves the level as
  // it was.
  Two(box->level, title, content, "查看VIP", "取消", std::move(actionOK), std::move(actionCancel));
  const auto& extra = UserInstance::instance->playerExtra;
  // Has to follow Two, which sets two buttons.
  if (extra && extra->isOpenAd) box->SetButtons(3);
}

void MessageController::ShowChargeDialog(const std::string& text, int panelType, const std::string& okLabel,
                                         const std::string& errorLabel) {
  // The lambda copies panelType, as it runs only when the player presses the button, after this
  // method has returned.
  auto charge = [panelType] { ScreenNamed("ChargeAndVIPController").With("gotoPanel", panelType).Open(); };
  OfferCharge(errorLabel, "钻石不足", text, okLabel, charge);
}

void MessageController::OfferCharge(const std::string& missing, const std::string& title, const std::string& text,
                                    const std::string& okLabel, Callback<> open) {
  // Where charging is hidden the player gets just the short line, and the open callback is
  // dropped.
  if (!Global->ShowCharge()) return Toast(missing);
  Show(title, text, okLabel, "取消", std::move(open), {});
}

namespace {
// The version for Hooks: its title serves both as the heading of the box and as the line shown
// where charging is hidden.
void OfferCharge(const std::string& text, const std::string& button, const std::string& title) {
  Dialog().OfferCharge(title, title, text, button, [] { Hooks::OpenCharge(); });
}

constexpr double kFree = 6;  // seconds in which the player can do something else before the same question comes again
// Keyed by the text, so questions with the same wording share one pause, whoever asks them.
PerRun<std::unordered_map<std::string, double>> answeredAt;

// Another message may take the box before it is answered: then it comes again after that one.
Routine AskUntilAnswered(std::string text, Callback<> onOk) {
  MessageController& box = Dialog();
  // Shared with the handler in the box, which lives apart from this routine. If another request
  // replaces that handler, this stays false and the loop asks again.
  auto answered = std::make_shared<bool>(false);
  auto last = answeredAt->find(text);
  // A text without an entry does not wait for the clock. One whose asking ended at second 100
  // comes again at 106 at the earliest, and then only when no box is open.
  const double from = last == answeredAt->end() ? 0 : last->second + kFree;
  do {
    while (box.IsOpen() || Clock::Real() < from) co_await NextFrame();
    // The owner of the callback may have gone during the wait; then there is nobody left to ask
    // for.
    if (!onOk.GetOwner().Lives()) break;
    // No frame passes between the check that no box is open and this call, so it does not push
    // another message aside.
    box.Show(text, [answered, onOk] { *answered = true, onOk(); });
    const Ref<MessagerView> asked = box.view();
    // Waits for the box to close, whether by an answer to this question or to one that took its
    // place.
    do co_await NextFrame();
    while (asked && asked->MessageEnabled);
  } while (!*answered && onOk.GetOwner().Lives());
  (*answeredAt)[text] = Clock::Real();
}
// The variable exists for its initialiser, which sets the hooks at program start; the second is
// set only if setting the first returns true.
[[maybe_unused]] const bool registered =
    Hooks::OfferCharge.Set(&OfferCharge) && Hooks::AskOk.Set([](const std::string& text, Callback<> onOk) {
      // The routine runs on PersistInstance, not on the asker, which is why it checks for itself
      // whether the owner of onOk still lives.
      PersistInstance::Instance().StartRoutine(AskUntilAnswered(text, std::move(onOk)));
    });
}  // namespace
