/*
 * Keeps up to six models in step with the player's saved line-up and turns taps on them into a
 * window. InitTeamData starts a routine that clears outdated places, arranges the taken ones and
 * starts one loader for each missing model. load_ numbers these runs so that an older one gives up
 * after its next wait, while loading_ tells the newest when its loaders are done. Only then is the
 * snapshot stored that CheckNotOverdue compares. Update works apart from this, switching the
 * camera and passing on taps.
 */
#include "hub/UIMainGameTeam.h"

#include "assets/AnimatorLoaders.h"
#include "assets/CacheStrategy.h"
#include "assets/FashionModels.h"
#include "battle/CharactorEventListener.h"
#include "engine/Input.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "hub/UIMainGameView.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/LoadingManager.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

namespace {
COMPONENT(UIMainGameTeam);

PerRun<Ref<UIMainGameTeam>> last;

// Where a team of so many stands, the leader first: towards the viewer's left, forward, size, and turned to the middle.
struct Spot {
  float left, front, size, turn;
};
constexpr Spot kFront{0, .144f, 1.2f, 0}, kLeft{.49f, -.048f, 1.136f, 14}, kRight{-.49f, -.048f, 1.136f, -14};
// The row is the team's size less one, the column the doll's rank in it. Spots come in mirrored
// pairs with opposite left and turn, and rows for an odd size add one in the middle. Unfilled
// columns stay zero and are not read.
constexpr std::array<std::array<Spot, 6>, 6> kSpots{{
    {kFront},
    {{{.27f, .1f, 1.2f, 6}, {-.27f, .1f, 1.2f, -6}}},
    {{kFront, kLeft, kRight}},
    {{{.24f, .16f, 1.1f, 4}, {-.24f, .16f, 1.1f, -4}, {.69f, -.06f, 1.05f, 14}, {-.69f, -.06f, 1.05f, -14}}},
    {{{0, .2f, 1.1f, 0},
      {.38f, .02f, 1.02f, 10},
      {-.38f, .02f, 1.02f, -10},
      {.73f, -.16f, .95f, 16},
      {-.73f, -.16f, .95f, -16}}},
    {{{.18f, .2f, 1, 3},
      {-.18f, .2f, 1, -3},
      {.5f, .02f, .95f, 10},
      {-.5f, .02f, .95f, -10},
      {.8f, -.16f, .9f, 16},
      {-.8f, -.16f, .9f, -16}}},
}};

}  // namespace

Ref<UIMainGameTeam> UIMainGameTeam::Instance() { return *last; }

void UIMainGameTeam::Awake() {
  *last = this;
  if (meshRenderer && !std::string(mainBg).empty()) meshRenderer->SetTexture(mainBg);
  LoadingManager::ReloadCache();
  ReloadScale();
  if (CacheStrategy::Get().HasHighEffect()) highEffectGo->SetActive(true);
}

// The stage fills every screen by itself: only the player's own choice is left of the scale.
void UIMainGameTeam::ReloadScale() {
  // Dividing by the full scale cancels it: a choice of 3 over a full scale of 2 gives 1.5. A zero
  // in the full scale skips the step, since it would be a division by zero.
  const glm::vec3 &full = Global->MainBgScale, chosen = GameTool::ShowMainBgScale();
  if (full.x > 0 && full.y > 0) backBg->SetLocalScale({chosen.x / full.x, chosen.y / full.y, 1});
}

// --- The dolls

bool UIMainGameTeam::CheckNotOverdue() const { return charatorSnap == DataHelper::ShowCurrentPDRSnap(); }

void UIMainGameTeam::InitTeamData() {
  if (Object().Active()) StartRoutine(InitTeamRoleData());
}

