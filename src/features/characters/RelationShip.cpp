#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/RelationConf.h"
#include "entities/RoleConfig.h"
#include "features/characters/RelationShipItem.h"
#include "features/characters/RoleTab.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"

// The bonds to which a character belongs: first those that are complete in the player's line-up.
class RelationShip : public RoleTab {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, relationItem);
  FIELD(SceneObject, empty);

 protected:
  void Show() override {
    List<RelationConf> bonds, others;
    for (auto& bond : PlayerRoleInfo::ShowRoleConf(playConfig->id))
      (isHaveRelation(bond) ? bonds : others).push_back(bond);
    bonds.Add(others);
    FillGrid<RelationShipItem>(
        grid, relationItem, bonds, [](RelationShipItem& row, const Rec<RelationConf>& bond) { row.Init(bond); }, empty);
  }

 private:
  static bool isHaveRelation(const Rec<RelationConf>& bond) {
    constexpr int kAdvanced = 1001, kTheirGrade = 21;  // advanced bonds want all at the last grade
    return std::ranges::all_of(RelationShipItem::getRoleIdList(*bond), [&](int id) {
      const int grade = UserInstance::GetOnBattleRoleRebirth(id);
      return grade >= (bond->id < kAdvanced ? 0 : kTheirGrade);
    });
  }
};
COMPONENT(RelationShip);
