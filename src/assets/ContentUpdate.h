#pragma once
#include <string>
#include <vector>

#include "assets/Catalog.h"

// Something that goes on for a while: look at it each frame.
struct ContentTask : Counted {
  bool done = false;
  float progress = 0;              // 0 to 1
  std::string error;               // why it failed, or empty
  std::vector<std::string> names;  // what it found: changed catalogs, or keys
  bool Succeeded() const { return done && error.empty(); }
};

// One file on its way from the content server. Whoever needs the same file shares it.
struct ContentFetch;

// Where the content's files lie: in the program's own folders as long as they are still what the catalog tells, else in
// the cache on the disk, else on the content server. What comes from the cache or the server has the hash that the
// catalog tells, or is fetched again.
namespace ContentUpdate {
constexpr const char* kFolder = "ContentCache/";  // in the private folder; may be deleted at any time

const Rec<Catalog>& Current();

// --- Bringing all up to date, as the start of the game does
Rec<ContentTask> CheckForUpdates();                                         // names: the changed catalogs
Rec<ContentTask> UpdateCatalogs(const std::vector<std::string>& catalogs);  // names: the keys in them
std::vector<std::string> Keys();
int64_t MissingBytes(const std::vector<std::string>& keys);  // each file counts once
Rec<ContentTask> Download(const std::vector<std::string>& keys);
// The cache was deleted: begins anew with what the program ships with, and fetches what of that is damaged.
void Forget();

// --- Single files
bool IsHere(const Catalog::File& file);
Rec<ContentFetch> Fetch(const Catalog::File& file);
bool Fetching(const Rec<ContentFetch>& fetch);
// Edits the address of each request before it is sent.
void SetRequestHook(void (*edit)(std::string& address));
void SetShipped(Rec<Catalog> catalog);  // for this run: for tests
}  // namespace ContentUpdate