Routine UIMainGameTeam::InitTeamRoleData() {
  // Taking a new number makes each run still waiting outdated.
  const int load = ++load_;
  co_await EndOfFrame();
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (load != load_ || !extra || !extra->playerDefaultRole) co_return;
  const List<int> team = extra->playerDefaultRole->rIds;
  const std::string snap = DataHelper::ShowCurrentPDRSnap();

  auto& spared = RemoteAddressableManager::kept->permitCacheForMainTeam;
  spared.clear();
  std::vector<int> taken;
  // Loaders of older runs leave without counting down, so the count can start again from zero.
  loading_ = 0;
  for (int i = 0; i < static_cast<int>(places_.size()); ++i) {
    const int roleId = i < team.size() ? team[i] : 0;
    const std::string path = roleId ? FashionModels::ShowSelfSuitPath(roleId) : "";
    if (roleId) spared.insert(path), taken.push_back(i);
    // A place with the same path and a living model is kept, which spares a reload when only other
    // places changed.
    if (path != places_[i].path || !places_[i].model) Clear(i);
    teamPosList[i]->SetActive(roleId);
  }
  Arrange(taken);
  for (int i : taken)
    if (!places_[i].model) ++loading_, StartRoutine(LoadDefautRole(i, team[i], load));
  co_await Until([this, load] { return !loading_ || load != load_; });
  // The snapshot dates from before the loading, so a line-up changed meanwhile still counts as
  // overdue.
  if (load == load_) charatorSnap = snap;
}

void UIMainGameTeam::Clear(int index) {
  if (places_[index].model) places_[index].model->Destroy();
  places_[index] = {};
}

void UIMainGameTeam::Arrange(const std::vector<int>& taken) {
  for (size_t i = 0; i < taken.size(); ++i) {
    // Ranks close the gaps: with places 0, 2 and 5 taken, they get the front, left and right spots
    // of the row for three. An empty team does not enter the loop, so the row index cannot become
    // -1.
    const Spot& spot = kSpots[taken.size() - 1][i];
    SceneObject& place = *teamPosList[taken[i]];
    place.SetLocalPosition({spot.left, 0, spot.front});
    place.SetLocalAngles({0, spot.turn, 0});
    place.SetLocalScale(spot.size);
  }
}

Routine UIMainGameTeam::LoadDefautRole(int index, int roleId, int load) {
  const std::string path = FashionModels::ShowSelfSuitPath(roleId);
  Rec<SceneObject> prototype;
  co_await FashionModels::GetFashionModel(roleId, [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  if (load != load_) co_return;
  if (prototype) {
    Ref<SceneObject> model = prototype->Clone(teamPosList[index].get(), false);
    model->name = "M" + std::to_string(roleId);
    co_await GameTool::WaitLoadAnimator(model, roleId, AnimatorType::IDLE);
    // The model is not in places_ yet, so Clear could not find it and it has to be destroyed here.
    if (load != load_) {
      model->Destroy();
      co_return;
    }
    model->GetOrAdd<CharactorEventListener>()->isShowTinyIdle = true;
    // Tap reads the role's id back from this name.
    teamPosList[index]->name = std::to_string(roleId);
    places_[index] = {path, model};
    model->SetActive(true);
  }
  // Counted down after a failure too, or InitTeamRoleData would wait forever. The place stays
  // empty and is tried at the next run.
  --loading_;
}

// --- Each frame

bool UIMainGameTeam::HubShows() const {
  static const std::set<std::string> kOverTheStage{"MainGameController", "ArmyInformationController",
                                                   "ChargeAndVIPController"};
  Rec<BaseController> top = UIManager::getCurrUIController();
  if (!top || kOverTheStage.contains(top->Name())) return true;
  auto hub = UIMainGameView::Instance();
  return hub && hub->ActiveAndEnabled();  // under a window
}

void UIMainGameTeam::Update() {
  const bool shows = HubShows();
  if (teamCarmera->Object().ActiveSelf() != shows) teamCarmera->Object().SetActive(shows);
  if (!shows) return;
  if (Input::Pressed() && !Input::OverWidget()) Tap();
}

void UIMainGameTeam::Tap() {
  auto hub = UIMainGameView::Instance();
  if (!hub || UIManager::getCurrUIController() != hub->controller || !hub->CanClickRoleToRoleShow) return;
  auto hit = CastRay(teamCarmera->ScreenRay(Input::Position()));
  const int roleId = hit && hit->tag == "fitment" ? Texts::ToInt(hit->object->name) : 0;
  const auto& guide = UserInstance::Guider();
  // During the first steps of the guide taps are swallowed: level 2 at step 9 opens nothing, while
  // level 3 or step 10 does.
  const bool led = UserInstance::UserData()->level <= 2 && guide.BigStep() >= 0 && guide.BigStep() <= 9;
  if (!roleId || led) return;
  ScreenNamed("RoleController").With("goToDetailRole", true).With("RoleId", roleId).Open();
}
