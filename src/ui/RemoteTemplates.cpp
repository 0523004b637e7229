/*
 * Passes each request to one replaceable source, at first the asynchronous loader run by the
 * persistent instance.
 */
#include "ui/RemoteTemplates.h"

#include "assets/TemplateLoaders.h"
#include "state/PersistInstance.h"

namespace {
void FromStore(const std::string& key, RemoteTemplates::Done done) {
  PersistInstance::Instance().StartRoutine(GameTool::LoadAddressableUINotCachingAsync(key, std::move(done)));
}
std::function<void(const std::string&, RemoteTemplates::Done)> source = FromStore;
}  // namespace

void RemoteTemplates::Load(const std::string& key, Done done) { source(key, std::move(done)); }
void RemoteTemplates::SetSource(std::function<void(const std::string&, Done)> s) {
  // An empty function brings the store back, so Load can call source unchecked.
  source = s ? std::move(s) : FromStore;
}
