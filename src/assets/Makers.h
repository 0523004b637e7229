#pragma once
#include <functional>

#include "assets/Catalog.h"
#include "engine/draw/Picture.h"
#include "engine/Sound.h"

// What a file holds, when it takes long to read.
struct Decoded {
  std::string path;  // empty when there is no such file
  Picture picture;
  SoundClip::Samples sound;
};
// Reads the file of a picture or a sound, on any thread.
std::function<Decoded()> Decoder(Catalog::Kind kind, const std::string& key);

// Makes what a catalog entry describes, once its files are there and decoded. None when that fails, which is reported.
RecBase MakeAsset(Catalog::Kind kind, const std::string& key, const Decoded& file);

// The last part of a key without its ending: "Assets/RoleModel/M12.prefab" is M12. Loaded objects bear this name.
std::string NameOfKey(std::string_view key);
// The template behind a key, which may end in ".prefab".
inline std::string TemplateOfKey(const std::string& key) { return key.substr(0, key.find(".prefab")); }
