/*
 * Unpacks ZIP files of the private folder and makes new ones from its folders. UnzipWithStatus
 * spreads the work over frames and keeps the counts that Progress reads, while UnZip does it in
 * one go; both write their entries through DoUnzipFile. Zip and ZipBySize differ in where they
 * cut, and share WritePack.
 */
#include "not_used_yet/ZipUtils.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/Window.h"
#include "engine/Zip.h"
#include "state/DbArchive.h"
#include "state/Hooks.h"

namespace {
constexpr int kSteps = 50;  // so many frames for a large pack

// Keeps the slash: "a/b.zip" gives "a/". Without a slash, rfind gives npos, which plus 1 wraps to
// 0, so the result is empty.
std::string FolderOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

void DoUnzipFile(const ::Zip& zip, int entry, const std::string& folder) {
  const std::string name = zip.Name(entry);
  if (name.empty() || name.ends_with('/')) return;  // folders come with their files
  auto file = zip.Read(entry);
  // An entry that can't be read and one that can't be written end the same way: the player is
  // told, then the throw leaves the loop over the pack. Entries written before stay.
  if (file && Files::Private().Write(folder + name, *file)) return;
  Hooks::Toast("解压文件错误" + name);
  Hooks::AskOk("解压失败，请保证有足够的存储空间后再试。", [] { Window::Close(); });
  throw std::runtime_error("cannot unpack " + name);
}

void WritePack(const std::string& folder, int number, std::map<std::string, std::string>& files) {
  const std::string name = folder + "/p" + std::to_string(number) + ".zip";
  if (!Files::Private().Write(name, ::Zip::Pack(files))) throw std::runtime_error("cannot write " + name);
  // The caller goes on filling the same map, so it must be empty for the next pack.
  files.clear();
}
}  // namespace

float ZipUtils::Progress() const {
  // Before the entries are counted the total is 0, which gives 0 here and not a division by zero.
  return totalCount_ < 1 ? 0 : static_cast<float>(doneCount_) / static_cast<float>(totalCount_);
}

Routine ZipUtils::UnzipWithStatus(std::string path) {
  totalCount_ = doneCount_ = 0;
  auto bytes = Files::Private().Read(path);
  if (!bytes) {
    Hooks::AskOk("Path not exsists" + path, {});
    throw std::runtime_error("no pack " + path);
  }
  ::Zip zip(std::move(*bytes));
  totalCount_ = zip.Count();
  if (!totalCount_) {
    Hooks::AskOk("unzip error:" + path, {});
    throw std::runtime_error("no ZIP archive: " + path);
  }
  // 1000 entries give a step of 20 and so 50 frames. Under 100 entries the step is 1, one frame
  // for each; the max keeps it from being 0, which the remainder below couldn't take.
  const int step = std::max(totalCount_ / kSteps, 1);
  for (int entry = 0; entry < totalCount_; ++entry) {
    DoUnzipFile(zip, entry, FolderOf(path));
    if (++doneCount_ % step == 0) co_await EndOfFrame();
  }
}

void ZipUtils::UnZip(const std::string& path, const std::string& dirName) {
  auto bytes = Files::Private().Read(path);
  // A missing pack is passed over without a word, unlike in UnzipWithStatus.
  if (!bytes) return;
  ::Zip zip(std::move(*bytes));
  for (int entry = 0; entry < zip.Count(); ++entry) DoUnzipFile(zip, entry, FolderOf(path) + dirName + "/");
}

void ZipUtils::Zip(const std::string& folder, int count) {
  auto names = Files::Private().List(folder);
  // Only files that lie directly in the folder are packed, not those in folders below it.
  std::erase_if(names, [&](auto& name) { return FolderOf(name) != folder + "/"; });
  const size_t all = names.size(), packs = static_cast<size_t>(std::max(count, 1));
  std::map<std::string, std::string> files;
  for (size_t pack = 0; pack < packs; ++pack) {
    // These bounds share the files out evenly without gaps: 10 files in 3 packs become 3, 3 and 4.
    // With fewer files than packs, some packs are empty but still written.
    for (size_t i = all * pack / packs; i < all * (pack + 1) / packs; ++i)
      files[names[i].substr(folder.size() + 1)] = Files::Private().Read(names[i]).value_or("");
    WritePack(folder, static_cast<int>(pack), files);
  }
}

void ZipUtils::ZipBySize(const std::string& folder, int64_t size) {
  std::map<std::string, std::string> files;
  int64_t bytes = 0;
  int number = 0;
  for (auto& name : Files::Private().List(folder)) {
    std::string file = Files::Private().Read(name).value_or("");
    bytes += static_cast<int64_t>(file.size());
    files[name.substr(folder.size() + 1)] = std::move(file);
    // The size is tested after adding, so a pack may exceed it: with size 100, files of 60, 50 and
    // 30 bytes make one pack of 110 and a last one of 30.
    if (bytes >= size) WritePack(folder, number++, files), bytes = 0;
  }
  if (!files.empty()) WritePack(folder, number, files);
}
