#include "engine/Scenes.h"

#include <malloc.h>

#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/Template.h"

namespace {
struct State {
  std::string current;
  Rec<SceneLoad> wanted;  // the newest: whatever was asked for before it no longer takes over
};
PerRun<State> state;

void FromTemplate(Rec<SceneLoad> load) {
  if (Rec<SceneObject> scene = Template::Load("scenes/" + load->name)) load->Ready({scene});
  else load->Fail();
}
std::function<void(Rec<SceneLoad>)>& Source() {  // may be set at program start, before this file's variables exist
  static std::function<void(Rec<SceneLoad>)> source = FromTemplate;
  return source;
}
}  // namespace

std::vector<Rec<SceneObject>>& Scenes::Top() {
  static std::vector<Rec<SceneObject>> top;
  return top;
}
const std::string& Scenes::Current() { return state->current; }
void Scenes::SetSource(std::function<void(Rec<SceneLoad>)> s) { Source() = s ? std::move(s) : FromTemplate; }

Rec<SceneLoad> Scenes::Load(const std::string& name) {
  Rec<SceneLoad> load = state->wanted = New<SceneLoad>(name);
  Loop::Later([load] { Source()(load); });
  return load;
}

void SceneLoad::Fail() {
  if (state->wanted != this) return void(done_ = true);
  failed_ = true;
  Report("no scene " + name);
}

void SceneLoad::Ready(std::vector<Rec<SceneObject>> prototypes) {
  prototypes_ = std::move(prototypes);
  loaded_ = true;
  progress = 1;
  Scenes::TakeOver(*this);
}

void Scenes::TakeOver(SceneLoad& load) {
  if (state->wanted != &load) {
    load.prototypes_.clear();
    load.done_ = true;
    return;
  }
  if (load.hold) {  // looked at again in the next frame
    Loop::Later([l = Rec<SceneLoad>(&load)] { TakeOver(*l); });
    return;
  }
  std::vector<Rec<SceneObject>> old;
  for (auto& o : Top())
    if (!o->survives_) old.push_back(o);
  for (auto& o : old) o->DestroyNow();
  state->current = load.name;
  for (auto& p : load.prototypes_) {
    auto o = p->Clone(nullptr, false);
    o->name = p->name;  // first: what awakes in the scene looks for its objects by name
    o->SetActive(p->ActiveSelf());
  }
  load.prototypes_.clear();
  load.done_ = true;
  Loop::Later([] { malloc_trim(0); });  // what the old scene held goes back to the system
}

void Scenes::Reset() {
  auto all = Top();
  for (auto& o : all) o->DestroyNow();
}
