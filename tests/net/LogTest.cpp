/*
 * Checks which log calls reach stderr under the switches debug and exdebug.
 */
#include "net/Log.h"

#include <gtest/gtest.h>

namespace {
// What the log writes while something runs.
template <class F>
std::string Logged(F f) {
  testing::internal::CaptureStderr();
  f();
  return testing::internal::GetCapturedStderr();
}

TEST(Log, WritesOnlyWhatIsSwitchedOn) {
  const std::string shortest("\1\0\xFF", 3), dump(299, 'a'), longer(300, 'a');
  auto all = [&] { Log::d("d"), Log::i("i"), Log::w("w"), Log::e("e"), Log::b("b"), Log::dl(dump); };
  EXPECT_EQ(Logged(all), "");
  EXPECT_EQ(Logged([&] { Log::dl(shortest, true); }), "1,0,255,\n");
  Log::debug = true;
  // The dump follows d directly, so i, w, e and b write nothing to stderr.
  EXPECT_TRUE(Logged(all).starts_with("d\n97,97,"));
  // Under debug alone 299 bytes are dumped but 300 are not.
  EXPECT_EQ(Logged([&] { Log::dl(longer); }), "");
  Log::debug = false;
  Log::exdebug = true;
  EXPECT_NE(Logged([&] { Log::dl(longer); }), "");
  Log::exdebug = false;
}
}  // namespace
