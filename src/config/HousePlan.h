#pragma once
#include <vector>

// The three houses: how many cells their floor has, and how the rooms share them.
struct HousePlan {
  struct Room {
    int column, row, columns, rows;  // the first cell, and how many
  };
  int columns = 0, rows = 0;
  std::vector<Room> rooms;

  static const HousePlan& Of(int address);  // 1 to 3
};
