#pragma once
#include "ui/BaseController.h"

// The map of the mines: who holds which, and what one may do there now.
struct LeagueMineMainController : EasyBaseController<class LeagueMineMainView> {};
