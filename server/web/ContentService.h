#pragma once
#include <string>

#include "engine/LoopbackServer.h"
#include "engine/PerRun.h"

namespace server {
// What a content server would hold: the archive of configuration tables, and every file that the program ships with.
namespace ContentService {
constexpr std::string_view kContent = "/content/";  // below it lie the files, with catalog.json and catalog.hash
// The archive's address on this server. It changes with the archive, as clients keep what they fetched by its last part.
std::string ArchivePath();
inline PerRun<std::string> here;  // the files' address on the running server; empty inside a test
ServerReply Answer(const ServerRequest& request);
}  // namespace ContentService
}  // namespace server
