#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/TapArea.h"
#include "entities/DollHouseItem.h"
#include "entities/SuitConf.h"
#include "ui/PropItem.h"

// A square tile: a piece of furniture, the card of one, or a part of a suit.
class FurnitureItem : public Component {
 public:
  int index = 0;  // its place in the screen's list
  FIELD(PropItem, icon);
  FIELD(Label, label_lv);
  FIELD(SceneObject, obj_mask);  // over a card that was taken, over a piece that is missing

  void Show(int itemId);  // in the frame of its quality
  void OnTap(Callback<> tapped) { icon->Object().GetOrAdd<TapArea>()->onClick.Set(std::move(tapped)); }
};

// A line that tells about charm: of one piece of furniture, or of a suit and its pieces.
class FurnitureFaceItem : public Component {
 public:
  FIELD(Label, label_name);
  FIELD(Label, label_addFace);
  OPTIONAL(Label, label_level);
  OPTIONAL(SceneObject, obj_putDown);  // the piece stands in the house
  OPTIONAL(SceneObject, obj_active);   // all of the suit is there
  OPTIONAL(Grid, grid);
  FIELD(FurnitureItem, item);

  void Init(const Rec<DollHouseItem>& houseItem, const List<DollHouseItem>& dollhouseList);
  void Init(const Rec<SuitConf>& suitConf, const List<DollHouseItem>& dollhouseList);  // what counts as there
  static bool IsJoinHouse(const List<DollHouseItem>& dollhouseList, int id) {
    return static_cast<bool>(dollhouseList.Find([&](auto& there) { return there->itemId == id; }));
  }
};
