#pragma once
#include <optional>
#include <string>

// The files that the program ships with, below one or more read-only folders: what the build made, then `content/`.
// The environment's IVRALAN_CONTENT names another folder that is looked at first.
namespace Content {
std::string Find(const std::string& path);                 // the file's full path; empty when there is none
std::optional<std::string> Read(const std::string& path);  // the whole file
}  // namespace Content
