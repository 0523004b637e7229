#pragma once
#include "ui/BaseController.h"

// The super arena: three teams against three, one battle after another.
struct SuperPvpController : EasyBaseController<class SuperPvpView> {};
