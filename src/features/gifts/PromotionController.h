#pragma once
#include "ui/BaseController.h"

// Pictures that announce what goes on, one after the other. The hub opens it once after the start.
struct PromotionController : EasyBaseController<class PromotionView> {};
