/*
 * Shows the features that the player's level has opened and leads each new icon to its button.
 * CheckLevelUpOpenFunction sorts out what opens now and starts one ShowOpenFunctionPanel routine
 * for each; with nothing to open it goes straight on to the guide. The routines run side by side
 * and share openings_, shown_ and guideWaits_. The last one to land calls EndOpenings, which takes
 * the mask away, allows clicks on the dolls again and reopens a guide that had to make room.
 */
#include "assets/SoundLoaders.h"
#include "engine/Tween.h"
#include "hub/HubHooks.h"
#include "hub/UIMainGameView.h"

// Buttons that open with the player's level. When one does, its icon is presented and then flies to its place.
namespace {
constexpr double kPresented = 0.8, kBurst = 1;  // seconds
constexpr float kFlight = 1;
constexpr float kIcon = 130, kRow = 900;  // an icon's room, and that of all that open together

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
  std::vector<std::string> opening;
  for (FunctionBtn& function : UserInstance::instance->funcBtnList) {
    const Ref<Button> button = GetFuncBtnByName(function.iconName);
    const bool isPet = function.iconName == "pet";  // shows with the first pet
    if (level < function.showLevel && !function.isShow) continue;
    // Nothing is presented for these: what has isShow set was open before, and the friend button
    // just appears.
    if (function.isShow || function.iconName == "friend" || isPet) {
      if (button && !isPet) button->Object().SetActive(true);
      continue;
    }
    function.isShow = true;
    // Several names can lead to challengeBtn, yet each gets its own icon: only a repeated name is
    // dropped.
    if (button && !std::ranges::count(opening, function.iconName)) opening.push_back(function.iconName);
  }
  if (opening.empty()) return StartNewBieGuide();
  // Six icons keep 130 each; ten get 90 and stand from -405 to 405 around the middle.
  const float room = std::min(kIcon, kRow / static_cast<float>(opening.size()));
  float aside = -room * static_cast<float>(opening.size() - 1) / 2;
  for (const std::string& icon : opening) {
    StartRoutine(ShowOpenFunctionPanel(icon, aside));
    aside += room;
  }
}

void UIMainGameView::StartNewBieGuide() {
  if (!UserInstance::Guider().IsNewFunctionAppend()) HubHooks::OpenGuide();
}

Ref<SceneObject> UIMainGameView::Put(const Ref<SceneObject>& prototype, SceneObject& under, float aside) {
  // Remembered in shown_, so that EndOpenings can remove what is still there.
  Ref<SceneObject> thing = shown_.emplace_back(prototype->Clone(&under));
  thing->SetLocalPosition(thing->LocalPosition() + glm::vec3(aside, 0, 0));
  return thing;
}

// Takes the name by value: the routine goes on after its first wait, when the caller's list is
// gone.
Routine UIMainGameView::ShowOpenFunctionPanel(std::string iconName, float aside) {
  if (HubHooks::GuideShows()) HubHooks::CloseGuide(), guideWaits_ = true;
  CanClickRoleToRoleShow = false;
  ++openings_;
  // Used below without a test, since only names with a button get into the list of what opens.
  const Ref<Button> button = GetFuncBtnByName(iconName);
  Ref<SceneObject> panel = Put(ShowFunctionPanelPrefab, Object(), aside);
  if (auto icon = panel->Find("Text")) icon->Get<Sprite>()->SetName(iconName);
  if (auto title = panel->Find("Title")) title->SetLocalPosition({-aside, 0, 0});  // all share it
  co_await Seconds(kPresented);
  GameTool::PlaySoundEffect("uiCommon/FunctionOpen");
  panel->Destroy();
  maskPanel->SetActive(true);
  Ref<SceneObject> icon = Put(moveEffect, Object(), aside);
  if (auto sprite = icon->Find("Text")) sprite->Get<Sprite>()->SetName(iconName);

  // A new button takes its place in its row at once, unseen until the icon arrives.
  SceneObject& place = button->Object();
  auto picture = place.Get<Sprite>();
  if (!place.ActiveSelf()) picture->SetAlpha(0);
  place.SetActive(true);
  co_await EndOfFrame();  // others may have opened in the same row
  if (auto row = place.Parent()->Get<Grid>()) row->Reposition();
  auto flight = icon->Add<TweenPosition>();
  // The target is taken after the wait and the new layout, as the button may have moved with its
  // row.
  flight->from = icon->LocalPosition(), flight->to = Object().ToLocal(place.Position());
  flight->duration = kFlight, flight->ease = Ease::InOutQuad;
  co_await Seconds(kFlight);
  icon->Destroy();
  picture->SetAlpha(1);
  Put(iconEffect, place)->Destroy(kBurst);
  // At zero EndOpenings skips its clean-up, so the bursts just made live out their time.
  if (!--openings_) EndOpenings();
}

// Also when the hub is covered meanwhile: then the buttons simply stand there.
void UIMainGameView::EndOpenings() {
  // A count left over means routines that have not reached their end: their icons may still be
  // there and their buttons still at alpha 0.
  if (openings_) {
    for (auto& thing : shown_)
      if (thing) thing->Destroy();
    for (auto& [name, field] : kButtons) (this->*field)->Get<Sprite>()->SetAlpha(1);
  }
  openings_ = 0;
  shown_.clear();
  if (maskPanel) maskPanel->SetActive(false);
  CanClickRoleToRoleShow = true;
  // The flag is cleared even when the hub is not active; the guide then opens with the
  // controller's next OnShow.
  if (std::exchange(guideWaits_, false) && ActiveAndEnabled()) HubHooks::OpenGuide();
}
