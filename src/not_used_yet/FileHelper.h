#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"

// Small things to do with files of the private folder. Names are relative to it.
namespace FileHelper {
void CreateFile(const std::string& name, const std::string& info);              // adds a line
std::vector<std::string> LoadFile(const std::string& name);                     // its lines; none when it is missing
int64_t GetAllFileSize(const std::string& folder);                              // KiB, each file rounded down by itself
int64_t GetFileSize(const std::string& name);                                   // KiB
bool CreateassetbundleFile(const std::string& name, const std::string& bytes);  // false: it was there and stays
bool DeleteFile(const std::string& name);
// Downloads a file unless it is there; `done` hears whether it is now.
void loadassetbundle(const std::string& address, const std::string& name, Callback<bool> done = {});
}  // namespace FileHelper

// Single configuration documents: a newer copy in the private folder goes before the one that the program ships with.
namespace ToolFile {
std::string GetConfigXml(const std::string& fileName);         // the newer copy's name, whether it exists or not
bool CheckConfigUpdateExists(const std::string& fileName);     // whether it does
std::string LoadConfigXmlOrBase(const std::string& fileName);  // what holds now; empty when there is none
bool SaveFileInLocal(const std::string& bytes, const std::string& name);
}  // namespace ToolFile
