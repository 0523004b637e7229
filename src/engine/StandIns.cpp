#include "engine/StandIns.h"

#include <sstream>
#include <vector>

#include "engine/Content.h"

namespace {
// The numbered files from `first` on may stand for names that begin so; the number goes where the * is.
struct Pool {
  std::string beginning, file;
  unsigned first, count;
};

std::vector<Pool> ReadPools() {
  std::vector<Pool> pools;
  for (const char* list : {"icons/icons.txt", "sounds/sounds.txt"}) {
    std::istringstream lines(Content::Read(list).value_or(""));
    for (Pool p; lines >> p.beginning >> p.file >> p.first >> p.count;) {
      if (p.file.find('*') == p.file.npos) p.file += "*.png";
      pools.push_back(p);
    }
  }
  return pools;
}

// FNV-1a: the same on every machine, unlike std::hash.
unsigned Number(std::string_view name) {
  unsigned hash = 2166136261u;
  for (unsigned char c : name) hash = (hash ^ c) * 16777619u;
  return hash ^ (hash >> 15);
}
}  // namespace

std::string StandIns::For(std::string_view name) {
  static const std::vector<Pool> pools = ReadPools();
  const Pool* best = nullptr;
  for (const Pool& pool : pools)
    if (name.starts_with(pool.beginning) && (!best || pool.beginning.size() > best->beginning.size())) best = &pool;
  if (!best) return "";
  std::string file = best->file;
  return file.replace(file.find('*'), 1, std::to_string(best->first + Number(name) % best->count));
}
