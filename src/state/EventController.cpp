/*
 * Takes changes pushed by the server, brings them into the player's records where that is still to
 * be done, and then raises the matching event. This order matters: listeners that look into
 * UserInstance must find the new state. Texts and red points that depend on it are renewed
 * afterwards.
 */
#include "state/EventController.h"

#include "entities/DollHouseItem.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleGarment.h"
#include "state/DataHelper.h"
#include "state/RoleRedPoint.h"
#include "state/UserAttr.h"
#include "state/UserInstance.h"

void EventController::CheckRoleUpdate(const List<PlayerRole>& roles) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra) return;
  for (const Rec<PlayerRole>& role : roles) {
    if (!role) continue;
    Rec<PlayerRole> before = UserInstance::MyRole(role->roleId);
    if (before) {
      extra->fighters.Remove(before);
      // The difference is worked out while the old record is still at hand. The list holds the new
      // one only from the push_back below.
      SingleRoleUpdateEvent(before->roleId, UserAttr::Minus(*before, *role));
    }
    extra->fighters.push_back(role);
    // A character the player did not have before may need red points that do not exist yet.
    if (!before) UserInstance::ReloadRedPoint(true);
  }
  // A second pass, so that red points are worked out when all pushed characters are in the list.
  // Each point holds a record of its own and would go on judging the old one without the
  // assignment.
  for (const Rec<PlayerRole>& role : roles)
    if (role && role->roleId)
      if (Rec<RoleRedPoint> point = UserInstance::GetRoleRedPoint(role->roleId)) {
        point->role = role;
        point->UpdateAll();
      }
}

void EventController::sendPushFighterUpdateEvent(const List<PlayerRole>& roles) {
  CheckRoleUpdate(roles);
  PushFighterUpdateEvent(roles);
  UserInstance::SetFightingText();
}

void EventController::sendPlayerDefaultRole(const Rec<PlayerDefaultRole>& lineUp) {
  PushUpdatePlayerDefault(lineUp);
  UserInstance::SetFightingText();
}

void EventController::UpdateDollHouseItem(const List<DollHouseItem>& items) {
  if (const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra)
    for (const Rec<DollHouseItem>& item : items) {
      if (!item) continue;
      // Replaces the item with the same id, which thereby moves to the end of the list.
      extra->houseItemList.Remove(
          extra->houseItemList.Find([&](auto& own) { return own && own->itemId == item->itemId; }));
      extra->houseItemList.push_back(item);
    }
  // Goes out even when there is no record to merge into.
  updateDollHouseItem(items);
}

void EventController::UpdateRoleEquip(const List<RoleEquip>& equips) {
  // Merged first, so that listeners find the new pieces in the player's list.
  DataHelper::MergeEquip(equips);
  updateRoleEquip(equips);
}

// The garments themselves have been merged by whoever took the push.
void EventController::UpdateRoleGarment(const List<RoleGarment>& garments) { updateRoleGarment(garments); }

void EventController::OnUpgrade(const Rec<Player>& player) {
  // The listeners come before the arena's red point.
  onUpgrade(player);
  UserInstance::UpdateArenaRedPointOnUpgrade(player);
}
