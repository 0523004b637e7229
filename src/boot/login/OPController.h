#pragma once
#include "ui/UIManager.h"

// The opening film, once in a run; then the login panel.
struct OPController : EasyBaseController<class OPView> {};
