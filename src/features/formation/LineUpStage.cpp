/*
 * Holds the figures of a line-up and turns the finger's movements into taps, moves and removals.
 * Put records a figure and starts its load, which places the model wherever the figure stands by
 * then. LateUpdate drives Press, Hold and Release, which report through callbacks and leave
 * changes to the line-up to their owner. A figure from outside, given to Carry, follows the finger
 * instead until LetGo.
 */
#include "features/formation/LineUpStage.h"

#include "assets/AnimatorLoaders.h"
#include "assets/FashionModels.h"
#include "battle/CharactorEventListener.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Layers.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/UIPointers.h"
#include "engine/ui/UIRoot.h"

namespace {
COMPONENT(LineUpStage);
constexpr int kStage = 20;  // a layer of its own: nothing of other stages shows on this one

float Canvas(glm::vec2 from, glm::vec2 to) {
  const auto root = UIRoot::Current();
  // Measured on the canvas and not in screen pixels, to match the drag threshold in Hold. Without
  // a root the distance is 0, and a press stays a tap.
  return root ? glm::distance(root->ToCanvas(from), root->ToCanvas(to)) : 0;
}
}  // namespace

void LineUpStage::Awake() {
  Object().SetLayerOfTree(kStage);
  parent->SetLayerOfTree(Layers::fx);
  // This camera is on only while a figure is lifted or carried.
  camera->SetEnabled(false);
}

// Loads end when the stage is hidden.
void LineUpStage::OnEnable() {
  for (const Rec<Figure>& figure : figures_)
    if (figure && !figure->model) StartRoutine(Load(figure));
}

// --- Who stands where

void LineUpStage::Put(int place, const Look& look, Callback<> stands) {
  // Also ends a load still running for this place: its figure is no longer in the list, and Load
  // gives up on it.
  Clear(place);
  auto figure = New<Figure>();
  figure->look = look, figure->stands = std::move(stands);
  figure->path = FashionModels::ShowSelfSuitPath(look.model);
  figures_.at(static_cast<size_t>(place)) = figure;
  StartRoutine(Load(figure));
}

