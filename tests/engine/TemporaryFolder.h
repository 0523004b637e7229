#pragma once
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/Files.h"

// A test with a private folder of its own, which goes with it.
class TemporaryFolder : public testing::Test {
 protected:
  TemporaryFolder() {
    char name[] = "/tmp/ivralan-test-XXXXXX";
    top_ = mkdtemp(name);
    std::filesystem::create_directory(Path());
    Files::SetPrivate(Path());
  }
  ~TemporaryFolder() override {
    Files::SetPrivate("");
    std::filesystem::remove_all(top_);
  }
  std::string Path() const { return top_ + "/home"; }

 private:
  std::string top_;
};
