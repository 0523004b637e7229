/*
 * Plays through decorating, saving, leaving and visiting doll houses on the screens themselves,
 * against a local server. The usual path is to log in, go home, decorate, change the floor through
 * the view or its item control, then save or leave and compare Layout before and after. Several
 * tests also prepare or read the server's own record, to tell what was saved from what the client
 * merely shows. Waits run in game time, because screens, models and answers arrive while the loop
 * is stepped.
 */
#include "battle/LeaveBattle.h"
#include "battle_screens/BattleStart.h"
#include "engine/draw3d/Animator.h"
#include "engine/Input.h"
#include "engine/Texts.h"
#include "features/house/Furniture.h"
#include "features/house/House.h"
#include "features/house/SweepManager.h"
#include "net/Json.h"
#include "net/Message.h"
#include "requests/ReqDollHouse.h"
#include "server/features/house/Rooms.h"
#include "state/PersistInstance.h"

// Doll houses as a player uses them.
using HouseTest = House;

// Hub → 娃娃屋 → 布置 → a sofa, a doll on it, another wallpaper → 保存; and all of it is there after a restart.
TEST_F(HouseTest, WhatWasFurnishedStandsThereAfterARestart) {
  LogIn("level60");
  Rooms()[0]->items.RemoveIf([](auto& item) { return item->direction != 0; });  // only coverings are left
  Open();
  hub()->OnClickDollHouse();
  ASSERT_TRUE(RunUntil(&AtHome));
  EXPECT_EQ(Scenes::Current(), "DollHouse1");
  EXPECT_EQ(Layout(), "");

  DollHouseView& view = Decorate();
  auto put = [&](int id) {
    view.PutIntoHouse(id);
    // The piece is not there at once after PutIntoHouse; being selected is the sign that it has
    // arrived.
    RunUntil([&] { return static_cast<bool>(Floor().currSelect); }, 3);
    ASSERT_TRUE(Floor().currSelect);
    ASSERT_EQ(Floor().currSelect->Id(), id);
  };
  put(11030);
  view.itemControl->OnClickPutDonwButton();
  put(1);
  // The doll is still selected here, so it is moved onto the sofa's own position and becomes the
  // sofa's guest when it is put down.
  Floor().currSelect->MoveToNewPos(Find(11030)->Object().Position());
  view.itemControl->OnClickPutDonwButton();
  view.PutIntoHouse(9101);
  view.OnClickDecroateConfirm();
  const std::string layout = Layout();
  // The sofa must come last, with direction 1 and doll 1 as its guest. A doll standing by itself
  // would be listed as 1@ and sort behind 11030@, since '@' comes after '1', and the text would
  // end differently.
  EXPECT_TRUE(layout.ends_with("/1+1")) << layout;

  view.InitBigType();
  view.ClickBack();
  Loop::StepFor(0.5);
  Tap("保存");
  ASSERT_TRUE(RunUntil(&MainDollHouseView::OnTop));
  // The seated doll counts towards the limit of six, although Layout shows it as a guest and not
  // as a piece.
  EXPECT_EQ(MainDollHouseView::Instance()->label_ivraCnt->Text(), "1/6");

  // As the server's file of him has it
  const List<DollHouse> kept = FromJson<Rec<PlayerExtra>>(ToJson(me().extra, server::kVersion))->dollHouseList;
  ASSERT_EQ(kept.size(), 1);
  // Two coverings and the sofa. The doll is no item of its own, as it is kept in the sofa's
  // slotInfo.
  ASSERT_EQ(kept[0]->items.size(), 3);
  EXPECT_EQ(kept[0]->items[1]->itemId, 9101);
  // Replaces what the client holds by what came back from the server's text, so the house built
  // next can show nothing that was lost on the way.
  Rooms() = kept;
  GoHome();
  Loop::StepFor(1);
  EXPECT_EQ(Layout(), layout);
}

