#pragma once
#include "ui/BaseController.h"

// Where the player puts together the three teams with which he attacks in the super arena and in the league's trial, and the
// three that defend him.
struct SuperPvpLegionController : EasyBaseController<class SuperPvpLegionView> {};
