#pragma once
#include "boot/platform/IAd.h"
#include "engine/Callback.h"
#include "entities/AdConfig.h"
#include "net/List.h"

// Advertisements that are watched for a reward.
//   ADPlayHelper::CallPlayAD(AdConfig::TYPE_HOLIDAY_AD, On(this, [this, id] { GetHolidayAward(id); }));
// The claim comes once the server has recorded the view; it may take the record's id. Without a claim the reward follows
// from the kind: AdReward in boot/platform/IAd.h.
namespace ADPlayHelper {
constexpr int kTicket = 88;  // the item that is spent in place of watching
bool IsOpen();               // this player's rewards go by advertisements

// One a second: a tap that comes sooner does nothing.
void CallPlayAD(int type, Callback<int64_t> claim = {});

// Which advertisement a player of real ones shows for this kind: the networks that are on take turns. None: it has none.
Rec<AdConfig> GetADconfigs(int adType);
}  // namespace ADPlayHelper
