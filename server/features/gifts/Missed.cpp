/*
 * Splits missed awards into two parts, keeps what was taken as bits of one number, and reads from
 * the card's end how long it still lasts.
 */
#include "server/features/gifts/Missed.h"

#include "server/features/shop/Shop.h"
#include "server/game/Days.h"

namespace server {
static constexpr int kTaken = 60002, kNoCard = 10013;

std::string Missed::PartOf(const List<Award>& missed, Part part) {
  constexpr int kAll = 100, kFreePercent = 70;
  return WriteAwards(missed, [part](int64_t all) {
    // Rounded up, with the rest as the difference, so both parts add up to the whole: 5 becomes 4
    // and 1, and a single thing is 1 and 0.
    const int64_t free = (all * kFreePercent + kAll - 1) / kAll;
    return part == Free ? free : all - free;
  });
}

void Missed::Take(const Account& me, int32_t& state, Part part) {
  // Free is bit 1 and ForCard bit 2, so 3 means that both are taken.
  const int mark = 1 << part;
  if (state < 0 || state & mark) throw Refused{kTaken, ""};
  if (part == ForCard && DaysOfCard(me) < 0) throw Refused{kNoCard, ""};
  state |= mark;
}

int Missed::DaysOfCard(const Account& me) {
  const int64_t left = me.extra->vip->secondAwardCard - Days::At(Days::Today() + 1);
  // Less than a day below zero would divide to 0 and look like a valid card, hence the explicit
  // -1.
  return left < 0 ? -1 : static_cast<int>(left / Days::kDay);
}
Rec<Mall> Missed::Card() { return Shop::Offer(MallConst::MALL_ITEM_补领卡); }
}  // namespace server
