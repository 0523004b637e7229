#pragma once
#include <array>
#include <map>
#include <optional>

#include "config/HousePlan.h"
#include "engine/SceneObject.h"
#include "figures/Footprint.h"

class CarpetItem;
class DollObjectItem;
class FitmentItem;
class WallItem;

using Cell = glm::ivec2;  // column and row, from 0

// The sides of a room, and the directions that records name: +z, -x, -z, +x.
enum class GridDir { NONE, FRONT, RIGHT, BEHIND, LEFT };

// A rectangle of cells in its object's space. Records count columns from the far edge and rows from the near one, both
// from 1: these pairs are called numbers here.
class HouseLattice : public Component {
 public:
  int c = 0, r = 0;                                  // columns, rows
  float w = Footprint::kCell, h = Footprint::kCell;  // size of a cell

  std::optional<Cell> GetGridPos(const glm::vec3& world) const;  // none beside the cells
  Cell Nearest(const glm::vec3& world) const;                    // also beyond them
  glm::vec3 WorldOf(Cell cell) const;
  Cell Numbers(Cell cell) const { return {c - cell.x, cell.y + 1}; }
  std::optional<Cell> CellOf(Cell numbers) const;
};

// A room's own cells.
class SingleHouseGrid : public HouseLattice {
 public:
  int houseId = 3;  // the room's number
};

// The floor of a house: what covers each cell, what hangs on the walls, and which rooms there are.
class DollGrid : public HouseLattice {
 public:
  struct DollSubGrid {
    Ref<FitmentItem> fi;               // the piece that covers it
    std::vector<Ref<CarpetItem>> cFi;  // carpets block nothing
    bool Taken() const { return static_cast<bool>(fi); }
  };
  struct WallSubGrid {
    int wallValue = 0;  // 10: nothing can ever hang there
    Ref<WallItem> wi;
    bool Taken() const { return wallValue > 0; }
  };
  static constexpr int kBlocked = 10;

  int addressId = 0;
  std::vector<Ref<SingleHouseGrid>> rooms;
  void Init(int address);  // its cells, walls and rooms, the middle of the floor at its parent's origin

  DollSubGrid& At(Cell cell) { return cells_[static_cast<size_t>(cell.y * c + cell.x)]; }
  DollSubGrid* Under(const glm::vec3& world);  // none beside the floor

  // Where the points of an object lie
  bool Check(const DollObjectItem& item) const;  // all on the floor
  bool CheckBounds(const DollObjectItem& item) const { return !Check(item); }
  void SetValue(FitmentItem& item, bool covers);
  void SetCarptetValue(CarpetItem& item, bool lies);  // equal carpets on one cell are listed once

  // Walls. A hanging's side follows from its own place.
  bool CheckWall(const WallItem& item, GridDir& side) const;  // on a wall, with all points on the floor
  GridDir AutoChangeDir(const glm::vec3& world) const;
  WallSubGrid* Wall(GridDir side, Cell cell);
  void SetWallValue(WallItem& item, bool hangs);

  int GetRoomNumByPos(const glm::vec3& world) const;             // -1: in none
  glm::ivec3 GetGridXAndY(const glm::vec3& world) const;         // numbers in the room, and the room
  std::optional<Cell> CellOfRoom(int room, Cell numbers) const;  // the floor's cell under a room's

  void Clear();  // nothing stands, lies or hangs there any more

 private:
  struct CellLess {
    bool operator()(Cell a, Cell b) const { return std::pair(a.x, a.y) < std::pair(b.x, b.y); }
  };
  using Strip = std::map<Cell, WallSubGrid, CellLess>;
  void BuildWalls();
  std::vector<DollSubGrid> cells_;
  std::array<Strip, 5> walls_;  // by side
};
