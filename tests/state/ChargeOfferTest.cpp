/*
 * Checks that the charge offer waits for its activity entry and for level 21, then shows once.
 */
#include "entities/ActivityControl.h"
#include "Playing.h"
#include "state/PrefHelper.h"

TEST_F(Playing, TheChargeOfferComesOncePerPlayerFromItsLevelOn) {
  static int shown;
  shown = 0;
  Hooks::ShowChargeOffer.Set([] { return ++shown > 0; });
  EXPECT_FALSE(PrefHelper::ShowPrefChargeLevel());
  auto offer = New<ActivityControl>();
  offer->id = ActivityControl::TYPE_显示充值引导;
  offer->vtype = 21;
  UserInstance::instance->playerExtra->activityList.push_back(offer);
  EXPECT_FALSE(PrefHelper::ShowPrefChargeLevel());
  UserInstance::UserData()->level = 21;
  EXPECT_TRUE(PrefHelper::ShowPrefChargeLevel());
  EXPECT_FALSE(PrefHelper::ShowPrefChargeLevel());
  // Only the value in memory is cleared; what was remembered elsewhere must still keep the offer
  // away.
  UserInstance::instance->prefChargeLevel = 0;  // after a restart
  EXPECT_FALSE(PrefHelper::ShowPrefChargeLevel());
  EXPECT_EQ(shown, 1);
}
