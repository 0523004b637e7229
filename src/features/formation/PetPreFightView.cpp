/*
 * Lets the player arrange pets in a working copy of the saved line-up, petJoinList, which the
 * stage, the plates and the list are drawn from. Heads dropped from the list arrive through Join,
 * gestures on the stage through the callbacks that InitView sets. Each of these changes
 * petJoinList first and then the figures and plates, because the drawing methods read it. The
 * player's own data changes when the server accepts a save, and leaving compares the two to decide
 * whether to ask.
 */
#include "features/formation/PetPreFightView.h"

#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/PerRun.h"
#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "features/collection/HandBookController.h"
#include "features/formation/PreFightController.h"
#include "features/formation/SinglePetInfoController.h"
#include "features/social/profile/ArmyInformationController.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPet.h"
#include "state/DisplayHelper.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

namespace {
SCREEN(PetPreFightController, PetPreFightView, PrefabAttr("PetPreFight/Prefab_PetPreFight", REMOTE, NEW),
       NoBackAppearEffect);
COMPONENT(PetHeadIDrag);

constexpr int kPlaces = 4, kElements = 4;
constexpr int kLesson = 16, kDrags = 11;  // the guide's, and its step at which he puts a pet into the line-up
constexpr float kPull = 40;               // how far left of a head's middle the finger goes to pull the pet out
constexpr float kShowsAfter = 25 / 60.f, kJoinsAfter = 0.5f;
constexpr double kTap = 9 / 60., kTapForgotten = 51 / 60.;
constexpr const char *kSaved = "阵容部署保存成功!!!", *kNotSaved = "阵容部署保存失败!!!";

PerRun<Ref<PetPreFightView>> last;

// Returns a reference into the player's data, so Answer can assign to it; InitView and Changed
// take copies.
List<int>& Saved() { return UserInstance::instance->playerExtra->playerDefaultRole->pIds; }
// The player's id is part of the key, so two accounts on one device keep separate settings.
std::string AutoKey() { return std::to_string(UserInstance::UserData()->playerId) + "PetAutoOnStage"; }
std::string TabName(int index) { return index ? GameTool::GetElementNameById(index) : "全部"; }
bool IsOf(const PetRoleData& pet, int tab) { return !tab || pet.element == tab; }
}  // namespace

Ref<PetPreFightView> PetPreFightView::Instance() { return *last; }

// --- Opening

void PetPreFightView::InitView() {
  *last = this;
  stage_ = goFight3D->Stage()->GetInChildren<PetPreFight3D>();
  stage_->lifted = On(this, [this](int place) { petPlates[place]->SetActive(false); });
  stage_->moved = On(this, &PetPreFightView::Move);
  stage_->takenOff = On(this, &PetPreFightView::TakeOff);
  stage_->tapped = On(this, &PetPreFightView::Tapped);
  stage_->emptyTapped = [] { Toast("把右边的灵宠拖到这里"); };

  // Places index this copy directly, so it needs an entry for each of the four: a saved {7, 9}
  // becomes {7, 9, 0, 0}. It must be filled before UpdateTabPanel, which asks PlaceOf which pets
  // are free.
  petJoinList = Saved();
  if (petJoinList.size() < kPlaces) petJoinList.resize(kPlaces);
  // The stored order doubles as the switch: any text there means that auto is on.
  isAutoOnStage = !Preferences::GetString(AutoKey()).empty();
  ShowAuto();
  UpdateTabPanel(0);

  UserInstance::CheckSubGuide(kLesson);
  const int step = UserInstance::Guider().SmallStep();
  // The guide takes part here just at its small steps 10 to 19; otherwise the screen is ready at
  // this point.
  if (step < 10 || step > 19 || !NewbieGuideView::Open()) return;
  ContinieNewBieGuide();
  NewbieGuideView::ClickFinger();
  if (!UserInstance::Guider().IsStep(kLesson, kDrags)) return;
  if (headGrid->Object().ActiveSelf()) NewbieGuideView::IsDisable(false), guideBoxCollider->SetActive(true);
  else GuideDragged();  // each pet has its place
}
void PetPreFightView::InitData() { ShowFigures(); }

// --- The list, which opens by element

void PetPreFightView::SetCurPetData(int index) {
  curPetData.clear();
  for (const Rec<PetRoleData>& pet : UserInstance::petData())
    if (IsOf(*pet, index)) curPetData.push_back(pet);
  // Growth and quality are negated to put the highest first; the id settles ties, so equal pets
  // keep the same order each time the tab opens.
  std::ranges::sort(curPetData, {},
                    [](const Rec<PetRoleData>& p) { return std::tuple(-p->growth, -p->quality, p->id); });
}

