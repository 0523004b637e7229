/*
 * Reads, writes, measures and downloads files through the private folder's interface. FileHelper
 * works on names as given, while ToolFile puts configuration names under one path and falls back
 * to the shipped document when no newer copy can be read.
 */
#include "not_used_yet/FileHelper.h"

#include "engine/Content.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Texts.h"

namespace FileHelper {
// The whole file is read and written again for each line, so the cost grows with its length. A
// failed write goes unreported.
void CreateFile(const std::string& name, const std::string& info) {
  (void)Files::Private().Write(name, Files::Private().Read(name).value_or("") + info + "\n");
}

std::vector<std::string> LoadFile(const std::string& name) {
  auto lines = Texts::Split(Files::Private().Read(name).value_or(""), "\n");
  // "a\nb\n" splits into "a", "b" and an empty piece, which is dropped; blank lines further up
  // stay.
  if (!lines.empty() && lines.back().empty()) lines.pop_back();  // behind the last line's end
  return lines;
}

int64_t GetAllFileSize(const std::string& folder) {
  int64_t size = 0;
  for (auto& name : Files::Private().List(folder)) size += GetFileSize(name);
  return size;
}
// A negative size counts as 0. Division drops the rest: 1500 bytes give 1.
int64_t GetFileSize(const std::string& name) { return std::max<int64_t>(Files::Private().Size(name), 0) / 1024; }

bool CreateassetbundleFile(const std::string& name, const std::string& bytes) {
  return !Files::Private().Exists(name) && Files::Private().Write(name, bytes);
}
bool DeleteFile(const std::string& name) { return Files::Private().Delete(name); }

void loadassetbundle(const std::string& address, const std::string& name, Callback<bool> done) {
  // With the file present, done is called before this function returns; otherwise it waits for the
  // reply.
  if (Files::Private().Exists(name)) return done(true);
  HttpOptions options;
  options.file = name;
  Http::Get(address, [done](const HttpReply& reply) { done(reply.Ok()); }, options);
}
}  // namespace FileHelper

namespace ToolFile {
std::string GetConfigXml(const std::string& fileName) { return "Res/Xml/" + fileName + ".xml"; }
bool CheckConfigUpdateExists(const std::string& fileName) { return Files::Private().Exists(GetConfigXml(fileName)); }
std::string LoadConfigXmlOrBase(const std::string& fileName) {
  if (auto newer = Files::Private().Read(GetConfigXml(fileName))) return *newer;
  return Content::Read(fileName + ".xml").value_or("");
}
bool SaveFileInLocal(const std::string& bytes, const std::string& name) { return Files::Private().Write(name, bytes); }
}  // namespace ToolFile
