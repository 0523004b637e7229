/*
 * Brings a player into his doll house and its decorate mode, and turns what stands there into text
 * that can be compared. GoHome comes before Decorate, and both step the loop until the wanted
 * screen is on top. Floor goes through the current controller unchecked, so call it once AtHome
 * has held.
 */
#pragma once
#include <fmt/ranges.h>

#include <set>

#include "features/house/DollHouseView.h"
#include "features/house/DollObjectItem.h"
#include "features/house/MainDollHouseView.h"
#include "hub/Hub.h"
#include "state/Hooks.h"

// A player's doll house, against the local server.
struct House : Hub {
  // Tests once more after the time is up, so a condition met by the last step still counts.
  static bool RunUntil(const std::function<bool()>& test, double seconds = 20) {
    for (double t = 0; t < seconds && !test(); t += 1 / 30.) Loop::Step(1 / 30.);
    return test();
  }
  static DollHouseFloor& Floor() { return *MainDollHouseView::Instance()->GetController()->dollHouseInfo->floor; }
  static bool AtHome() {
    const auto view = MainDollHouseView::Instance();
    return MainDollHouseView::OnTop() && view->GetController()->dollHouseInfo &&
           view->GetController()->dollHouseInfo->floor && !Floor().IsBuilding();
  }
  static List<DollHouse>& Rooms() { return UserInstance::instance->playerExtra->dollHouseList; }
  static void GoHome() {
    Hooks::VisitDollHouse(Rooms(), {}, nullptr, true);
    ASSERT_TRUE(RunUntil(&AtHome));
  }
  static DollHouseView& Decorate() {
    MainDollHouseView::Instance()->OnClicEiditButton();
    EXPECT_TRUE(RunUntil(&DollHouseView::OnTop));
    Loop::StepFor(0.3);
    return *DollHouseView::Instance();
  }
  static Ref<DollObjectItem> Find(int id) {
    for (auto& item : Floor().itemList)
      if (item && item->Id() == id) return item;
    return nullptr;
  }
  // What a save would send, as text, without coverings.
  static std::string Layout() {
    // As a set, identical pieces on one spot count once.
    std::set<std::string> pieces;  // in whatever order they were loaded
    for (auto& room : Floor().ClassfiySingleRoomData())
      for (auto& item : room->items)
        if (item->direction) {
          // Piece 11030 at 5,20,0 with direction 1 and doll 1 on it reads 11030@5,20,0/1+1.
          std::string piece = fmt::format("{}@{},{},{}/{}", item->itemId, item->x, item->y, item->z, item->direction);
          for (int guest : item->slotInfo) piece += fmt::format("+{}", guest);
          pieces.insert(piece);
        }
    return fmt::format("{}", fmt::join(pieces, " "));
  }
};
