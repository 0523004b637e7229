#include "features/guide/GuideOverlay.h"

#include "battle/BattleHooks.h"
#include "engine/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/FromText.h"
#include "engine/Texts.h"
#include "engine/ui/UIRoot.h"
#include "entities/GuiderInfo.h"
#include "features/guide/GuideRunner.h"
#include "hub/HubHooks.h"
#include "net/Log.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/AudioPlay.h"
#include "ui/LoadingPanel.h"
#include "ui/ModelAnchor.h"
#include "ui/NewbieGuideView.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"
#include "ui/Written.h"

namespace {
COMPONENT(GuideOverlay);
PerRun<Ref<GuideOverlay>> last;
PerRun<std::string> voice;  // of the row that spoke last

constexpr int kNowhere = -3000;  // a row whose place lies there points at nothing
constexpr float kDepth = -800;   // in front of all screens and pop-ups, behind masks and messages
constexpr float kPause = 0.5f;   // from the words to the finger, and to taps: a quick one would skip them unread
constexpr double kPatience = 5;  // seconds for what is to be tapped to appear
constexpr double kOpens = 1;     // and to come to rest, with the window that brings it
constexpr float kRest = 0.1f;
constexpr float kShade = 0.25f, kClear = 0.01f;
constexpr Box kMessages{-170, -20, 170, 85};  // where short messages come and go
constexpr const char* kGuide = "Assets/Art/Guider/shujing.prefab";

// --- How the screens and battles reach it

struct Reached : NewbieGuideView::Overlay {
  bool Open() override { return GuideRunner::Open(); }
  void Close() override { GuideOverlay::Close(); }
  void ExecuteNext() override { GuideRunner::ExecuteNext(); }
  void ClickFinger() override {
    if (auto overlay = GuideOverlay::Instance()) {
      const Callback<> tapped = overlay->OnClick;
      tapped();
    }
  }
  bool Shows() override { return static_cast<bool>(GuideOverlay::Instance()); }
  void IsDisable(bool takesTaps) override {
    if (auto overlay = GuideOverlay::Instance()) overlay->IsDisable(takesTaps);
  }
  void OnClick(Callback<> tapped) override {
    if (auto overlay = GuideOverlay::Instance()) overlay->OnClick = std::move(tapped);
  }
};
Reached reached;

void AddTap(Callback<> tapped) {
  if (auto overlay = GuideOverlay::Instance())
    overlay->OnClick = [before = overlay->OnClick, tapped] { before(), tapped(); };
}
[[maybe_unused]] const bool registered =
    (NewbieGuideView::overlay = &reached) && BattleHooks::OpenGuide.Set(&NewbieGuideView::Open) &&
    BattleHooks::SetGuideTap.Set(&NewbieGuideView::OnClick) && BattleHooks::AddGuideTap.Set(&AddTap) &&
    BattleHooks::NextGuideStep.Set(&NewbieGuideView::ExecuteNext) && HubHooks::OpenGuide.Set(&GuideRunner::OpenOnHub) &&
    HubHooks::LeaveLesson.Set(&GuideRunner::LeaveLesson) && HubHooks::GuideShows.Set(&NewbieGuideView::Shows) &&
    HubHooks::CloseGuide.Set(&NewbieGuideView::Close);

bool Overlap(const Box& a, const Box& b) {
  return a.left < b.right && b.left < a.right && a.bottom < b.top && b.bottom < a.top;
}
// The hand comes from above, but never from beyond the screen's edge.
float HandTurn(glm::vec2 tip) {
  constexpr float kHand = 90, kTurned = 150, kAslant = 70;
  const glm::vec2 edge = UIRoot::Canvas() / 2.f;
  if (tip.y > edge.y - kHand) return tip.x < 0 ? -kTurned : kTurned;
  return tip.x < -edge.x + kHand / 2 ? -kAslant : 0;
}
// Where the finger points, in what is to be tapped: what is written at the left of wide things stays readable.
glm::vec2 TipOn(const Box& box) {
  constexpr float kWide = 120;
  const float width = box.right - box.left;
  return box.Center() + glm::vec2(width > kWide ? width / 4 : 0, 0);
}
Box HandAt(glm::vec2 tip) {
  constexpr float kHalf = 40;
  const glm::vec2 middle =
      tip + glm::vec2(glm::rotate(glm::mat4(1), glm::radians(HandTurn(tip)), {0, 0, 1}) * glm::vec4(-16, 46, 0, 1));
  return {middle.x - kHalf, middle.y - kHalf, middle.x + kHalf, middle.y + kHalf};
}
glm::vec2 Girl(const SceneObject& panel) { return panel.Child("modelRoot")->LocalPosition(); }
const SceneObject* ScreenOf(const SceneObject& thing) {
  const SceneObject* screen = &thing;
  while (screen->Parent() && screen->Parent() != UIManager::getGameObject()) screen = screen->Parent();
  return screen;
}
}  // namespace

