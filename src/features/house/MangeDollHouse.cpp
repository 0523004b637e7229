/*
 * Keeps which doll house is on show and paints its rooms. SetRooms settles the address and sorts
 * wallpapers and floors into a pair per room; AddDollHouse and Rebuild paint from those pairs, so
 * SetRooms has to run before AddDollHouse. Pictures come through a cache by path and go onto the
 * surfaces when they arrive. Furniture takes another way: Rebuild passes the rooms to
 * DollHouseInfo::Init, which empties the floor, hands it copies of the items and reports when they
 * stand.
 */
#include "features/house/MangeDollHouse.h"

#include "assets/RemoteAddressableManager.h"
#include "assets/TemplateLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/DollHouse.h"
#include "entities/DollHouseItem.h"
#include "entities/HouseItem.h"
#include "entities/PlayerRoleGarment.h"
#include "net/Log.h"
#include "ui/MsgToastController.h"
#include "ui/UIManager.h"

namespace {
constexpr float kDark = 0.48f;

struct Shown {
  Ref<MangeDollHouse> scene;
  Ref<MangerPos> places;
  int address = 0;
  List<PlayerRoleGarment> garments;
  bool pressedInterface = false;
  std::map<std::string, Rec<Texture>> textures;  // by path; none: there is no such picture
};
PerRun<Shown> shown;

COMPONENT(DollHouseInfo);
COMPONENT(MangeDollHouse);
COMPONENT(MangerPos);
}  // namespace

// --- The house's root

bool& DollHouseInfo::IsSelectUi() { return shown->pressedInterface; }

// The floor must be loaded already. done is only queued here; Built runs the whole queue.
void DollHouseInfo::Init(const List<DollHouse>& rooms, Callback<> done) {
  if (done) done_.push_back(std::move(done));
  floor->RemoveAll();
  List<DollHouseItem> items;
  for (const auto& room : rooms)
    for (const auto& item : room->items) {
      if (!item) continue;
      // A copy, since z is overwritten: the floor reads it as the room when it looks for the cell,
      // and the caller's record stays as it was.
      items.push_back(New<DollHouseItem>(*item));
      items.back()->z = static_cast<uint8_t>(room->houseId);
    }
  floor->AddItems(items, On(this, &DollHouseInfo::Built));
}
void DollHouseInfo::Built() {
  // The queue is emptied before the first callback runs, so one that calls Init again queues for
  // the next build and doesn't disturb this loop.
  for (auto& done : std::exchange(done_, {})) done();
}

// --- The scene

void MangeDollHouse::Awake() { shown->scene = this; }
Ref<MangeDollHouse> MangeDollHouse::Instance() { return shown->scene; }
int MangeDollHouse::AddressId() { return shown->address; }
const List<PlayerRoleGarment>& MangeDollHouse::Garments() { return shown->garments; }
void MangeDollHouse::SetGarments(const List<PlayerRoleGarment>& garments) { shown->garments = garments; }
MangeDollHouse::Pair MangeDollHouse::Coverings(int room) {
  const Ref<MangeDollHouse> scene = Instance();
  return scene && scene->RoomWallAFloorTex.contains(room) ? scene->RoomWallAFloorTex[room] : Pair{};
}

void MangeDollHouse::SetRooms(const List<DollHouse>& rooms) {
  dollHouseList = rooms;
  // The first room speaks for the whole house. An addressId of 5 becomes 3, 0 becomes 1, and no
  // rooms at all also give 1.
  shown->address = rooms.empty() ? 1 : std::clamp(rooms[0]->addressId, 1, 3);
  RoomWallAFloorTex.clear();
  // Rooms of the plan get their pair of zeros first, so a failed lookup below means a room that
  // this house lacks.
  for (size_t room = 1; room <= HousePlan::Of(shown->address).rooms.size(); ++room)
    RoomWallAFloorTex[static_cast<int>(room)] = {};
  for (const auto& room : rooms)
    for (const auto& item : room->items) {
      const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(item->itemId);
      if (!row || !DollHouseFloor::IsCovering(*row)) continue;
      const bool wall = row->category == DollHouseItem::WALLPAPER;
      if (auto pair = RoomWallAFloorTex.find(room->houseId); pair != RoomWallAFloorTex.end())
        pair->second[wall ? Wall : Floor] = item->itemId;
      else
        Toast((wall ? "(wall)ground is" : "(floor)ground is") + std::to_string(shown->address) + " room is" +
              std::to_string(room->houseId) + " is Exception");
    }
}

