/*
 * Moves a line of words across a bar, one strip at a time, and puts the bar where the open screen
 * leaves room. Run fills the labels and adds the strip to a queue that all strips share. Update
 * then asks TakePlace in each frame whether this strip is at the front and has a place. While it
 * has one the words advance; otherwise the bar is hidden and they stand still where they were.
 * When the last word has left, the strip leaves the queue and its callback runs.
 */
#include "features/social/chat/RunningStrip.h"

#include <cmath>
#include <deque>

#include "battle/BattleScreens.h"
#include "engine/Clock.h"
#include "engine/PerRun.h"
#include "engine/ui/UIRoot.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/league/mines/LeagueMineMainController.h"
#include "features/shop/TenLuckyDrawController.h"
#include "hub/MainGameController.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/Frames.h"
#include "ui/NewbieGuideView.h"
#include "ui/UIManager.h"
#include "ui/Written.h"

namespace {
constexpr float kLongest = 1000, kGap = 8, kEnds = 50;  // of the bar: the icon, and its round ends
constexpr double kLook = 0.2;                           // seconds until the place is looked at again
constexpr float kDepth = (UIManager::kTopBarDepth + UIManager::kWindowDepth) / 2;

// A strip that is destroyed while it waits leaves an empty reference here, which TakePlace drops
// once it reaches the front.
PerRun<std::deque<Ref<RunningStrip>>> waiting;  // the first one runs

// The bar's middle and its width, from the canvas's middle.
struct Place {
  glm::vec2 at;
  float width;
};
// Edges are half a canvas from the middle: on a canvas of 960 by 640 the place beside the title is
// at x -480 + 346 = -134 and y 320 - 26 = 294.
std::optional<Place> PlaceOn(const BaseController& screen) {
  const glm::vec2 half = UIRoot::Canvas() / 2.f;
  const Place besideTitle{{-half.x + 346, half.y - 26}, 212};
  // While a battle is open only its own screen can give a place; the rules further down are not
  // reached.
  if (Hooks::BattleIsOpen()) {  // between the buttons, which a newcomer's first battle has not
    const bool shows = screen.Name() == "BattleController" && screen.GetView()->Object().Active();
    const bool buttons = shows && !UserInstance::Guider().IsBigStep(0);
    return buttons ? std::optional(Place{{37, -half.y + 30}, 390}) : std::nullopt;
  }
  if (dynamic_cast<const BattleVictoryController*>(&screen) || dynamic_cast<const BattleFailController*>(&screen))
    return {};
  if (dynamic_cast<const TenLuckyDrawController*>(&screen) && screen.forceNoStaticTop == true) return {};  // it reveals
  if (dynamic_cast<const MainGameController*>(&screen)) return Place{{0, -half.y + 106}, 500};       // the stage's edge
  if (dynamic_cast<const LeagueMineMainController*>(&screen)) return Place{{0, -half.y + 20}, 500};  // its bar is full
  if (screen.type != MoudleType::window || screen.GetView()->Get<SheetFrame>()) return besideTitle;
  return {};  // it lies behind the strip, and nobody knows what it shows there
}
std::optional<Place> PlaceOnPage() {
  const auto& screens = UIManager::UIList();
  // Asked before the search, which might pass over this screen and find a place on one below it.
  if (!screens.empty() && dynamic_cast<const GetSingleRoleConroller*>(screens.back().get())) return {};
  // From the topmost screen down, past those without a view or with a WindowFrame. The first other
  // one decides, even if it has no place to give.
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen)
    if (*screen && (*screen)->GetView() && !(*screen)->GetView()->Get<WindowFrame>()) return PlaceOn(**screen);
  return {};
}
// None while the guide speaks, and where something else is written.
std::optional<Place> PlaceNow(const SceneObject& strip) {
  const std::optional<Place> place = NewbieGuideView::Shows() ? std::nullopt : PlaceOnPage();
  if (!place) return {};
  constexpr float kHalfHeight = 12;
  const glm::vec2 half{place->width / 2, kHalfHeight};
  const Box taken{place->at.x - half.x, place->at.y - half.y, place->at.x + half.x, place->at.y + half.y};
  const auto texts = Written::Texts(strip);
  const bool free = std::ranges::none_of(texts, [&](const Box& text) { return Written::Shared(text, taken) > 0; });
  return free ? place : std::nullopt;
}
}  // namespace

COMPONENT(RunningStrip);

void RunningStrip::Awake() { bar->Object().SetActive(false); }

void RunningStrip::Run(const std::string& name, const std::string& text, float seconds, Callback<> done) {
  Object().GetInParents<Panel>()->Object().SetLocalPosition({0, 0, kDepth});
  label_name->SetMarkup(false);
  label_name->SetText(name), content->SetText(text);
  // The text follows the name and a gap: a name 60 wide puts it at 68, no name at 0.
  const float before = name.empty() ? 0 : label_name->TextSize().x + kGap;
  content->Object().SetLocalPosition({before, 0, 0});
  const float width = content->TextSize().x;
  // A speed of 0 tells Update to work it out in the first frame with a place, because the room is
  // not settled before.
  length_ = before + width, gone_ = speed_ = 0, done_ = std::move(done);
  // Only the text counts here, not the name: 1000 units keep the given seconds, 1050 take 10, 2000
  // take 20.
  seconds_ = width <= kLongest ? seconds : std::floor(width / 100);
  waiting->emplace_back(this);
}

bool RunningStrip::TakePlace() {
  while (!waiting->empty() && !waiting->front()) waiting->pop_front();
  if (waiting->empty() || waiting->front() != this) return false;
  // Between two looks the bar's own state is the last answer, as Update sets it from what is
  // returned here. A line queued right after another has ended may thus wait for the next look.
  if (Clock::Real() < looked_ + kLook) return bar->Object().ActiveSelf();
  looked_ = Clock::Real();
  const std::optional<Place> place = PlaceNow(Object().GetInParents<Panel>()->Object());
  if (!place) return false;
  bar->Object().SetLocalPosition({place->at, 0});
  // Icon and clip depend on the width alone: a bar of 500 has its icon at -230 and 450 units for
  // the words.
  if (bar->Width() == place->width) return true;
  bar->SetWidth(place->width);
  icon->SetLocalPosition({20 - place->width / 2, 0, 0});
  window->SetClipSize({place->width - kEnds, bar->Height()});
  return true;
}

void RunningStrip::Update() {
  const bool runs = TakePlace();
  bar->Object().SetActive(runs);
  if (!runs) return;
  const float room = window->ClipSize().x;
  // The way is the room and the words' own length: 450 and 350 in 8 seconds make 100 units a
  // second. The speed then stays, even if the bar moves to a place of another width.
  if (speed_ == 0) speed_ = (room + length_) / seconds_;
  gone_ += speed_ * Clock::RealDelta();
  words->SetLocalPosition({room / 2 - gone_, 0, 0});
  if (gone_ < room + length_) return;
  // Out of the queue before the callback, which may call Run and so add this strip again at the
  // end.
  waiting->pop_front();
  bar->Object().SetActive(false);
  // The callback is taken out before it is called, so that a Run inside it can store the next one
  // in done_.
  std::exchange(done_, {})();
}