// --- Life

Ref<GuideOverlay> GuideOverlay::Instance() { return *last; }

Ref<GuideOverlay> GuideOverlay::Make() {
  if (*last) return *last;
  const Ref<SceneObject> panel = UIManager::ShowPanel("Guider/Prefab_NewbieGuide");
  if (!panel) return {};
  return *last = panel->Get<GuideOverlay>();
}

void GuideOverlay::Close() {
  if (*last) (*last)->Object().Destroy();
}

void GuideOverlay::Awake() {
  bgBoxColl->onPress.Set(On(this, [this](TapArea&, bool down) {  // also who drags at once has read it
    if (!down) Tapped(false);
  }));
  fingerBoxColl->onClick.Set(On(this, [this] { Tapped(true); }));
  ModelAnchor::Show(guider->Place(), {.path = kGuide, .angles = {0, -14, 0}});
}

void GuideOverlay::IsDisable(bool takesTaps) {
  takesTaps_ = takesTaps;
  HoldTaps();
  // What the player does himself belongs to the screen on which he does it: those that he opens meanwhile cover her.
  const Rec<BaseController> top = UIManager::getCurrUIController();
  const Ref<BaseView> screen = top && !takesTaps ? top->GetView() : nullptr;
  Object().SetLocalPosition({0, 0, screen ? screen->Object().LocalPosition().z : kDepth});
  Object().MoveLast();
}

// Nothing else can be tapped while she points at something. If that does not come, taps go through until it is there: a
// window that hides it can be closed.
void GuideOverlay::HoldTaps() const {
  bgBoxColl->SetCollider(takesTaps_ && !(sought_ && Lost()));
  fingerBoxColl->SetCollider(takesTaps_);
}
bool GuideOverlay::Lost() const { return row_ && !row_->arbitrary && *targetName_ && !Shown(); }
bool GuideOverlay::Shown() const { return !covered_ && target_ && target_->Object().Active(); }
// On a screen that the row does not belong to. A feature's own lesson goes on: what is missing there may have no room.
bool GuideOverlay::Waits() const { return Lost() && !UserInstance::Guider().AfterNext; }

void GuideOverlay::Tapped(bool onFinger) {
  if (!armed_ || !takesTaps_ || !row_ || (!onFinger && !row_->arbitrary)) return;
  const Callback<> tapped = OnClick;  // it may set another one, or end the overlay
  tapped();
}

// --- A row

void GuideOverlay::SetGuiderInfo() {
  const GuiderInfoLinked* current = UserInstance::instance->guiderCurrent;
  if (!current) return Close();
  if (showing_) showing_->Stop();
  showing_ = StartRoutine(Show(current->guiderInfo));
}

void GuideOverlay::HideAll() {
  armed_ = sought_ = covered_ = false;
  target_ = nullptr;
  finger->SetActive(false), handbg->SetActive(false);
  HideWords();
}

