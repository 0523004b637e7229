#include "requests/ReqReback.h"
#include "server/features/activities/Packs.h"
#include "server/features/gifts/Missed.h"
#include "server/game/Activities.h"
#include "server/game/RedPoints.h"

// Whoever comes back after a week finds what has waited for him.
namespace server {
namespace {
using Reback = PlayerRebackAwards;
constexpr int kWeek = 7, kMostDays = 15;  // that are paid

Rec<Reback>& StateOf(Account& me) { return me.kept.Get<Rec<Reback>>("returning"); }
int32_t& Ago(Account& me) { return me.kept.Get<int32_t>("returning.ago"); }  // days since he came back

// What the client goes by: below 0 there is nothing, at 0 the hub greets him.
void Tell(Account& me) {
  const Rec<Reback>& state = StateOf(me);
  constexpr int kNobody = -1, kGreeted = 2;
  me.extra->returnBackType = !state ? kNobody : state->status & Reback::TYPE_AWARD_FREE ? kGreeted : 0;
}
const Activity returning({.id = ActivityControl::TYPE_回归奖励, .name = "回归奖励", .order = 6}, &Tell);

void Return(Account& me, int days) {
  auto state = New<Reback>();
  state->freeDays = state->vipDays = days;
  List<Award> waited = ReadAwards(AwardRows(AwardConfig::TYPE_回归奖励)[0]->lootInfo);
  for (const Rec<Award>& award : waited) award->num *= std::min(days, kMostDays);
  state->moreAwards = Missed::PartOf(waited, Missed::Free);
  state->lessAwards = Missed::PartOf(waited, Missed::ForCard);
  StateOf(me) = state;
  Ago(me) = 0;
}
// The greeting ends when all is taken; after a week the free part is enough, unless he has the card for the other one.
bool IsOver(Account& me) {
  const int taken = StateOf(me)->status;
  return taken == Reback::TYPE_AWARD_ALL ||
         (taken & Reback::TYPE_AWARD_FREE && Ago(me) >= kWeek && Missed::DaysOfCard(me) < 0);
}
const NewDay day([](Account& me, int days) {
  Ago(me) += days;
  if (days >= kWeek && me.player->level >= Reback::OPEN_LEVEL) Return(me, days);
  else if (StateOf(me) && IsOver(me)) StateOf(me) = nullptr;
  Tell(me);
});

std::tuple<Rec<Reback>, List<Award>> Take(Account& me, int part) {
  const Rec<Reback> state = StateOf(me);
  if (!state || (part != Missed::Free && part != Missed::ForCard)) throw Refused{20021, ""};
  Missed::Take(me, state->status, static_cast<Missed::Part>(part));
  Tell(me);
  return {state, me.GiveText(part == Missed::Free ? state->moreAwards : state->lessAwards)};
}

const Feature welcome(
    [](Functions& f) {
      f.On(&ReqReback::QueryRebackAwards, [](Account& me) {
        const Rec<Reback> state = StateOf(me) ? StateOf(me) : New<Reback>();
        return std::tuple(state, Missed::DaysOfCard(me), Missed::Card());
      });
      f.On(&ReqReback::GetRebackAwards, &Take);
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::Level120) Return(me, 12), Tell(me);
    });

const RedPoints point([](Account& me, RedPointInfo& shows) {
  const Rec<Reback>& state = StateOf(me);
  shows.haseReturnBackRedPoint = state && (!(state->status & Reback::TYPE_AWARD_FREE) ||
                                           (!(state->status & Reback::TYPE_AWARD_PAY) && Missed::DaysOfCard(me) >= 0));
});
}  // namespace
}  // namespace server
