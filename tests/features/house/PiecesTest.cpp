/*
 * Loads doll houses from their templates, puts item records into them and reads the records back,
 * so that what a house keeps can be compared as short texts. A test builds a house, hands it
 * records through Put, which runs the loop until they are built, and then checks Saved or looks up
 * single pieces with Find. The tests share the one floor field: who builds a second house destroys
 * the first one himself. Covered are the cells of the grid, records that return unchanged,
 * furnished houses, seats and desks, stacked carpets, refused pieces, and walls hidden from the
 * camera.
 */
#include <fmt/format.h>

#include <set>

#include "engine/draw3d/Camera.h"
#include "engine/Template.h"
#include "entities/DollHouse.h"
#include "entities/HouseDecorateInfo.h"
#include "entities/HouseItem.h"
#include "features/house/CarpetItem.h"
#include "features/house/DollHouseFloor.h"
#include "features/house/FitmentItem.h"
#include "features/house/WallItem.h"
#include "server/features/house/Rooms.h"
#include "SetTables.h"
#include "Stepped.h"

// Houses without a screen: their cells, and what stands on them.
namespace {
struct PiecesTest : Stepped {
  Ref<DollHouseFloor> floor;
  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
  }
  // Overwrites floor without destroying the house that was there, so a test that builds several
  // calls DestroyNow on the old one first.
  void Build(int address) {
    floor = Template::Load(fmt::format("DollHouse/Dollhouse{}", address))->Clone(nullptr)->Get<DollHouseFloor>();
  }
  // The casts narrow silently: x, y, room and direction must lie in 0 to 255, and the id must fit
  // into 16 signed bits. The x of 200 used further down still fits, though it lies far outside the
  // house.
  static Rec<DollHouseItem> Record(int id, int x, int y, int room, int direction, std::vector<int> on = {}) {
    auto item = New<DollHouseItem>();
    item->itemId = static_cast<int16_t>(id), item->x = static_cast<uint8_t>(x), item->y = static_cast<uint8_t>(y);
    item->z = static_cast<uint8_t>(room), item->direction = static_cast<uint8_t>(direction);
    for (int guest : on) item->slotInfo.push_back(guest);
    return item;
  }
  // AddItems reports its end through the callback, so the loop is stepped by hand, for at most 200
  // frames of 1/30 second, which is nearly seven seconds. A failed assertion leaves only this
  // helper, and the test goes on.
  void Put(const List<DollHouseItem>& items) {
    bool built = false;
    floor->AddItems(items, [&] { built = true; });
    for (int i = 0; i < 200 && !built; ++i) Loop::Step(1 / 30.);
    ASSERT_TRUE(built);
    Loop::StepFor(0.6);
  }
  // A sofa with two guests reads "11030@20,5,1/1+1+2": id, x, y, room, direction, then the guests
  // in the order of their slots.
  static std::string Text(const DollHouseItem& item) {
    std::string text = fmt::format("{}@{},{},{}/{}", item.itemId, item.x, item.y, item.z, item.direction);
    for (int guest : item.slotInfo) text += fmt::format("+{}", guest);
    return text;
  }
  // Entries with direction 0 are passed over. The order is that of the rooms and of the items in
  // them, so tests comparing the whole text depend on it.
  std::string Saved() {
    std::string text;
    for (auto& room : floor->ClassfiySingleRoomData())
      for (auto& item : room->items)
        if (item->direction) text += (text.empty() ? "" : " ") + Text(*item);
    return text;
  }
  // Gives the first piece with this id, or null. Empty places in itemList are skipped, so they
  // must be expected there.
  Ref<DollObjectItem> Find(int id) {
    for (auto& item : floor->itemList)
      if (item && item->Id() == id) return item;
    return nullptr;
  }
};

TEST_F(PiecesTest, PointsBelongToTheNearestCell) {
  Build(1);
  const DollGrid& grid = *floor->grid;
  // WorldOf gives the middle of a cell. That is why 0.49 of a width to the side is still cell 0,0,
  // while 0.51 is already off the grid.
  const glm::vec3 first = grid.WorldOf({0, 0}), last = grid.WorldOf({39, 29});
  EXPECT_EQ(grid.GetGridPos(first - glm::vec3(0.49f * grid.w, 0, 0)), Cell(0, 0));
  EXPECT_FALSE(grid.GetGridPos(first - glm::vec3(0.51f * grid.w, 0, 0)));
  EXPECT_FALSE(grid.GetGridPos(last + glm::vec3(0, 0, 0.51f * grid.h)));
  EXPECT_LT(glm::length(first + last), 1e-3f);  // the middle of the floor is the world's origin
  // Records count from one, and their x runs against the grid's columns: column 0 of 40 is x 40,
  // while row 0 is y 1.
  EXPECT_EQ(grid.GetGridXAndY(first), glm::ivec3(40, 1, 1));

  floor->Object().DestroyNow();
  Build(3);
  auto blocked = [&](GridDir side, Cell cell) { return floor->grid->Wall(side, cell)->Taken(); };
  EXPECT_TRUE(blocked(GridDir::FRONT, {43, 49}) && blocked(GridDir::BEHIND, {28, 0}) &&
              blocked(GridDir::RIGHT, {0, 24}));
  EXPECT_FALSE(blocked(GridDir::FRONT, {42, 49}));
  // The border between rooms 3 and 4 runs between columns 42 and 43, where the front wall is taken
  // at 43 and free at 42.
  EXPECT_EQ(floor->grid->GetRoomNumByPos(floor->grid->WorldOf({43, 25})), 4);
  EXPECT_EQ(floor->grid->GetRoomNumByPos(floor->grid->WorldOf({42, 25})), 3);
}

