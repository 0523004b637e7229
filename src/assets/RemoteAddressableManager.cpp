/*
 * Holds the handles of loaded content in lists by kind and decides when each is released. The Add
 * functions wrap a handle in an entry, append it to its list and mostly also enter it in a map by
 * name, where FetchGameObjectInCache finds templates. Single entries are evicted when a list of
 * models or skills passes its limit, battle models leave once their handle is invalid, and UI and
 * doll-house content is released in bulk. List and map have to change together, or a lookup could
 * hand out an entry that was already released.
 */
#include "assets/RemoteAddressableManager.h"

#include <algorithm>

#include "engine/SceneObject.h"

using Manager = RemoteAddressableManager;
using Template = Manager::Template;
using TemplateHandle = Handle<SceneObject>;
using Templates = Manager::HandleList<SceneObject>;

PerRun<Manager::Kept> Manager::kept;

namespace {
constexpr int kSparedSuits = 3;

template <class T>
Rec<Manager::RemoteHandle<T>> Append(std::vector<Rec<Manager::RemoteHandle<T>>>& list, const std::string& name,
                                     const Handle<T>& handle) {
  auto entry = Manager::RemoteHandle<T>::Create(name, handle);
  list.push_back(entry);
  return entry;
}

// The time is that of adding the entry, which need not be when its load ends.
Rec<Template> AppendNow(Templates& list, const std::string& name, const TemplateHandle& handle) {
  auto entry = Append(list, name, handle);
  entry->loadingTime = static_cast<float>(Clock::Game());
  return entry;
}

// Replaces an entry of the same name in the map only; the older one stays in its list until it is
// released from there.
Rec<Template> Map(const Rec<Template>& entry) { return Manager::kept->cachedGameObjects[entry->name] = entry; }

void Evict(Templates& list, Rec<Template> entry) {  // by value: it may stand in the list
  if (!entry) return;
  entry->Release(list);
  // The name stays in the map with a null entry, which is why lookups test the pointer as well as
  // the key.
  if (std::erase(list, entry)) Manager::kept->cachedGameObjects[entry->name] = nullptr;
}

void MoveToEnd(Templates& list, const Rec<Template>& entry) {
  // An entry that is not in this list is left alone, so a hit by name never adds it to a second
  // list.
  if (std::erase(list, entry)) list.push_back(entry);
}

// Keeps a model, and drops the least recently used one when there are more than the limit.
Rec<Template> AddLru(Templates& list, int limit, const std::string& name, const TemplateHandle& handle,
                     Rec<Template> (*next)() = nullptr) {
  if (auto known = Manager::CheckLRU(name, list, handle)) return known;
  // Tested before the new entry is added, so a list settles at one above its limit: with a limit
  // of 5, the sixth entry still fits and the seventh drops one. When next gives null, nothing is
  // dropped and the list grows.
  if (static_cast<int>(list.size()) > limit) Evict(list, next ? next() : list.front());
  return Map(AppendNow(list, name, handle));
}

// Releases the entries but leaves them in the list; the caller has to clear it, and the map too.
void ReleaseValid(const auto& list) {
  for (auto& entry : list)
    if (entry->IsValid()) entry->ReleaseNotRemove();
}
}  // namespace

Rec<Template> Manager::Add(ResType resType, const std::string& name, const TemplateHandle& handle) {
  switch (resType) {
    case BIGSHOW: return AddCharactorBigShow(name, handle);
    case SUIT: return AddCharactorSuit(name, handle);
    case SKILL: return AddSkill(name, handle);
    case UIPREFAB: return AddUIPrefab(name, handle);
    case SUBMODEL: return AddCharactorSubModel(name, handle);
    // Other kinds are not stored, so null tells the caller that nobody here holds the handle.
    default: return nullptr;
  }
}

