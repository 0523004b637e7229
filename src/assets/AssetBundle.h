#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Rec.h"

// A pack of the older kind: a ZIP with content files in it. What was loaded from it outlives it.
class AssetBundle : public Counted {
 public:
  static Rec<AssetBundle> FromMemory(const std::string& bytes);  // none when they are no pack
  std::string name;
  bool Live() const { return !files_.empty(); }
  void Unload() { files_.clear(); }
  // A template (.xml), picture (.png, .jpg) or sound by its name without folder and ending, in any case of letters.
  RecBase LoadAsset(const std::string& assetName) const;

 private:
  std::map<std::string, std::string> files_;  // by name in small letters, with its ending
};
