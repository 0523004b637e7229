#pragma once
#include "ui/BaseController.h"

// A festival's days, each with a gift.
struct SignInController : EasyBaseController<class SignInView> {};
