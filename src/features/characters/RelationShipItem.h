#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "net/List.h"
#include "ui/HeadIconItem.h"

struct PlayerRole;
struct RelationConf;

// A line that shows a bond: its name, what it says, and its members, in colour when they count for it. Against whom they
// are marked is the screen's choice. Its look is the template UIPrefab/RoleShow/RelationShipItem:
//   FillGrid<RelationShipItem>(grid, relationItem, bonds, [](auto& row, const Rec<RelationConf>& bond) { row.Init(bond); });
class RelationShipItem : public Component {
 public:
  FIELD(Label, relationName);
  FIELD(Label, relationPoint);
  FIELDS(HeadIconItem, headIconList);

  void Init(const Rec<RelationConf>& bond);                                 // the player's attack line-up
  void Init(const Rec<RelationConf>& bond, const List<int>& rids);          // a line-up that is being edited
  void Init(const Rec<RelationConf>& bond, const List<PlayerRole>& roles);  // another player's characters

  static List<int> getRoleIdList(const RelationConf& bond);  // its members

 private:
  template <class InTeam, class ShowHead>
  void Show(const RelationConf& bond, InTeam isInTeam, ShowHead showHead);
};
