#pragma once
#include "engine/ui/Label.h"
#include "entities/Award.h"
#include "net/List.h"
#include "state/AwardText.h"

// Things that the player gets and pays, as many screens show them.

// The pop-up of things obtained, then what follows it.
void ShowAwards(const List<Award>& awards, Callback<> then = {});
inline void ShowAwards(std::string_view text, Callback<> then = {}) {
  ShowAwards(AwardText::stringToAwardList(text), std::move(then));
}

// A claim: the request answers with what was obtained, the pop-up shows it, and then the view loads itself anew.
//   ReqTask().Receive(Claimed(this, &TaskView::Load), taskId);
//   ReqGift().Take(Claimed(this, &GiftView::Load, gift->awards), gift->id);   the request answers something else
template <class View, class M>
auto Claimed(View* view, M reload) {
  return On(view, [view, reload](const List<Award>& awards) { ShowAwards(awards, On(view, reload)); });
}
template <class View, class M>
auto Claimed(View* view, M reload, List<Award> awards) {
  return On(view, [view, reload, awards] { ShowAwards(awards, On(view, reload)); });
}

// "12/30" on a label, red as long as it is not enough. True when it is.
bool ShowCost(const Ref<Label>& label, int64_t have, int64_t need);

// Asks before `ok` runs, but only until the player has once agreed during this login. The key names what is agreed to.
void AskOncePerLogin(const std::string& key, const std::string& question, Callback<> ok);
