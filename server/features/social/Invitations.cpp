/*
 * Serves the invitation screen: it lists the invited accounts with their login days and the reward
 * packs, and pays a pack once enough of those accounts have come often enough. The packs are
 * computed from two short rows of days and friends, and the list shown and the payment both use
 * Things, so they agree. Each player's store remembers the pack numbers already paid.
 */
#include "requests/ReqInvitationCode.h"
#include "server/game/Feature.h"

// Rewards for invited accounts. A pack's number is days × 100 + how many friends have logged in for so many days.
namespace server {
namespace {
constexpr int kDays[] = {1, 2, 3, 5, 7}, kFriends[] = {1, 3, 5, 10, 20};
constexpr int kNotReached = 10112, kTaken = 10111;

List<PlayerInvitation>& Invited(Account& me) { return me.kept.Get<List<PlayerInvitation>>("invited"); }
List<int32_t>& Taken(Account& me) { return me.kept.Get<List<int32_t>>("invited.taken"); }

// For 3 days and 10 friends this gives 20 × 3 + 10 × 10 = 160, then 50000, and 1 + 10 / 5 = 3 of
// item 17. Below 10 friends it is item 12.
std::string Things(int days, int friends) {
  return fmt::format("2,0,{};3,0,{};0,{},{}", 20 * days + 10 * friends, 5000 * friends, friends >= 10 ? 17 : 12,
                     1 + friends / 5);
}
List<AwardPack> Packs() {
  List<AwardPack> packs;
  for (int days : kDays)
    for (int friends : kFriends) {
      auto pack = New<AwardPack>();
      pack->id = days * 100 + friends, pack->name = "邀请奖励", pack->awards = ReadAwards(Things(days, friends));
      packs.push_back(pack);
    }
  return packs;
}

auto Receive(Account& me, int days, int friends) {
  // Without this test a request for 0 friends would pass the count below.
  if (!std::ranges::count(kDays, days) || !std::ranges::count(kFriends, friends)) throw Refused{kNotReached, ""};
  const int id = days * 100 + friends;
  // Longer counts include shorter ones: somebody with 7 days also counts for 1, 2, 3 and 5.
  const auto reached = std::ranges::count_if(Invited(me), [&](auto& i) { return i->loginDays >= days; });
  if (reached < friends) throw Refused{kNotReached, ""};
  if (Taken(me).Contains(id)) throw Refused{kTaken, ""};
  Taken(me).push_back(id);
  return std::tuple(me.GiveText(Things(days, friends)), Taken(me));
}

void Prepare(Account& me, Prepared as) {
  if (as == Prepared::New) return;
  // Five accounts have reached 1 day and three have reached 3 days, so some packs can be taken and
  // others not.
  for (int days : {7, 3, 3, 2, 1}) {
    auto friend_ = New<PlayerInvitation>();
    friend_->id = 5000 + Invited(me).size(), friend_->loginDays = days;
    Invited(me).push_back(friend_);
  }
}

const Feature invitations(
    [](Functions& f) {
      f.On(&ReqInvitationCode::QueryAccountInvitationInfo,
           [](Account& me) { return std::tuple(Taken(me), Invited(me), Packs()); });
      f.On(&ReqInvitationCode::ReceiveAccountInviteAward, &Receive);
    },
    Prepare);
}  // namespace
}  // namespace server
