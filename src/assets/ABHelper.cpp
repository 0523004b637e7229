/*
 * Supplies the engine with scenes and answers which effects and sounds there are. Provide is
 * registered as the scene source while the program starts, so LoadLevelAsync only has to ask
 * Scenes and wait. A scene comes from the content store, whose handles collect in the per-run
 * state, or from a built-in template. The two indexes live in the same state and are read on first
 * use.
 */
#include "assets/ABHelper.h"

#include "assets/RemoteAddressableManager.h"
#include "config/DbUtil.h"
#include "config/XmlUtils.h"
#include "engine/Report.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "net/Log.h"

namespace {
struct State {
  std::vector<std::string> abPrefabDic;
  std::set<std::string> soundList;
  std::vector<Handle<SceneObject>> sceneCache;
};
PerRun<State> state;

void FromCatalog(const Rec<SceneLoad>& load, const std::string& key) {
  Handle<SceneObject> handle = ContentStore::Load<SceneObject>(key);
  state->sceneCache.push_back(handle);
  LoadHandle* share = handle.get();  // alive while its own callback runs
  // The callback takes the bare pointer, as a captured handle would be held by its own onDone.
  handle->onDone = [load, share] {
    auto& cache = state->sceneCache;
    if (auto scene = As<SceneObject>(share->Object())) {
      // The new handle is already in the list, so the fourth scene makes the size 4 and drops the
      // oldest. This happens only after success: a failed load costs no held scene.
      if (cache.size() > ABHelper::SCENE_CACHE_COUNT) {
        cache.front()->Release();
        cache.erase(cache.begin());
      }
      return load->Ready({scene});
    }
    std::erase_if(cache, [share](auto& h) { return h.get() == share; });
    load->Fail();
  };
}

// Where scenes come from, whoever asks for one.
void Provide(Rec<SceneLoad> load) {
  // Both releases come before the lookup, so they happen even if the scene then fails to load.
  RemoteAddressableManager::ReleaseUIPrefab();
  RemoteAddressableManager::ReleaseTex();
  const std::string key = load->name + ABHelper::kSceneEnding, builtIn = "scenes/" + load->name;
  const bool inner = std::ranges::find(ABHelper::SCENE_INNER, load->name) != std::end(ABHelper::SCENE_INNER);
  if (!inner && ContentStore::Has<SceneObject>(key)) return FromCatalog(load, key);
  if (Rec<SceneObject> scene = Template::Exists(builtIn) ? Template::Load(builtIn) : nullptr) load->Ready({scene});
  else load->Fail();
}
const bool provided = (Scenes::SetSource(Provide), true);
}  // namespace

Routine ABHelper::LoadLevelAsync(std::string name) {
  Rec<SceneLoad> load = Scenes::Load(name);
  // Failure ends the wait too, or a missing scene would hold the routine for good.
  co_await Until([load] { return load->Done() || load->Failed(); });
  for (int i = 0; i < 3; ++i) co_await EndOfFrame();
}
const std::vector<Handle<SceneObject>>& ABHelper::sceneCache() { return state->sceneCache; }

std::vector<std::string>& ABHelper::AbList() {
  // Before the archive is loaded the answer is an empty list, and the next call tries again.
  if (state->abPrefabDic.empty() && DbUtil::xmlLoadFinish()) {
    state->abPrefabDic = XmlUtils::Load<std::vector<std::string>>("AssetBundles");
    Log::i("ab list loaded count " + std::to_string(state->abPrefabDic.size()));
  }
  return state->abPrefabDic;
}

bool ABHelper::CheckFxExists(const std::string& key) { return std::ranges::find(AbList(), key) != AbList().end(); }

const std::set<std::string>& ABHelper::SoundList() {
  if (state->soundList.empty())
    for (auto& line : Texts::Split(Texts::Replace(DbUtil::LoadText("audioIndex.txt"), "\r", ""), "\n"))
      state->soundList.insert(line);
  return state->soundList;
}

bool ABHelper::IsSoundExists(const std::string& key) { return !DbUtil::xmlLoadFinish() || SoundList().contains(key); }
