/*
 * Puts a loaded model at a place of a screen and decides which request still counts. Show and
 * Clear both raise request_, and a load's answer is used only if it carries the current number.
 * Load goes from the main path through the fallbacks until a prototype turns up; Place then swaps
 * the old model for a clone, sets it up and reports it.
 */
#include "ui/ModelAnchor.h"

#include "ui/RemoteTemplates.h"

void ModelAnchor::Show(const ObjectOf& place, Look look, Callback<SceneObject&> shown) {
  auto anchor = place->GetOrAdd<ModelAnchor>();
  anchor->Load(std::move(look), 0, ++anchor->request_, std::move(shown));
}

void ModelAnchor::Clear(const ObjectOf& place) {
  auto anchor = place ? place->Get<ModelAnchor>() : nullptr;
  if (!anchor) return;
  // Raised even when there is no model yet, so that a load under way is dropped when it answers.
  ++anchor->request_;
  if (anchor->model_) anchor->model_->Destroy();
}

Ref<SceneObject> ModelAnchor::Model(const ObjectOf& place) {
  auto anchor = place ? place->Get<ModelAnchor>() : nullptr;
  return anchor ? anchor->model_ : nullptr;
}

void ModelAnchor::Load(Look look, size_t next, int request, Callback<SceneObject&> shown) {
  // Zero stands for the main path and n for fallbacks[n - 1]. With two fallbacks, next runs 0, 1,
  // 2; if the last fails too, the old model stays and shown isn't called.
  const std::string path = next ? look.fallbacks[next - 1] : look.path;
  RemoteTemplates::Load(path, On(this, [=, this](Rec<SceneObject> prototype) {
                          if (request != request_) return;  // overtaken
                          if (prototype) Place(*prototype, look, shown);
                          else if (next < look.fallbacks.size()) Load(look, next + 1, request, shown);
                        }));
}

// The old model stays until the new one is there.
void ModelAnchor::Place(const SceneObject& prototype, const Look& look, const Callback<SceneObject&>& shown) {
  if (model_) model_->Destroy();
  model_ = prototype.Clone(&Object());
  model_->SetLocalPosition({0, 0, 0}), model_->SetLocalScale(look.scale), model_->SetLocalAngles(look.angles);
  model_->SetLayerOfTree(Object().Layer());
  if (auto animator = model_->GetInChildren<Animator>(Hidden::Include); animator && animator->Has(look.idle))
    animator->Play(look.idle, 0);
  shown(*model_);
}
