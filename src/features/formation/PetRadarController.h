#pragma once
#include "ui/BaseController.h"

// Where wild pets wait, and the search for new ones.
struct PetRadarController : EasyBaseController<class PetRadarView> {};
