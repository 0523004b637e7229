#include "engine/Content.h"

#include <cstdlib>
#include <vector>

#include "engine/Files.h"

namespace Content {
namespace {
const std::vector<Files>& Folders() {
  static const std::vector<Files> folders = [] {
    std::vector<Files> f;
    if (const char* own = std::getenv("IVRALAN_CONTENT")) f.emplace_back(own, false);
    f.emplace_back(IVRALAN_SOURCE "/build/content", false);
    f.emplace_back(IVRALAN_SOURCE "/content", false);
    return f;
  }();
  return folders;
}
}  // namespace

std::string Find(const std::string& path) {
  for (auto& folder : Folders())
    if (folder.Size(path) >= 0) return *folder.Path(path);
  return {};
}

std::optional<std::string> Read(const std::string& path) {
  for (auto& folder : Folders())
    if (auto bytes = folder.Read(path)) return bytes;
  return std::nullopt;
}
}  // namespace Content
