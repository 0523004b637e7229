/*
 * Lets heads be dragged between the list and the places of teams. A release finds the slot under
 * the head and has TeamBoard::Move change the teams; only then does TeamsChanged let the board
 * draw them anew, for which ShowHeads rebuilds the heads from the teams.
 */
#include "features/pvp/SuperTeam.h"

namespace {
COMPONENT(TeamSlotItem);
COMPONENT(SuperTeam);
COMPONENT(TeamHead, DragDropItem::DescribeDrag(a));
}  // namespace

bool TeamBoard::Move(int id, TeamType from, int fromPos, TeamType to, int toPos) {
  SuperPvpTeam *left = TeamOf(from), *joined = TeamOf(to);
  // Read before anything is written, as both teams may be the same. If 5 from place 0 lands on 7
  // at place 1, then 7 goes to place 0 and 5 to place 1.
  const int other = joined ? joined->getRoleId(toPos) : 0;
  if (other == id || (!left && !joined)) return false;
  if (left && !other && from != to && !MayLeave(from)) return false;  // who changes places leaves no gap
  if (left) left->insertRoleId(fromPos, other);
  if (joined) joined->insertRoleId(toPos, id);
  return true;
}

void TeamHead::Stand(TeamBoard& of, int who, TeamType team, int place) {
  board = &of;
  id = who, teamType = team, posIndex = place;
  restriction = team == TeamType::NONE ? Horizontal : None;  // up and down scrolls the list
  Object().name = std::to_string(id);
}
void TeamHead::OnPress(bool isPressed) {
  if (board && !board->Locked()) DragDropItem::OnPress(isPressed);
}

// It goes back to where it was; who shows the teams puts all heads where they belong now.
void TeamHead::OnDragDropRelease(Ref<SceneObject> surface) {
  // A drop on another head also finds the slot, since heads are children of their place. Anywhere
  // else counts as the list.
  const Ref<TeamSlotItem> slot = surface ? surface->GetInParents<TeamSlotItem>() : nullptr;
  const Ref<TeamBoard> shown = board;
  const bool changed = shown && shown->Move(id, teamType, posIndex, slot ? TeamType(slot->type.value) : TeamType::NONE,
                                            slot ? slot->teamPos.value : -1);
  // Must come before TeamsChanged, since redrawing through ShowHeads destroys the heads in the
  // places, this one perhaps among them.
  DragDropItem::OnDragDropRelease(surface);
  if (changed) shown->TeamsChanged();
}

void SuperTeam::ShowHeads(TeamBoard& board, const Ref<SceneObject>& headItem,
                          const std::function<bool(TeamHead& head)>& fill) {
  for (const Ref<TeamSlotItem>& place : teamTrans) {
    for (const Ref<TeamHead>& old : place->Object().GetAllInChildren<TeamHead>(Hidden::Include))
      old->Object().Destroy();
    const SuperPvpTeam* team = board.TeamOf(TeamType(place->type.value));
    const int id = team ? team->getRoleId(place->teamPos) : 0;
    if (id <= 0) continue;
    const Ref<TeamHead> head = headItem->Clone(&place->Object())->Get<TeamHead>();
    head->Stand(board, id, TeamType(place->type.value), place->teamPos);
    head->Object().SetLocalPosition({0, 0, 0});
    if (!fill(*head)) head->Object().Destroy();
  }
}
