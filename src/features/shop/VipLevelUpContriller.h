#pragma once
#include "ui/EasySmallController.h"

class VipLevelUpView;

// A new VIP level with its privileges. The action runs as soon as it shows.
class VipLevelUpContriller : public EasySmallController<VipLevelUpView> {
 public:
  void Show(int vipLevel, Callback<> callBack = {});
};
