#pragma once
#include "ui/BaseController.h"

// The league's weekly trial: three enemies a day, each met with the three teams of the super arena.
struct LeagueTrialController : EasyBaseController<class LeagueTrialView> {};