Rec<Template> Manager::AddCharactorBigShow(const std::string& name, const TemplateHandle& handle) {
  return AddLru(kept->remoteCharactorForBigShow, Current().CACHE_LEVEL_1, name, handle);
}
Rec<Template> Manager::AddCharactorSubModel(const std::string& name, const TemplateHandle& handle) {
  return AddLru(kept->remoteCharactorForSubModel, Current().CACHE_CHARACTOR, name, handle);
}
Rec<Template> Manager::AddCharactorSuit(const std::string& name, const TemplateHandle& handle) {
  // Suits choose their victim through a function of their own, so that those of the main team are
  // spared.
  return AddLru(kept->remoteCharactorForSuit, Current().CACHE_SUIT, name, handle, FindNextRemoveSuitRemoteHandle);
}

// Has no limit of its own: each new model first clears out entries whose handles are no longer
// valid.
Rec<Template> Manager::AddCharactorBattleModel(const std::string& name, const TemplateHandle& handle) {
  auto& list = kept->remoteCharactorForBattleModel;
  if (auto known = CheckLRU(name, list, handle)) return known;
  std::erase_if(list, [](auto& entry) { return !entry->handle->Valid(); });  // released with their battle
  return Map(AppendNow(list, name, handle));
}

// Does not look for a known name, so one skill can stand in the list several times; the map points
// to the latest.
Rec<Template> Manager::AddSkill(const std::string& name, const TemplateHandle& handle) {
  auto& list = kept->remoteSkill;
  if (static_cast<int>(list.size()) > Current().CACHE_LEVEL_2) Evict(list, list.front());
  return Map(Append(list, name, handle));
}

Rec<Template> Manager::AddCharactorHenshin(const std::string& name, const TemplateHandle& handle,
                                           const std::string& manageKey) {
  auto& list = kept->remoteCharactorForHenshin;
  if (static_cast<int>(list.size()) > Current().CACHE_LEVEL_4) Evict(list, list.front());
  auto entry = Map(AppendNow(list, name, handle));
  // Groups the entries, so that ClearHenshinObjectByKey can drop all of one owner together.
  entry->key = manageKey;
  return entry;
}

Rec<Template> Manager::AddUIPrefab(const std::string& name, const TemplateHandle& handle) {
  return Map(Append(kept->remoteUIPrefabs, name, handle));
}
Rec<Template> Manager::AddDollHousePrefab(const std::string& name, const TemplateHandle& handle) {
  return Map(Append(kept->remoteDollHousePrefabs, name, handle));
}
Rec<Manager::RemoteHandle<AnimatorController>> Manager::AddUIAnims(const std::string& name,
                                                                   const Handle<AnimatorController>& handle) {
  return kept->cachedUIAnims[name] = Append(kept->remoteUIAnims, name, handle);
}
Rec<Manager::RemoteHandle<Texture>> Manager::AddTexture2D(const std::string& name, const Handle<Texture>& handle) {
  return kept->cachedRemoteTex[name] = Append(kept->remoteTex, name, handle);
}
Rec<Manager::RemoteHandle<Texture>> Manager::AddTexture2DPerm(const std::string& name, const Handle<Texture>& handle) {
  // Stands in no list, so ReleaseTex does not touch it.
  return kept->PermCachedRemoteTex[name] = RemoteHandle<Texture>::Create(name, handle);
}
Rec<Manager::RemoteHandle<Texture>> Manager::AddTexture2DDollHouse(const std::string& name,
                                                                   const Handle<Texture>& handle) {
  // Listed for ReleaseDollHousePrefabs only; it cannot be found by name.
  return Append(kept->remoteTexDollHouse, name, handle);
}
Rec<Manager::RemoteHandle<AssetList>> Manager::GetTexArrCacheManager(const std::string& name,
                                                                     const Handle<AssetList>& handle) {
  // Only wraps the handle. Nothing is kept here, so the caller holds the one reference to the
  // entry.
  return RemoteHandle<AssetList>::Create(name, handle);
}

