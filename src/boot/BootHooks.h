#pragma once
#include "engine/Component.h"
#include "state/Hooks.h"

struct Mall;
struct Notice;

// What the start-up and the platform need of the features. Each feature sets its own, as with state/Hooks.h.
namespace BootHooks {
// The dialog that waits for the order VqSDKController::ins()->RecentOrderId; the action runs when it is paid.
inline constinit Hook<void(Callback<> paid)> ShowOrderDialog;
// Several ways to pay: the player chooses one.
inline constinit Hook<void(const Rec<Mall>& mall, const std::string& extra, Callback<> paid)> ChoosePayment;
// System notices for the marquee.
inline constinit Hook<void(const List<Notice>& notices)> InitSystemNoticeData;
}  // namespace BootHooks
