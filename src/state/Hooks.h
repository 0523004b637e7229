#pragma once
#include <string>
#include <type_traits>
#include <utility>

#include "engine/Rec.h"
#include "net/List.h"

struct DollHouse;
struct League;
struct PlayerDefaultRole;
struct PlayerFriendInfo;
struct PlayerRoleGarment;
struct SuperPlayerInfo;

// What the player's state asks of the layers above it. Whoever owns the thing registers it once, beside its code:
//   static const bool registered = Hooks::TeamPower.Set(&PlayerRoleInfo::CalculatFightingNewVersion);
// A hook that nobody has set answers 0, false, an empty list or none, and does nothing.
template <class F>
class Hook;
template <class R, class... A>
class Hook<R(A...)> {
 public:
  constexpr Hook() = default;
  bool Set(R (*f)(A...)) { return f_ = f; }
  R operator()(A... a) const {
    if (f_) return f_(std::forward<A>(a)...);
    return R();
  }

 private:
  R (*f_)(A...) = nullptr;
};

namespace Hooks {
// --- Characters and battles
inline constinit Hook<int(const List<int>& roleIds)> TeamPower;
inline constinit Hook<void(int before, int change)> ShowPowerChange;  // the floating text
inline constinit Hook<bool()> BattleIsOpen;
inline constinit Hook<Rec<PlayerDefaultRole>()> EditedLineUp;  // of the open formation screen
inline constinit Hook<void(float battleSpeed)> ChangeVoiceSpeed;

// --- Pop-ups and screens
inline constinit Hook<void(const std::string& text)> Toast;
inline constinit Hook<void()> EnterHub;    // the main scene with the hub, behind the loading screen
inline constinit Hook<void()> OpenCharge;  // the charge screen, as a window over the current one
inline constinit Hook<bool()>
    ShowChargeOffer;  // the picture that invites to a first small charge; false: there is none
// The message box that offers to charge.
inline constinit Hook<void(const std::string& text, const std::string& button, const std::string& title)> OfferCharge;
inline constinit Hook<void(const std::string& key)> ShowTips;  // of an item or character: "id,kind"
// The doll house of the player or of a friend, behind the loading screen. If that has not closed itself after 10 seconds
// of game time, it is closed: this one, no later one.
inline constinit Hook<void(const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments,
                           const Rec<PlayerFriendInfo>& friend_, bool isMyself)>
    VisitDollHouse;

// --- League
inline constinit Hook<void(const Rec<League>& league)> SetLeague;  // the one whose home is about to open

// --- Chat
inline constinit Hook<void(const List<SuperPlayerInfo>& players)> SetShieldPlayers;
}  // namespace Hooks
