/*
 * Registers the component, whose few methods stand in its header.
 */
#include "battle_screens/HeadEnergyItem.h"

#include "engine/Template.h"

COMPONENT(HeadEnergyItem);
