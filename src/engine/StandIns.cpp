#include "engine/StandIns.h"

#include <sstream>
#include <vector>

#include "engine/Content.h"

namespace {
// The numbered pictures from `first` on may stand for names that begin so.
struct Pool {
  std::string beginning, picture;
  unsigned first, count;
};

std::vector<Pool> ReadPools() {
  std::vector<Pool> pools;
  std::istringstream lines(Content::Read("icons/icons.txt").value_or(""));
  for (Pool p; lines >> p.beginning >> p.picture >> p.first >> p.count;) pools.push_back(p);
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
  return best->picture + std::to_string(best->first + Number(name) % best->count) + ".png";
}
