/*
 * Draws one gate of the map in one of three states and passes taps on to the map. Init tests for a
 * reason to be closed first, then for a win, and what remains is the gate to fight next. The state
 * also settles isLock, which OnClickGateItem hands to GateSlectView as its "open".
 */
#include "features/pve/ChaterOrGateItem.h"

#include "engine/Template.h"
#include "entities/PlayerCareer.h"
#include "features/pve/GateSlectView.h"
#include "state/ChapterRules.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"

namespace {
COMPONENT(ChaterOrGateItem);
}  // namespace

void ChaterOrGateItem::Init(GateSlectView& map, const GateDefine& gate, bool elite) {
  selectGate = Ref(&map), gate_ = New<GateDefine>(gate), isElite = elite;
  // Ordinary gates are won in sequence, so maxGateId tells: with 12, gate 12 is won and 13 is not.
  // Elite wins show in the stars instead.
  const bool won = elite ? ChapterHelper::FindGateStar(gate.gateId, true) > 0
                         : gate.gateId <= UserInstance::PlayerCareer()->maxGateId;
  if (!ChapterHelper::WhyClosed(gate, elite).empty()) UnLockCurGate();
  else if (won) HasLockCurGate();
  else CanFightGate();
}

void ChaterOrGateItem::HasLockCurGate() {
  ShowPlace("base_normal", true);
  const int stars = ChapterHelper::FindGateStar(gate_->gateId, isElite);
  for (int i = 0; i < static_cast<int>(statr.size()); ++i) {
    statr[i]->Object().SetActive(true);
    statr[i]->SetName(i < stars ? "star_01" : "star_02");
  }
}

void ChaterOrGateItem::CanFightGate() {
  ShowPlace("gate_next", true);
  const Ref<SceneObject> arrow = obj_arrow->Clone(&Object());
  arrow->SetLocalPosition(gate_->doorType ? glm::vec3(0, 201, 15) : glm::vec3(0, 149, 0));
  arrow->SetLocalScale(glm::vec3(1));
  arrow->SetActive(!NewbieGuideView::Shows());  // the guide has a finger of its own
}

void ChaterOrGateItem::UnLockCurGate() {
  isLock = false;
  ShowPlace("base_normal_gray", false);
}

void ChaterOrGateItem::ShowPlace(const char* base, bool reached) {
  sprite_base->SetName(base);
  // Ordinary gates end here, because the head, frames and effect below are optional fields that
  // belong to bosses.
  if (!gate_->doorType) return;
  // Frame pictures count from 1: rebirth 0 takes "headframe_01".
  const std::string grade = std::to_string(gate_->rebirth + 1);
  sprite_frameBg->SetName(reached ? "headframe_bg_0" + grade : "no-colorheadframe_bg");
  spriite_frame->SetName(reached ? "headframe_0" + grade : "no-color-headframe");
  texture_head->mainTextureLater("bundle/Icos/Boss/" + std::to_string(gate_->doorType));
  texture_head->TurnGray(!reached);
  obj_effect->SetActive(reached && isElite);
}

void ChaterOrGateItem::OnClickGateItem() {
  if (selectGate) selectGate->OnClickGate(gate_->gateId, isLock);
}
