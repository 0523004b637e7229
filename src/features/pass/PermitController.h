#pragma once
#include "ui/BaseController.h"

// The season pass: its levels and what they pay, its tasks, things for petals, special offers.
struct PermitController : EasyBaseController<class PermitView> {};
