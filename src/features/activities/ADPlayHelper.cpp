/*
 * Starts an advertisement for a reward, or spends a ticket in its place, and picks the
 * configuration of the network whose turn it is. CallPlayAD stores the kind and the claim before
 * either way begins, so that they are in place when the record comes back.
 */
#include "features/activities/ADPlayHelper.h"

#include "boot/platform/VqSDKController.h"
#include "config/Channels.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "entities/PlayerExtra.h"
#include "requests/ReqPack.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Guard.h"
#include "ui/ScreenHooks.h"

namespace ADPlayHelper {
namespace {
struct Taps {
  Guard taken{1};
  int isCSJ = 0;  // whose turn it is
};
PerRun<Taps> state;

[[maybe_unused]] const bool registered = ScreenHooks::playAd.Set([](int type) { CallPlayAD(type); });
}  // namespace

bool IsOpen() {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  return extra && extra->isOpenAd;
}

void CallPlayAD(int type, Callback<int64_t> claim) {
  if (!state->taken.Pass()) return;
  Ad->type = type;
  // Replaces the reward entry of this kind with one that passes on only the record's id.
  if (claim) AllAdRewards()[type] = [claim](int64_t recordId, int) { claim(recordId); };
  // A ticket goes to the server with the record callback and returns here, so no advertisement is
  // played.
  if (UserInstance::GetCountInPack(kTicket) > 0) return ReqPack().UseAdTicket(&VqSDKController::CallBackRecord);
  Ad->IsClickAD = true;
  Ad->adInstance->PlayRewardAd();
}

Rec<AdConfig> GetADconfigs(int adType) {
  const PlayerExtra& extra = *UserInstance::instance->playerExtra;
  std::vector<int> networks;
  if (extra.csjOpen) networks.push_back(AdConfig::AD_TYPE_CSJ);
  if (extra.ylhOpen) networks.push_back(AdConfig::AD_TYPE_YLH);
  if (extra.googleOpen) networks.push_back(AdConfig::AD_TYPE_GOOGLE);
  if (networks.empty()) return {};
  // With CSJ and GOOGLE on, successive calls give CSJ, GOOGLE, CSJ. The turn moves on even if no
  // row is found below.
  const int network = networks[state->isCSJ++ % networks.size()];
  const std::string channel =
      Global->publishChannel == PublishChannel::LOCAL ? PublishChannel::BRISKO : Global->publishChannel;
  return XmlSysConfig::AdConfigs().Find([&](auto& row) {
    // The comma belongs to the match: otherwise kind 1 would also find names that begin with
    // "12,".
    return row->channelId == channel && row->type == network && row->adName.starts_with(std::to_string(adType) + ",");
  });
}
}  // namespace ADPlayHelper
