/*
 * Steps the loop by hand through small timers and checks what they report to their callbacks and
 * show on screen. The reports of the countdown tests gather in one string, and reading it empties
 * it, so an expectation there covers just the time since the last one. A message box and the
 * phone's notifications are checked at the end by what is shown, answered or recorded.
 */
#include "boot/platform/Recording.h"
#include "engine/ui/UiStage.h"
#include "not_used_yet/AutoAddTime.h"
#include "not_used_yet/MessageBox.h"
#include "not_used_yet/MyInvoke.h"
#include "not_used_yet/PlatformAdapater.h"
#include "not_used_yet/PNotification.h"
#include "not_used_yet/TimerCountDown.h"
#include "state/Playing.h"
#include "ui/Screens.h"
#include "ui/UIManager.h"

namespace {
// Others count by these numbers.
static_assert(static_cast<int>(PlatformAdapater::PlatformInitializeResult::Success) == 0);
static_assert(DataEyeController::LevelsRevive == 39);

struct Timers : UiStage {
  std::string said;
  void Say(const std::string& what) { said += what + " "; }
  std::string Said() { return std::exchange(said, ""); }
  static void Wait(double seconds) {
    // The margin of 0.001 absorbs rounding in the sum of steps: Wait(1) makes 20 steps and not 21.
    for (double t = 0; t < seconds - 0.001; t += 0.05) Loop::Step(0.05);
  }
};
TEST_F(Timers, ACountdownTellsOfEachSecond) {
  auto page = Show("<object name=\"clock\"/>");
  auto timer = page->Child(0)->Add<TimerCountDown>();
  timer->totalSeconds = 3;
  // Both arguments go into one number: with two seconds left they agree and give 22, at the end 0.
  timer->OnChange = [&](TimeSpan left, int seconds) { Say(std::to_string(left.Seconds() * 10 + seconds)); };
  timer->OnOver = [&] { Say("over"); };
  Wait(1.1);
  EXPECT_EQ(Said(), "22 ");
  page->SetActive(false);  // another screen covers it
  Wait(1);
  // The countdown goes on while its page is inactive: 2.1 seconds have now passed.
  EXPECT_EQ(Said(), "11 ");
  page->SetActive(true);
  timer->Pause();
  Wait(5);
  timer->Resume();
  // The five paused seconds don't count: this makes 2.9 of 3, so nothing is said yet.
  Wait(0.8);
  EXPECT_EQ(Said(), "");
  Wait(1.2);
  EXPECT_EQ(Said(), "0 over ");
  // A finished countdown is gone from its object, which turns this reference false.
  EXPECT_FALSE(timer);
}

TEST_F(Timers, ACountdownMayStartTheNextOneAtItsEnd) {
  auto page = Show("<object name=\"clock\"/>");
  TimeCountdown countdown;
  int rounds = 0;
  countdown.initBase([&](TimeSpan left) { Say(std::to_string(left.Seconds())); },
                     [&] {
                       Say("over");
                       // Started from inside its own end callback, so ending must not undo the new
                       // start. The second end makes rounds 2 and stops it.
                       if (++rounds < 2) countdown.countdown(1);
                     },
                     page->Child(0));
  countdown.countdown(1);
  Wait(6);
  EXPECT_EQ(Said(), "0 over 0 over ");
}

TEST_F(Timers, AClockThatCountsUp) {
  auto clock = Show("<label class=\"AutoAddTime\"/>")->GetInChildren<AutoAddTime>();
  std::map<int, std::string> texts;
  clock->Begin([&](int seconds, const std::string& text) { texts[seconds] = text; });
  while (texts.size() < 3725) Loop::Step(1);
  // Minutes stay at 59 while seconds go on: 3725 seconds are 62:05 but read 59:05.
  EXPECT_EQ(texts[59] + " " + texts[61] + " " + texts[3725], "00:59 01:01 59:05");
}

TEST_F(Playing, TimersOnObjects) {
  static int rung, ticks;
  rung = ticks = 0;
  Ref<Sprite> sprite = SceneObject::Create("clock")->Add<Sprite>();
  Ref<MyInvoke> countdown = SceneObject::Create("countdown")->Add<MyInvoke>();
  countdown->InitView(2, [] { ++rung; }, sprite);
  Ref<MyInvokeRepeate> repeat = SceneObject::Create("repeat")->Add<MyInvokeRepeate>();
  repeat->Begin([] { ++ticks; }, 0.5);
  Loop::StepFor(1, 0.1);
  // Half of two seconds is over; one step of 0.1 moves the fill by 0.05, hence the tolerance.
  EXPECT_NEAR(sprite->FillAmount(), 0.5, 0.06);
  Loop::StepFor(1.2, 0.1);
  EXPECT_EQ(rung, 1);
  EXPECT_FALSE(countdown);
  EXPECT_FALSE(sprite->Object().Active());
  EXPECT_EQ(ticks, 4);
  repeat->stop();
  Loop::StepFor(1, 0.1);
  EXPECT_EQ(ticks, 4);
}

TEST_F(Screens, SmallBoxesTellWhichButtonWasTapped) {
  Enter("Main");
  using enum MessageBox::ButtonType;
  UIManager::instance()->messageBoxPath = "Common/Prefab_MessageBox";
  auto tell = [](MessageBox::ClickType answer) { Say(std::to_string(static_cast<int>(answer))); };
  MessageBox::Show("below", OkCancelClose, tell, "Title");
  MessageBox::Show("above", Close, tell);
  EXPECT_EQ(Texts(), "Title|below|取消|确定|above");
  Tap("取消");
  EXPECT_EQ(Texts(), "above");
  EXPECT_EQ(Said(), "1 ");
}

TEST(PNotification, IsSentByThePhone) {
  Loop::Reset();
  Recording::Install();
  PNotification::SendMessageDelayDefinedType("体力", "满了", 60, 9);
  PNotification::sendMessage("不", "发", 60, 9);  // only on the phone itself
  // A single entry shows that the second call asked for nothing; the first argument is passed on
  // twice.
  EXPECT_EQ(Recording::Asked(), (std::vector<std::string>{"PNotification_SendMessage 体力,体力,满了,60,9"}));
}
}  // namespace
