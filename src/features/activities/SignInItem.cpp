/*
 * Fills one day of the calendar from its award and state, then wires the taps if the caller wants
 * them.
 */
#include "features/activities/SignInItem.h"

#include "state/DisplayHelper.h"

COMPONENT(SignInItem);

void SignInItem::InitSignInItem(const SignInAward& award, int day, State state, Callback<int> tapped) {
  // Indexed by State, so the names must stay in the order Coming, Signed, Today, Missed.
  constexpr const char* kPapers[] = {"day", "day_signed", "day_today", "day_missed"};
  paper->SetName(kPapers[state]);
  signInTitleDays->SetText("第" + std::to_string(day) + "天");
  signInpropIcon->Show(New<Award>(award));
  signInpropIcon->SetAlpha(state == Signed ? .5f : 1);
  signInCheckMark->SetActive(state == Signed);
  signInVip->SetActive(award.vipLevel > 0);
  signInlbVip->SetText("v" + std::to_string(award.vipLevel) + "双倍");
  DisplayHelper::ShowRedPoint(&Object(), state == Today || state == Missed);
  if (!tapped) return;  // the icon shows its tips
  // The icon and the cell around it both report the day.
  signInpropIcon->OnTap([tapped, day] { tapped(day); });
  Get<TapArea>()->onClick.Set([tapped, day] { tapped(day); });
}
