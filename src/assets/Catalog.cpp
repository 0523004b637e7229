/*
 * Turns the catalog's JSON into tables and finds entries and files in them. Parse reads the files
 * first, because entries refer to them by their place, and gives up the whole catalog at the first
 * bad row. The maps hold places in the vectors, which stay right while the vectors grow. Pointers
 * that the searches return lead into the catalog itself, so they last only as long as it does.
 */
#include "assets/Catalog.h"

#include <nlohmann/json.hpp>

#include "engine/Files.h"
#include "engine/Report.h"
#include "engine/Texts.h"

namespace {
// The order must follow Kind, as Parse casts the place found here: "scene" at place 3 becomes
// Scene.
constexpr std::string_view kKinds[] = {"template", "model", "effect", "scene", "animator", "picture", "sound"};

bool IsHash(const std::string& text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}
}  // namespace

Rec<Catalog> Catalog::Parse(const std::string& text) try {
  auto json = nlohmann::json::parse(text);
  Rec<Catalog> catalog = New<Catalog>();
  catalog->hash_ = Texts::Md5(text);
  const ::Files content("content");
  for (auto& row : json.at("files")) {
    File file{row.at(0), row.at(1), row.at(2)};
    // The throw ends in the handler below, which reports it and returns none.
    if (!content.Path(file.path) || !IsHash(file.hash)) throw std::runtime_error("no file name: " + file.path);
    catalog->byPath_[file.path] = static_cast<int>(catalog->files_.size());
    catalog->files_.push_back(std::move(file));
  }
  for (auto& row : json.at("entries")) {
    const std::string kind = row.at(0);
    auto known = std::ranges::find(kKinds, kind);
    if (known == std::end(kKinds)) continue;  // a newer kind, for newer programs
    Entry entry{static_cast<Kind>(known - kKinds), row.at(1), row.at(2), row.at(3)};
    for (int file : entry.files) catalog->files_.at(static_cast<size_t>(file));  // throws for a file that is not there
    // Taken before the push, so it is the place the entry will get. If a key comes twice, the
    // later entry is the one found by key.
    const int place = static_cast<int>(catalog->entries_.size());
    if (entry.key.find('*') != entry.key.npos) catalog->patterns_.push_back(place);
    else catalog->byKey_[entry.key] = place;
    catalog->entries_.push_back(std::move(entry));
  }
  return catalog;
} catch (const std::exception& fault) {
  Report(std::string("no content catalog: ") + fault.what());
  return nullptr;
}

const Catalog::Entry* Catalog::Find(std::string_view key) const {
  constexpr std::string_view kEnding = ".prefab";
  if (auto it = byKey_.find(std::string(key)); it != byKey_.end()) return &entries_[static_cast<size_t>(it->second)];
  // The search starts again without the ending, so patterns are compared with the shortened key
  // too.
  if (key.ends_with(kEnding)) return Find(key.substr(0, key.size() - kEnding.size()));
  for (int place : patterns_) {
    const Entry& entry = entries_[static_cast<size_t>(place)];
    const std::string_view pattern = entry.key;
    const size_t star = pattern.find('*');
    if (key.size() >= pattern.size() && key.starts_with(pattern.substr(0, star)) &&
        key.ends_with(pattern.substr(star + 1)) && key.find('/', star) == key.npos)
      return &entry;
  }
  return nullptr;
}

const Catalog::File* Catalog::FindFile(const std::string& path) const {
  auto it = byPath_.find(path);
  return it == byPath_.end() ? nullptr : &files_[static_cast<size_t>(it->second)];
}

std::vector<const Catalog::Entry*> Catalog::Labelled(const std::string& label) const {
  std::vector<const Entry*> found;
  for (const Entry& entry : entries_)
    if (std::ranges::find(entry.labels, label) != entry.labels.end()) found.push_back(&entry);
  return found;
}
