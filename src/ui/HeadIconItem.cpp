/*
 * Fills a framed head for characters, NPCs and league monsters. The public setters go through
 * SetTextureIcon, which sets the picture and renews the tap for tips; most then add the marks and
 * a frame chosen by grade. The variants for teams and bonds build on SetHeadIcon and turn the
 * result gray where a member does not count.
 */
#include "ui/HeadIconItem.h"

#include "config/XmlSysConfig.h"
#include "engine/ui/TapArea.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/NpcRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "state/GameTool.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(HeadIconItem, FramedIcon::Describe(a));

constexpr int kFirstNpc = 1000;
// Bonds from the second thousand on ask for the last grade of all.
constexpr int kLastEasyBond = 1000, kBondGrade = 20;

// From which grade on a character wears which colours.
constexpr std::pair<int, int> kColours[] = {{22, 0}, {16, 8}, {12, 7}, {8, 6}, {5, 5}, {3, 4}, {2, 3}, {1, 2}, {0, 1}};
}  // namespace

int HeadIconItem::GetIndexByPhase(int, int phase) {
  // The rows must stay in falling order, as the first one whose start is reached wins: grade 14
  // misses 22 and 16 and stops at 12, which gives colours 7. A negative grade reaches no row and
  // gets 4.
  for (auto [from, colours] : kColours)
    if (phase >= from) return colours;
  return 4;
}

void HeadIconItem::SetHeadIcon(int roleId) {
  // Ids from 1000 on are NPCs. Below that the grade is the rebirth of the player's own character,
  // or the quality from the table if they have none.
  if (roleId >= kFirstNpc) return SetNpcHeadIcon(roleId);
  Rec<PlayerRole> own = UserInstance::MyRole(roleId);
  SetHeadIcon(roleId, own ? own->rebirth : XmlSysConfig::FindRole(roleId)->quality);
}

void HeadIconItem::SetHeadIcon(int roleId, int phase) {
  SetTextureIcon(roleId, 0);
  if (auto role = XmlSysConfig::GetRoleConfig(roleId)) ShowMarks(role->element, role->roleClass);
  ShowFrame(GetIndexByPhase(roleId, phase));
}

void HeadIconItem::SetNpcHeadIcon(int roleId) {
  SetTextureIcon(roleId, 0);
  // The picture is already set, so an id without a row still shows its head and only keeps its
  // former marks and frame.
  auto npc = XmlSysConfig::NcpRoleList().Find([roleId](auto& row) { return row->modelId == roleId; });
  if (!npc) return;
  ShowMarks(npc->element, npc->roleClass);
  // An NPC's rebirth names the frame directly and does not pass through GetIndexByPhase; 0 becomes
  // 1.
  ShowFrame(npc->rebirth ? npc->rebirth : 1);
}

void HeadIconItem::setMonsterHeadIcon(int monsterId, int phase) {
  SetTextureIcon(monsterId, 0);
  if (auto monster = XmlSysConfig::FindLeagueMonsterByModelId(monsterId))
    ShowMarks(monster->element, monster->roleClass);
  ShowFrame(GetIndexByPhase(monsterId, phase));
}

void HeadIconItem::SetTextureIcon(int roleId, int headPlus) {
  ShowHead(GameTool::GetShowUserHeadIcon(roleId, headPlus));
  ResetOnPress(roleId);
}

void HeadIconItem::SetHeadIcon(int roleId, int phase, bool isInTeam) {
  SetHeadIcon(roleId, phase);
  TurnGray(!isInTeam);
  if (isInTeam) return;
  // These names replace the ones ShowFrame has just set, so they must come after SetHeadIcon.
  frame->SetName("no-color-sheadframe");
  SetName("no-colorheadframe_bg");
}

bool HeadIconItem::SetRelationShipHeadIcon(int relationId, int roleId, bool isInTeam) {
  const auto& extra = UserInstance::instance->playerExtra;
  return SetHeadIconForRelationShip(relationId, roleId, extra ? extra->fighters : List<PlayerRole>(), isInTeam);
}
bool HeadIconItem::SetHeadIconForRelationShip(int relationId, int roleId, const List<PlayerRole>& playerRoleList,
                                              bool isInTeam) {
  auto role = playerRoleList.Find([roleId](auto& r) { return r->roleId == roleId; });
  // Bond 1500 with rebirth 20 does not count, with 21 it does; bond 1000 asks for no grade. A
  // character missing from the list passes here and is shown with grade 0, so isInTeam alone
  // decides.
  const bool counts = !role || relationId <= kLastEasyBond || role->rebirth > kBondGrade;
  SetHeadIcon(roleId, role && counts ? role->rebirth : 0, isInTeam && counts);
  return isInTeam && counts;
}

void HeadIconItem::ResetOnPress(int roleId) {
  auto area = Get<TapArea>();
  if (!area || !area->click.empty()) return;  // none, or one of the screen's own
  // Role 7 gives "7,0". It is written with each new picture, so that a reused icon shows the tips
  // of the head now on it.
  area->parameter = std::to_string(roleId) + ",0";
  area->onClick.Set([](TapArea& tapped) { Hooks::ShowTips(tapped.Parameter<std::string>()); });
}
