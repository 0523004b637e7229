#pragma once
#include "ui/BaseController.h"

// What yesterday's tasks and runs would have paid: it can be made up for.
struct ReplenishmentController : EasyBaseController<class ReplenishmentView> {};
