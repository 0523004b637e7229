#pragma once
#include "ui/BaseController.h"

// The lucky wheel: an advertisement for each turn.
struct TurntableController : EasyBaseController<class TurntableView> {};