TEST_F(HouseTest, LeavingWithoutSavingBringsTheHouseBack) {
  LogIn("level60");
  GoHome();
  const std::string before = Layout();
  // Makes sure that a furnished house was loaded; with two empty layouts the comparison at the end
  // would prove nothing.
  EXPECT_GT(before.size(), 200u);
  DollHouseView& view = Decorate();
  const std::string counters = view.label_furnitureCnt->Text();
  Find(11082)->RemoveModel();
  Find(9050)->RemoveModel();
  Find(11030)->RemoveModel();  // with who sits there
  EXPECT_NE(view.label_furnitureCnt->Text(), counters);
  // One new piece besides the three removed, so that going back has to undo both kinds of change.
  view.PutIntoHouse(11035);
  Loop::StepFor(0.5);
  view.itemControl->OnClickPutDonwButton();
  view.InitBigType();
  view.ClickBack();
  Loop::StepFor(0.5);
  Tap("取消");
  ASSERT_TRUE(RunUntil(&AtHome));
  Loop::StepFor(1);
  EXPECT_EQ(Layout(), before);
}

// As its own arrow: out of a piece's recipe home, or into a house.
TEST_F(HouseTest, WhateverLeadsOutOfAnUnsavedHouseAsks) {
  LogIn("level60");
  auto home = [] { UIManager::getCurrUIController()->GetView()->ClickHome(); };
  auto visit = [] { Hooks::VisitDollHouse(Rooms(), {}, nullptr, true); };
  // The order matters, as the rounds share one house. After 取消 piece 11163 still stands and can
  // serve again; the first 保存 takes it out for good, so the last round needs 11164.
  struct {
    int piece;
    std::function<void()> leave;
    const char* answer;
  } ways[] = {{11163, home, "取消"}, {11163, visit, "取消"}, {11163, home, "保存"}, {11164, visit, "保存"}};
  for (auto& way : ways) {
    SCOPED_TRACE(fmt::format("{} {}", way.piece, way.answer));
    GoHome();
    DollHouseView& view = Decorate();
    Floor().Select(*Find(way.piece));
    // Takes the selected piece out of the house, which is the unsaved change that the question is
    // about.
    view.itemControl->OnClickCancelButton();
    view.InitSmallTypeByKey("other");
    Furniture::Show({way.piece, 0, UserInstance::instance->playerExtra->houseItemList});
    Loop::StepFor(1);
    person.Tap("合成");
    Loop::StepFor(1);
    // By now another screen lies over the decorate mode, so the question has to come although the
    // player does not leave from the decorate screen itself.
    way.leave();
    Loop::StepFor(0.5);
    EXPECT_TRUE(person.Sees("娃娃屋布置已经改变，是否保存？", 1)) << Texts();
    person.Tap(way.answer);
    // The two ways end in different places, a house or the hub, and either arrival ends the wait.
    ASSERT_TRUE(RunUntil([] {
      return AtHome() || (Scenes::Current() == "Main" && Session::Open("MainGameController")());
    })) << Texts();
    // Looks into the server's record and not at the floor: the piece must still be there after 取消
    // and be gone after 保存.
    const bool stands =
        me().extra->dollHouseList[0]->items.Find([&](auto& i) { return i->itemId == way.piece; }) != nullptr;
    EXPECT_EQ(stands, way.answer == std::string("取消"));
  }
}

TEST_F(HouseTest, AFurnitureCardLeadsToTheShopThatSellsIt) {
  LogIn("level60");
  GoHome();
  // The first entry fixes the tuple type, and the second one in plain braces takes it over.
  for (auto [piece, name, shop] : {std::tuple(11030, "草莓沙发", "友情店"), {11031, "云朵扶手椅", "家私店"}}) {
    Furniture::Show({piece, 0, UserInstance::instance->playerExtra->houseItemList});
    Loop::StepFor(1);
    person.Tap(shop);
    ASSERT_TRUE(RunUntil(Session::Open("ShopMallController"), 5)) << Texts();
    EXPECT_TRUE(RunUntil([&] { return Texts().find(name) != std::string::npos; }, 2)) << Texts();
    // Goes back twice, so that the second round does not start on top of the screens of the first.
    for (int screens = 0; screens < 2; ++screens)
      UIManager::getCurrUIController()->GetView()->ClickBack(), Loop::StepFor(1);
  }
}

