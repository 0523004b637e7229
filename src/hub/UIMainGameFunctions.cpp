#include "assets/SoundLoaders.h"
#include "engine/Tween.h"
#include "hub/HubHooks.h"
#include "hub/UIMainGameView.h"

// Buttons that open with the player's level. When one does, its icon is presented and then flies to its place.
namespace {
constexpr double kPresented = 0.8, kBurst = 1;  // seconds
constexpr float kFlight = 1;

const std::unordered_map<std::string, Field<Button> UIMainGameView::*> kButtons{
    {"challenge", &UIMainGameView::challengeBtn}, {"experience", &UIMainGameView::challengeBtn},
    {"gold", &UIMainGameView::challengeBtn},      {"league", &UIMainGameView::leagueBtn},
    {"dollhouse", &UIMainGameView::dollhouseBtn}, {"pet", &UIMainGameView::petBtn},
    {"radar", &UIMainGameView::petRadarBtn},      {"compound", &UIMainGameView::compoundBtn},
    {"friend", &UIMainGameView::friendBtn},       {"furniture", &UIMainGameView::furnitureBtn},
    {"ranking", &UIMainGameView::rankBtn},
};
}  // namespace

Ref<Button> UIMainGameView::GetFuncBtnByName(const std::string& iconName) const {
  auto found = kButtons.find(iconName);
  return found == kButtons.end() ? nullptr : Ref<Button>(this->*found->second);
}

void UIMainGameView::CheckLevelUpOpenFunction() {
  const int level = UserInstance::UserData()->level;
  bool opens = false;
  for (FunctionBtn& function : UserInstance::instance->funcBtnList) {
    const Ref<Button> button = GetFuncBtnByName(function.iconName);
    const bool isPet = function.iconName == "pet";  // shows with the first pet
    if (level < function.showLevel && !function.isShow) continue;
    if (function.isShow || function.iconName == "friend" || isPet) {
      if (button && !isPet) button->Object().SetActive(true);
      continue;
    }
    function.isShow = true;
    if (!button || button->Object().ActiveSelf()) continue;  // nothing to fly to, or it is there already
    opens = true;
    StartRoutine(ShowOpenFunctionPanel(function.iconName, button));
  }
  if (!opens) StartNewBieGuide();
}

void UIMainGameView::StartNewBieGuide() {
  if (!UserInstance::Guider().IsNewFunctionAppend()) HubHooks::OpenGuide();
}

Ref<SceneObject> UIMainGameView::Put(const Ref<SceneObject>& prototype, SceneObject& under) {
  return shown_.emplace_back(prototype->Clone(&under));
}

Routine UIMainGameView::ShowOpenFunctionPanel(std::string iconName, Ref<Button> button) {
  if (HubHooks::GuideShows()) HubHooks::CloseGuide();
  CanClickRoleToRoleShow = false;
  ++openings_;
  Ref<SceneObject> panel = Put(ShowFunctionPanelPrefab, Object());
  if (auto icon = panel->Find("Text")) icon->Get<Sprite>()->SetName(iconName);
  co_await Seconds(kPresented);
  GameTool::PlaySoundEffect("uiCommon/FunctionOpen");
  panel->Destroy();
  maskPanel->SetActive(true);

  // The button takes its place in its row at once, unseen until the icon arrives.
  SceneObject& place = button->Object();
  auto picture = place.Get<Sprite>();
  picture->SetAlpha(0);
  place.SetActive(true);
  if (auto row = place.Parent()->Get<Grid>()) row->Reposition();
  Ref<SceneObject> icon = Put(moveEffect, Object());
  if (auto sprite = icon->Find("Text")) sprite->Get<Sprite>()->SetName(iconName);
  auto flight = icon->Add<TweenPosition>();
  flight->from = icon->LocalPosition(), flight->to = Object().ToLocal(place.Position());
  flight->duration = kFlight, flight->ease = Ease::InOutQuad;
  co_await Seconds(kFlight);
  icon->Destroy();
  picture->SetAlpha(1);
  Put(iconEffect, place)->Destroy(kBurst);
  if (!--openings_) EndOpenings();
}

// Also when the hub is covered meanwhile: then the buttons simply stand there.
void UIMainGameView::EndOpenings() {
  if (openings_) {
    for (auto& thing : shown_)
      if (thing) thing->Destroy();
    for (auto& [name, field] : kButtons) (this->*field)->Get<Sprite>()->SetAlpha(1);
  }
  openings_ = 0;
  shown_.clear();
  if (maskPanel) maskPanel->SetActive(false);
  CanClickRoleToRoleShow = true;
}
