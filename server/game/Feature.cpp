/*
 * Collects the features sorted by their order number and goes through them to add their functions
 * or to prepare a player; those with equal numbers keep the order in which they registered.
 */
#include "server/game/Feature.h"

namespace server {
std::multimap<int, const Feature*>& Feature::All() {
  static std::multimap<int, const Feature*> all;
  return all;
}

Feature::Feature(Add add, Prepare prepare, int order) : add_(add), prepare_(prepare) { All().emplace(order, this); }

void Feature::AddAll(Functions& functions) {
  for (auto& [order, feature] : All()) feature->add_(functions);
}

void Feature::PrepareAll(Account& me, Prepared as) {
  for (auto& [order, feature] : All())
    if (feature->prepare_) feature->prepare_(me, as);
}
}  // namespace server
