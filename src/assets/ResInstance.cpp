/*
 * Keeps character models in layered caches and fills a caller's dictionary from them. Lookups go
 * through a working set that refills from the permanent one, and what a load brings is written
 * both to that set and to the dictionary. Call HasKey before the index operator, because only
 * HasKey brings in entries from youngPre_.
 */
#include "assets/ResInstance.h"

#include "assets/FxsLoader.h"
#include "assets/TemplateLoaders.h"
#include "engine/Texts.h"
#include "state/GameTool.h"
#include "state/Global.h"

PerRun<ResInstance> ResInstance::instance;

ResDict& BattleFxs() {
  if (!Global->fxs) Global->fxs = New<ResDict>();
  return *Global->fxs;
}

std::string ResInstance::NameOf(const Rec<SceneObject>& go) { return Texts::Trim(go->name); }

Rec<GameObjectContainer> GameObjectContainer::FromSingleGameObject(Rec<SceneObject> go) {
  auto container = New<GameObjectContainer>();
  container->gos.push_back(std::move(go));
  return container;
}
void GameObjectContainer::CopyTo(ResDict& dict) const {
  for (auto& go : gos) dict.Set(ResInstance::NameOf(go), go);
}

ResDict& CacheComplexRes::Young() {
  // An emptied set is refilled here on its next use, so clearing it needs no second step.
  if (young_->empty())
    for (auto& [key, go] : *perm_) young_->Set(key, go);
  return *young_;
}

// A hit in youngPre_ is copied into the working set, so asking changes state. perm_ is asked again
// because it may have gained keys after the working set was filled.
bool CacheComplexRes::HasKey(const std::string& s) {
  if (Young().HasKey(s)) return true;
  if (!youngPre_->HasKey(s)) return perm_->HasKey(s);
  young_->Set(s, (*youngPre_)[s]);
  return true;
}

Rec<SceneObject> CacheComplexRes::operator[](const std::string& s) {
  return Young().HasKey(s) ? (*young_)[s] : (*perm_)[s];
}

// The empty group of a miss is not stored; whoever fills it must call SetGroup.
Rec<GameObjectContainer> CacheComplexRes::GetGroup(const std::string& s) const {
  if (youngContainer_.contains(s)) return youngContainer_[s];
  if (permContainer_.contains(s)) return permContainer_[s];
  return New<GameObjectContainer>();
}

void CacheComplexRes::ResetPermContainer() {
  for (auto& [key, group] : youngContainer_) permContainer_.Set(key, group);
}

void CacheComplexRes::CopyAllTo(ResDict& dict) {
  for (auto& [key, go] : Young()) dict.Set(key, go);
  // Permanent entries come second and win over the same key.
  for (auto& [key, go] : *perm_) dict.Set(key, go);
}

void CacheComplexRes::LoadAndCheckCache(ResDict& dict, const std::string& prefix, const std::string& key) {
  if (dict.HasKey(key)) return;
  CacheComplexRes& models = *ResInstance::instance->cacheResMyRole;
  if (!models.HasKey(key)) {
    FxsLoader::LoadCountFlag().push_back(prefix + key);
    // A missing template is stored as null under the key without its prefix, and then counts as
    // present.
    models.Young().Set(key, GameTool::LoadPrefabByPath(prefix + key));
  }
  dict.Set(key, models[key]);
}

Routine CacheComplexRes::LoadAllAndCheckCacheAddressableAsync(Rec<ResDict> dict, std::string, std::string key) {
  if (key.empty() || dict->HasKey(key)) co_return;
  CacheComplexRes& models = *ResInstance::instance->cacheResMyRole;
  const std::string dkey = GameTool::GetRoleModelPath(key);
  Rec<GameObjectContainer> group = models.GetGroup(dkey);
  // A group left empty by a failed load is tried again.
  if (group->gos.empty()) {
    FxsLoader::LoadCountFlag().push_back("ALL => " + dkey);
    // The handle callback runs only after a fresh load, so a model found in the registry is not
    // registered twice.
    co_await GameTool::LoadRemoteAddressable(
        dkey,
        [group](Rec<SceneObject> go) {
          if (go) group->gos = {go};
        },
        [dkey](Handle<SceneObject> handle) {
          if (RemoteAddressableManager::Current().CACHE_L2_ENABLED)
            RemoteAddressableManager::AddCharactorSubModel(dkey, handle);
        });
    models.SetGroup(dkey, group);
  }
  for (auto& go : group->gos) models.Young().Set(ResInstance::NameOf(go), go);
  group->CopyTo(*dict);
  // The requested key marks the model as present; after a failed load it stays unset, so the next
  // call tries again.
  if (!group->gos.empty()) dict->Set(key, group->gos[0]);
}

Routine CacheComplexRes::LoadAllFX(Rec<ResDict> dict, std::string label, std::string cachePrefix) {
  return GameTool::LoadMultiRemoteAddressable<SceneObject>(
      label, [dict, label, cachePrefix](std::vector<Rec<SceneObject>> all) {
        for (auto& go : all) {
          const std::string name = cachePrefix + ResInstance::NameOf(go);
          ResInstance::instance->cacheResMyRole->Young().Set(name, go);
          dict->Set(name, go);
        }
        if (!all.empty()) dict->Set(label, all[0]);
      });
}
