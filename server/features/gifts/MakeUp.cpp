/*
 * Counts today's victories as they are heard of, and at a new day moves them to yesterday and
 * marks a sum as due. The first look after that, be it a query, a claim or the red point, turns
 * missed tasks and unused runs into award texts, each split into a free part and one for the card.
 * Claims then only mark parts in that stored state and pay out its texts.
 */
#include "requests/ReqQuest.h"
#include "server/features/challenges/GoldAndExp.h"
#include "server/features/gifts/Missed.h"
#include "server/features/tasks/Quests.h"
#include "server/game/Activities.h"
#include "server/game/Feature.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"

// What yesterday's tasks, and the battles for gold and experience, would have paid.
namespace server {
namespace {
using Second = PlayerSecondAward;
constexpr const char* kDue = "makeUp.due";

const Activity makeUp({.id = ActivityControl::TYPE_任务补领, .name = "任务补领"});

// Victories of a day, by the gate's module.
int32_t& Wins(Account& me, const std::string& module, bool today) {
  return me.kept.Get<int32_t>((today ? "makeUp.today" : "makeUp.yesterday") + module);
}
const Hears wins([](Account& me, Deed deed, int64_t times, int) {
  if (deed != Deed::FoughtGold && deed != Deed::FoughtExp) return;
  Wins(me, deed == Deed::FoughtGold ? "Gold" : "Exp", true) += static_cast<int32_t>(times);
});
// Today's count is emptied in either case, but becomes yesterday's only if exactly one day has
// passed. Three victories stay 3 with days == 1; with days == 2 they are older than yesterday,
// which then had none.
const NewDay begins([](Account& me, int days) {
  for (const char* module : {"Gold", "Exp"}) {
    const int won = std::exchange(Wins(me, module, true), 0);
    Wins(me, module, false) = days == 1 ? won : 0;
  }
  me.kept.Get<bool>(kDue) = true;
});

// Pays the runs between yesterday's victories and the gate's limit: with a limit of 3 and 1
// victory, two runs. Gates above his present level are left out, and at or over the limit nothing
// is added.
List<Award> MissedRuns(Account& me) {
  List<Award> missed;
  for (const Rec<ChallengeDefine>& gate : XmlSysConfig::ChallengeDefineList()) {
    if ((gate->module != "Gold" && gate->module != "Exp") || me.player->level < gate->enterLimit) continue;
    for (int i = Wins(me, gate->module, false); i < gate->timesLimit; ++i)
      for (const Rec<Award>& award : Challenges::OneRun(me, *gate)) missed.push_back(award);
  }
  return missed;
}

// Summed up when it is first looked at on a day: by then all else has begun anew.
Rec<Second> StateOf(Account& me) {
  // A reference into what is kept, so the new state assigned below is stored at once.
  Rec<Second>& state = me.kept.Get<Rec<Second>>("makeUp.state");
  // The mark is cleared as it is read, so one new day leads to one sum. Summing again would forget
  // which parts were taken.
  const bool due = std::exchange(me.kept.Get<bool>(kDue), false);
  if (state && !due) return state;
  state = New<Second>();
  state->normalType = state->copyType = Second::NO_DATA;
  if (!due) return state;
  if (const List<Award> tasks = Quests::Missed(me); me.player->level >= Second::OPENG_LEVEL && !tasks.empty()) {
    state->normalType = Second::TYPE_AWARD_NONE;
    state->normaAward = Missed::PartOf(tasks, Missed::Free);
    state->normalExtralAward = Missed::PartOf(tasks, Missed::ForCard);
  }
  if (const List<Award> runs = MissedRuns(me); me.player->level >= Second::OPENG_COPY_LEVEL && !runs.empty()) {
    state->copyType = Second::TYPE_AWARD_NONE;
    state->copyAward = Missed::PartOf(runs, Missed::Free);
    state->copyExtralAward = Missed::PartOf(runs, Missed::ForCard);
  }
  return state;
}

std::tuple<Rec<Second>, List<Award>> Take(Account& me, int kind) {
  const Rec<Second> state = StateOf(me);
  // The kind also indexes the texts below, so it must be checked before that.
  if (kind < Second::GET_TYPE_NORMAL_70 || kind > Second::GET_TYPE_COPY_30) throw Refused{Quests::NotYet, ""};
  const bool runs = kind >= Second::GET_TYPE_COPY_70;
  // Even kinds are the free part, odd ones that for the card. Kind 3 leaves 1, so it needs the
  // card and pays copyExtralAward.
  const auto part = static_cast<Missed::Part>(kind % 2);
  // Refuses by throwing, so it has to come before anything is given.
  Missed::Take(me, runs ? state->copyType : state->normalType, part);
  const std::string* texts[] = {&state->normaAward, &state->normalExtralAward, &state->copyAward,
                                &state->copyExtralAward};
  return {state, me.GiveText(*texts[kind])};
}

const Feature missed(
    [](Functions& f) {
      f.On(&ReqQuest::ReceiveSecondAward,
           [](Account& me) { return std::tuple(StateOf(me), Missed::DaysOfCard(me), Missed::Card()); });
      f.On(&ReqQuest::GetSecondAward, &Take);
    },
    [](Account& me, Prepared as) { me.kept.Get<bool>(kDue) = as != Prepared::New; });

const RedPoints point([](Account& me, RedPointInfo& shows) {
  // Asking for the red point may itself be the first look of the day and make the sum.
  const Rec<Second> state = StateOf(me);
  const bool card = Missed::DaysOfCard(me) >= 0;
  // A free part not yet taken is enough; the other part counts only while he has the card. Below 0
  // there is nothing to take.
  auto waits = [&](int taken) {
    return taken >= 0 && (!(taken & Second::TYPE_AWARD_FREE) || (card && !(taken & Second::TYPE_AWARD_PAY)));
  };
  shows.hasSecondAwardRedPoint = waits(state->normalType) || waits(state->copyType);
});
}  // namespace
}  // namespace server
