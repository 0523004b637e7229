/*
 * Shows a material with the number owned and passes the question of how many to give to a pop-up
 * shared through GlobalManager. The owner of the item supplies the request as a callback and calls
 * Done afterwards.
 */
#include "engine/Template.h"
#include "features/league/guardian/GuardianPanel.h"
#include "features/league/guardian/LeagueMonsterMaterialController.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "ui/View.h"

namespace {
COMPONENT(GuardianMaterial);
LeagueMonsterMaterialController& PopUp() { return *GlobalManager::instance->leagueMonsterMaterialController; }
}  // namespace

// Counts the pack anew at each call; the label changes only with Show.
int GuardianMaterial::Owned() const { return UserInstance::GetCountInPack(itemId); }

void GuardianMaterial::Show(int id) {
  itemId = id;
  icon->Show(itemId);
  icon->OnTap(
      [](PropItem& tapped) { GlobalManager::instance->goodsDetailsGotController->GuiderShowDetails(tapped.itemId); });
  have->SetText(Owned());
  mask->SetActive(Owned() < 1);
}

void GuardianMaterial::Inject(const std::string& missing, Callback<int> send) {
  // With none left the pop-up is not opened and send is dropped.
  if (Owned() < 1) return Toast(missing);
  PopUp().Show(itemId, std::move(send));
}
void GuardianMaterial::Done() { PopUp().Injected(); }
