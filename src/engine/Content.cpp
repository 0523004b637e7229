#include "engine/Content.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <vector>

namespace Content {
namespace {
const std::vector<std::string>& Folders() {
  static const std::vector<std::string> folders = [] {
    std::vector<std::string> f;
    if (const char* own = std::getenv("IVRALAN_CONTENT")) f.push_back(own);
    f.push_back(IVRALAN_SOURCE "/build/content");
    f.push_back(IVRALAN_SOURCE "/content");
    return f;
  }();
  return folders;
}

// A plain relative path: it cannot leave the folder.
bool Plain(const std::string& path) {
  if (path.empty() || path.find('\0') != path.npos) return false;
  std::filesystem::path p(path);
  if (p.is_absolute()) return false;
  for (auto& part : p)
    if (part == "..") return false;
  return true;
}
}  // namespace

std::string Find(const std::string& path) {
  if (!Plain(path)) return {};
  for (auto& folder : Folders()) {
    std::string full = folder + "/" + path;
    std::error_code error;
    if (std::filesystem::is_regular_file(full, error)) return full;
  }
  return {};
}

std::optional<std::string> Read(const std::string& path) {
  std::string full = Find(path);
  if (full.empty()) return std::nullopt;
  std::ifstream in(full, std::ios::binary);
  std::stringstream text;
  text << in.rdbuf();
  return text.str();
}
}  // namespace Content
