/*
 * Leads a new player through dragging characters onto the line-up and saving it. SetGuiderInitData
 * decides whether a lesson is on and which, and Init starts the demonstration of the awaited drag.
 * MayDrag then lets that one character through, and GuideDropped either enters the move and goes
 * on with Done or repeats the demonstration with Undo. The step kept in PreFightGuider decides
 * what is allowed, up to the save.
 */
#include "config/Newcomer.h"
#include "config/XmlSysConfig.h"
#include "engine/WidgetTween.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/RelationConf.h"
#include "features/formation/PreFightView.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"

// What the newbie guide does on the line-up.

namespace {
COMPONENT(PreFightGuider);

// Indexed by step, as roleId and place: at Step_1 character 3 goes to place 1, at Step_2 character
// 2 to place 2.
constexpr PreFightGuider::Drag kDrags[] = {{3, 1}, {2, 2}};
constexpr size_t kSingleAction = 2;
constexpr glm::vec3 kFinger{16, -30, 0};  // beside the middle of the place where it points
constexpr int kLesson = 2, kSingleLesson = 20, kBondLesson = 34;
}  // namespace

// kSingle is -1 and would pass the test for Step_2 too, so it is asked first; otherwise kDrags
// would be read at -1.
const PreFightGuider::Drag* PreFightGuider::Awaited() const {
  return step == kSingle ? &single_ : step <= Step_2 ? &kDrags[step] : nullptr;
}

void PreFightGuider::Init(PreFightView& view, bool single) {
  view_ = &view;
  step = single ? kSingle : Step_1;
  single_ = {Newcomer::kRole, Newcomer::PlaceIn(view.CurRoleData())};
  for (auto& blocker : boxColliderList) blocker->SetActive(true);
  Demonstrate(true);
}

// Needs an awaited drag, for it reads its place unchecked: Undo asks first, and Done calls it
// before moving the step.
void PreFightGuider::Demonstrate(bool on) {
  if (obj_moveAni) obj_moveAni->Destroy();
  const int place = Awaited()->place;
  view_->SetFingerPosByIndex(place, !on);
  if (!on) return;
  const SceneObject& shown = *guiderActionList[step == kSingle ? kSingleAction : static_cast<size_t>(step)];
  obj_moveAni = shown.Clone(shown.Parent());
  obj_moveAni->Get<TweenPosition>()->to = view_->joinTeamList[place]->LocalPosition();
}
void PreFightGuider::Begin() { Demonstrate(false); }
void PreFightGuider::Undo() {
  if (Awaited()) Demonstrate(true);
}

// From Step_1 the step goes to Step_2 and its demonstration starts; from Step_2 it goes to Step_3,
// where nothing is awaited and the first blocker opens. A single drag keeps its step and opens
// that blocker at once.
void PreFightGuider::Done() {
  Demonstrate(false);
  view_->SetFingerPosByIndex(0, false);
  if (step != kSingle) ++step;
  if (step == Step_2) Demonstrate(true);
  else SetBoxColliderByStep(0);
  NewbieGuideView::ExecuteNext();
}
void PreFightGuider::Saved() {
  step = kSaved;
  SetBoxColliderByStep(1);
}

// From here on the overlay's finger leads again.
void PreFightGuider::SetBoxColliderByStep(int open) {
  boxColliderList[static_cast<size_t>(open)]->SetActive(false);
  boxColliderList[static_cast<size_t>(1 - open)]->SetActive(true);
  NewbieGuideView::IsDisable(true);
}

// --- On the screen

void PreFightView::SetGuiderInitData() {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  const bool single = guide.IsStep(kSingleLesson, 1) || guide.IsStep(kSingleLesson, 2);  // which opens the screen
  if (!single && !guide.IsBigStep(kLesson)) return;
  isGuider = NewbieGuideView::Open();
  if (!isGuider) return;
  JoinGuide();
  NewbieGuideView::IsDisable(false);
  stage_->locked = true;
  guiderIns = panel_guider->Clone(&Object())->Get<PreFightGuider>();
  guiderIns->Init(*this, single);
}

void PreFightView::JoinGuide() {
  // Both ways back lead straight to BackToHome, because the screen's own ClickBack does nothing
  // while isGuider is set.
  NewbieGuideView::Join("preFightView", this,
                        {{"OnClickSaveButton", &PreFightView::OnClickSaveButton},
                         {"OnClickSaveSiSi", &PreFightView::OnClickSaveSiSi},
                         {"OnClickLuckyButton", &PreFightView::OnClickLuckyButton},
                         {"GuiderCallbackToHome", &PreFightView::BackToHome},
                         {"ClickBack", &PreFightView::BackToHome}});
}

void PreFightView::SetFingerPosByIndex(int index, bool state) {
  obj_finger->SetActive(state);
  obj_finger->SetLocalPosition(joinTeamList[index]->LocalPosition() + kFinger);
}

bool PreFightView::MayDrag(int roleId) {
  if (!isGuider) return true;
  const PreFightGuider::Drag* awaited = guiderIns->Awaited();
  if (!awaited || awaited->roleId != roleId) return false;
  guiderIns->Begin();
  return true;
}

void PreFightView::GuideDropped(int roleId, int place) {
  const PreFightGuider::Drag* awaited = guiderIns->Awaited();
  if (!awaited) return guiderIns->Undo();
  if (awaited->place != place) return Toast("跟着小手，拖到它停下的地方吧"), guiderIns->Undo();
  ChangeRoleJoinPos(place, roleId);
  guiderIns->Done();
}
void PreFightView::GuideNotPulled() { guiderIns->Undo(); }

// The server stores the line-up that its own lesson ends with: the one that the drags have made here.
void PreFightView::GuideSave() {
  // Saved runs only if the server agrees; after a failure the step stays at Step_3, and the next
  // tap on save comes here again.
  ReqGuide(StrictContext::GetDefault()).SaveBattleArray(Answer(On(guiderIns.get(), &PreFightGuider::Saved)));
}
void PreFightView::OnClickSaveSiSi() { ReqGuide(StrictContext::GetDefault()).SaveBattleChenSS(Answer()); }

// --- The first bond that is complete has a lesson of its own

bool PreFightView::GetRelationResult() const {
  auto complete = [&](const Rec<RelationConf>& bond) {
    return std::ranges::all_of(PlayerRoleInfo::Members(*bond), [&](int id) { return !id || curRoleData.Contains(id); });
  };
  return std::ranges::any_of(curRoleData, [&](int id) {
    const List<RelationConf> bonds = id ? PlayerRoleInfo::ShowRoleConf(id) : List<RelationConf>();
    return std::ranges::any_of(bonds, complete);
  });
}
// Doesn't touch isGuider, so this lesson by itself puts no limit on dragging.
void PreFightView::MoudleGuier() {
  if (!UserInstance::Guider().IsNotInGuide() || !GetRelationResult()) return;  // the guided line-up completes a bond
  UserInstance::CheckSubGuide(kBondLesson);
  if (NewbieGuideView::Open()) JoinGuide();
}
