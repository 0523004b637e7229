/*
 * Moves one stored status from Ready to Taken when the gift is claimed, and answers queries with
 * the gift read from the tables. The red point follows the same status, so it goes out with the
 * claim.
 */
#include "requests/ReqOrder.h"
#include "server/features/activities/Packs.h"
#include "server/game/RedPoints.h"

// What the first payment brings, once.
namespace server {
namespace {
enum FirstCharge { NotYet, Ready, Taken };
constexpr int kNotYet = 10011, kTaken = 60002;

List<Award> Pack() { return ReadAwards(AwardRows(AwardConfig::TYPE_FIRST_CHARGE)[0]->lootInfo); }

std::tuple<List<Award>, Rec<Vip>> Receive(Account& me) {
  Vip& vip = *me.extra->vip;
  // Anything but Ready is refused; the code tells a gift already taken from one not yet earned.
  if (vip.firstCharge != Ready) throw Refused{vip.firstCharge == Taken ? kTaken : kNotYet, ""};
  // Marked before the answer is built, so that the status sent along is already Taken.
  vip.firstCharge = Taken;
  return {me.Give(Pack()), me.extra->vip};
}

const Feature firstCharge(
    [](Functions& f) {
      f.On(&ReqOrder::QueryFirstCharge, [](Account&) { return Pack(); });
      f.On(&ReqOrder::QueryFirstChargeAndStatus, [](Account& me) { return std::tuple(Pack(), me.extra->vip); });
      f.On(&ReqOrder::ReceiveFirstCharge, &Receive);
    },
    [](Account& me, Prepared as) {
      if (as != Prepared::New) me.extra->vip->firstCharge = Ready;
    });

const RedPoints point([](Account& me, RedPointInfo& shows) {
  shows.hasFirstChargeAward = me.extra->vip->firstCharge == Ready;
});
}  // namespace
}  // namespace server
