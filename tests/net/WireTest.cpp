/*
 * Runs the wire program as a child process and compares its output, one JSON answer for each input
 * line. Decoding and encoding must give back the same text, and a faulty line must yield an error
 * without ending the run.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <sstream>

namespace {
// What `wire` answers to these lines.
std::string Wire(const std::string& command, const std::string& lines) {
  // The process id keeps test runs at the same time from sharing an input file.
  const std::string in = testing::TempDir() + "wire-in-" + std::to_string(getpid());
  std::ofstream(in) << lines;
  std::string answer;
  FILE* pipe = popen((IVRALAN_WIRE " " + command + " <" + in).c_str(), "r");
  for (char part[256]; size_t n = fread(part, 1, sizeof part, pipe);) answer.append(part, n);
  // The exit status has to be 0 even when lines were answered with errors.
  EXPECT_EQ(pclose(pipe), 0);
  return answer;
}

TEST(Wire, AnswersEveryLineAndGoesOnAfterAnError) {
  const std::string bytes =
      R"({"record":"Attacker","version":2610,"hex":"010000000000000000000000000000000000000000000064a0000000"}
{"record":"Pack","version":2509,"hex":"00"}
)";
  const std::string json = Wire("decode", bytes);
  EXPECT_NE(json.find(R"("isAlive":true,"isActive":false,"isLeft":true,"anger":100)"), std::string::npos) << json;
  EXPECT_EQ(Wire("encode", json), bytes);
  EXPECT_EQ(Wire("roundtrip", bytes), bytes);

  std::istringstream errors(Wire("decode", R"({"record":"Pack","version":2509,"hex":"01"}
{"record":"Pack","version":2509,"hex":"0000"}
{"record":"Back","version":2509,"hex":"00"}
{"record":"XEntry","version":0,"hex":"0101ff00"}
not json
{"record":"Pack","version":2509,"hex":"00"}
)"));
  std::string line;
  // Five faulty lines give five errors in their order, and the sixth is decoded as usual.
  for (int i = 0; i < 5; ++i) {
    std::getline(errors, line);
    EXPECT_TRUE(line.starts_with(R"({"error":")")) << line;
  }
  std::getline(errors, line);
  EXPECT_EQ(line, R"({"record":"Pack","version":2509,"json":null})");
}
}  // namespace
