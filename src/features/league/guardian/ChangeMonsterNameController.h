#pragma once
#include "ui/BaseController.h"

// The chief gives the guardian another name.
struct ChangeMonsterNameController : EasyBaseController<class ChangeMonsterNameView> {
  Callback<> refreshCallBack;  // it has one
};
