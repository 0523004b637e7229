#pragma once
#include <array>
#include <map>

#include "engine/PerRun.h"
#include "features/house/DollHouseFloor.h"

struct DollHouse;
struct PlayerRoleGarment;

// The house's root in the scene: the floor that stands on it, and the things that selecting draws.
class DollHouseInfo : public Component {
 public:
  FIELD(SceneObject, colorQuad);
  FIELD(SceneObject, arrowQuad);
  Ref<DollHouseFloor> floor;  // none until it was loaded

  // Builds the house anew with these rooms, whatever stood there and was still being built. Reports when it stands; one
  // that was overtaken, with the newer one.
  void Init(const List<DollHouse>& rooms, Callback<> done = {});
  static bool& IsSelectUi();  // the last press was on the interface

 private:
  void Built();
  std::vector<Callback<>> done_;
};

// The scene of a doll house: which house it shows, what its rooms are covered with, and who lives there.
class MangeDollHouse : public Component {
 public:
  // wallpaper and floor, as items; 0 leaves the room as it is
  using Pair = std::array<int, 2>;
  enum { Wall, Floor };

  FIELD(SceneObject, sceneObject);  // the garden, which makes room for a lawn while decorating
  FIELD(SceneObject, outside);      // what happens around it, hidden while decorating
  List<DollHouse> dollHouseList;    // the rooms of the house shown
  std::map<int, Pair> RoomWallAFloorTex;
  bool isEditorWall = true;  // false while a room is chosen, and the house lies in the dark

  static Ref<MangeDollHouse> Instance();
  static int AddressId();  // of the house shown, 1 to 3
  static Pair Coverings(int room);
  static const List<PlayerRoleGarment>& Garments();  // of whose house it is; none at home
  static void SetGarments(const List<PlayerRoleGarment>& garments);
  void Awake() override;

  // The rooms of a house, with their coverings. What names a room that this house doesn't have is skipped, and said.
  void SetRooms(const List<DollHouse>& rooms);
  // Loads the house of that address onto its root; it is painted, and empty.
  Routine AddDollHouse(Ref<DollHouseInfo> root);
  // These rooms, painted and furnished anew; reports when all stands.
  void Rebuild(const List<DollHouse>& rooms, Callback<> done = {});

  // --- Coverings
  void SetAllWallAFloors();  // all rooms as they are
  using Surfaces = DollHouseFloor::Surfaces;
  void Wear(const Surfaces& surfaces, std::string texture, bool lit = true);  // once it was loaded
  void SetWallOrFloorLight(bool light);  // the house with one room has nothing to choose
  void SetMiddleObjetVisibleState(bool decorating);

  using TextureAction = Callback<Rec<Texture>>;
  static void LoadDollHouseTexture2D(const std::string& path, TextureAction AfterLoad);  // without its ending
  static void ClearCache();
  static constexpr const char* path = "Res/bundle/DollHouse/Texture/Common/";

 private:
  static Routine LoadAddressableTextureAsync(std::string path, TextureAction AfterLoad);
  DollHouseFloor& TheFloor() const { return *floor_; }
  Ref<DollHouseFloor> floor_;
  std::map<int, std::string> worn_;  // by surface: an overtaken picture is not shown
};

// Where what happens in the house shows itself: five places.
class MangerPos : public Component {
 public:
  FIELDS(Transform, transfomLjList);
  static Ref<MangerPos> Ins();
  Ref<Transform> GetLjTransform(int index) const;
  void Awake() override;
};