// Each kind of piece stands where it stood, turned as it was, in every room of every house.
TEST_F(PiecesTest, RecordsComeBackAsTheyWere) {
  for (int address : {1, 2, 3}) {
    Build(address);
    for (int room = 1; room <= static_cast<int>(floor->grid->rooms.size()); ++room)
      for (int direction : {1, 2, 3, 4}) {
        // Room numbers start at one and the list of rooms at zero, hence the minus one.
        const int columns = floor->grid->rooms[static_cast<size_t>(room - 1)]->c;
        const int rows = floor->grid->rooms[static_cast<size_t>(room - 1)]->r;
        // Records name the corner that is the last one along the piece's own x, and the first one along its z.
        const Cell sofa[] = {{}, {10, 4}, {10, 14}, {20, 6}, {14, 4}},
                   carpet[] = {{}, {8, 4}, {8, 18}, {20, 18}, {20, 4}};
        // Direction is the index into these arrays, so place 0 is an unused filler. Front and
        // right windows take the room's own last row and column, because rooms differ in size.
        const Cell window[] = {{}, {12, 1}, {1, 12}, {16, rows}, {columns, 8}};  // behind, left, front, right
        const List<DollHouseItem> records{Record(11030, sofa[direction].x, sofa[direction].y, room, direction, {1, 2}),
                                          Record(11142, 3, 17, room, direction),
                                          Record(9050, carpet[direction].x, carpet[direction].y, room, direction),
                                          Record(9121, window[direction].x, window[direction].y, room, direction)};
        floor->RemoveAll();
        std::string expected;
        for (auto& record : records) {
          expected += (expected.empty() ? "" : " ") + Text(*record);
          // Pieces go in one by one, in the order in which the expected text grows.
          Put({record});
        }
        SCOPED_TRACE(fmt::format("address {}", address));
        EXPECT_EQ(Saved(), expected);
      }
    floor->Object().DestroyNow();
  }
}

