#pragma once
#include "ui/BaseController.h"

// The contract: characters and things are drawn, once or ten times.
struct TenLuckyDrawController : EasyBaseController<class TenLuckyDrawView> {
  bool CheckModuleEnable() override;
  void OnShow() override;
};
