/*
 * Checks the shared message box, the toasts and the fighting power display by the texts that can
 * be found on the screen. Texts joins them with "|" from back to front, so an expected string
 * fixes both content and stacking. Buttons are pressed by caption, callbacks leave words for Said,
 * and Wait moves the clock so that things can close.
 */
#include "Screens.h"
#include "SetTables.h"
#include "state/AwardText.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/FightingPowerTextController.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ToastController.h"
#include "ui/ToastTaskContrller.h"

namespace {
struct MessagesTest : Screens {
  void SetUp() override {
    Screens::SetUp();
    Enter("Main");
  }
  // Asked anew for every message, because an open box is filled again while one that is closing is
  // not.
  static MessageController& Box() { return Dialog(); }
  static void Wait(double seconds) { Loop::StepFor(seconds); }
};

TEST_F(MessagesTest, ABoxIsReusedUntilItCloses) {
  Box().Show();
  EXPECT_EQ(Texts(), "敬请期待|确定");
  Box().Show("first", [] { Say("first"); });
  EXPECT_EQ(Texts(), "提示|first|确定");
  // The order of the arguments is confirm, then cancel, but the cancel button comes first in the
  // texts.
  Box().Show("Title", "second", "Go", "Stay", [] { Say("go"); }, [] { Say("stay"); });
  EXPECT_EQ(Texts(), "Title|second|Stay|Go");
  Box().Show("", "third", [] { Say("third"); }, {});
  EXPECT_EQ(Texts(), "提示|third|Stay|Go");  // captions stay
  Tap("Go");
  // The box is already closing but its button is still there; a second press must not run the
  // action again.
  Tap("Go");
  EXPECT_EQ(Said(), "third ");
  Wait(1);
  EXPECT_EQ(Texts(), "");
}

TEST_F(MessagesTest, AnActionsOwnMessageGetsABoxOfItsOwn) {
  // The action speaks while its own box is closing. Filling that same box would make "bought"
  // vanish with it.
  Box().Show("energy", [] { Box().Show("bought"); });
  Tap("确定");
  Wait(1);
  EXPECT_EQ(Texts(), "提示|bought|确定");
}

TEST_F(MessagesTest, AwardsTakeThePlaceOfTheText) {
  SetTables(R"({"ItemBase": []})");
  Box().Show("text", [] { Say("never"); });
  // Each entry is type, id and amount, so the amounts are 2 and 500. The awards also replace the
  // earlier action, which is why "never" stays unsaid.
  Box().Show("", AwardText::stringToAwardList("0,5,2;3,0,500"));
  EXPECT_EQ(Texts(), "提示|×2|×500|确定");
  Tap("确定");
  EXPECT_EQ(Said(), "");
  Box().Show("text");
  // The closing box is still in the texts, so only the end is compared: 6 + 1 + 4 + 1 + 6 = 18
  // bytes, with three bytes to a Chinese character.
  EXPECT_EQ(Texts().substr(Texts().size() - 18), "提示|text|确定");
}

TEST_F(MessagesTest, LevelsProtectABox) {
  const auto two = [](const char* text, int level) { Box().ShowPro("", text, {}, {}, level); };
  const auto one = [](const char* text, int) { Box().Show(text); };
  const auto pro = [](const char* text, int) { Box().ShowPro(text, {}); };
  // Each step meets the box left by the one before. Level 8 withstands level 0 and a plain Show,
  // but gives way to the short ShowPro; level 10 withstands that too and yields only to another
  // 10. The level column counts only for `two`.
  struct {
    void (*show)(const char*, int);
    int level;
    const char *text, *shown;
  } steps[] = {{two, 8, "retry", "retry"}, {two, 0, "a", "retry"}, {one, 0, "b", "retry"}, {pro, 0, "c", "c"},
               {two, 10, "exit", "exit"},  {pro, 0, "d", "exit"},  {two, 10, "e", "e"}};
  for (auto& step : steps) {
    step.show(step.text, step.level);
    // The first 7 bytes are the title 提示 and its separator.
    EXPECT_EQ(Texts().substr(7, std::string(step.shown).size()), step.shown) << step.text;
  }
}

TEST_F(MessagesTest, MissingDiamondsOfferTheChargeScreen) {
  Box().ShowChargeDialog("要充值吗", 0, "前往", "钻石不足！");
  EXPECT_EQ(Texts(), "钻石不足|要充值吗|取消|前往");
  Tap("前往");
  EXPECT_NE(Texts().find("敬请期待"), std::string::npos);  // there is no charge screen here: the tap is answered
  Wait(2);
  // On this terminal no box is offered; the last argument appears alone.
  Global->terminal = "ios";
  Box().ShowChargeDialog("要充值吗", 0, "前往", "钻石不足！");
  EXPECT_EQ(Texts(), "钻石不足！");
}

TEST_F(MessagesTest, ToastsGoByThemselves) {
  for (int i = 0; i < 3; ++i) Toast("x");
  EXPECT_EQ(Texts(), "x|x|x");
  // Pins the life of a toast between 1.4 and 1.6 seconds.
  Wait(1.4);
  EXPECT_EQ(Texts(), "x|x|x");
  Wait(0.2);
  EXPECT_EQ(Texts(), "");
}

TEST_F(MessagesTest, QueuedToastsWaitForEachOther) {
  auto toasts = New<ToastController>();
  for (const char* text : {"a", "b"}) toasts->Show(text);
  // The task toast has a queue of its own, so it stands beside "a" while "b" has to wait until "a"
  // is gone.
  GlobalManager::instance->toasttaskController->Show("done", "Task");
  EXPECT_EQ(Texts(), "a|Task|done");
  Wait(1.6);
  EXPECT_EQ(Texts(), "Task|done|b");
  Wait(2);
  EXPECT_EQ(Texts(), "");
}

TEST_F(MessagesTest, PowerCountsToItsNewValue) {
  FightingPowerTextController power;
  power.Show(1000, 0);
  EXPECT_EQ(Texts(), "");
  // The change is shown without its sign, and the number runs from 1000 to 1000 - 107 = 893; after
  // 1.05 seconds it has come 23 down.
  power.Show(1000, -107, [] { Say("gone"); });
  Wait(1.05);
  EXPECT_EQ(Texts(), "977|107");
  Wait(0.2);
  EXPECT_EQ(Texts(), "893|107");
  Wait(1.2);
  EXPECT_EQ(Said(), "gone ");
  EXPECT_EQ(Texts(), "");
}
}  // namespace
