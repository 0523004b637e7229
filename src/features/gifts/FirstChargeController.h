#pragma once
#include "ui/BaseController.h"

// What the first payment brings.
struct FirstChargeController : EasyBaseController<class FirstChargeView> {};
