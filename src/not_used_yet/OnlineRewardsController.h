#pragma once
#include "ui/BaseController.h"

// Rewards for the minutes online today, each after an advertisement.
struct OnlineRewardsController : EasyBaseController<class OnlineRewardsView> {};