TEST_F(HouseTest, OnlyWhatThePlayerOwnsIsSaved) {
  LogIn("level60");
  // Sends the request directly, past whatever the decorate screen would allow, so the server has
  // to judge. A refusal and a missing answer both leave saved false.
  auto save = [&](int id, int count) {
    auto room = New<HouseDecorateInfo>();
    room->addressId = 1, room->houseId = 1;
    for (int i = 0; i < count; ++i) {
      room->items.push_back(New<DollHouseItem>());
      room->items.back()->itemId = static_cast<int16_t>(id), room->items.back()->direction = 1;
    }
    bool saved = false;
    ReqDollHouse().Decorate([&](bool success, const List<HouseDecorateInfo>&) { saved = success; }, {room});
    Loop::StepFor(0.5);
    return saved;
  };
  // Two sofas pass and three do not, though they differ in nothing but their number; all of them
  // lie at the same place, so it is the count that decides.
  EXPECT_TRUE(save(11030, 2));
  EXPECT_FALSE(save(11030, 3));
  EXPECT_TRUE(save(1, 1));
  EXPECT_FALSE(save(1, 2));  // there is one of each doll
  EXPECT_FALSE(save(31000, 1));
}

// A layout is copied from one house into another, whatever else stands in the text.
TEST_F(HouseTest, TheLargestHouseIsPastedAsText) {
  LogIn("league");
  GoHome();
  DollHouseView& view = Decorate();
  const std::string before = Layout();
  // The text to paste is the present layout with two things added that must be passed over: a room
  // of house 9, and a piece with three guests put in front of the rest.
  List<HouseDecorateInfo> rooms = Floor().ClassfiySingleRoomData();
  auto unknown = New<HouseDecorateInfo>();
  unknown->houseId = 9;
  rooms.push_back(unknown);
  auto crowded = New<DollHouseItem>();  // more than sit on it
  crowded->itemId = 11033, crowded->x = 5, crowded->y = 20, crowded->direction = 1, crowded->slotInfo = {30, 31, 32};
  rooms[0]->items.insert(rooms[0]->items.begin(), crowded);
  Message bytes;
  bytes.Send(rooms);
  // Takes the way of a player through the input and its confirmation, then gives the house three
  // seconds to be built again.
  auto paste = [&](const std::string& text) {
    view.OnClickPaste();
    view.pasteInput->SetText(text);
    view.OnClickPasteConfirm();
    Loop::StepFor(0.3);
    Tap("确定");
    Loop::StepFor(3);
  };
  // Empty text, text that is not Base64, and text that is Base64 but holds no layout; after each
  // the house must stand as before.
  for (const char* wrong : {"", "???", "AAAA"}) {
    paste(wrong);
    EXPECT_EQ(Layout(), before) << wrong;
  }
  // Without this gap a paste that did nothing would pass too. The blanks and the line break around
  // the text must not disturb it.
  Find(11165)->RemoveModel();
  paste("  " + Texts::ToBase64(bytes.FormatLocal()) + "\n");
  EXPECT_EQ(Layout(), before);

  // More than may stand there
  for (auto& own : me().extra->houseItemList) own->num = 255;
  // Brings the raised counts from the server to the view. With 255 owned and 250 pasted, ownership
  // cannot be what shortens the list, so the 200 at the end is the limit on pieces.
  view.QueryItems();
  Loop::StepFor(0.5);
  auto teddy = New<DollHouseItem>();
  teddy->itemId = 11163, teddy->x = 5, teddy->y = 20, teddy->direction = 1;
  auto crammed = New<HouseDecorateInfo>();
  for (int i = 0; i < 250; ++i) crammed->items.push_back(teddy);
  EXPECT_EQ(view.FilterPasteItemsByOwnership({crammed}).size(), 200);
}

TEST_F(HouseTest, ACoveringIsTriedOnAndPutBack) {
  LogIn("league");
  GoHome();
  DollHouseView& view = Decorate();
  const auto before = MangeDollHouse::Coverings(2);
  view.PutIntoHouse(9100);
  EXPECT_FALSE(MangeDollHouse::Instance()->isEditorWall);  // all is dark but what can be covered
  // Tries the wallpaper on in room 2 without confirming it; the delete button must then bring back
  // the coverings noted above.
  view.UpdateWallOrFloorTexture(2);
  view.OnClickDecorateDelete();
  EXPECT_TRUE(MangeDollHouse::Instance()->isEditorWall);
  EXPECT_EQ(MangeDollHouse::Coverings(2), before);
  view.PutIntoHouse(9100);
  // The choice wanders from room 1 to room 2 before it is confirmed, and the last room chosen must
  // have it.
  view.UpdateWallOrFloorTexture(1);
  view.UpdateWallOrFloorTexture(2);
  view.OnClickDecroateConfirm();
  EXPECT_EQ(MangeDollHouse::Coverings(2)[0], 9100);

  // One covers all rooms, also the first look, which comes back
  for (int wallpaper : {9100, 9003})
    for (int room = 1; room <= 4; ++room) {
      view.PutIntoHouse(wallpaper);
      view.UpdateWallOrFloorTexture(room);
      view.OnClickDecroateConfirm();
      EXPECT_EQ(MangeDollHouse::Coverings(room)[0], wallpaper) << room;
    }
  // Eight changes were confirmed by now, and the server has to accept the outcome in one save.
  view.SaveDollHouse();
  ASSERT_TRUE(RunUntil(&MainDollHouseView::OnTop)) << Texts();
}