void GuideOverlay::HideWords() {
  for (SceneObject* thing : {model.get(), model_2.get(), model2.get(), model2_2.get(), &guider->Object()})
    thing->SetActive(false);
  mask->SetAlpha(kClear);
}

Routine GuideOverlay::Show(Rec<GuiderInfo> row) {
  row_ = row;
  HideAll();
  if (row->waitTime > 0) co_await RealSeconds(static_cast<float>(row->waitTime) / 1000);
  targetName_ = GuideScripts::Target(*row);
  double since = Clock::Real();
  while (*targetName_ && !(target_ = FindTarget())) {
    if (UILoading::Showing() || UIManager::getGameObject()->GetInChildren<LoadingPanel>()) since = Clock::Real();
    sought_ = Clock::Real() - since > kOpens, HoldTaps();
    if (Clock::Real() - since > kPatience) break;
    co_await NextFrame();
  }
  sought_ = true, HoldTaps();
  since = Clock::Real();
  for (Box last, now; target_ && (now = BoxOf(*target_)) != last && Clock::Real() < since + kOpens; last = now)
    co_await RealSeconds(kRest);
  if (!Waits()) ShowPanel(*row);
  if (!row->arbitrary || !row->guiderText.empty()) co_await RealSeconds(kPause);
  armed_ = true;
  LateUpdate();
  Log::i(fmt::format("{},{},{}", row->bigid, row->smallid, row->gravity));

  const std::string clip = fmt::format("GuiderVoice/GUIDE_{}_{}_{}.mp3", row->bigid, row->smallid, row->tinyId);
  if (row->guiderText.empty() || !AudioPlay::LoadEffectOnceWithAudioName(clip)) co_return;
  if (!voice->empty() && *voice != clip) AudioPlay::UnLoadAudioName(*voice);
  *voice = clip;
}

void GuideOverlay::ShowPanel(const GuiderInfo& row) {
  mask->SetAlpha(row.decorate && !target_ ? kShade : kClear);  // else the light does it
  if (row.guiderText.empty()) return;
  if (currModel_) currModel_->SetActive(false);
  const Stand stand = FindStand(row);
  currModel_ = stand.panel;
  currModel_->SetLocalPosition({stand.at, 0});
  currModel_->SetActive(true);
  currModel_->Child("Text")->Get<Label>()->SetText(row.guiderText);
  guider->Object().SetActive(true);
  guider->Object().SetLocalPosition({stand.at + Girl(*stand.panel), 0});
}

// Where the table puts it, or as near as it hides neither what is to be tapped, nor her hat, nor much of what is to be seen.
GuideOverlay::Stand GuideOverlay::FindStand(const GuiderInfo& row) const {
  constexpr float kStep = 20;
  const bool points = (target_ && !row.arbitrary) || row.clickX > kNowhere || row.clickY > kNowhere;
  const Ref<SceneObject> sides[] = {points ? model2 : model, points ? model2_2 : model_2};
  const Stand wished{sides[row.isInversion ? 1 : 0], {row.guiderX, row.guiderY}};
  std::vector<Box> seen;
  if (!Hooks::BattleIsOpen() || NewbieGuideView::Joined("battleVictoryView")) {
    seen = Written::Texts(Object());
    std::ranges::copy(Written::Pictures(Object()), std::back_inserter(seen));
    seen.push_back(kMessages);
  }
  Stand best = wished;
  float least = Cost(wished, wished, seen);
  const glm::vec2 edge = UIRoot::Canvas() / 2.f;
  for (const Ref<SceneObject>& panel : sides)
    for (float x = wished.at.x - kStep * std::floor((wished.at.x + edge.x) / kStep); x < edge.x; x += kStep)
      for (float y = wished.at.y - kStep * std::floor((wished.at.y + edge.y) / kStep); y < edge.y; y += kStep) {
        const Stand stand{panel, {x, y}};
        if (const float cost = Cost(stand, wished, seen); cost < least) least = cost, best = stand;
      }
  return best;
}

