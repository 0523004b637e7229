/*
 * Compares a server's manifest with the one in the private folder and downloads the bundles when
 * they differ. Check does the work as a routine on the caller's component: fetch the manifest,
 * test it with IsCurrent, save it, then fetch the bundles one after another. Progress goes out
 * through the four callbacks, and the first failed transfer or write ends the run through Fail.
 */
#include "not_used_yet/AssetBundleDownload.h"

#include <algorithm>

#include "config/XmlUtils.h"
#include "engine/Files.h"
#include "engine/Http.h"

namespace {
const std::string kFolder = "Data/";

struct Manifest {
  std::vector<FileData> rows;
  XmlVersion version;
  // The bundles that it consists of.
  std::vector<FileData> Bundles(const std::string& name) const {
    return version.isMultiple ? rows : std::vector<FileData>{{0, name}};
  }
};

// Names from a manifest become parts of paths, so one that is empty or has no path in the private
// folder is refused.
bool IsPlain(const std::string& name) { return !name.empty() && Files::Private().Path(name).has_value(); }

// Throws before anything on disk is touched, as Check parses the manifest before it deletes or
// saves.
Manifest Read(const std::string& text) {
  if (text.find("xmlns:multiple") == text.npos)
    throw std::runtime_error("a manifest that does not say how it is packed");
  Manifest manifest{XmlUtils::FromXml<std::vector<FileData>>(text), XmlUtils::VersionOf(text)};
  for (auto& row : manifest.rows)
    if (!IsPlain(row.fileName)) throw std::runtime_error("no file name: " + row.fileName);
  return manifest;
}

// Whether the folder is what this manifest tells.
bool IsCurrent(const std::string& name, const Manifest& wanted) {
  auto text = Files::Private().Read(kFolder + name + ".xml");
  if (!text) return false;
  const Manifest own = Read(*text);
  // The version alone is not enough: Check saves the manifest before the bundles arrive, so an
  // interrupted download can leave the right version with files missing.
  return !own.rows.empty() && own.version.version == wanted.version.version &&
         std::ranges::all_of(own.Bundles(name), [](auto& bundle) {
           return Files::Private().Exists(AssetBundleDownload::BundleName(bundle.fileName));
         });
}

// Empty means success; a 404 without a text of its own becomes "HTTP 404".
std::string ErrorOf(const HttpReply& reply) {
  return reply.Ok() ? "" : reply.error.empty() ? "HTTP " + std::to_string(reply.status) : reply.error;
}
}  // namespace

std::string AssetBundleDownload::BundleName(const std::string& fileName) { return kFolder + fileName + ".assetbundle"; }

void AssetBundleDownload::StartDownload(Ref<Component> b) {
  if (b) b->StartRoutine(Check(b));
}

void AssetBundleDownload::Fail(const std::string& error, const Ref<Component>& b) {
  OnError(error, -1);
  if (b) b->StopRoutines();
}

Routine AssetBundleDownload::Check(Ref<Component> b) {
  auto request = Http::Get(serverPath_ + "/" + xmlName_ + ".xml");
  while (!request->Done()) co_await NextFrame();
  if (auto error = ErrorOf(request->Reply()); !error.empty()) {
    Fail(error, b);
    co_return;
  }
  const Manifest manifest = Read(request->Reply().body);
  if (IsCurrent(xmlName_, manifest)) {
    OnFinishDownload("本地资源完整，不用下载", 0);
    co_return;
  }
  // Where each row is a bundle of its own, old copies must go first, since IsCurrent looks only at
  // whether a file exists, not at its content.
  for (auto& row : manifest.rows) Files::Private().Delete(BundleName(row.fileName));
  XmlUtils::SaveByPath(kFolder + xmlName_, manifest.rows, manifest.version);
  const int total = static_cast<int>(manifest.rows.size());
  OnStartDownload("开始下载~~", total);
  for (const auto& bundle : manifest.Bundles(xmlName_)) {
    request = Http::Get(serverPath_ + "/" + bundle.fileName + ".assetbundle");
    while (!request->Done()) co_await NextFrame();
    std::string error = ErrorOf(request->Reply());
    if (error.empty() && !Files::Private().Write(BundleName(bundle.fileName), request->Reply().body))
      error = "cannot write " + bundle.fileName;
    if (!error.empty()) {
      Fail(error, b);
      co_return;
    }
    OnDownloadChange("已完成：" + bundle.fileName, bundle.id);
  }
  OnFinishDownload("已经下载完", total);
}
