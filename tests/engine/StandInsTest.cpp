#include "engine/StandIns.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/Content.h"

TEST(StandIns, FollowFromTheName) {
  std::set<std::string> pictures;
  for (int id = 1000; id < 1100; ++id) {
    std::string name = "bundle/Icos/Props/" + std::to_string(id), picture = StandIns::For(name);
    EXPECT_EQ(picture, StandIns::For(name));
    EXPECT_NE(Content::Find(picture), "") << name;
    pictures.insert(picture);
  }
  EXPECT_GT(pictures.size(), 60u) << "things should be told apart";
  EXPECT_NE(StandIns::For("bundle/Icos/Props/-2"), StandIns::For("bundle/Icos/Props/-3"));  // diamonds and gold
  EXPECT_EQ(StandIns::For("bundle/BigBackground/loading10"), "pictures/loading10.png");
  EXPECT_EQ(StandIns::For("a name that nothing stands for"), "");
}
