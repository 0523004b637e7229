/*
 * Opens the gift, advertisement and activity screens, mostly by Open with a function that fills in
 * the controller. The comeback screen waits for the server's answer, and the turned wheel is
 * pressed by a coroutine after its screen is up. The boss gift is given its awards and text
 * directly.
 */
#include "engine/ui/Button.h"
#include "entities/ActivityControl.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRebackAwards.h"
#include "features/activities/ActivityController.h"
#include "features/gifts/ADController.h"
#include "features/gifts/BossAdController.h"
#include "features/gifts/FirstChargeController.h"
#include "features/gifts/PromotionController.h"
#include "features/gifts/ReplenishmentController.h"
#include "features/gifts/ReturnRewardController.h"
#include "features/gifts/SignInController.h"
#include "features/gifts/TurntableController.h"
#include "not_used_yet/OnlineRewardsController.h"
#include "program/Pictures.h"
#include "requests/ReqReback.h"
#include "state/AwardText.h"
#include "state/GlobalManager.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

PICTURE(firstcharge, "level60") { Open<FirstChargeController>(); }
PICTURE(festival, "level60", 2) { Open<SignInController>(); }
PICTURE(promotion, "level60", 2) { Open<PromotionController>(); }
PICTURE(makeup, "level60", 1.5) { Open<ReplenishmentController>(); }
PICTURE(comeback, "level120", 1.5) {
  ReqReback().QueryRebackAwards([](const Rec<PlayerRebackAwards>& state, int days, const Rec<Mall>& mall) {
    // The inner function holds references to the answer's parameters, so it has to run before this
    // callback returns. The screen opens only once the answer has come.
    Open<ReturnRewardController>(
        [&](auto& greeting) { greeting.playerReback = state, greeting.days = days, greeting.mall = mall; });
  });
}
PICTURE(returning, "level120", 1.5) {
  // Changes the order of the return-reward row before the activity screen is opened, so that the
  // screen meets it with the new value. Other rows keep theirs.
  for (auto& row : UserInstance::instance->playerExtra->activityList)
    if (row->id == ActivityControl::TYPE_回归奖励) row->vorder = -1;
  Open<ActivityController>();
}

static void Ads(int tab) {
  Open<ADController>([tab](auto& ads) { ads.tabType = tab; });
}
PICTURE(adsignin, "level60", 1.5) { Ads(ADController::SIGNIN); }
PICTURE(adgifts, "level60", 1.5) { Ads(ADController::DALIY); }
PICTURE(adrank, "level60", 1.5) { Ads(ADController::RANK); }
static Routine Turn() {
  // Gives the wheel a second to be built; earlier there might be no button to find. The button is
  // known by its handler's name, so its caption does not matter.
  co_await Seconds(1);
  for (auto& button : UIManager::getGameObject()->GetAllInChildren<Button>())
    if (button->click == "OnClickPlay") button->Clicked({});
}
PICTURE(wheel, "level60", 1.5) { Open<TurntableController>(); }
// The 8.5 against 1.5 for the wheel at rest allows for Turn's second of waiting and the spin that
// follows.
PICTURE(wheelturned, "level60", 8.5) {
  Open<TurntableController>();
  PersistInstance::Instance().StartRoutine(Turn());
}
PICTURE(online, "level60", 1.5) { Open<OnlineRewardsController>(); }
PICTURE(bossad, "level60", 1.5) {
  // Semicolons part the awards and commas the numbers within one, so this text makes three awards.
  GlobalManager::instance->bossAdController->Show(AwardText::stringToAwardList("2,0,20;0,12,5;3,0,5000"), {}, 7,
                                                  "打得真漂亮！这是首领留下的东西，看一段广告就归你了。", false, 60);
}
