/*
 * Loads the bundles that a manifest names and hands out objects from them. StartLoadRes reads the
 * manifest and starts one LoadRes routine per bundle; each adds its bundle to a list that all ABS
 * objects share, while the progress counters belong to the single object. GetRes then searches
 * that list, or the shipped assets while debug is on.
 */
#include "not_used_yet/ABS.h"

#include "assets/TemplateLoaders.h"
#include "assets/TextureLoaders.h"
#include "config/AES.h"
#include "config/XmlUtils.h"
#include "engine/Files.h"
#include "engine/PerRun.h"
#include "not_used_yet/AssetBundleDownload.h"

namespace {
struct State {
  Callback<std::string, bool, std::string> OnLoaded;
  std::vector<Rec<AssetBundle>> assetBundleList;
  bool debug = true;
};
PerRun<State> state;
}  // namespace

Callback<std::string, bool, std::string>& ABS::OnLoaded() { return state->OnLoaded; }
bool& ABS::debug() { return state->debug; }
const std::vector<Rec<AssetBundle>>& ABS::assetBundleList() { return state->assetBundleList; }

void ABS::StartLoadRes(const std::string& fileName, Ref<Component> b) {
  XmlVersion version;
  std::vector<FileData> rows;
  for (auto& row : XmlUtils::Load<std::vector<FileData>>("Data/" + fileName, version)) {
    // Rows a(1), b(2), a(3) become b(2), a(3), so a name is loaded and counted once.
    std::erase_if(rows, [&](auto& r) { return r.fileName == row.fileName; });  // the later one counts
    rows.push_back(row);
  }
  state->assetBundleList.clear();
  if (rows.empty()) return OnLoaded()(fileName, false, "加载失败，没有找到配置文件");
  // A manifest that is not multiple stands for one bundle bearing the manifest's own name.
  if (!version.isMultiple) rows = {{0, fileName}};
  total_ = static_cast<int>(rows.size()), tempNum_ = 0;
  for (auto& row : rows)
    if (b) b->StartRoutine(LoadRes(row.fileName, fileName));
}

// Both names are taken by value because the routine outlives the loop that started it.
Routine ABS::LoadRes(std::string fileName, std::string manifest) {
  if (debug()) co_return;
  co_await NextFrame();
  auto bytes = Files::Private().Read(AssetBundleDownload::BundleName(fileName));
  if (!bytes) throw std::runtime_error("no bundle " + fileName);
  Rec<AssetBundle> bundle = AssetBundle::FromMemory(AES::AESDecrypt(*bytes));
  if (!bundle) throw std::runtime_error("damaged bundle " + fileName);
  bundle->name = fileName;
  state->assetBundleList.push_back(bundle);
  // Only bundles that were read and decoded count: with three, the third to finish reports
  // success.
  if (++tempNum_ == total_) OnLoaded()(manifest, true, "加载成功了");
}

Rec<AssetBundle> ABS::GetAssetBundleByName(const std::string& name) {
  for (auto& bundle : state->assetBundleList)
    if (bundle->name == name) return bundle;
  return nullptr;
}

RecBase ABS::GetRes(const std::string& fileName, const std::string& resName) {
  if (debug()) {
    RecBase object = GameTool::LoadPrefabByPath(resName);
    return object ? object : GameTool::LoadTexture(resName);
  }
  Rec<AssetBundle> bundle = GetAssetBundleByName(fileName);
  return bundle ? bundle->LoadAsset(resName) : RecBase();
}

// The result does not join the shared list, so GetRes will not find it.
Rec<AssetBundle> ABS::SynLoadRes(const std::string& fileName) {
  auto bytes = Files::Private().Read(AssetBundleDownload::BundleName(fileName));
  return bytes ? AssetBundle::FromMemory(*bytes) : nullptr;
}