namespace {
glm::vec2 OnScreen(const glm::vec3& world) { return glm::vec2(Camera::Main()->WorldToScreen(world)); }
// A short tap; the two steps after the release give the screen time to react to it.
void Press(glm::vec2 at, double held = 0.05) {
  Input::Down(0, at);
  Loop::StepFor(held);
  Input::Up(0, at);
  Loop::Steps(2);
}
// Moves in equal parts, one for each frame: from 0 to 100 in 10 frames is 10 at a time. The casts
// matter, as whole-number division would give 0 until the last frame. Few frames make a quick
// swipe.
void Drag(glm::vec2 from, glm::vec2 to, int frames = 10) {
  Input::Down(0, from);
  Loop::Steps(2);
  for (int step = 1; step <= frames; ++step) {
    Input::Move(0, glm::mix(from, to, static_cast<float>(step) / static_cast<float>(frames)));
    Loop::Step(1 / 30.);
  }
  Loop::Steps(2);
  Input::Up(0, to);
  Loop::Steps(2);
}
}  // namespace

TEST_F(HouseTest, TheHouseFollowsTheFingerHoweverItIsTurned) {
  LogIn("level60");
  Rooms()[0]->items.clear();
  GoHome();
  SweepManager::Ins()->Object().SetActive(false);
  CameraTouchMove& camera = *CameraTouchMove::Instance();
  const glm::vec3 middle = camera.target->LocalPosition();
  const glm::vec2 from(480, 230);
  // Four turns of the camera by 90 degrees and eight directions 45 degrees apart make 32 drags.
  for (int quarter = 0; quarter < 4; ++quarter, camera.x += 90)
    for (int way = 0; way < 8; ++way) {
      // Each drag starts from the same view, and the second that follows lets the camera come to
      // rest there before the ray is taken.
      camera.target->SetLocalPosition(middle);
      Loop::StepFor(1);
      const Ray sight = Camera::Main()->ScreenRay(from);
      // Where the line of sight meets the floor at height 0. From height 10 with a slope of -0.5
      // the factor is 10 / -0.5 = -20, and going 20 along the ray gives 10 - 20 * 0.5 = 0.
      const glm::vec3 pressed = sight.from - sight.along * (sight.from.y / sight.along.y);
      const float angle = glm::radians(45.f * static_cast<float>(way));
      // A drag of 80 pixels; for way 1, at 45 degrees, that is about 57 in both x and y.
      const glm::vec2 to = from + 80.f * glm::vec2(std::cos(angle), std::sin(angle));
      Drag(from, to);
      Loop::StepFor(1);
      // The spot of the floor that was pressed must lie under the finger again at the end, within
      // two pixels.
      EXPECT_LT(glm::distance(OnScreen(pressed), to), 2) << quarter << " " << way;
    }
}

// The answer to something else takes the wait mask away between the taps.
TEST_F(HouseTest, TwoTapsOnASlowServerOpenOneDecorateMode) {
  LogIn("level60");
  GoHome();
  Loop::StepFor(1);
  constexpr double kSlow = 0.4;
  local->game.slow = kSlow;
  ReqLogin().EnegryRecover([](bool) {});
  // The other answer is due after 0.4 seconds and the tapping starts at 0.35, so it comes in while
  // the player is tapping.
  person.Wait(kSlow - 0.05);
  person.Tap("布置", 2);
  ASSERT_TRUE(RunUntil(&DollHouseView::OnTop));
  person.Wait(3);
  // Counts by name over the whole list, because a second decorate mode would lie under or over the
  // first and not show on the screen. Entries can be null.
  EXPECT_EQ(std::ranges::count_if(UIManager::UIList(),
                                  [](auto& screen) { return screen && screen->Name() == "DollHouseController"; }),
            1);
  DollHouseView::Instance()->ClickBack();
  EXPECT_TRUE(RunUntil(&MainDollHouseView::OnTop));
}

