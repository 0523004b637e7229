/*
 * Fits the interface's canvas to the screen, keeps a layer for each active child of the root, and
 * decides once a frame whether anything has to be drawn. DrawAll runs in the Draw phase: it
 * refreshes the layers, compares what the frame depends on with the last frame, and hands
 * DrawFrame to the device when something differs or a camera exists. Refresh returns early while
 * the root's version and view stay the same, so a change in the scene shows only if it touches
 * them. The current root and the last Shown are kept in the per-run state.
 */
#include "engine/ui/UIRoot.h"

#include <algorithm>

#include "engine/draw/Device.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Camera.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/ui/Placed.h"

namespace {
COMPONENT(UIRoot, a("height", &UIRoot::SetManualHeight));
const bool drawing = (Loop::AddToPhase(Loop::Draw, UIRoot::DrawAll), true);

struct State {
  Ref<UIRoot> current;
  UIRoot::Shown shown;  // by the last frame
};
PerRun<State> state;
}  // namespace

Ref<UIRoot> UIRoot::Current() { return state->current; }

void UIRoot::Awake() { Fit(); }
void UIRoot::OnEnable() { state->current = this; }
void UIRoot::OnDisable() {
  layers_.clear();
  // Makes the next Refresh see a different version and match the layers again, since they have
  // just been dropped.
  version_ = ~0u;
  // Another root may have become current in the meantime; that one must stay.
  if (state->current == this) state->current = {};
}

void UIRoot::SetManualHeight(int height) {
  // At least 1, because the height is a divisor here and in PixelsPerUnit.
  height_ = std::max(height, 1);
  Object().SetLocalScale(2.f / static_cast<float>(height_));
}

void UIRoot::Fit() {
  const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
  // 1024×768 gives 0.75 > 0.5625, so the height becomes 960 / 1024 × 768 = 720 and the canvas is
  // 960 wide. 1920×1080 is exactly 0.5625, not above it, and keeps 540.
  const bool tall = height / width > 540.f / 960.f;
  SetManualHeight(tall ? static_cast<int>(std::nearbyint(960.f / width * height)) : 540);
}

glm::vec2 UIRoot::Canvas() {
  if (!state->current) return {960, 540};
  const auto height = static_cast<float>(state->current->height_);
  // The width follows from the screen's shape: 2160×1080 with a height of 540 gives 1080.
  return {height * static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()), height};
}

float UIRoot::PixelsPerUnit() const { return static_cast<float>(Screen::Height()) / static_cast<float>(height_); }
glm::vec2 UIRoot::ToCanvas(glm::vec2 pixel) const {
  return (pixel - glm::vec2(Screen::Width(), Screen::Height()) / 2.f) / PixelsPerUnit();
}
glm::vec2 UIRoot::ToLocal(glm::vec2 canvas, const SceneObject& object) const {
  const glm::vec3 at = Object().ToWorld(glm::vec3(canvas, 0));
  // The point takes the object's own world z, so it lies in the object's plane before it is turned
  // into local space.
  return glm::vec2(object.ToLocal(glm::vec3(at.x, at.y, object.Position().z)));
}
glm::vec2 UIRoot::ToPixel(glm::vec2 canvas) const {
  return canvas * PixelsPerUnit() + glm::vec2(Screen::Width(), Screen::Height()) / 2.f;
}

UILayer::View UIRoot::GetView() const {
  UILayer::View v;
  v.origin = glm::vec2(Object().Position());
  v.scale = glm::length(glm::vec3(Object().World()[1]));
  v.pixelsPerUnit = PixelsPerUnit();
  v.middle = glm::vec2(Screen::Width(), Screen::Height()) / 2.f;
  v.half = v.middle / v.pixelsPerUnit;
  // Part of the view so that a new epoch of the atlas or the glyphs gets Refresh past its early
  // return.
  v.epoch = Atlas::Epoch() + Glyphs::Epoch();
  return v;
}

// The layers become those of the children that are there now.
void UIRoot::MatchLayers() {
  std::vector<std::unique_ptr<UILayer>> old = std::exchange(layers_, {});
  for (const auto& child : Object().Children()) {
    if (!child->ActiveSelf()) continue;
    // Layers that were moved out earlier in the loop are null here, hence the test of `l`. What is
    // still in `old` at the end belonged to children that are gone or inactive, and is destroyed
    // with it.
    auto known = std::ranges::find_if(old, [&](const auto& l) { return l && l->Shows(*child); });
    layers_.push_back(known == old.end() ? std::make_unique<UILayer>(*child) : std::move(*known));
  }
}

