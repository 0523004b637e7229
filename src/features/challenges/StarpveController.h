#pragma once
#include "ui/BaseController.h"

// The board of star cards.
struct StarpveController : EasyBaseController<class StarpveView> {};