void PetPreFightView::OnClickTab(const UiEvent& e) {
  // The tab's number comes as the event's text. A click on the open tab folds it.
  const int tab = Texts::ToInt(e.text);
  if (tab == curTabIndex) FoldTabs();
  else UpdateTabPanel(tab);
}
void PetPreFightView::FoldTabs() {
  curTabIndex = -1;
  headGrid->Object().SetActive(false);
  ShowTabs();
}

// The pets of an element of which there is none show below the first tab, which has them all.
void PetPreFightView::UpdateTabPanel(int tabIndex) {
  SetCurPetData(tabIndex);
  curTabIndex = curPetData.empty() ? 0 : tabIndex;
  List<PetRoleData> free = curPetData;
  free.RemoveIf([this](const Rec<PetRoleData>& pet) { return PlaceOf(pet->id) >= 0; });
  headGrid->Object().SetActive(!free.empty());
  FillGrid<PetHeadIDrag>(headGrid, goItem, free, [](PetHeadIDrag& head, auto& pet) { head.SetPetRoleInfo(pet); });
  // In the tree the grid follows its tab.
  headGrid->Object().MoveLast();
  // MoveLast comes first because the grid's own position would shift the count. With the grid at 1
  // and the tab at 3, the tab slides to 2 and the grid goes to 3, right below it; otherwise it
  // would go to 4, below the next tab.
  headGrid->Object().SetSiblingIndex(tabList[static_cast<size_t>(curTabIndex)]->Object().SiblingIndex() + 1);
  ShowTabs();
}

void PetPreFightView::ShowTabs() {
  for (int tab = 0; tab <= kElements; ++tab) {
    const auto i = static_cast<size_t>(tab);
    // Pets in the line-up are left out, so the number matches the heads that the tab would list.
    const auto count = std::ranges::count_if(
        UserInstance::petData(), [&](const Rec<PetRoleData>& pet) { return IsOf(*pet, tab) && PlaceOf(pet->id) < 0; });
    tabCountLableList[i]->SetText(fmt::format("{}({})", TabName(tab), count));
    tabList[i]->SetSprite(tab == curTabIndex ? "fold_on" : "fold");
    tabArrows[i]->SetName(tab == curTabIndex ? "icon_chevron-up" : "icon_chevron-down");
  }
  SetRedPoint();
  headGrid->Object().Parent()->Get<Table>()->RepositionLater();
}

void PetPreFightView::SetRedPoint() {
  for (int tab = 0; tab <= kElements; ++tab)
    DisplayHelper::ShowRedPoint(&tabList[static_cast<size_t>(tab)]->Object(),
                                std::ranges::any_of(UserInstance::petData(), [tab](const Rec<PetRoleData>& pet) {
                                  // Placed pets count here too, unlike in the number on the tab.
                                  // ShowFigures clears isNew for those it puts on the stage before
                                  // it calls ShowTabs.
                                  return pet->isNew && IsOf(*pet, tab);
                                }));
}

void PetHeadIDrag::SetPetRoleInfo(const Rec<PetRoleData>& pet) {
  petRole = pet;
  showsAfter = kShowsAfter;
  stage = &PetPreFightView::Instance()->Stage();
  icon->SetHeadItem(pet);
}
void PetHeadIDrag::OnClickItemHeadIcon() { PetPreFightView::Instance()->OnClickItemHeadIcon(*this); }
// Measured from the head's middle in its own coordinates: a finger at x = -50 pulls the pet out,
// one at -30 does not, and moves up or down don't count.
bool PetHeadIDrag::FarEnough(const Pointer&) const {
  return Object().ToLocal(GameTool::ClickPos2UIPos(Input::Position())).x < -kPull;
}
// A place of -1 means that the pet was let go beside all places; it then stays in the list.
void PetHeadIDrag::Dropped(int place) {
  if (place >= 0) PetPreFightView::Instance()->Join(petRole, place);
}

void PetPreFightView::OnClickItemHeadIcon(PetHeadIDrag& head) {
  if (NewbieGuideView::Shows()) return;
  head.petRole->isNew = false;
  head.icon->isNew->SetActive(false);
  SetRedPoint();
  SetSelectEffect(head.petRole->id);
  if (UserInstance::Guider().IsNotInGuide()) SinglePetInfoController::Show(head.petRole);
}

// Takes the id of a real pet: PlaceOf(0) would find the first empty place. For a pet without a
// place it gives -1, which hides the choice on the stage.
void PetPreFightView::SetSelectEffect(int petId) {
  for (const Ref<PetHeadIDrag>& head : headGrid->Object().GetAllInChildren<PetHeadIDrag>())
    head->IsSelect->SetActive(head->petRole->id == petId);
  stage_->ShowChoice(PlaceOf(petId));
}

// --- The stage

Rec<PetRoleData> PetPreFightView::PetAt(int place) const {
  const int id = petJoinList[place];
  return id ? UserInstance::petData().Find([id](auto& pet) { return pet->id == id; }) : nullptr;
}