// The houses that the server furnishes: all of it has room, and nothing stands in each other's way.
TEST_F(PiecesTest, FurnishedHousesStandWhole) {
  const List<int> dolls{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
  for (int address : {1, 2, 3})
    for (int owner = 0; owner < 4; ++owner) {
      SCOPED_TRACE(fmt::format("address {}, owner {}", address, owner));
      Build(address);
      // Sets make the comparison independent of the order in which rooms and pieces come back.
      std::set<std::string> expected, stands;
      List<DollHouseItem> items;
      for (auto& room : server::Rooms::Furnished(owner, address, dolls))
        for (auto& item : room->items)
          if (item->direction) items.push_back(item), expected.insert(Text(*item));
      // All pieces go in with one call. One that found no room would be left out, and its text
      // would be lacking in stands.
      Put(items);
      for (auto& room : floor->ClassfiySingleRoomData())
        for (auto& item : room->items)
          if (item->direction) stands.insert(Text(*item));
      EXPECT_EQ(stands, expected);
      floor->Object().DestroyNow();
    }
}

TEST_F(PiecesTest, SeatsAndDesksTakeWhatBelongsThere) {
  Build(1);
  // The record already seats doll 1, which leaves one free place on the sofa for the cases below.
  Put({Record(11030, 20, 5, 1, 1, {1}), Record(11062, 20, 15, 1, 1)});
  const Ref<DollObjectItem> sofa = Find(11030), desk = Find(11062);
  struct Case {
    int id;
    Ref<DollObjectItem> onto;
    const char* result;
  };
  // The cases share one house, so their order matters: doll 2 takes the last seat, and only
  // therefore is doll 3 refused.
  for (const Case& c : {Case{2, sofa, "sits"}, Case{3, sofa, "refused"},      // it seats two
                        Case{4, desk, "refused"}, Case{11161, desk, "sits"},  // dolls don't sit on desks
                        Case{11162, sofa, "refused"}, Case{11033, sofa, "refused"}}) {
    SCOPED_TRACE(c.id);
    Put({Record(c.id, 36, 26, 1, 1)});  // stands in a corner
    const Ref<FitmentItem> item = Find(c.id)->Object().Get<FitmentItem>();
    const glm::vec3 before = item->Object().Position();
    // The calls follow a drag by hand: Init picks the piece up, MoveToNewPos carries it, and
    // UnInit lets it go. isPutDown is read before UnInit, fiParent after it.
    item->isLoading = true;  // nobody watches
    item->Init(false);
    item->MoveToNewPos(c.onto->Object().Position());
    EXPECT_EQ(item->isPutDown, std::string(c.result) == "sits");
    item->UnInit();
    if (item->fiParent) EXPECT_STREQ(c.result, "sits");
    else EXPECT_LT(glm::distance(item->Object().Position(), before), 1e-3f);  // it went back
    // A refused piece is back in the corner by now. It has to go, since the next case starts from
    // the same cells and Saved must list only what sits.
    if (!item->fiParent) item->RemoveModel();
  }
  EXPECT_EQ(Saved(), "11030@20,5,1/1+1+2 11062@20,15,1/1+11161");

  // Taken off and let go where there is no room, she sits again
  const Ref<FitmentItem> doll = Find(2)->Object().Get<FitmentItem>();
  doll->isLoading = true;
  doll->Init(false);
  // Init alone already frees her from the sofa, so the parent found at the end was set anew by
  // UnInit.
  EXPECT_FALSE(doll->fiParent);
  doll->MoveToNewPos(desk->Object().Position());
  doll->UnInit();
  EXPECT_TRUE(doll->fiParent == sofa->Object().Get<FitmentItem>());
}

TEST_F(PiecesTest, CarpetsLieOnCarpetsAndBlockNothing) {
  Build(1);
  Put({Record(9050, 24, 10, 1, 1)});
  // Each carpet overlaps the ones before it, so separate calls fix which lies on which.
  Put({Record(9051, 20, 12, 1, 1)});
  Put({Record(9052, 22, 12, 1, 1)});
  Put({Record(11030, 22, 14, 1, 1)});
  EXPECT_TRUE(Find(11030));
  const float base = Find(9050)->Object().LocalPosition().y;
  // Heights are measured from the first carpet: the second lies 0.082 above it and the third
  // 0.123, thus 0.041 above the second.
  EXPECT_NEAR(Find(9051)->Object().LocalPosition().y - base, 0.082f, 1e-4f);
  EXPECT_NEAR(Find(9052)->Object().LocalPosition().y - base, 0.123f, 1e-4f);
}

// What cannot stand there is not built, and its cells stay free.
TEST_F(PiecesTest, WhatHasNoRoomIsLeftOut) {
  Build(1);
  Put({Record(11030, 20, 5, 1, 1)});
  // The first record overlaps the sofa, and the second has x 200 in a house 40 cells wide.
  Put({Record(11035, 22, 6, 1, 1, {1}), Record(11032, 200, 5, 1, 1), Record(12345, 5, 5, 1, 1)});
  EXPECT_EQ(Saved(), "11030@20,5,1/1");
  floor->RemoveAll();
  // The record refused above now stands, doll included, as the sofa was all that kept it out.
  Put({Record(11035, 22, 6, 1, 1, {1})});
  EXPECT_EQ(Saved(), "11035@22,6,1/1+1");
}

TEST_F(PiecesTest, WallsInTheWayVanish) {
  Build(1);
  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->tag = "MainCamera";
  eye->Add<Camera>();
  // The strings have one character for each index: its digit while the object is active, a dot
  // when hidden. ".12." means that walls 0 and 3 are gone.
  struct Case {
    float angle;  // from +z towards +x
    const char* walls;
    const char* pillars;
  };
  // A pillar vanishes only when two walls do: at 5 degrees wall 0 alone is hidden, at 30 walls 0
  // and 3 with pillar 2. The house isn't reset between cases, so HideWall must also bring back
  // what it hid before.
  for (const Case& c :
       {Case{5, ".123", "0123"}, Case{30, ".12.", "01.3"}, Case{-47, ".1.3", "0.23"}, Case{88, "012.", "0123"},
        Case{-95, "01.3", "0123"}, Case{-120, "0..3", ".123"}, Case{175, "0.23", "0123"}, Case{150, "0.2.", "012."}}) {
    SCOPED_TRACE(c.angle);
    const float turn = glm::radians(c.angle);
    // The eye goes round the house's middle at radius 20 and height 10. Angle 0 puts it on +z,
    // angle 90 on +x.
    eye->SetPosition({20 * std::sin(turn), 10, 20 * std::cos(turn)});
    floor->HideWall();
    std::string walls, pillars;
    for (int i = 0; i < 4; ++i) {
      walls += floor->wallList[static_cast<size_t>(i)]->Active() ? static_cast<char>('0' + i) : '.';
      pillars += floor->cylinder[static_cast<size_t>(i)]->Active() ? static_cast<char>('0' + i) : '.';
    }
    EXPECT_EQ(walls, c.walls);
    EXPECT_EQ(pillars, c.pillars);
  }
}
}  // namespace
