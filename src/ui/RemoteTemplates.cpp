#include "ui/RemoteTemplates.h"

#include <unordered_set>

#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Template.h"

namespace {
PerRun<std::unordered_set<std::string>> loaded;

void FromContent(const std::string& key, RemoteTemplates::Done done) {
  if (loaded->count(key)) return done(Template::Load(key));
  Loop::Later([key, done] {
    Rec<SceneObject> prototype = Template::Load(key);
    if (prototype) loaded->insert(key);
    done(prototype);
  });
}
std::function<void(const std::string&, RemoteTemplates::Done)> source = FromContent;
}  // namespace

void RemoteTemplates::Load(const std::string& key, Done done) { source(key, std::move(done)); }
void RemoteTemplates::SetSource(std::function<void(const std::string&, Done)> s) {
  source = s ? std::move(s) : FromContent;
}
