/*
 * Takes the server's push of limited packages, notes that new ones came, stores them and moves the
 * player's limitTimes up to their latest end.
 */
#include "features/activities/ActivityMgr.h"

#include "engine/Texts.h"
#include "entities/LastingInfo.h"
#include "entities/PlayerExtra.h"
#include "net/session/PushedData.h"
#include "state/UserInstance.h"

void ActivityMgrState::refreshCountDownTimes(const List<CountDownTimes>& list) {
  countDownTimes = list;
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra || !extra->lastingInfo) return;
  // A reference: the loop writes into the player's own data. An end that can't be parsed counts as
  // 0.
  int64_t& latest = extra->lastingInfo->limitTimes;
  for (const Rec<CountDownTimes>& package : list)
    latest = std::max(latest, Texts::ParseOr<int64_t>(package->endTime, 0));
}

namespace {
const PushedData limits([](PushDefault& pushes) {
  pushes.PushLimitActivitiesByRMB([](const List<CountDownTimes>& list) {
    ActivityMgr->isTriggeerLimit = true;
    ActivityMgr->refreshCountDownTimes(list);
  });
});
}  // namespace