Routine LineUpStage::Load(Rec<Figure> figure) {
  Rec<SceneObject> prototype;
  co_await FashionModels::GetFashionModel(figure->look.model,
                                          [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  // Searched anew at each use, because Swap may move the figure during the load. A cleared figure
  // is not found, which yields kMost and stops the load.
  auto place = [&] { return static_cast<int>(std::ranges::find(figures_, figure) - figures_.begin()); };
  if (!prototype || place() == static_cast<int>(kMost) || figure->model) co_return;
  figure->model = prototype->Clone(posTransform[static_cast<size_t>(place())].get(), false);
  figure->model->name = "M" + std::to_string(figure->look.model);
  GameTool::EasyLoadAnimator(figure->model, figure->look.model, AnimatorType::IDLE);
  figure->model->GetOrAdd<CharactorEventListener>()->isShowTinyIdle = true;
  // The model gets its place and layer before it becomes active, so it appears where it belongs.
  Stand(place());
  figure->model->SetActive(true);
  if (auto animator = figure->model->Get<Animator>()) animator->Play(figure->look.greets, 0);
  figure->stands();
}

void LineUpStage::Stand(int place) {
  const Rec<Figure>& figure = Figure_(place);
  // An empty place or an unfinished load is passed over, so Swap can call this for both places
  // without checking.
  if (!figure || !figure->model) return;
  SceneObject& model = *figure->model;
  model.SetParent(posTransform[static_cast<size_t>(place)].get());
  model.SetLocalPosition({0, 0, 0}), model.SetLocalAngles({0, 0, 0}), model.SetLocalScale(figure->look.scale);
  model.SetLayerOfTree(kStage);
}

void LineUpStage::Clear(int place) {
  Rec<Figure>& figure = figures_.at(static_cast<size_t>(place));
  if (figure && figure->model) figure->model->Destroy();
  figure = nullptr;
}
bool LineUpStage::Shows(int place, int model) const {
  // Compares the paths of the suits, so two models that share one count as the same, and a figure
  // still loading counts as shown.
  return Has(place) && Figure_(place)->path == FashionModels::ShowSelfSuitPath(model);
}

void LineUpStage::Swap(int a, int b) {
  std::swap(figures_.at(static_cast<size_t>(a)), figures_.at(static_cast<size_t>(b)));
  Stand(a), Stand(b);
}

// A figure that is still loading gives null too.
Ref<SceneObject> LineUpStage::Model(int place) const { return Has(place) ? Figure_(place)->model : nullptr; }

void LineUpStage::ShowTaken(int place, bool taken) {
  emptyPosFx[static_cast<size_t>(place)]->SetActive(!taken);
  fullPosFx[static_cast<size_t>(place)]->SetActive(taken);
}

// --- What the finger does

int LineUpStage::PlaceUnderFinger() const {
  // The mask has only bit 20 set, so the ray meets nothing but the stage's own layer. The places
  // carry their number as name: an object "3" tagged as role gives 3.
  auto hit = CastRay(mainCamera->ScreenRay(Input::Position()), 9999, 1u << kStage);
  return hit && hit->tag == "role" ? Texts::ToInt(hit->object->name) : -1;
}

void LineUpStage::LateUpdate() {
  // While a figure is carried, the stage's own presses are not handled.
  if (carried_) return Follow(*carried_);
  if (from_ < 0) {
    if (Input::Pressed() && !locked && !Input::OverWidget()) Press();
  } else if (Input::Held() && !Input::Released()) {
    Hold();
  } else {
    Release();
  }
}

void LineUpStage::Press() {
  const int place = PlaceUnderFinger();
  // An empty place reports on the press itself; a figure waits for the release, since it may yet
  // be dragged. One without a model so far does neither.
  if (place >= 0 && !Has(place)) return emptyTapped();
  if (place < 0 || !Model(place)) return;
  from_ = place, still_ = true;
  pressedAt_ = Input::Position(), pressed_ = Clock::Real();
  // The offset from finger to model: with the model at (300, 200) and the finger at (310, 260) it
  // is (-10, -60). Follow adds it back, so the figure doesn't jump to the finger.
  grip_ = glm::vec2(mainCamera->WorldToScreen(Model(place)->Position())) - pressedAt_;
}

void LineUpStage::Hold() {
  const Ref<SceneObject> model = Model(from_);
  if (!model) return;
  if (still_) {
    if (Canvas(pressedAt_, Input::Position()) < UIPointers::kDragBegins) return;
    // Cleared once for each press, so the lifting below happens a single time and Release no
    // longer takes this for a tap.
    still_ = false;
    model->SetParent(parent.get());
    model->SetLayerOfTree(Layers::fx);
    camera->SetEnabled(true);
    lifted(from_);
  }
  Follow(*model);
}

void LineUpStage::Release() {
  // The target is read while a lifted model is still off the stage's layer; after Stand the ray
  // could meet the model itself. Resetting from_ first lets the callbacks find the press finished.
  const int from = std::exchange(from_, -1), to = PlaceUnderFinger();
  if (still_) return tapped(from, Clock::Real() - pressed_);
  camera->SetEnabled(false);
  // The model returns to its old place before anyone is told. Dropped on that same place, it
  // reports a move with both numbers equal.
  Stand(from);
  if (to >= 0) moved(from, to);
  else takenOff(from);
}

void LineUpStage::Carry(const Ref<SceneObject>& model) {
  carried_ = model;
  model->SetParent(parent.get());
  model->SetLayerOfTree(Layers::fx);
  camera->SetEnabled(true);
  // It is held in its middle.
  auto onScreen = [&](float height) { return glm::vec2(mainCamera->WorldToScreen(parent->ToWorld({0, height, 0}))); };
  // The figure's origin hangs below the finger by as much as 0.3 units measure on the screen.
  grip_ = onScreen(0) - onScreen(0.3f);
  Follow(*model);
}
void LineUpStage::LetGo() {
  // From Carry on the stage owns the model and destroys it here; what is to stay in the line-up
  // has to come through Put.
  if (carried_) carried_->Destroy();
  carried_ = nullptr;
  camera->SetEnabled(false);
}

// At the distance of the first row, so it is as large as those who stand there.
void LineUpStage::Follow(SceneObject& model) const {
  const float distance = mainCamera->WorldToScreen(parent->Position()).z;
  model.SetPosition(mainCamera->ScreenToWorld({Input::Position() + grip_, distance}));
}
