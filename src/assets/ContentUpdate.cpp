#include "assets/ContentUpdate.h"

#include <unordered_set>

#include "assets/AddressablesExt.h"
#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "net/Log.h"

namespace {
constexpr int kAtOnce = 6, kTries = 3;
constexpr double kPause = 1;  // seconds before another try
constexpr const char *kCatalog = "catalog.json", *kHash = "catalog.hash";
std::string Cache(const std::string& name) { return ContentUpdate::kFolder + name; }
}  // namespace

struct ContentFetch : Counted {
  Catalog::File file;
  Rec<HttpRequest> request;
  int failures = 0;
  double notBefore = 0;
  enum { Waiting, Running, Here, Failed } state = Waiting;
};

namespace {
struct State {
  Rec<Catalog> shipped, current;
  std::unordered_set<std::string> intact;         // hashes of cached files that were checked in this run
  std::unordered_map<std::string, bool> damaged;  // shipped pictures and sounds that were looked at, by their path
  bool examinesAll = false;                       // the player has asked for a repair
  std::vector<Rec<ContentFetch>> fetches;
  std::vector<std::function<bool()>> tasks;  // looked at each frame until they have ended
  void (*editRequest)(std::string& address) = nullptr;
};
PerRun<State> state;

std::string Address(const std::string& path) {
  std::string address = AddressablePath::RemoteLoadPath() + path;
  if (state->editRequest) state->editRequest(address);
  return address;
}

const Rec<Catalog>& Shipped() {
  static const Rec<Catalog> made = [] {
    auto text = Content::ReadShipped(kCatalog);
    Rec<Catalog> catalog = text ? Catalog::Parse(*text) : nullptr;
    return catalog ? catalog : New<Catalog>();
  }();
  if (!state->shipped) state->shipped = made;
  return state->shipped;
}

// The newest catalog that was downloaded, as long as the program is still the one that it was newer than.
Rec<Catalog> Cached() {
  auto hashes = Texts::Words(Files::Private().Read(Cache(kHash)).value_or(""), " \n");
  if (hashes.size() != 2 || hashes[1] != Shipped()->Hash()) return nullptr;
  auto text = Files::Private().Read(Cache(kCatalog));
  return text && Texts::Md5(*text) == hashes[0] ? Catalog::Parse(*text) : nullptr;
}

bool IsShipped(const Catalog::File& file) {
  auto* own = Shipped()->FindFile(file.path);
  return own && own->hash == file.hash;
}

// A disk may have spoilt what the program came with. Templates and tables tell by themselves when they cannot be read.
bool IsDamaged(const Catalog::File& shipped) {
  const std::string& path = shipped.path;
  if (!path.ends_with(".png") && !path.ends_with(".wav")) return false;
  auto [known, isNew] = state->damaged.try_emplace(path, false);
  if (!isNew) return known->second;
  auto bytes = Content::ReadShipped(path);
  if (bytes && Texts::Md5(*bytes) == shipped.hash) return false;
  Log::e("damaged: " + path);
  return known->second = true;
}

// The full path of a cached file that is whole, or empty.
std::string InCache(const Catalog::File& file) {
  const std::string name = Cache(file.hash);
  if (!state->intact.contains(file.hash)) {
    auto bytes = Files::Private().Read(name);
    if (!bytes) return "";
    if (Texts::Md5(*bytes) != file.hash) {
      Files::Private().Delete(name);
      return "";
    }
    state->intact.insert(file.hash);
  }
  return *Files::Private().Path(name);
}

// What the content folders lack or have in an older form.
std::string Newer(const std::string& path) {
  auto* file = ContentUpdate::Current()->FindFile(path);
  return file && (!IsShipped(*file) || IsDamaged(*file)) ? InCache(*file) : "";
}
const bool hooked = (Content::SetNewer(Newer), true);

void Begin(const Rec<ContentFetch>& fetch) {
  fetch->state = ContentFetch::Running;
  fetch->request = Http::Get(Address(fetch->file.path), [fetch](const HttpReply& reply) {
    fetch->request = nullptr;
    if (reply.Ok() && Texts::Md5(reply.body) == fetch->file.hash &&
        Files::Private().Write(Cache(fetch->file.hash), reply.body)) {
      state->intact.insert(fetch->file.hash);
      fetch->state = ContentFetch::Here;
      if (fetch->file.path.starts_with("templates/")) Template::Forget();  // it may have been read in its older form
      return;
    }
    const bool stalled = reply.error == "no progress";  // begins anew as often as it takes
    if (!stalled) ++fetch->failures;
    fetch->state = fetch->failures < kTries ? ContentFetch::Waiting : ContentFetch::Failed;
    fetch->notBefore = Clock::Real() + (stalled ? 0 : kPause);
  });
}

void Step() {
  [[maybe_unused]] static const auto& early = Shipped();  // takes some milliseconds: in the program's first frame
  int running = 0;
  for (auto& f : state->fetches) running += f->state == ContentFetch::Running;
  for (auto& f : state->fetches)
    if (running < kAtOnce && f->state == ContentFetch::Waiting && f->notBefore <= Clock::Real()) Begin(f), ++running;
  std::erase_if(state->fetches, [](auto& f) { return f->state >= ContentFetch::Here; });
  auto tasks = std::exchange(state->tasks, {});
  std::erase_if(tasks, [](auto& goesOn) { return !goesOn(); });
  state->tasks.insert(state->tasks.begin(), tasks.begin(), tasks.end());
}
const bool stepped = (Loop::AddToPhase(Loop::Network, Step, 1), true);

// Asks the content server for a small text.
Rec<ContentTask> Ask(const char* name, std::function<void(ContentTask&, const std::string& text)> use) {
  Rec<ContentTask> task = New<ContentTask>();
  Http::Get(Address(name), [task, use](const HttpReply& reply) {
    if (reply.Ok()) use(*task, reply.body);
    else task->error = reply.error.empty() ? "HTTP " + std::to_string(reply.status) : reply.error;
    task->progress = 1;
    task->done = true;
  });
  return task;
}

// The files that are still to be downloaded for these keys, each once.
std::vector<Catalog::File> Missing(const std::vector<std::string>& keys) {
  const Catalog& catalog = *ContentUpdate::Current();
  std::vector<Catalog::File> missing;
  std::unordered_set<int> seen;
  for (auto& key : keys)
    if (auto* entry = catalog.Find(key))
      for (int place : entry->files)
        if (auto& file = catalog.Files()[static_cast<size_t>(place)]; seen.insert(place).second) {
          const bool whole = IsShipped(file) && !(state->examinesAll && IsDamaged(file));
          if (!whole && Files::Private().Size(Cache(file.hash)) != file.size) missing.push_back(file);
        }
  return missing;
}
}  // namespace

