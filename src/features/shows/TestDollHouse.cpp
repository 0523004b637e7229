/*
 * Asks the server for the account's rooms, loads the scene of their house, builds the house there
 * and opens it for furnishing, then loads the scene "Test" once that page is gone. It is one
 * routine, and each wait makes sure that what the next step uses is ready.
 */
#include "features/shows/TestDollHouse.h"

#include "engine/Scenes.h"
#include "engine/Template.h"
#include "entities/DollHouse.h"
#include "features/house/CameraTouchMove.h"
#include "features/house/DollHouseController.h"
#include "features/house/MangeDollHouse.h"
#include "features/shows/TestScene.h"
#include "requests/ReqDollHouse.h"
#include "state/UserInstance.h"

void TestDollHouse::TestStart() {
  if (!UserInstance::instance->playerExtra) return TestScene::Tell("没有玩家数据");  // furnishing counts what he owns
  ReqDollHouse().QueryAllHouses(On(this, [this](const List<DollHouse>& rooms) {
    if (!rooms.empty()) StartRoutine(BulidHouse(rooms));
  }));
}

// The list is taken by value, since the routine runs on after the callback that received it. It
// must not be empty: rooms[0] names the scene.
Routine TestDollHouse::BulidHouse(List<DollHouse> rooms) {
  const Rec<SceneLoad> load = Scenes::Load("DollHouse" + std::to_string(rooms[0]->addressId));
  co_await Until([load] { return load->Done(); });
  const Ref<MangeDollHouse> scene = MangeDollHouse::Instance();
  scene->SetRooms(rooms);
  const Ref<DollHouseInfo> house = Template::Load("Doll/DollHouseParent")->Clone(nullptr)->Get<DollHouseInfo>();
  co_await scene->AddDollHouse(house);
  scene->Rebuild(rooms);
  co_await Until([house] { return !house->floor->IsBuilding(); });
  auto decorate = New<DollHouseController>();
  decorate->dollHouseInfo = house;
  UIManager::NextMoudle(decorate);
  co_await Until([decorate] { return !UIManager::Has(decorate.get()); });
  UIManager::LoadLevel("Test");
}
