#include "hub/Road.h"

// Where a tap brings a new button under the finger, a second quick one pays for nothing.
namespace {
struct QuickTaps : Road {};
}  // namespace

TEST_F(QuickTaps, OpenAnOfferAndBuyNothing) {
  const int diamonds = me().player->diamond;
  person.Tap("商城");
  person.Wait(1);
  for (const char* offer : {"初级经验瓶", "中级经验瓶"}) {  // one above the other
    person.Tap(offer, 2);
    ASSERT_TRUE(person.Sees("购买", 3)) << Texts();
    person.Wait(1);
    person.TapThing("close");
    person.Wait(1);
  }
  EXPECT_EQ(me().player->diamond, diamonds);
}

TEST_F(QuickTaps, UnfoldAPoolAndDrawNothing) {
  person.Tap("契约");
  person.Wait(1);
  person.Tap("查看", 2);
  person.Wait(1);
  EXPECT_TRUE(Person::Find("契约10次")) << Texts();
  person.Tap("契约10次");
  person.Wait(1);
  EXPECT_FALSE(Person::Find("契约10次")) << Texts();
}