namespace ContentUpdate {
const Rec<Catalog>& Current() {
  if (!state->current) state->current = Cached();
  if (!state->current) state->current = Shipped();
  return state->current;
}

void SetRequestHook(void (*edit)(std::string&)) { state->editRequest = edit; }
void SetShipped(Rec<Catalog> catalog) { state->shipped = std::move(catalog), state->current = nullptr; }
void Forget() {
  state->current = nullptr, state->intact.clear(), state->damaged.clear();
  state->examinesAll = true;
  Template::Forget();
}

bool IsHere(const Catalog::File& file) { return IsShipped(file) || !InCache(file).empty(); }

Rec<ContentFetch> Fetch(const Catalog::File& file) {
  for (auto& f : state->fetches)
    if (f->file.hash == file.hash) return f;
  auto fetch = New<ContentFetch>();
  fetch->file = file;
  state->fetches.push_back(fetch);
  return fetch;
}
bool Fetching(const Rec<ContentFetch>& fetch) { return fetch && fetch->state < ContentFetch::Here; }

Rec<ContentTask> CheckForUpdates() {
  return Ask(kHash, [](ContentTask& task, const std::string& text) {
    if (Texts::Trim(text) != Current()->Hash()) task.names = {kCatalog};
  });
}

Rec<ContentTask> UpdateCatalogs(const std::vector<std::string>& catalogs) {
  if (catalogs.empty()) {
    auto task = New<ContentTask>();
    task->done = true;
    return task;
  }
  return Ask(kCatalog, [](ContentTask& task, const std::string& text) {
    Rec<Catalog> newer = Catalog::Parse(text);
    if (!newer) {
      task.error = "no content catalog";
      return;
    }
    // The hash last: it makes the catalog count. Without a cache it holds for this run.
    if (Files::Private().Write(Cache(kCatalog), text))
      (void)Files::Private().Write(Cache(kHash), newer->Hash() + " " + Shipped()->Hash());
    state->current = newer;
    Template::Forget();
    task.names = Keys();
  });
}

std::vector<std::string> Keys() {
  std::vector<std::string> keys;
  for (auto& entry : Current()->Entries()) keys.push_back(entry.key);
  return keys;
}

int64_t MissingBytes(const std::vector<std::string>& keys) {
  int64_t bytes = 0;
  for (auto& file : Missing(keys)) bytes += file.size;
  return bytes;
}

Rec<ContentTask> Download(const std::vector<std::string>& keys) {
  auto task = New<ContentTask>();
  std::vector<Rec<ContentFetch>> fetches;
  for (auto& file : Missing(keys)) fetches.push_back(Fetch(file));
  state->tasks.push_back([task, fetches] {
    double got = 0, all = 0;
    bool goesOn = false;
    for (auto& f : fetches) {
      const auto size = static_cast<double>(f->file.size);
      all += size;
      if (f->state == ContentFetch::Here) got += size;
      else if (f->request) got += std::min(size, static_cast<double>(f->request->Received()));
      // Nobody has to stay outside for a spoilt picture.
      if (f->state == ContentFetch::Failed && !IsShipped(f->file)) task->error = "cannot download " + f->file.path;
      goesOn |= Fetching(f);
    }
    task->progress = all > 0 ? static_cast<float>(got / all) : 1;
    task->done = !goesOn;
    return goesOn;
  });
  return task;
}
}  // namespace ContentUpdate