// Brings the stage in line with petJoinList. It can be called again at any time, since a figure
// that already shows the right model is left alone. Each Put also passes ShowPlaces, so that plate
// and base appear once the figure has come.
void PetPreFightView::ShowFigures() {
  for (int place = 0; place < kPlaces; ++place) {
    const Rec<PetRoleData> pet = PetAt(place);
    if (!pet) stage_->Clear(place);
    else if (!stage_->Shows(place, pet->modelId))
      pet->isNew = false,
      stage_->Put(place, {pet->modelId, pet->petScale.x, "f_Hit"}, On(this, &PetPreFightView::ShowPlaces));
  }
  ShowPlaces();
  ShowTabs();
}

// Bases and plates, as far as the figures stand there.
void PetPreFightView::ShowPlaces() {
  for (int place = 0; place < kPlaces; ++place) {
    const auto i = static_cast<size_t>(place);
    // A figure that is still loading has no model, so its plate and base wait. The invitation
    // below goes by petJoinList instead and disappears as soon as the place is given away.
    const Rec<PetRoleData> pet = stage_->Model(place) ? PetAt(place) : nullptr;
    stage_->ShowTaken(place, static_cast<bool>(pet));
    petPlates[i]->SetActive(static_cast<bool>(pet));
    joinTeamList[i]->SetActive(!petJoinList[place]);
    if (!pet) {
      stage_->DelectElementEffect(place);
      continue;
    }
    stage_->AddElementEffect(place, pet->element);
    elementList[i]->SetName("element_" + std::to_string(pet->element));
    growthLabelList[i]->SetText(fmt::format("{} {}", pet->name, pet->growth));
    growthLabelList[i]->SetColour(PetHeadIcon::ColourOf(pet->quality));
  }
}

// The pet that stood on this place loses it when its id is overwritten, and UpdateTabPanel then
// lists it as free again. If all tabs are folded, the first one opens.
void PetPreFightView::Join(const Rec<PetRoleData>& pet, int place) {
  GuideDragged();
  // A pet may stand on one place at most, so a former place is emptied before the new one is
  // written.
  if (const int before = PlaceOf(pet->id); before >= 0) petJoinList[before] = 0, stage_->Clear(before);
  petJoinList[place] = pet->id;
  stage_->Clear(place);
  stage_->AddRoleEffect(place);
  ShowPlaces();
  UpdateTabPanel(std::max(curTabIndex, 0));
  StartRoutine(JoinLater());
}
// The line-up is read after the wait, not at the drop, so a pet that was moved or taken off within
// that half second is not put on its old place.
Routine PetPreFightView::JoinLater() {  // it steps out of the light
  co_await Seconds(kJoinsAfter);
  ShowFigures();
}

void PetPreFightView::Move(int from, int to) {
  std::swap(petJoinList[from], petJoinList[to]);
  stage_->Swap(from, to);
  ShowPlaces();
  // After the swap this is the pet that was carried, so the choice follows it to its new place.
  SetSelectEffect(petJoinList[to]);
}

void PetPreFightView::TakeOff(int place) {
  const int id = std::exchange(petJoinList[place], 0);
  stage_->Clear(place);
  ShowPlaces();
  UpdateTabPanel(std::max(curTabIndex, 0));
  // Must come after UpdateTabPanel, which fills the grid: the mark is set on the heads that are
  // there, and this pet's head has just come back.
  SetSelectEffect(id);
}

// Only a short tap opens the card, and of two in a row the time of both counts.
void PetPreFightView::Tapped(int place, double seconds) {
  const double now = Clock::Real();
  // hitAt_ keeps the start of the first tap. A tap of 0.2 s ending at 10.0 sets it to 9.8 and
  // opens nothing, as 0.2 exceeds 0.15. Another ending at 10.3 counts 0.5 and fails too; one at
  // 10.7 is more than 0.85 after the start and is timed afresh.
  if (hitAt_ < 0 || now - hitAt_ >= kTapForgotten) hitAt_ = now - seconds;
  if (now - hitAt_ > kTap) return;
  hitAt_ = -1;
  if (UserInstance::Guider().IsNotInGuide()) SinglePetInfoController::Show(PetAt(place));
}

// --- Auto: the order in which battles take them without asking

void PetPreFightView::ShowAuto() { AutoOnstageBtn->SetSprite(isAutoOnStage ? "auto" : "select"); }

void PetPreFightView::OnClickAutoOnStage() {
  auto turn = [this] {
    isAutoOnStage = !isAutoOnStage;
    ShowAuto();
    SetAutoOnStageToPlayerPrefs();
  };
  // Turning auto off happens at once; turning it on waits until the player agrees.
  if (isAutoOnStage) return turn();
  Dialog().Show("", "自动出宠状态，战斗将按照灵宠排序自动出战无需选择", On(this, turn), {});
}

