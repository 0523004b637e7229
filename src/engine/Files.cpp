/*
 * Reads, writes, lists and deletes files below one root folder. A name becomes a full path through
 * Path before the disk is touched, and a name that Path refuses ends the call with an empty, false
 * or -1 result. New contents go to a neighbouring file with the kUnfinished ending, which is
 * renamed over the target at the end, so a reader finds either the old bytes or the new ones. The
 * private folder is one shared object, chosen from the environment at first use and replaced by
 * SetPrivate.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {
constexpr std::string_view kUnfinished = ".part~";  // what a file is called until it is whole

std::string Environment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::string OrdinaryPrivate() {
  if (auto data = Environment("XDG_DATA_HOME"); !data.empty()) return data + "/ivralan";
  return Environment("HOME") + "/.local/share/ivralan";
}

std::string DefaultPrivate() {
  auto home = Environment("IVRALAN_HOME");
  return home.empty() ? OrdinaryPrivate() : home;
}

Files& PrivateFolder() {
  // Runs once, at first use. The rights are set on the ordinary folder even when IVRALAN_HOME
  // points elsewhere; if that folder is missing, the error is dropped.
  static Files folder = [] {
    std::error_code none;
    fs::permissions(OrdinaryPrivate(), fs::perms::owner_all, none);  // older versions left it open to others
    return Files(DefaultPrivate());
  }();
  return folder;
}
void SyncFolder(const fs::path& folder) {
  if (int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); file >= 0) fsync(file), close(file);
}

// Folders belong to this user alone.
void CreateFolder(const fs::path& folder) {
  // Climbs only on ENOENT, which mkdir gives when a parent is missing: for a/b/c with only a
  // present, c fails, b is made, then c. An existing folder keeps its rights.
  if (folder.empty() || mkdir(folder.c_str(), 0700) == 0 || errno != ENOENT) return;
  CreateFolder(folder.parent_path());
  mkdir(folder.c_str(), 0700);
}

bool WriteAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    // write may take only a part of the bytes, so the rest is offered again; a signal before the
    // first byte (EINTR) is no failure.
    ssize_t n = write(file, bytes.data(), bytes.size());
    if (n < 0 && errno == EINTR) continue;
    if (n <= 0) return false;
    bytes.remove_prefix(static_cast<size_t>(n));
  }
  return true;
}
}  // namespace

const Files& Files::Private() { return PrivateFolder(); }
// Assigns into the shared object, so references that Private() gave out stay valid and see the new
// root.
void Files::SetPrivate(std::string path) { PrivateFolder() = Files(path.empty() ? DefaultPrivate() : std::move(path)); }

bool Files::IsPrivateChosen() { return Private().Root() != OrdinaryPrivate(); }

std::optional<std::string> Files::Path(std::string_view name) const {
  if (name.starts_with('/') || name.find('\0') != name.npos) return {};
  std::string path = root_;
  // Takes the name apart at both kinds of slash: "a//./b" gives root/a/b, while "a/../b" is
  // refused although it would stay inside. An empty name gives the root itself, which Write and
  // Delete turn down.
  for (size_t from = 0; from <= name.size();) {
    size_t to = std::min(name.find_first_of("/\\", from), name.size());
    std::string_view part = name.substr(from, to - from);
    if (part == "..") return {};
    if (!part.empty() && part != ".") path.append("/").append(part);
    from = to + 1;
  }
  return path;
}

bool Files::Exists(std::string_view name) const {
  auto path = Path(name);
  std::error_code error;
  return path && fs::exists(*path, error);
}

std::optional<std::string> Files::Read(std::string_view name) const {
  auto path = Path(name);
  std::error_code error;
  if (!path || !fs::is_regular_file(*path, error)) return {};
  std::ifstream file(*path, std::ios::binary);
  std::string bytes(fs::file_size(*path, error), '\0');
  if (error || !file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return {};
  return bytes;
}

bool Files::Write(std::string_view name, std::string_view bytes, Care care) const {
  auto path = Path(name);
  if (!writable_ || !path || *path == root_) return false;
  const fs::path folder = fs::path(*path).parent_path();
  CreateFolder(folder);
  std::string unfinished = *path + std::string(kUnfinished);
  unlink(unfinished.c_str());  // one left over from a crash could have other rights
  int file = open(unfinished.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, care == Care::Secret ? 0600 : 0644);
  if (file < 0) return false;
  // The bytes must be on the disk before the rename, or a crash of the machine could leave the new
  // name on an incomplete file.
  bool written = WriteAll(file, bytes) && (care == Care::Quick || fsync(file) == 0);
  // close stands first so that the descriptor is released even when writing has failed.
  written = close(file) == 0 && written && rename(unfinished.c_str(), path->c_str()) == 0;
  if (!written) unlink(unfinished.c_str());
  else if (care != Care::Quick) SyncFolder(folder);
  return written;
}

bool Files::Delete(std::string_view name) const {
  auto path = Path(name);
  std::error_code error;
  // On an error remove_all returns the largest number, not 0, so the count alone would look like
  // success.
  return writable_ && path && *path != root_ && fs::remove_all(*path, error) > 0 && !error;
}

std::vector<std::string> Files::List(std::string_view folder) const {
  std::vector<std::string> names;
  auto path = Path(folder);
  std::error_code error;
  if (!path) return names;
  for (fs::recursive_directory_iterator i(*path, error), end; !error && i != end; i.increment(error))
    if (i->is_regular_file(error) && !i->path().native().ends_with(kUnfinished))
      names.push_back(i->path().native().substr(root_.size() + 1));
  std::sort(names.begin(), names.end());
  return names;
}

int64_t Files::Size(std::string_view name) const {
  auto path = Path(name);
  std::error_code error;
  if (!path || !fs::is_regular_file(*path, error)) return -1;
  // When file_size fails it returns the largest unsigned value, which becomes -1 here, the same
  // answer as for a missing file.
  return static_cast<int64_t>(fs::file_size(*path, error));
}