// Wherever a hanging was let go, in each house: all is there after a save and the next visit.
TEST_F(HouseTest, WhateverHangsOnAWallIsSavedAndVisitedAgain) {
  LogIn("league");
  for (auto& own : me().extra->houseItemList) own->num = 9;  // enough for any house
  for (int address = 1; address <= 3; ++address) {
    me().extra->dollHouseList = server::Rooms::Furnished(id, address, {1, 4});
    Rooms() = me().extra->dollHouseList;
    GoHome();
    DollHouseView& view = Decorate();
    DollHouseFloor& floor = Floor();
    const Ref<DollObjectItem> clock = Find(11122);
    // Gathers a copy of the clock for each place found below, to build them together in one house
    // at the end.
    List<DollHouse> all = server::Rooms::Empty(id, address);
    std::set<std::string> hung;
    // Compares by the nearest cell of the piece's own grid, so small differences in position do
    // not matter.
    auto where = [](const DollObjectItem& item) {
      const Cell cell = item.Grid().Nearest(item.Object().Position());
      return fmt::format("{},{}", cell.x, cell.y);
    };
    // Lets the clock go over every second column and third row of the grid. Several of these
    // points can end in the same place on a wall, and such repeats are skipped.
    for (int x = 0; x < floor.grid->c; x += 2)
      for (int y = 0; y < floor.grid->r; y += 3) {
        floor.Select(*clock);
        clock->MoveToNewPos(floor.grid->WorldOf({x, y}));
        floor.UnSelect();
        if (!hung.insert(where(*clock)).second) continue;
        clock->roomId = floor.grid->GetRoomNumByPos(clock->Object().Position());
        ASSERT_GT(clock->roomId, 0) << where(*clock);
        // Room numbers start at 1, the list at 0. The item is copied because the same clock moves
        // on to the next place.
        all[clock->roomId - 1]->items.push_back(New<DollHouseItem>(*clock->GetHouseItem()));
      }
    // Guards the scan itself: if the clock hardly moved, the comparison of places would pass with
    // next to nothing in it.
    EXPECT_GT(hung.size(), 40u);
    const std::string layout = Layout();
    view.SaveDollHouse();
    ASSERT_TRUE(RunUntil(&MainDollHouseView::OnTop));
    GoHome();
    EXPECT_EQ(Layout(), layout);

    // The save above kept one position of the clock; this builds the rest, and the places read
    // from the floor must be the ones that were collected.
    MangeDollHouse::Instance()->Rebuild(all);
    ASSERT_TRUE(RunUntil([] { return !Floor().IsBuilding(); }));
    std::set<std::string> built;
    for (auto& item : Floor().itemList) built.insert(where(*item));
    EXPECT_EQ(fmt::format("{}", fmt::join(built, " ")), fmt::format("{}", fmt::join(hung, " "))) << address;
  }
}

TEST_F(HouseTest, TheGuidesSaveChangesOneRoom) {
  LogIn("league");
  GoHome();
  DollHouseView& view = Decorate();
  view.isGuider = true;
  view.SaveDollHouse();
  ASSERT_TRUE(RunUntil(&MainDollHouseView::OnTop));
  // The player has four rooms, and this kind of save must leave his list whole.
  EXPECT_EQ(Rooms().size(), 4);
}

