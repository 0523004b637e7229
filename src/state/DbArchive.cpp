/*
 * Gets the configuration archive into memory, from the local cache if it can and by download
 * otherwise. A download is unpacked into a local collection and handed to SetArchive only when
 * complete, so readers never meet half an archive. The cache is written last. Failures end in a
 * message box: an unusable archive offers another try, while a lack of memory closes the game.
 */
#include "state/DbArchive.h"

#include "config/DbUtil.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Report.h"
#include "engine/Window.h"
#include "engine/Zip.h"
#include "entities/ServerConfig.h"
#include "net/Log.h"
#include "state/Global.h"
#include "state/PersistInstance.h"

namespace DbUtil {
namespace {
// Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole address becomes the
// key.
std::string CacheKey() { return Global->xmlFile.substr(Global->xmlFile.rfind('/') + 1); }

bool LoadCache() {
  auto cached = LoadData<ServerConfig>(CacheKey());
  // An empty archive counts as no cache, so it leads to a download.
  if (!cached || cached->dict.empty()) return false;
  SetArchive(std::move(cached->dict));
  return true;
}

// A cache that cannot be written costs the next start a download, and nothing else.
void SaveCache() {
  auto cache = New<ServerConfig>();
  cache->dict = xmlBytes();
  try {
    Save(cache, CacheKey());
  } catch (const std::exception& fault) {
    Report(std::string("the configuration archive is not cached: ") + fault.what());
  }
}

void OfferRetry() {
  // The retry is a routine of its own, because the one that failed ends right after asking.
  Hooks::AskOk("获取服务器配置信息失败，请重试", [] { PersistInstance::Instance().StartRoutine(LoadXmlZips()); });
}

void TellNoRoom(const std::string& why) {
  Hooks::Toast("解压文件错误" + why);
  Hooks::AskOk("解压失败，请保证有足够的存储空间后再试。", [] { Window::Close(); });
}

bool IsFolder(const std::string& name) { return name.ends_with('/'); }

// Only plain names below the archive's own folder.
bool IsPlain(const std::string& name) { return Files("/", false).Path(name).has_value(); }
}  // namespace

Routine LoadXmlZipsWithWrapper(Ref<LoadingInfo> screen) {
  if (xmlLoadFinish()) co_return;
  if (screen) screen->ShowLoadingInfo("正在加载配置文件");
  Ref<Component> updater = Hooks::StartContentUpdate(screen);
  co_await LoadXmlZips();
  // Without an updater there is nothing to wait for.
  if (updater) co_await Until([] { return Hooks::ContentUpdateDone(); });
  co_await Seconds(1);
  if (screen) screen->FadeLoadingInfo();
  co_await Seconds(0.38);
  if (screen) screen->ShowLoadingInfo("");
  if (updater) updater->Destroy();
}

Routine LoadXmlZips() {
  if (xmlLoadFinish()) co_return;
  if (LoadCache()) {
    Log::d("服务器配置缓存加载成功");
    co_return;
  }
  Log::d("更新服务器配置");
  auto download = Http::Get(Global->xmlFile);
  while (!download->Done()) co_await NextFrame();

  // A login page in place of the archive, or half of it, is as good as none.
  Zip zip(download->Reply().Ok() ? download->Reply().body : "");
  Entries entries;
  for (int i = 0; i < zip.Count(); ++i) {
    std::string name = zip.Name(i);
    if (name.empty()) continue;
    if (!IsFolder(name)) {
      // Such an entry is skipped and reported, while the rest of the archive is still used.
      if (!IsPlain(name)) {
        Report("the configuration archive names a file outside: " + name);
        continue;
      }
      std::optional<std::string> content;
      try {
        content = zip.Read(i);
      } catch (const std::exception& fault) {  // no memory for what the entry claims
        TellNoRoom(fault.what());
        co_return;
      }
      // One unreadable entry spoils the whole archive: clearing what was read so far leads to the
      // retry below.
      if (!content) {
        entries.clear();
        break;
      }
      entries[name] = std::move(*content);
    }
    // Unpacking at most one entry per frame lets the screen go on drawing.
    co_await EndOfFrame();
  }
  if (entries.empty()) {
    OfferRetry();
    co_return;
  }
  // This has to come before SaveCache, which writes what xmlBytes() returns and not the local
  // entries.
  SetArchive(std::move(entries));
  co_await NextFrame();
  SaveCache();
}
}  // namespace DbUtil
