/*
 * Turns a key into a loaded object over several frames. Start links a handle to the asset known
 * under its kind and key, or to a new one, and queues it; Step takes each queued asset through
 * fetching, decoding and making before it fires the handle. The table of assets holds plain
 * pointers: handles own the assets, so ~Asset must take its own entry out.
 */
#include "assets/ContentStore.h"

#include <chrono>
#include <memory>

#include "assets/ContentUpdate.h"
#include "assets/Makers.h"
#include "engine/Background.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/SceneObject.h"
#include "engine/Template.h"

namespace {
constexpr auto kFrameBudget = std::chrono::milliseconds(3);  // for making things, beyond the one that is being made

// A file that is read on another thread. Only a few at once: each takes a thread, and memory.
struct Decoding {
  static constexpr int kMost = 4;
  static inline int count = 0;
  Background<Decoded> file;
  explicit Decoding(std::function<Decoded()> read) : file(std::move(read)) { ++count; }
  ~Decoding() { --count; }
};
}  // namespace

// One thing that is loaded or being loaded. It lives as long as somebody holds a share of it.
class Asset : public Living {
 public:
  Catalog::Kind kind = Catalog::Template;
  std::string key, place;  // its place in the list of assets; empty: not in it
  std::vector<Catalog::File> files;
  std::vector<Rec<ContentFetch>> fetches;
  std::vector<Rec<LoadHandle>> parts;  // of a label
  bool isList = false, missing = false, complete = false;
  std::unique_ptr<Decoding> decoding;
  RecBase object;

  ~Asset() override;
  // Whether all files are there, or will never be. Asks for those that are not.
  bool FilesReady() {
    if (fetches.empty())
      for (auto& file : files)
        if (!ContentUpdate::IsHere(file)) fetches.push_back(ContentUpdate::Fetch(file));
    // A failed fetch no longer counts as Fetching, so the asset goes on to Make and ends there, if
    // need be without an object.
    for (auto& fetch : fetches)
      if (ContentUpdate::Fetching(fetch)) return false;
    return true;
  }
  bool FilesDecoded() {
    if (kind != Catalog::Picture && kind != Catalog::Sound) return true;
    // While four files are being decoded a fifth waits and asks again in a later step. Ready comes
    // here only after FilesReady, since decoding needs the files.
    if (!decoding && Decoding::count == Decoding::kMost) return false;
    if (!decoding) decoding = std::make_unique<Decoding>(Decoder(kind, key));
    return decoding->file.Done();
  }
  bool Ready() {
    if (!isList) return missing || (FilesReady() && FilesDecoded());
    // Parts are queued behind their list, so a step sees the list before them, and it completes in
    // a later step than its last part. Without parts this is true at once.
    return std::ranges::all_of(parts, [](auto& part) { return part->Done(); });
  }
  void Make();
};

namespace {
struct State {
  std::unordered_map<std::string, Asset*> assets;
  std::vector<Rec<LoadHandle>> pending;
  ~State() {  // a handler may hold its own handle
    for (auto& handle : pending) handle->onDone = nullptr;
  }
};
PerRun<State> state;

const char* TypeName(Catalog::Kind kind) {
  switch (kind) {
    case Catalog::Animator: return "animator ";
    case Catalog::Picture: return "picture ";
    case Catalog::Sound: return "sound ";
    default: return "object ";
  }
}
}  // namespace

Asset::~Asset() {
  if (!place.empty()) {
    auto known = state->assets.find(place);
    if (known != state->assets.end() && known->second == this) state->assets.erase(known);
  }
  if (kind == Catalog::Template && object) Template::Forget(TemplateOfKey(key));
}

void Asset::Make() {
  complete = true;
  if (isList) {
    auto list = New<AssetList>();
    for (auto& part : parts)
      if (RecBase o = part->Object()) list->objects.push_back(o);
    if (!list->objects.empty()) object = list;
  } else if (!missing) {
    // The exchange destroys the Decoding at the end of this statement, which frees its slot for
    // another file before the object is made.
    const Decoded file = decoding ? std::exchange(decoding, nullptr)->file.Take() : Decoded();
    Guarded("content", [&] { object = MakeAsset(kind, key, file); });
  }
  // Holders keep this asset without a result. With an empty place its destructor leaves the table
  // alone, where a newer asset may stand by then.
  if (!object && !place.empty()) state->assets.erase(std::exchange(place, ""));  // the next request tries again
}