// Writes the ids in the order of their places and skips empty ones: {5, 0, 8, 0} gives "5;8;".
// With auto off nothing is added. A successful save calls this too, so the stored order follows
// the new line-up.
void PetPreFightView::SetAutoOnStageToPlayerPrefs() const {
  std::string order;
  for (int id : petJoinList)
    if (isAutoOnStage && id > 0) order += std::to_string(id) + ";";
  Preferences::SetString(AutoKey(), order);
}

// --- Saving and leaving

bool PetPreFightView::Changed() const {
  List<int> saved = Saved();
  // The saved list may be shorter than the copy. Padding it with zeros keeps {7} and {7, 0, 0, 0}
  // from counting as a change.
  saved.resize(std::max(saved.size(), petJoinList.size()));
  return !(saved == petJoinList);
}

Callback<bool> PetPreFightView::Answer(Callback<bool> then) {
  // The player can go on dragging until the answer comes, so what was sent is kept apart from
  // petJoinList and becomes the saved line-up.
  const List<int> sent = petJoinList;
  return On(
      this,
      [sent](bool ok) {
        if (ok) Saved() = sent;
      },
      [this, then](bool ok) {
        Toast(ok ? kSaved : kNotSaved);
        if (ok) SetAutoOnStageToPlayerPrefs();
        then(ok);
      });
}
void PetPreFightView::OnClickSave() { ReqPet().SaveBattleArray(Answer(), petJoinList); }

// With nothing changed goOn runs at once. Otherwise it belongs to the refusal, while saved gets
// the server's answer, which may be a failure.
void PetPreFightView::AskToSave(Callback<bool> saved, Callback<> goOn) {
  if (!Changed()) return goOn();
  auto save = [this, saved] { ReqPet().SaveBattleArray(Answer(saved), petJoinList); };
  Dialog().Show("阵容部署", "阵容部署已经改变，是否保存？", "保存", "取消", On(this, save), goOn);
}

void PetPreFightView::ClickBack() {
  // The base's ClickHome is named outright, because the one of this class leads back to ClickBack
  // and would never end. The same callback serves both ways out, so the screen closes even if
  // saving fails.
  auto home = On(this, [this] { BaseView::ClickHome(); });
  AskToSave(home, home);
}

void PetPreFightView::OnClickPrefight() {
  // Checked here first because AskToSave gets no goOn below: whoever refuses to save, or whose
  // save fails, stays on this screen.
  if (!Changed()) return GoToFormation();
  auto saved = [this](bool ok) {
    if (ok) GoToFormation();
  };
  AskToSave(On(this, saved), {});
}
void PetPreFightView::GoToFormation() {
  GetController()->replaced = true;
  Open<PreFightController>();
}

void PetPreFightView::OnClickHandBook() {
  Open<HandBookController>([](auto& book) { book.type = book.Pet; });
}
void PetPreFightView::OnClickRaiseFace() {
  Open<ArmyInformationController>([](auto& page) {
    page.IsFromPetPreFightPanel = true;
    page.OverrideClickClose = [&page] { UIManager::BackModuleFromWin(&page); };
  });
}

// --- The newbie guide

void PetPreFightView::SetGuiderBoxCollider(bool state) {
  // While the box is on, the guide is closed and the player drags by himself; isNewbieGuidMode
  // remembers that GuideDragged has to bring the guide back.
  guideBoxCollider->SetActive(state);
  isNewbieGuidMode = state;
  if (state) NewbieGuideView::Close();
}
void PetPreFightView::ContinieNewBieGuide() {
  if (!NewbieGuideView::Open()) return;
  NewbieGuideView::Join("petPreFight", this,
                        {{"SetGuiderBoxCollider", [](PetPreFightView* v, int on) { v->SetGuiderBoxCollider(on); }},
                         {"ContinieNewBieGuide", &PetPreFightView::ContinieNewBieGuide},
                         {"GuideOnClickSave", &PetPreFightView::GuideOnClickSave},
                         {"GuideOnClickClose", &PetPreFightView::ClickBack}});
}
// He does what she has asked for.
void PetPreFightView::GuideDragged() {
  // Join calls this for each pet that is dropped, also outside the guide, where neither condition
  // below holds and just the box is switched off.
  guideBoxCollider->SetActive(false);
  if (UserInstance::Guider().IsStep(kLesson, kDrags)) NewbieGuideView::ExecuteNext();
  if (isNewbieGuidMode) SetGuiderBoxCollider(false), ContinieNewBieGuide();
}
void PetPreFightView::GuideOnClickSave() {
  ReqGuide(StrictContext::GetDefault()).FirstSavePetBattleArray(Answer(), petJoinList);
}