Routine MangeDollHouse::AddDollHouse(Ref<DollHouseInfo> root) {
  Rec<SceneObject> house;
  const std::string key = "DollHouse/Dollhouse" + std::to_string(AddressId()) + ".prefab";
  co_await GameTool::LoadRemoteAddressableAndReleaseImmdiately(GameTool::ResType::DOLLHOUSE, key,
                                                               [&](const Rec<SceneObject>& loaded) { house = loaded; });
  // Loading takes time, and root may be gone by then. floor_ has to be set before the two calls at
  // the end, which reach through it.
  if (!house || !root) co_return;
  floor_ = house->Clone(&root->Object())->Get<DollHouseFloor>();
  floor_->dollHouseInfo = root;
  root->floor = floor_;
  SetAllWallAFloors();
  SetMiddleObjetVisibleState(false);
}

void MangeDollHouse::Rebuild(const List<DollHouse>& rooms, Callback<> done) {
  SetRooms(rooms);
  // Until AddDollHouse has loaded the house only the pairs are kept; it paints from them when it
  // is done.
  if (!floor_) return;
  SetAllWallAFloors();
  floor_->dollHouseInfo->Init(rooms, std::move(done));
}

void MangeDollHouse::SetMiddleObjetVisibleState(bool decorating) {
  for (auto& object : TheFloor().hideObject) object->SetActive(decorating);
  for (SceneObject* object : {outside.get(), sceneObject.get()}) object->SetActive(!decorating);
}

// --- Coverings

void MangeDollHouse::SetAllWallAFloors() {
  for (const auto& [room, items] : RoomWallAFloorTex) {
    // Rooms count from 1, the floor's lists from 0: room 3 is painted through index 2.
    const auto index = static_cast<size_t>(room - 1);
    if (auto row = XmlSysConfig::FindHouseItemById(items[Wall])) Wear(TheFloor().roomWalls[index], row->texture);
    if (auto row = XmlSysConfig::FindHouseItemById(items[Floor]))
      Wear({TheFloor().RoomFloorsList[index]}, row->texture);
  }
}

void MangeDollHouse::Wear(const Surfaces& surfaces, std::string texture, bool lit) {
  std::ranges::replace(texture, ' ', '_');  // as in files
  for (auto& surface : surfaces) {
    // Noted before loading starts. If A is asked for and then B, A's late arrival no longer
    // matches and is dropped. A picture that failed to load leaves the old one on.
    worn_[surface->Object().Id()] = texture;
    if (lit) surface->tint = glm::vec4(1);
  }
  LoadDollHouseTexture2D(path + texture, On(this, [this, surfaces, texture](const Rec<Texture>& picture) {
                           for (auto& surface : surfaces)
                             if (surface && picture && worn_[surface->Object().Id()] == texture)
                               surface->OwnMaterial().texture = picture;
                         }));
}

void MangeDollHouse::SetWallOrFloorLight(bool light) {
  // Returns before isEditorWall is touched, so at address 1 the flag keeps its value.
  if (AddressId() == 1) return;
  isEditorWall = light;
  const glm::vec4 tint(glm::vec3(light ? 1 : kDark), 1);
  for (SceneObject* part : {sceneObject.get(), &TheFloor().Object()})
    for (auto& renderer : part->GetAllInChildren<Renderer>(Hidden::Include)) renderer->tint = tint;
}

void MangeDollHouse::LoadDollHouseTexture2D(const std::string& path, TextureAction AfterLoad) {
  // A known path is answered before this call returns, with none if loading failed earlier;
  // otherwise AfterLoad runs from a routine.
  if (auto known = shown->textures.find(path); known != shown->textures.end()) return AfterLoad(known->second);
  if (const Ref<UIManager> host = UIManager::instance())
    host->StartRoutine(LoadAddressableTextureAsync(path, std::move(AfterLoad)));
}

Routine MangeDollHouse::LoadAddressableTextureAsync(std::string path, TextureAction AfterLoad) {
  const std::string key = path + ".png";
  const Handle<Texture> handle = ContentStore::Load<Texture>(key);
  co_await handle->done;
  const Rec<Texture> texture = handle.Result();
  if (!texture) Log::e("加载对象不存在:" + key);
  RemoteAddressableManager::AddTexture2DDollHouse(key, handle);
  // Stored even when there is none, so a missing picture isn't loaded again until ClearCache.
  shown->textures[path] = texture;
  AfterLoad(texture);
}

void MangeDollHouse::ClearCache() {
  RemoteAddressableManager::ReleaseDollHousePrefabs();
  shown->textures.clear();
}

// --- Places of events

void MangerPos::Awake() { shown->places = this; }
Ref<MangerPos> MangerPos::Ins() { return shown->places; }
Ref<Transform> MangerPos::GetLjTransform(int index) const {
  static constexpr int kPlaces[] = {0, 4, 2, 1, 3};  // the first events keep away from each other
  // Index 1 gives place 4; index 7 is held to 4 and gives place 3. The list needs all five
  // entries.
  return transfomLjList[static_cast<size_t>(kPlaces[std::clamp(index, 0, 4)])];
}