// Gives the live entry of this name and marks it as most recently used, or null when the caller
// has to add one. The returned entry may hold a different handle than newHandle, so callers go on
// with the entry's own.
Rec<Template> Manager::CheckLRU(const std::string& name, Templates& list, const TemplateHandle& newHandle) {
  auto known = kept->cachedGameObjects.find(name);
  if (known == kept->cachedGameObjects.end() || !known->second || !known->second->IsLive()) return nullptr;
  Rec<Template> entry = known->second;
  MoveToEnd(list, entry);
  if (entry->handle != newHandle) AppendNow(list, name, newHandle);  // loaded twice: released in its turn
  return entry;
}

void Manager::BringTopLRUSuit(const std::string& name) {
  auto known = kept->cachedGameObjects.find(name);
  if (known != kept->cachedGameObjects.end() && known->second && known->second->IsValid())
    MoveToEnd(kept->remoteCharactorForSuit, known->second);
}

// Looks at up to three suits from the oldest on. Those of the main team move to the end and the
// first other one is returned: with A and B in the team and C not, the order A, B, C becomes C, A,
// B and C is given up. After three spared suits it returns null, and nothing is evicted this time.
Rec<Template> Manager::FindNextRemoveSuitRemoteHandle() {
  auto& suits = kept->remoteCharactorForSuit;
  for (int i = 0; i < kSparedSuits && !suits.empty(); ++i) {
    Rec<Template> oldest = suits.front();
    if (!kept->permitCacheForMainTeam.contains(oldest->name)) return oldest;
    MoveToEnd(suits, oldest);
  }
  return nullptr;
}

Rec<Template> Manager::LastSkill(const std::string& name) {
  auto& skills = kept->remoteSkill;
  // Looks only at the last two entries, the newest first; an older skill of that name is not
  // found.
  for (size_t back = 1; back <= 2 && back <= skills.size(); ++back)
    if (auto& skill = skills[skills.size() - back]; skill->name == name) return skill;
  return nullptr;
}

Rec<SceneObject> Manager::FetchGameObjectInCache(const std::string& name) {
  auto known = kept->cachedGameObjects.find(name);
  return known != kept->cachedGameObjects.end() && known->second ? known->second->Result() : nullptr;
}

void Manager::ClearHenshinObjectByKey(const std::string& key) {
  auto& list = kept->remoteCharactorForHenshin;
  // Walks over a copy, because Evict erases from the list itself.
  for (auto& entry : Templates(list))
    if (entry->key == key) Evict(list, entry);
}

void Manager::ReleaseUIPrefab() {
  auto& list = kept->remoteUIPrefabs;
  // Below the limit nothing happens at all, to the animators neither.
  if (static_cast<int>(list.size()) < Current().CACHE_UI) return;
  std::erase_if(list, [](auto& entry) {
    // A load that is still running stays in both list and map, for a later call to release.
    if (!entry->IsComplete()) return false;
    entry->ReleaseNotRemove();
    kept->cachedGameObjects[entry->name] = nullptr;
    return true;
  });
  ReleaseValid(kept->remoteUIAnims);
  kept->remoteUIAnims.clear();
  kept->cachedUIAnims.clear();
}

void Manager::ReleaseTex() {
  // Counts names, not handles: a texture added twice under one name counts once here, though both
  // its entries are in remoteTex.
  if (static_cast<int>(kept->cachedRemoteTex.size()) < Current().CACHE_TEX) return;
  ReleaseAll(kept->remoteTex);
  kept->cachedRemoteTex.clear();
}

void Manager::ReleaseDollHousePrefabs() {
  ReleaseValid(kept->remoteDollHousePrefabs);
  // Must come before the list is cleared, since the names to take out of the map are read from it.
  for (auto& entry : kept->remoteDollHousePrefabs) kept->cachedGameObjects[entry->name] = nullptr;
  kept->remoteDollHousePrefabs.clear();
  ReleaseValid(kept->remoteTexDollHouse);
  kept->remoteTexDollHouse.clear();
}
