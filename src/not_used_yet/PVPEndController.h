#pragma once
#include "ui/BaseController.h"

// How a fight over a fragment ended, with what it brought.
struct PVPEndController : EasyBaseController<class PVPEndView> {};
