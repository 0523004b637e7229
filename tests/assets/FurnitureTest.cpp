/*
 * Walks the shipped house item table row by row and checks each piece against its assets. Rows of
 * category IVRA are passed over. The others need an icon; wallpapers and floors then need only a
 * texture, while a piece with a model is measured by the model's children, whose positions must
 * give the cells, size and slots that the row states. The tables have to be in place before the
 * loop reads them, which SetUp sees to.
 */
#include <set>

#include "config/XmlSysConfig.h"
#include "engine/Content.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseItem.h"
#include "figures/Footprint.h"
#include "SetTables.h"
#include "Stepped.h"

// The doll house builds on what its table says of a piece and on what the piece's model says: both must agree.
struct FurnitureTest : Stepped {
  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
  }
};

TEST_F(FurnitureTest, EachPieceCoversItsCellsAndHasItsSlots) {
  for (auto& row : XmlSysConfig::houseItem()) {
    SCOPED_TRACE(row->name);
    if (row->category == DollHouseItem::IVRA) continue;
    const bool covering = row->category == DollHouseItem::WALLPAPER || row->category == DollHouseItem::FLOOR;
    EXPECT_FALSE(Content::Find("bundle/Icos/Props/" + std::to_string(row->id) + ".png").empty());
    if (covering) {
      std::string file = row->texture;
      std::ranges::replace(file, ' ', '_');
      EXPECT_FALSE(Content::Find("bundle/DollHouse/Texture/Common/" + file + ".png").empty()) << file;
      continue;
    }
    const Rec<SceneObject> model = Template::Load("Doll/Model/" + row->modelId);
    ASSERT_TRUE(model);
    std::set<std::pair<int, int>> cells;
    std::string slots;
    int seats = 0;
    for (auto& child : model->Children()) {
      const glm::vec3 at = child->LocalPosition();
      // Points may share a cell: the set drops repeats, so cells are counted and not points.
      if (child->name.starts_with("Point"))
        cells.emplace(std::lround(at.x / Footprint::kCell), std::lround(at.z / Footprint::kCell));
      if (child->name.starts_with("slot")) {
        glm::vec3 place{0};
        const auto points = Texts::Split(row->pointsInfo, ";");
        // The n-th slot child is held against the n-th entry of pointsInfo, so the order of the
        // children matters.
        ASSERT_LT(seats, static_cast<int>(points.size()));
        ASSERT_TRUE(FromText(points[static_cast<size_t>(seats++)], place));
        EXPECT_LT(glm::distance(place, at), 1e-4f);
      }
    }
    EXPECT_EQ(seats, row->slot);
    EXPECT_EQ(static_cast<int>(cells.size()), row->length * row->width);
    EXPECT_TRUE(cells.contains({0, 0}));  // the pivot
    // Pairs sort by x first, so the ends of the set hold the least and greatest x: from -1 to 1
    // makes 1 + 1 + 1 = 3.
    EXPECT_EQ(cells.rbegin()->first - cells.begin()->first + 1, row->width);
  }
}
