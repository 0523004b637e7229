#pragma once
#include "ui/BaseController.h"

// The bag: what the player has, and what can be done with it.
struct PropsController : EasyBaseController<class PropsView> {};
