#pragma once
#include <gtest/gtest.h>
#include <stdlib.h>

#include "engine/Loop.h"
#include "engine/Preferences.h"
#include "engine/Report.h"
#include "engine/SceneObject.h"

// A folder that only this test program uses, and that goes with it: several may run at once.
inline std::string OwnFolder(const char* name) { return std::string(getenv("IVRALAN_HOME")) + "/" + name; }

// A test that steps the frame loop by hand, each time in a clean program. A fault that was caught and survived fails it;
// a test that expects some calls ResetReports() before it ends.
struct Stepped : testing::Test {
  void SetUp() override {
    Loop::Reset();
    Preferences::DeleteAll();
  }
  void TearDown() override {
    EXPECT_EQ(ReportCount(), 0) << LastReport();
    Loop::Reset();
  }
};
