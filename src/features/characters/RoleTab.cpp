/*
 * Looks up the player's record afresh at each call, null without playConfig.
 */
#include "features/characters/RoleTab.h"

#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "state/UserInstance.h"

Rec<PlayerRole> RoleTab::Role() const { return playConfig ? UserInstance::MyRole(playConfig->id) : nullptr; }