// In what it covers.
float GuideOverlay::Cost(const Stand& stand, const Stand& wished, const std::vector<Box>& seen) const {
  constexpr float kPerUnit = 5, kTurned = 400, kNever = 1e9f;
  const auto around = [](glm::vec2 middle, glm::vec2 half) {
    return Box{middle.x - half.x, middle.y - half.y, middle.x + half.x, middle.y + half.y};
  };
  const Box paper = around(stand.at, stand.panel->Get<Sprite>()->Size() / 2.f);
  const Box guide = around(stand.at + Girl(*stand.panel), {90, 120});
  if (target_ && !row_->arbitrary) {
    const Box taken = BoxOf(*target_);
    if (Overlap(paper, taken) || Overlap(guide, taken) || Overlap(paper, HandAt(TipOn(taken)))) return kNever;
  }
  const glm::vec2 edge = UIRoot::Canvas() / 2.f;
  if (guide.top > edge.y || paper.bottom < -edge.y) return kNever;
  if (std::min(paper.left, guide.left) < -edge.x || std::max(paper.right, guide.right) > edge.x) return kNever;
  float cost = kPerUnit * glm::distance(stand.at, wished.at) + (stand.panel == wished.panel ? 0 : kTurned);
  for (const Box& one : seen) cost += Written::Shared(one, paper) + Written::Shared(one, guide);
  return cost;
}

// --- What is to be tapped

// The one in front.
Ref<TapArea> GuideOverlay::FindTarget() const {
  std::string_view whole = targetName_;
  if (const size_t colon = whole.find(':'); colon != whole.npos) {
    if (!NewbieGuideView::Joined(std::string(whole.substr(0, colon)))) return {};
    whole.remove_prefix(colon + 1);
  }
  const size_t hash = whole.find('#');
  const auto names = Texts::Split(whole.substr(0, hash), "|");
  const int wanted = hash == whole.npos ? 0 : whole[hash + 1] - '0';
  const auto fits = [&](const TapArea& area) {
    const auto is = [&](std::string_view text) { return std::ranges::count(names, text) > 0; };
    if (is(area.click) || is(area.Object().name) || is(area.Object().field)) return true;
    return std::ranges::any_of(area.Object().GetAllInChildren<Label>(), [&](auto& label) {
      return is(label->Text()) && label->Object().template GetInParents<TapArea>().get() == &area;
    });
  };
  std::vector<Rec<SceneObject>> screens = UIManager::getGameObject()->Children();
  std::ranges::sort(screens, {},
                    [](const Rec<SceneObject>& s) { return std::pair(s->LocalPosition().z, -s->SiblingIndex()); });
  for (const Rec<SceneObject>& screen : screens) {
    if (screen.get() == &Object() || !screen->ActiveSelf()) continue;
    int place = 0;
    for (const Ref<TapArea>& area : screen->GetAllInChildren<TapArea>())
      if (area->CanBePicked() && fits(*area) && !FillsScreen(*area) && place++ == wanted)
        return Reachable(*area) ? area : Ref<TapArea>();
  }
  return {};
}

Box GuideOverlay::BoxOf(const TapArea& target) const { return Written::OnCanvas(target.Object(), target.Area()); }

// All beside a pop-up does what its button does: that is not where the finger points, also while the pop-up grows.
bool GuideOverlay::FillsScreen(const TapArea& target) { return target.Area().Width() > UIRoot::Canvas().x; }

// Nothing but its own screen and this overlay lies over it.
bool GuideOverlay::Reachable(const TapArea& target) const {
  bgBoxColl->SetCollider(false), fingerBoxColl->SetCollider(false);
  const TapArea* front = UIRoot::Current()->Pick(BoxOf(target).Center());
  HoldTaps();
  return front && ScreenOf(front->Object()) == ScreenOf(target.Object());
}

