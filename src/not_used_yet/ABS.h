#pragma once
#include "assets/AssetBundle.h"
#include "engine/Component.h"

// The bundles that a manifest in the private folder names: read, decrypted and found by name. While `debug` is on, as it
// is from the start, nothing is read and objects come from what the program ships with.
class ABS : public Counted {
 public:
  static Callback<std::string, bool, std::string>& OnLoaded();  // file name, success, text
  static bool& debug();
  static const std::vector<Rec<AssetBundle>>& assetBundleList();

  void StartLoadRes(const std::string& fileName, Ref<Component> b);
  static Rec<AssetBundle> GetAssetBundleByName(const std::string& name);
  static RecBase GetRes(const std::string& resName) { return GetRes(resName, resName); }
  static RecBase GetRes(const std::string& fileName, const std::string& resName);
  static Rec<AssetBundle> SynLoadRes(const std::string& fileName);  // at once, one that is not encrypted

 private:
  Routine LoadRes(std::string fileName, std::string manifest);
  int total_ = 0, tempNum_ = 0;
};
