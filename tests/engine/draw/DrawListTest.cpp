#include <gtest/gtest.h>

#include "engine/draw/DrawList.h"

// The pages of quads, a digit for each; 0 is room that shows nothing yet.
static std::vector<Vertex> Quads(std::string_view pages) {
  std::vector<Vertex> all;
  for (const char page : pages) all.insert(all.end(), 4, Vertex{.page = static_cast<uint8_t>(page - '0')});
  return all;
}

TEST(DrawList, WhatIsWrittenAnewIsDrawnFromItsOwnPage) {
  struct {
    const char* list;
    int first;
    const char* part;
    int before;  // quads
    int calls;
  } cases[] = {
      {"1122", 0, "11", 2, 2},  {"1122", 0, "22", 2, 1},  {"1111", 1, "2", 1, 3},
      {"1100", 0, "111", 2, 1}, {"1100", 0, "112", 2, 2},  // grows into its room
      {"1200", 0, "1", 2, 2},                              // and shrinks
  };
  for (const auto& c : cases) {
    DrawList list;
    list.vertices = Quads(c.list);
    list.Add(nullptr, static_cast<int>(list.vertices.size() / 4));
    list.Draw({1, 1});
    list.Replace(c.first, Quads(c.part), c.before);
    DrawList::Counted() = {};
    list.Draw({1, 1});
    EXPECT_EQ(DrawList::Counted().calls, c.calls) << c.list << " " << c.part;
  }
}
