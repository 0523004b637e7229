/*
 * Fills the line of a bond with its name, its description and the heads of its members. The Init
 * overloads differ in the line-up they compare with; each hands Show one function that tells
 * whether a member is in it and one that draws the head and reports whether the member counts. The
 * description takes the colour of a complete bond when no drawn head has reported false.
 */
#include "features/characters/RelationShipItem.h"

#include "engine/Template.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RelationConf.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(RelationShipItem);
}

// Ids of 0 or less are dropped, so the members fill the head icons from the front without gaps.
List<int> RelationShipItem::getRoleIdList(const RelationConf& bond) {
  List<int> members;
  for (int id : PlayerRoleInfo::Members(bond))
    if (id > 0) members.push_back(id);
  return members;
}

template <class InTeam, class ShowHead>
void RelationShipItem::Show(const RelationConf& bond, InTeam isInTeam, ShowHead showHead) {
  const List<int> members = getRoleIdList(bond);
  bool complete = true;
  for (int i = 0; i < static_cast<int>(headIconList.size()); ++i) {
    HeadIconItem& head = *headIconList[static_cast<size_t>(i)];
    // Heads without a member are switched off: with 3 members and 5 icons, those at 3 and 4.
    head.Object().SetActive(i < members.size());
    if (i >= members.size()) continue;
    // Unlike &&, this still calls showHead after a member has failed, so the later heads are drawn
    // too.
    complete &= showHead(head, members[i], isInTeam(members[i]));
  }
  relationName->SetText(bond.name);
  relationPoint->SetText((complete ? "[2f2117]" : "[999999]") + bond.description + "[-]");
}

void RelationShipItem::Init(const Rec<RelationConf>& bond) {
  Init(bond, UserInstance::instance->playerExtra->playerDefaultRole->rIds);
}
void RelationShipItem::Init(const Rec<RelationConf>& bond, const List<int>& rids) {
  Show(
      *bond, [&](int id) { return rids.Contains(id); },
      [&](HeadIconItem& head, int id, bool in) { return head.SetRelationShipHeadIcon(bond->id, id, in); });
}
void RelationShipItem::Init(const Rec<RelationConf>& bond, const List<PlayerRole>& roles) {
  Show(
      *bond, [&](int id) { return static_cast<bool>(roles.Find([id](auto& role) { return role->roleId == id; })); },
      [&](HeadIconItem& head, int id, bool in) { return head.SetHeadIconForRelationShip(bond->id, id, roles, in); });
}
