#pragma once
#include "ui/UIManager.h"

// The login panel: logs in, as a guest as well, and leads to registration.
struct LoadingButtonController : EasyBaseController<class LoadingButtonView> {};