// New things stand beside the others, not in them, and a full house says so.
TEST_F(HouseTest, NewThingsFindAPlaceUntilTheHouseIsFull) {
  LogIn("level60");
  GoHome();
  DollHouseView& view = Decorate();
  std::vector<int> away;
  // The dolls he owns that are not standing in the house yet; they are the ones that can still be
  // put in.
  for (auto& role : UserInstance::instance->playerExtra->fighters)
    if (!Find(role->roleId)) away.push_back(role->roleId);
  auto put = [&](int id) {
    view.PutIntoHouse(id);
    // Nothing selected within three seconds means that the house took no more.
    if (!RunUntil([&] { return static_cast<bool>(Floor().currSelect); }, 3)) return false;
    const glm::vec3 there = Floor().currSelect->Object().Position();
    for (auto& other : Floor().itemList)
      if (other && other != Floor().currSelect && other->IsIvra())
        EXPECT_GT(glm::distance(other->Object().Position(), there), 0.6f) << id;
    // The place was found without any dragging, so the piece must count as put down before the
    // button is pressed.
    EXPECT_TRUE(Floor().currSelect->isPutDown) << id;
    view.itemControl->OnClickPutDonwButton();
    return true;
  };
  // These two dolls bring the house to six, which is why the third one is turned away.
  EXPECT_TRUE(put(away[0]) && put(away[1]) && put(11035));
  EXPECT_EQ(view.label_ivraCnt->Text(), "6/6");
  EXPECT_FALSE(put(away[2]));
  EXPECT_TRUE(person.Sees("可摆放娃娃达到上限，可通过升级房子来提升上限!!!", 2)) << Texts();
}

TEST_F(HouseTest, TheStoreStaysWhereItWasScrolledTo) {
  LogIn("level60");
  GoHome();
  DollHouseView& view = Decorate();
  Loop::StepFor(1);
  const CameraTouchMove& camera = *CameraTouchMove::Instance();
  const float distance = camera.distance, top = view.store->Value();
  // The wheel acts where the pointer is, so it is first moved over the middle of the store. The
  // list must scroll and the camera keep its distance.
  Input::Move(0, Person::Middle(view.store->Object(), view.store->Area()));
  Input::Scroll(-3);
  Loop::StepFor(1);
  EXPECT_EQ(camera.distance, distance);
  const float place = view.store->Value();
  EXPECT_GT(place, top);
  view.PutIntoHouse(11031);
  ASSERT_TRUE(RunUntil([] { return static_cast<bool>(Floor().currSelect); }, 3));
  view.itemControl->OnClickPutDonwButton();
  Loop::StepFor(1);
  // Taking a piece out of the store and putting it down must not send the list back to its top.
  EXPECT_FLOAT_EQ(view.store->Value(), place);
}

