#pragma once
#include "assets/Catalog.h"

// Makes what a catalog entry describes, once its files are there. None when that fails, which is reported.
RecBase MakeAsset(Catalog::Kind kind, const std::string& key);

// The last part of a key without its ending: "Assets/RoleModel/M12.prefab" is M12. Loaded objects bear this name.
std::string NameOfKey(std::string_view key);
// The template behind a key, which may end in ".prefab".
inline std::string TemplateOfKey(const std::string& key) { return key.substr(0, key.find(".prefab")); }