void UIRoot::Refresh() {
  // The exchange stores the new size while comparing it with the old one. Fit has to run before
  // GetView, which reads the height that it sets.
  if (const glm::ivec2 screen(Screen::Width(), Screen::Height()); screen != std::exchange(screen_, screen)) Fit();
  const UILayer::View view = GetView();
  if (version_ == Object().Version() && view == view_) return;
  if (view.half != view_.half)
    for (const auto& placed : Object().GetAllInChildren<Placed>()) placed->FitToCanvas(Canvas());
  view_ = view;
  // Read again after FitToCanvas, which may have touched objects; otherwise the next call would
  // take those changes for new ones.
  version_ = Object().Version();
  MatchLayers();
  for (const auto& layer : layers_) layer->Refresh(view);
  std::vector<std::pair<UILayer::Place, std::unique_ptr<UILayer>>> order;
  // The number passed on is the layer's place among the children, 0, 1, 2 and so on. std::move is
  // only a cast here, so the layer is still valid for GetPlace whichever argument is evaluated
  // first. Until the last loop refills it, layers_ holds null pointers.
  for (auto& layer : layers_) order.emplace_back(layer->GetPlace(static_cast<int>(order.size())), std::move(layer));
  std::ranges::sort(order, {}, [](const auto& o) { return o.first; });
  for (size_t i = 0; i < order.size(); ++i) layers_[i] = std::move(order[i].second);
}

TapArea* UIRoot::Pick(glm::vec2 canvas) {
  if (!shown_) return nullptr;
  // The tap must meet the scene as it is now, not as it was last drawn. The layers then lie from
  // back to front, so the walk goes backwards and the foremost hit wins.
  Refresh();
  for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer)
    if (TapArea* tap = (*layer)->Pick(canvas)) return tap;
  return nullptr;
}

void UIRoot::Rebuild(const SceneObject& changed) {
  UIRoot* root = state->current.get();
  if (!root) return;
  // Climbs to the direct child of the root, since layers exist only for those. For an object
  // outside the root it ends at the topmost ancestor.
  const SceneObject* top = &changed;
  while (top->Parent() && top->Parent() != &root->Object()) top = top->Parent();
  for (const auto& layer : root->layers_)
    if (layer->Shows(*top)) layer->Rebuild();
  // Without this, Refresh could return early and the marked layer would wait.
  root->Object().Touch();
}

UIRoot::Work UIRoot::LastWork() { return {UILayer::built, UILayer::painted}; }

void UIRoot::DrawAll() {
  Glyphs::MakeRoom();
  // Reset before Refresh, so that LastWork counts this frame alone.
  UILayer::built = UILayer::painted = 0;
  UIRoot* root = state->current.get();
  if (root) root->Refresh();
  // Filled after Refresh, so that version and view are those just brought up to date. Without a
  // root the defaults stay, which equal a hidden one.
  Shown now{Device::Number(), Camera::All().empty()};
  if (root) now.root = root->Object().Id(), now.on = root->shown_, now.version = root->version_, now.view = root->view_;
  // Nobody knows what cameras see: they always draw.
  if (now != std::exchange(state->shown, now) || !now.still) Device::Draw(&DrawFrame);
}

void UIRoot::DrawFrame() {
  UIRoot* root = state->current.get();
  Camera::DrawPictures();
  if (Device::Ready()) Device::Frame().Clear({0, 0, 0, 1});
  float drawn = -1e9f;  // cameras up to this depth
  // Draws the cameras between the depth reached so far and `below`. If the layers ask for 0, 0 and
  // 5, the first call draws up to 0, the second nothing, the third from 0 to 5.
  auto drawCameras = [&](float below) {
    if (below <= drawn || !Device::Ready() || Camera::All().empty()) return;
    Camera::Draw(drawn, below);
    drawn = below;
    Device::Frame().Bind();
  };
  if (root && root->shown_) {
    if (Device::Ready()) Device::Frame().Bind();
    for (const auto& layer : root->layers_) {
      drawCameras(layer->Cameras());
      layer->Draw(root->view_);
    }
  }
  // The cameras above the last layer, or all of them when no root is shown.
  drawCameras(1e9f);
}
