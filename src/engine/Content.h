#pragma once
#include <functional>
#include <optional>
#include <string>

// The files that the program ships with, below one or more read-only folders: what the build made, then `content/`.
// The environment's IVRALAN_CONTENT names another folder that is looked at first.
namespace Content {
// Who knows files that came later than the program: a full path in place of the shipped one, or empty.
void SetNewer(std::function<std::string(const std::string& path)> newer);
std::optional<std::string> ReadShipped(const std::string& path);   // without those
std::string Find(const std::string& path);                         // the file's full path; empty when there is none
std::optional<std::string> Read(const std::string& path);          // the whole file
std::optional<std::string> ReadFile(const std::string& fullPath);  // on any thread
}  // namespace Content