TEST_F(HouseTest, FingersSelectMoveAndLookAround) {
  LogIn("level60");
  GoHome();
  Loop::StepFor(2);
  SweepManager::Ins()->Object().SetActive(false);  // its bubbles are tapped in LifeTest
  const CameraTouchMove& camera = *CameraTouchMove::Instance();
  const Ref<Animator> doll = Find(4)->Object().Child("4")->Get<Animator>();
  const std::string pose = doll->Current();
  // Aims one unit above the feet, at the body.
  Press(OnScreen(doll->Object().Position() + glm::vec3(0, 1, 0)));
  EXPECT_TRUE(doll->Current().starts_with("standPose"));
  EXPECT_NE(doll->Current(), pose);
  const glm::vec3 target = camera.target->Position();
  Drag({480, 200}, {300, 260});
  EXPECT_GT(glm::distance(camera.target->Position(), target), 1);
  const float turn = camera.x;
  // More turns of the wheel than are needed, so the distance has to stop exactly at its minimum.
  for (int step = 0; step < 10; ++step) Input::Scroll(1), Loop::Steps(2);
  EXPECT_EQ(camera.distance, camera.minDistance);
  Input::SetSecondButton(true);
  Drag({480, 200}, {600, 200});
  Input::SetSecondButton(false);
  EXPECT_NE(camera.x, turn);

  DollHouseView& view = Decorate();
  Loop::StepFor(2);
  const Ref<DollObjectItem> bear = Find(11163);
  constexpr int kQuick = 2;  // over before a tap would select
  // A swipe that begins on a given point must move the view, whether it starts on a piece or on
  // the floor.
  auto swipe = [&](const glm::vec3& from) {
    const glm::vec3 seen = camera.target->Position();
    Drag(OnScreen(from), OnScreen(from) + glm::vec2(60, 30), kQuick);
    Loop::StepFor(1);
    EXPECT_NE(camera.target->Position(), seen);
  };
  swipe(bear->Object().Position() + glm::vec3(0, 1, 0));
  EXPECT_FALSE(Floor().currSelect);
  Press(OnScreen(bear->Object().Position() + glm::vec3(0, 1, 0)));
  Loop::StepFor(0.5);
  ASSERT_TRUE(Floor().currSelect == bear);
  EXPECT_TRUE(view.itemControl->Object().Active());
  const glm::vec3 first = Floor().grid->WorldOf({24, 17});
  // Now that the bear is selected, the same kind of drag carries it along instead of moving the
  // view.
  Drag(OnScreen(bear->Object().Position()), OnScreen(first));  // at once
  Loop::StepFor(0.5);
  EXPECT_LT(glm::distance(bear->Object().Position(), first), 0.7f);
  const glm::vec3 free = Floor().grid->WorldOf({20, 6});
  Press(OnScreen(free));  // it goes where the floor is tapped
  Loop::StepFor(0.7);
  EXPECT_LT(glm::distance(bear->Object().Position(), free), 0.3f);
  Press(OnScreen(bear->Object().Position() + glm::vec3(0, 1, 0)));
  Loop::StepFor(0.5);
  // From here the bear stays selected while the view is swiped from elsewhere, and must not move
  // with it.
  const glm::vec3 stood = bear->Object().Position();
  for (Cell from : {Cell(26, 6), Cell(10, 12)}) {  // the bare floor, and a carpet
    swipe(Floor().grid->WorldOf(from));
    EXPECT_EQ(bear->Object().Position(), stood);
  }
  // A tap on a button that is switched off must not go through to the floor behind it, or the bear
  // would walk there.
  view.itemControl->obj_rotate->SetEnabled(false);
  const Button& knob = *view.itemControl->obj_rotate;
  person.TapAt(Person::Middle(knob.Object(), knob.Area()));
  Loop::StepFor(1);
  EXPECT_EQ(bear->Object().Position(), stood);
  const glm::vec3 there = Floor().grid->WorldOf({26, 6});
  Drag(OnScreen(bear->Object().Position()), OnScreen(there));
  Loop::StepFor(0.7);
  EXPECT_LT(glm::distance(bear->Object().Position(), there), 0.7f);
  view.itemControl->OnClickPutDonwButton();
  EXPECT_FALSE(Floor().currSelect);
}

TEST_F(HouseTest, ABattleOutOfTheHouseLeadsBackToTheHub) {
  LogIn("level60");
  // Strong enough to win well within the time allowed for the battle below.
  for (auto& role : me().extra->fighters) role->attr->attack *= 50;
  GoHome();
  MainDollHouseView::Instance()->OnClickFace();
  person.Wait(3);
  Furniture::Show(
      {.itemId = 11163, .level = 1, .own = UserInstance::instance->playerExtra->houseItemList, .upgrade = true});
  for (const char* button : {"升级", "合成"}) person.Wait(2), person.Tap(button);
  person.Wait(3);
  BattleStart::Gate({.gateId = 5});
  ASSERT_TRUE(person.WaitFor(Session::Open("BattleVictoryController"), 200)) << Texts();
  // The way out of the battle names the recipe screen as its goal. Back from there must lead to
  // the hub and not into the house where it all began.
  PersistInstance::Instance().StartRoutine(LeaveBattleFor("CompoundController"));
  ASSERT_TRUE(person.WaitFor(Session::Open("CompoundController"), 20)) << Texts();
  UIManager::getCurrUIController()->GetView()->ClickBack();
  EXPECT_TRUE(person.WaitFor(Session::Open("MainGameController"), 10)) << Texts();
}

TEST_F(HouseTest, AfterAVisitBackLeadsToTheScreenBefore) {
  LogIn("level60");
  GoHome();
  MainDollHouseView::Instance()->ClickHome();
  ASSERT_TRUE(person.WaitFor(Session::Open("MainGameController"), 20)) << Texts();
  // Opens two screens on top of each other; back from the second must show the first, and not the
  // house visited earlier.
  for (const char* screen : {"PropsController", "CompoundController"}) {
    person.Wait(1);
    UIManager::NextMoudle(ScreenType::Make(screen));
    ASSERT_TRUE(person.WaitFor(Session::Open(screen), 10)) << Texts();
  }
  person.Wait(1);
  UIManager::getCurrUIController()->GetView()->ClickBack();
  EXPECT_TRUE(person.WaitFor(Session::Open("PropsController"), 10)) << Texts();
}
