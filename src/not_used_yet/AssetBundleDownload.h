#pragma once
#include "engine/Component.h"

// One row of a bundle manifest: a file's name without its ending.
struct FileData {
  int id = 0;
  std::string fileName;
  static constexpr const char* kXml = "FileData";
  void Fields(auto&& field) { field("id", id), field("fileName", fileName); }
};

// Brings a folder of bundles up to date with a manifest on a server. A manifest names each bundle, or one for all that
// bears its own name.
class AssetBundleDownload : public Counted {
 public:
  using Action = Callback<std::string, int>;
  AssetBundleDownload(std::string xmlName, std::string serverPath)
      : xmlName_(std::move(xmlName)), serverPath_(std::move(serverPath)) {}
  Action OnStartDownload, OnFinishDownload, OnDownloadChange, OnError;
  void StartDownload(Ref<Component> b);

  static std::string BundleName(const std::string& fileName);  // in the private folder

 private:
  Routine Check(Ref<Component> b);
  void Fail(const std::string& error, const Ref<Component>& b);
  const std::string xmlName_, serverPath_;
};