// --- The finger follows it

void GuideOverlay::LateUpdate() {
  if (!row_ || !armed_) return;
  if (*targetName_ && !Shown()) {
    if (auto found = FindTarget())
      target_ = found, covered_ = false, ShowPanel(*row_);  // the first one has gone with its panel
    else if (target_ && !row_->arbitrary && !std::exchange(covered_, true)) HideWords();
  }
  const bool points = target_ ? !row_->arbitrary : !Waits() && (row_->clickX > kNowhere || row_->clickY > kNowhere);
  const bool shows = points && (takesTaps_ || target_) && !covered_;
  HoldTaps();
  finger->SetActive(shows);
  handbg->SetActive(shows && target_ && row_->decorate);
  if (shows) PlaceFinger(*row_);
}

void GuideOverlay::PlaceFinger(const GuiderInfo& row) {
  constexpr float kLeast = 64;
  if (!target_) {
    constexpr int kBottom = 1, kTop = 3;  // gravity: what the place keeps to on tall screens
    const int extra = static_cast<int>(UIRoot::Canvas().y) - 540;
    const int shift = extra <= 5 ? 0 : row.gravity == kBottom ? -extra / 2 : row.gravity == kTop ? extra / 2 : 0;
    glm::vec3 turn(0);
    FromText(row.clickRotation, turn);
    finger->SetLocalPosition({row.clickX, row.clickY + shift, 0});
    hand->SetLocalAngles(turn);
    fingerBoxColl->SetSize({kLeast, kLeast}), fingerBoxColl->SetCenter({0, 0});
    return;
  }
  const Box box = BoxOf(*target_);
  const glm::vec2 size(box.right - box.left, box.top - box.bottom), middle = box.Center();
  const glm::vec2 tip = TipOn(box);
  finger->SetLocalPosition({tip, 0});
  hand->SetLocalAngles({0, 0, HandTurn(tip)});
  fingerBoxColl->SetSize(glm::max(size, kLeast)), fingerBoxColl->SetCenter(middle - tip);
  if (row.decorate) Light(box);
}

// All around it is a little darker.
void GuideOverlay::Light(const Box& box) {
  constexpr float kEdge = 16, kFar = 3000;
  // On whole pixels, or a bright line shows where two shades meet.
  const auto snap = [](float at, float canvas, int pixels) {
    const float scale = static_cast<float>(pixels) / canvas;
    return std::round((at + canvas / 2) * scale) / scale - canvas / 2;
  };
  const auto across = [&](float x) { return snap(x, UIRoot::Canvas().x, Screen::Width()); };
  const auto up = [&](float y) { return snap(y, UIRoot::Canvas().y, Screen::Height()); };
  const Box lit{across(box.left - kEdge), up(box.bottom - kEdge), across(box.right + kEdge), up(box.top + kEdge)};
  spot->Object().SetLocalPosition({lit.Center(), 0});
  spot->SetSize({lit.right - lit.left, lit.top - lit.bottom});
  const Box around[] = {{-kFar, -kFar, lit.left, kFar},
                        {lit.right, -kFar, kFar, kFar},
                        {lit.left, lit.top, lit.right, kFar},
                        {lit.left, -kFar, lit.right, lit.bottom}};
  for (size_t i = 0; i < std::size(around); ++i) {
    shades[i]->Object().SetLocalPosition({around[i].Center(), 0});
    shades[i]->SetSize({around[i].right - around[i].left, around[i].top - around[i].bottom});
  }
}

std::optional<glm::vec2> GuideOverlay::TapHere() const {
  if (!armed_ || !takesTaps_ || !row_) return {};
  if (row_->arbitrary) return glm::vec2(0, -200);
  if (!finger->Active()) return {};
  return glm::vec2(finger->LocalPosition());
}
