/*
 * Finds and reads content files by relative path. Find asks the function given to SetNewer first
 * and falls back on the shipped folders, where the first one that has the file wins. Read and
 * ReadShipped pass the resulting full path to ReadFile, so a file that was not found comes out as
 * none.
 */
#include "engine/Content.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <vector>

#include "engine/Files.h"

namespace Content {
namespace {
const std::vector<Files>& Folders() {
  // Built on the first use and then kept: a later change of the environment variable has no
  // effect.
  static const std::vector<Files> folders = [] {
    std::vector<Files> f;
    if (const char* own = std::getenv("IVRALAN_CONTENT")) f.emplace_back(own, false);
    f.emplace_back(IVRALAN_SOURCE "/build/content", false);
    f.emplace_back(IVRALAN_SOURCE "/content", false);
    return f;
  }();
  return folders;
}

std::function<std::string(const std::string&)>& Newer() {
  static std::function<std::string(const std::string&)> newer;
  return newer;
}

std::string FindShipped(const std::string& path) {
  for (auto& folder : Folders())
    if (folder.Size(path) >= 0) return *folder.Path(path);
  return {};
}
}  // namespace

std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code missing;
  // Fails for the empty path that stands for a file not found, which gives none below. An empty
  // file gives an empty string instead.
  const auto size = std::filesystem::file_size(path, missing);
  std::ifstream file(path, std::ios::binary);
  if (missing || !file) return std::nullopt;
  std::string text(size, '\0');
  file.read(text.data(), static_cast<std::streamsize>(size));
  // Cuts the text to what was really read, in case the file shrank after its size was taken.
  text.resize(static_cast<size_t>(file.gcount()));
  return text;
}

void SetNewer(std::function<std::string(const std::string&)> newer) { Newer() = std::move(newer); }

std::string Find(const std::string& path) {
  std::string newer = Newer() ? Newer()(path) : "";
  return newer.empty() ? FindShipped(path) : newer;
}

std::optional<std::string> Read(const std::string& path) { return ReadFile(Find(path)); }
std::optional<std::string> ReadShipped(const std::string& path) { return ReadFile(FindShipped(path)); }
}  // namespace Content
