/*
 * Answers requests for the packed configuration and for the shipped files, taking the prefix of
 * the path to choose between them and answering 404 when neither yields a file.
 */
#include "server/web/ContentService.h"

#include "engine/Content.h"
#include "engine/Texts.h"

namespace server {
static constexpr std::string_view kArchive = "/config/";
static constexpr const char* kArchiveFile = "config.zip";  // made by the build

std::string ContentService::ArchivePath() {
  // An archive that cannot be read counts as empty text here, so there is still an address.
  return std::string(kArchive) + Texts::Md5(Content::Read(kArchiveFile).value_or(""));
}

ServerReply ContentService::Answer(const ServerRequest& request) {
  std::optional<std::string> file;
  // The hash in the path is not compared, so an older address gets the present archive.
  if (request.path.starts_with(kArchive)) file = Content::Read(kArchiveFile);
  else if (request.path.starts_with(kContent))
    file = Content::Read(Texts::FromUrl(request.path.substr(kContent.size())));
  if (!file) return {404, "nothing here"};
  const bool isPage = request.path.ends_with(".html");
  return {200, std::move(*file), isPage ? "text/html; charset=utf-8" : "application/octet-stream"};
}
}  // namespace server
