/*
 * Finds the UI root of the scene, makes instances of templates under it and keeps the views in
 * order from back to front. Loading at once or remotely ends in the same step, a clone under its
 * parent that takes over the parent's layer. The manager found and the templates that were given a
 * view are cached.
 */
#include <algorithm>
#include <map>

#include "engine/PerRun.h"
#include "net/Log.h"
#include "ui/RemoteTemplates.h"
#include "ui/UIManager.h"

COMPONENT(UIManager);

namespace {
struct Cache {
  Ref<UIManager> manager;
  // Templates with a view that they don't name themselves, each beside the original that it was made of.
  std::map<std::pair<const SceneObject*, std::type_index>, std::pair<Rec<SceneObject>, Rec<SceneObject>>> withView;
};
PerRun<Cache> cache;

Rec<SceneObject> WithView(const Rec<SceneObject>& prototype, std::type_index view) {
  for (auto& c : prototype->Components())
    if (const Component& own = *c; typeid(own) == view) return prototype;
  // The key is an address, so the original is held beside the copy: were it released, another
  // template could get the same address and the wrong view.
  auto& [original, made] = cache->withView[{prototype.get(), view}];
  if (!made) {
    original = prototype;
    made = prototype->CloneAsPrototype();
    made->Add(ViewType::Of(view).make());
  }
  return made;
}

Ref<SceneObject> AddChild(const Rec<SceneObject>& prototype, SceneObject* parent) {
  Ref<SceneObject> o = prototype->Clone(parent);
  o->SetLayer(parent->Layer());
  return o;
}
}  // namespace

Ref<UIManager> UIManager::instance() {
  // The reference empties when its scene goes, and the next call then looks in the new one.
  if (!cache->manager)
    if (auto object = SceneObject::FindInScene("UIManager")) cache->manager = object->Get<UIManager>();
  return cache->manager;
}
SceneObject* UIManager::getGameObject() {
  auto manager = instance();
  return manager ? &manager->Object() : nullptr;
}

Rec<SceneObject> UIManager::FindPanel(const std::string& name) {
  Rec<SceneObject> prototype = Template::Load("UIPrefab/" + name);
  if (!prototype) Log::i("加载对象不存在:" + name);
  return prototype;
}

Ref<SceneObject> UIManager::ShowPanel(const std::string& name, SceneObject* parent) {
  if (!parent) parent = getGameObject();
  Rec<SceneObject> prototype = parent ? FindPanel(name) : nullptr;
  return prototype ? AddChild(prototype, parent) : nullptr;
}

void UIManager::LoadRemotePanel(const std::string& name, Callback<Rec<SceneObject>> afterLoad) {
  RemoteTemplates::Load("UIPrefab/" + name, [name, afterLoad](Rec<SceneObject> prototype) {
    if (!prototype) Log::i("加载对象不存在:" + name);
    afterLoad(prototype);
  });
}

void UIManager::ShowRemotePanel(const std::string& name, Callback<Ref<SceneObject>> afterLoad) {
  // Remembers the manager that asked. If its scene has gone by the time the template arrives, the
  // callback is not called.
  LoadRemotePanel(name, [afterLoad, manager = instance()](Rec<SceneObject> prototype) {
    if (manager) afterLoad(prototype ? AddChild(prototype, &manager->Object()) : nullptr);
  });
}

Ref<SceneObject> UIManager::AddPanel(const Rec<SceneObject>& prototype, std::optional<std::type_index> view) {
  return AddChild(view ? WithView(prototype, *view) : prototype, getGameObject());
}

void UIManager::BringForward(SceneObject& panel, float depth) {
  const glm::vec3 at = panel.LocalPosition();
  // The smaller z is in front: with a depth of -200, a panel at -150 moves to -200 and one at -300
  // stays.
  panel.SetLocalPosition({at.x, at.y, std::min(at.z, depth)});
}

void UIManager::PutInOrder(BaseController& bc) {
  auto view = bc.GetView();
  bool above = false;
  int place = view->Object().SiblingIndex();
  // Looks at later screens under the same parent and takes the lowest place among them: a view at
  // 5 with a later one at 3 moves to 3, behind it.
  for (auto& other : UIList()) {
    if (other == &bc) above = true;
    else if (auto v = above && other ? other->GetView() : nullptr; v && v->Object().Parent() == view->Object().Parent())
      place = std::min(place, v->Object().SiblingIndex());
  }
  view->Object().SetSiblingIndex(place);

  float depth = 0;  // where one stands over the top bar, those over it do too
  for (auto& other : UIList()) {
    auto v = other ? other->GetView() : nullptr;
    if (!v) continue;
    // A window at 0 over one at -200 is pulled to -200. A module keeps its own depth and passes
    // that on.
    if (other->type == MoudleType::window) BringForward(v->Object(), depth);
    depth = v->Object().LocalPosition().z;
  }
}
