/*
 * Tests the owning Rec, the Ref that reads as none once its object is marked gone, and the
 * callbacks and events built on them. Being gone and being freed are two things: the tests mark a
 * Thing gone while a Rec still holds it, and then look at who may still reach it.
 */
#include "engine/Rec.h"

#include <gtest/gtest.h>

#include "engine/Callback.h"
#include "engine/Errors.h"

namespace {
struct Thing : Living {
  int heard = 0;
  void Hear(int n) { heard += n; }
  void HearNothing() { ++heard; }
  void Remove() { MarkGone(); }
};

TEST(Ref, ReadsAsNoneAfterRemovalButStillTellsWhichItWas) {
  Rec<Thing> a = New<Thing>(), b = New<Thing>();
  Ref<Thing> r = a, other = b;
  EXPECT_EQ(r->heard, 0);
  a->Remove();
  EXPECT_FALSE(r);
  EXPECT_TRUE(r == a.get());
  EXPECT_FALSE(r == other);
  EXPECT_THROW(r->Hear(1), NoneError);
  EXPECT_FALSE(Ref<Thing>(a));  // also one made after the removal
}

TEST(Callback, EndsWithItsOwnerUnlessKept) {
  Rec<Thing> a = New<Thing>();
  Thing* raw = a.get();
  Callback<int, std::string> on = On(raw, &Thing::Hear), fewer = On(raw, &Thing::HearNothing);
  Callback<int> kept = OnKept(raw, &Thing::Hear);
  on(5, "extra arguments are left out");
  fewer(5, "");
  EXPECT_EQ(a->heard, 6);
  a->Remove();
  on(5, "");
  EXPECT_EQ(a->heard, 6);
  kept(2);
  EXPECT_EQ(a->heard, 8);
}

TEST(Event, MayChangeWhileItIsCalled) {
  Event<> event;
  std::string heard;
  Rec<Thing> a = New<Thing>();
  event.Add([&] {
    heard += "a";
    // Removal works at once, so HearNothing is skipped in this very call, while c, added now, is
    // not heard in it.
    event.Remove(On(a.get(), &Thing::HearNothing));
    event.Add([&] { heard += "c"; });
  });
  event.Add(On(a.get(), &Thing::HearNothing));
  event.Add([&] { heard += "b"; });
  event();
  EXPECT_EQ(heard, "ab");
  EXPECT_EQ(a->heard, 0);
}

TEST(Event, ForgetsThoseWhoAreGoneWithoutBeingCalled) {
  Event<> event;
  Rec<Thing> stays = New<Thing>();
  event.Add(On(stays.get(), &Thing::HearNothing));
  for (int i = 0; i < 100; ++i) {
    Rec<Thing> screen = New<Thing>();
    event.Add(On(screen.get(), &Thing::HearNothing));
    screen->Remove();
  }
  // The event has not been called yet, so the gone ones must have been cleared out while others
  // were added.
  EXPECT_LT(event.Size(), 10);
  event();
  EXPECT_EQ(stays->heard, 1);
}
}  // namespace
