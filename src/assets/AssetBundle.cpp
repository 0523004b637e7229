/*
 * Unpacks a ZIP into a map of file contents and decodes a single file only when it is asked for,
 * by its ending.
 */
#include "assets/AssetBundle.h"

#include "engine/draw/Texture.h"
#include "engine/Sound.h"
#include "engine/Template.h"
#include "engine/Zip.h"

namespace {
std::string Lower(std::string text) {
  for (char& c : text) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
  return text;
}
}  // namespace

Rec<AssetBundle> AssetBundle::FromMemory(const std::string& bytes) {
  Rec<AssetBundle> bundle = New<AssetBundle>();
  Zip zip(bytes);
  for (int i = 0; i < zip.Count(); ++i) {
    const std::string name = Lower(zip.Name(i));
    auto file = zip.Read(i);
    // One unreadable entry refuses the whole pack.
    if (!file) return nullptr;
    // Folders are dropped: "UI/Icon.PNG" is kept as "icon.png", and a later file of the same name
    // replaces it.
    if (!name.ends_with('/')) bundle->files_[name.substr(name.rfind('/') + 1)] = std::move(*file);
  }
  return bundle->Live() ? bundle : nullptr;
}

RecBase AssetBundle::LoadAsset(const std::string& assetName) const {
  const std::string name = Lower(assetName) + ".";
  // The dot keeps "icon" from finding "icon2.png". Of several endings the first in order wins, so
  // "icon.jpg" comes before "icon.png".
  auto file = files_.lower_bound(name);
  if (file == files_.end() || !file->first.starts_with(name)) return {};
  const auto& [fileName, bytes] = *file;
  if (fileName.ends_with(".xml")) return Template::Parse(bytes, fileName);
  if (fileName.ends_with(".png") || fileName.ends_with(".jpg")) {
    Picture picture = Picture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    return picture ? RecBase(Texture::From(picture)) : RecBase();
  }
  return SoundClip::Load(bytes);
}
