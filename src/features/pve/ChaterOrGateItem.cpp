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
  if (elite) InitElite();
  else InitNormal();
}

void ChaterOrGateItem::InitNormal() {
  const int reached = UserInstance::PlayerCareer()->maxGateId;
  if (gate_->gateId > reached + 1 || UserInstance::UserData()->level < gate_->level) UnLockCurGate();
  else if (gate_->gateId <= reached) HasLockCurGate();
  else CanFightGate();
}

// An elite gate opens when the chapter was won as a whole, and the elite gate before it.
void ChaterOrGateItem::InitElite() {
  const bool chapterWon = UserInstance::PlayerCareer()->maxGateId >= gate_->sectionMaxGateId;
  const int before = gate_->elitePrefix ? ChapterHelper::FindGateStar(gate_->elitePrefix, true)
                                        : ChapterHelper::FindNormalGateStar(gate_->sectionMaxGateId);
  if (!chapterWon || UserInstance::UserData()->level < gate_->level || before < 1) UnLockCurGate();
  else if (ChapterHelper::FindGateStar(gate_->gateId, true) < 1) CanFightGate();
  else HasLockCurGate();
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
  if (!gate_->doorType) return;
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
