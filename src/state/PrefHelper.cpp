/*
 * Decides whether the charge offer may appear now, asks the hook to show it, and remembers on the
 * device that it did.
 */
#include "state/PrefHelper.h"

#include "engine/Preferences.h"
#include "entities/ActivityControl.h"
#include "entities/PlayerExtra.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

bool PrefHelper::ShowPrefChargeLevel() {
  enum { Unread, NotShown, Shown };
  auto& player = UserInstance::UserData();
  auto& extra = UserInstance::instance->playerExtra;
  if (!player || !extra) return false;
  std::string key = "CHARGE-POPUP-" + std::to_string(player->playerId);
  int& seen = UserInstance::instance->prefChargeLevel;
  // The store is read while the value is still Unread, so later calls use the copy in memory.
  if (seen == Unread) seen = Preferences::GetInt(key, NotShown);
  if (seen == Shown) return false;
  auto offer = extra->activityList.Find([](auto& a) { return a && a->id == ActivityControl::TYPE_显示充值引导; });
  if (!offer || player->level < offer->vtype) return false;
  if (!Hooks::ShowChargeOffer()) return false;
  // Stored after the hook has agreed; a refused offer can be tried again.
  seen = Shown;
  Preferences::SetInt(key, Shown);
  return true;
}
