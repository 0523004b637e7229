/*
 * Ties a pop-up to the screen that is on top when it opens. At each late update it is closed if
 * that screen has left the stack, set aside while a later screen with a view covers it, and shown
 * again afterwards.
 */
#include "engine/PerRun.h"
#include "ui/EasySmallController.h"
#include "ui/Popups.h"

// Pop-ups follow the screens under them.

namespace {
PerRun<std::vector<Ref<EasySmallView>>> popups;

// A later screen without a view is still loading: until it shows, what is open stays.
bool Covered(const Rec<BaseController>& screen) {
  const auto& list = UIManager::UIList();
  return std::any_of(list.rbegin(), std::ranges::find(list.rbegin(), list.rend(), screen),
                     [](auto& later) { return later && later->GetView(); });
}
}  // namespace

void UIManager::LateUpdate() {
  std::erase_if(*popups, [](auto& popup) { return !popup; });
  // Goes through a copy, because closing one may run code that opens another and changes the list.
  for (const Ref<EasySmallView>& popup : std::vector(*popups))
    if (popup) popup->FollowScreen();
}

void ClosePopups() {
  for (const Ref<EasySmallView>& popup : std::vector(*popups))
    if (popup && popup->BelongsToScreen()) popup->CloseWindow();
}

void EasySmallView::BelongToScreen() {
  const auto& screens = UIManager::UIList();
  under_ = screens.empty() || ViewType::Of(*this).overAll ? nullptr : screens.back();
  aside_ = false;
  if (!std::ranges::count(*popups, this)) popups->emplace_back(this);
}

void EasySmallView::FollowScreen() {
  if (!under_) return;
  if (!UIManager::Has(under_.get())) return CloseWindow();
  const bool covered = Covered(under_);
  // One that was already hidden for another reason is not marked as set aside, so it isn't shown
  // later by mistake.
  if (covered == aside_ || (covered && !Object().ActiveSelf())) return;
  aside_ = covered;
  Object().SetActive(!covered);
}

void EasySmallView::InitWindow() {
  BelongToScreen();
  AppearEffect::FindForce(*this).EasyTurnIn(Object(), oldEffect);
}

void EasySmallView::CloseWindow() {
  // Keeps the view alive until AfterWindowClosed has run.
  Keep<EasySmallView> hold(this);
  // Without a screen, FollowScreen leaves the window alone while it turns out.
  under_ = nullptr, aside_ = false;
  AppearEffect::FindForce(*this).EasyTurnOut(Object(), oldEffect);
  AfterWindowClosed();
}
