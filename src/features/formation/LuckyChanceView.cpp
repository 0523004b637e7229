#include "config/XmlSysConfig.h"
#include "engine/ui/Arrangement.h"
#include "entities/RelationConf.h"
#include "features/characters/RelationShipItem.h"
#include "features/formation/LuakyChanceController.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"

// Each bond of a team stands once, below the first character who belongs to it. Those in force come first: that is decided
// by the saved attack line-up, while the heads show who is in the team that is being edited.
class LuckyChanceView : public EasyBaseView<LuakyChanceController> {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, item);
  void InitView() override;

 private:
  static bool isHaveRelation(const RelationConf& bond);
};

namespace {
SCREEN(LuakyChanceController, LuckyChanceView, Window, PrefabAttr("LuckyChance/Prefab_luckyChance", REMOTE),
       AppearEffect(SHRINK));
constexpr int kHardBonds = 1001, kHardGrade = 20;  // these ask for characters beyond that grade
}  // namespace

void LuakyChanceController::Show(const List<int>& team) {
  Open<LuakyChanceController>([&](auto& bonds) {
    bonds.joinRoles = New<PlayerDefaultRole>();
    bonds.joinRoles->rIds = team;
  });
}

void LuckyChanceView::InitView() {
  NewbieGuideView::Join("luckyChance", this, {{"ClickBack", &LuckyChanceView::ClickBack}});
  const Rec<PlayerDefaultRole>& team = GetController()->joinRoles;
  if (!team) return Toast("没有上阵队员");
  List<int> rids = team->rIds;
  rids.RemoveIf([](int id) { return id == 0; });

  std::set<int> listed;
  List<RelationConf> bonds, notInForce;
  for (int role : rids)
    for (const Rec<RelationConf>& bond : PlayerRoleInfo::ShowRoleConf(role))
      if (listed.insert(bond->id).second) (isHaveRelation(*bond) ? bonds : notInForce).push_back(bond);
  bonds.Add(notInForce);
  FillGrid<RelationShipItem>(grid, item, bonds, [&](RelationShipItem& row, auto& bond) { row.Init(bond, rids); });
}

bool LuckyChanceView::isHaveRelation(const RelationConf& bond) {
  const int least = bond.id >= kHardBonds ? kHardGrade + 1 : 0;
  return std::ranges::all_of(RelationShipItem::getRoleIdList(bond),
                             [&](int member) { return UserInstance::GetOnBattleRoleRebirth(member) >= least; });
}
