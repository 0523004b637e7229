#pragma once
#include "ui/BaseController.h"

// Rewards for friends whom the player has invited, by how many of them have logged in for how many days.
struct ShareController : EasyBaseController<class ShareView> {};