// Another handle may have completed the asset already, but this one shows the object only after
// its own done has fired.
RecBase LoadHandle::Object() const { return asset_ && Done() ? asset_->object : RecBase(); }
void LoadHandle::Release() { asset_ = nullptr, onDone = nullptr; }

bool ContentStore::HasKey(const std::string& key, Type type) {
  auto* entry = ContentUpdate::Current()->Find(key);
  return entry ? Fits(entry->kind, type) : type == Objects && Template::Exists(key);
}

Rec<LoadHandle> ContentStore::Start(const std::string& key, Type type, bool all) {
  Rec<LoadHandle> handle = New<LoadHandle>();
  handle->key_ = key;
  state->pending.push_back(handle);
  const Catalog& catalog = *ContentUpdate::Current();
  if (all) {
    handle->asset_ = New<Asset>();
    handle->asset_->isList = true;
    for (auto* entry : catalog.Labelled(key))
      if (Fits(entry->kind, type)) handle->asset_->parts.push_back(Start(entry->key, type, false));
    if (handle->asset_->parts.empty() && HasKey(key, type)) handle->asset_->parts.push_back(Start(key, type, false));
    return handle;
  }
  auto* entry = catalog.Find(key);
  const Catalog::Kind kind = entry ? entry->kind : Catalog::Template;
  const std::string place = TypeName(kind) + key;
  // A key asked for as the wrong type must not share the asset: it falls through, HasKey refuses
  // it, and the new asset is missing and gets no place.
  if (auto known = state->assets.find(place); known != state->assets.end() && Fits(kind, type)) {
    handle->asset_ = known->second;
    return handle;
  }
  Rec<Asset> asset = New<Asset>();
  handle->asset_ = asset;
  asset->key = key, asset->kind = kind;
  asset->missing = !HasKey(key, type);
  if (asset->missing) return handle;
  asset->place = place;
  state->assets[place] = asset.get();
  if (entry)
    for (int file : entry->files) asset->files.push_back(catalog.Files()[static_cast<size_t>(file)]);
  return handle;
}

int ContentStore::LoadedCount() {
  return static_cast<int>(
      std::ranges::count_if(state->assets, [](auto& each) { return static_cast<bool>(each.second->object); }));
}

bool ContentStore::Fits(int kind, Type type) {
  switch (kind) {
    case Catalog::Animator: return type == Controllers;
    case Catalog::Picture: return type == Textures;
    case Catalog::Sound: return type == Clips;
    default: return type == Objects;
  }
}

// Makes what is ready, as much as a frame allows, and then tells those who wait.
void ContentStore::Step() {
  if (state->pending.empty()) return;
  const auto start = std::chrono::steady_clock::now();
  // Callbacks below may start loads, which go to the emptied queue. Those still waiting are put in
  // front of them at the end, so the older ones stay first.
  auto handles = std::exchange(state->pending, {});
  std::vector<Rec<LoadHandle>> waiting;
  for (auto& handle : handles) {
    Rec<Asset> asset = handle->asset_;
    // The time is looked at before Ready, which itself starts fetches and decoding. After 3 ms
    // nothing more is started or made, but handles whose asset is complete are still told.
    if (asset && !asset->complete && std::chrono::steady_clock::now() - start < kFrameBudget && asset->Ready())
      asset->Make();
    if (asset && !asset->complete) {
      waiting.push_back(handle);
      continue;
    }
    handle->done.Fire();
    if (asset) Guarded("loaded", [&] { std::exchange(handle->onDone, {})(); });
  }
  state->pending.insert(state->pending.begin(), waiting.begin(), waiting.end());
}
static const bool stepped = (Loop::AddToPhase(Loop::Network, ContentStore::Step, 2), true);
