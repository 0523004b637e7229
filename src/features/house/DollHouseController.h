#pragma once
#include "ui/UIManager.h"

class DollHouseInfo;

// Furnishes the player's own house, which the home screen has loaded.
struct DollHouseController : EasyBaseController<class DollHouseView> {
  Ref<DollHouseInfo> dollHouseInfo;  // needed: it refuses to open without
  bool isBack = false;               // shows again after another screen

  bool CheckModuleEnable() override { return static_cast<bool>(dollHouseInfo); }
  void DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) override;
};
