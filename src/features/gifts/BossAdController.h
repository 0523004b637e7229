#pragma once
#include "entities/Award.h"
#include "net/List.h"
#include "ui/EasySmallController.h"

class BossAdView;

// Offers a gate's own reward for an advertisement, after its boss.
//   GlobalManager::instance->bossAdController->Show(awards, On(this, &GateView::Leave), roleId, gate->normalAdContent,
//                                                   isElite, gateId);
class BossAdController : public EasySmallController<BossAdView> {
 public:
  struct Offer {
    List<Award> awards;
    Callback<> cancelled, rewarded;
    int roleId = 0;  // who says the words
    std::string content;
    bool isElite = false;
    int gateId = 0;
  };
  void Show(const List<Award>& awards, Callback<> action, int roleId, const std::string& content, bool isElite,
            int gateId) {
    Show({awards, action, action, roleId, content, isElite, gateId});
  }
  void Show(Offer offer);
};
