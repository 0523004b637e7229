#pragma once
#include "ui/BaseController.h"

// The ways to make the player's team stronger, each with a button that leads there.
struct StrongController : EasyBaseController<class StrongView> {};
