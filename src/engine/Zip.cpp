/*
 * Reads and writes ZIP archives in memory with libzip. The constructor opens the bytes and keeps
 * the entry count only if the stated sizes stay within a limit; Name, Size and Read then work by
 * index. Pack writes files into a memory buffer through libzip and copies the result out.
 */
#include "engine/Zip.h"

#include <zip.h>

#include <algorithm>
#include <stdexcept>

#include "engine/Report.h"

Zip::Zip(std::string bytes) : bytes_(std::move(bytes)), zip_(nullptr, &zip_discard) {
  // libzip reads straight from bytes_ and does not free it. The member is declared before zip_, so
  // it is destroyed after it.
  zip_source_t* source = zip_source_buffer_create(bytes_.data(), bytes_.size(), 0, nullptr);
  if (!source) return;
  zip_.reset(zip_open_from_source(source, ZIP_RDONLY, nullptr));
  if (!zip_) {
    // Only a successful open takes over the source; otherwise it is still ours to free.
    zip_source_free(source);
    return;
  }
  count_ = static_cast<int>(zip_get_num_entries(zip_.get(), 0));
  // A small archive may claim to unpack to any size; tables come to about ten times theirs.
  constexpr int64_t kAlways = 64 << 20, kTimes = 50;
  // All entries share this room: an archive of 1 MiB may unpack to 114 MiB in total. Setting the
  // count to 0 also ends the loop.
  int64_t room = kAlways + kTimes * static_cast<int64_t>(bytes_.size());
  for (int i = 0; i < count_; ++i)
    if (const int64_t size = Size(i); size > room) count_ = 0, Report("an archive unpacks to too much");
    else room -= std::max<int64_t>(size, 0);  // without a size an entry is not read
}

std::string Zip::Name(int entry) const {
  const char* name = zip_get_name(zip_.get(), static_cast<zip_uint64_t>(entry), 0);
  return name ? name : "";
}

int64_t Zip::Size(int entry) const {
  zip_stat_t stat;
  return zip_stat_index(zip_.get(), static_cast<zip_uint64_t>(entry), 0, &stat) == 0 && stat.valid & ZIP_STAT_SIZE
             ? static_cast<int64_t>(stat.size)
             : -1;
}

std::optional<std::string> Zip::Read(int entry) const {
  int64_t size = Size(entry);
  if (size < 0) return std::nullopt;
  std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(
      zip_fopen_index(zip_.get(), static_cast<zip_uint64_t>(entry), 0), &zip_fclose);
  if (!file) return std::nullopt;
  std::string content(static_cast<size_t>(size), '\0');
  char beyond;  // the checksum is compared where the entry ends
  // The second read must find the end: an entry longer than stated gives 1 and a failed checksum
  // -1, and both mean no content.
  if (zip_fread(file.get(), content.data(), content.size()) != size || zip_fread(file.get(), &beyond, 1) != 0)
    return std::nullopt;
  return content;
}

std::string Zip::Pack(const std::map<std::string, std::string>& files) {
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  zip_t* zip = zip_open_from_source(target, ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  // zip_close gives up its hold on the target; this extra one keeps the buffer readable until
  // zip_source_free below.
  zip_source_keep(target);
  for (auto& [name, bytes] : files) {
    auto source = zip_source_buffer(zip, bytes.data(), bytes.size(), 0);
    auto entry = zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8);
    // A fixed time, or the same files would give other bytes at another moment.
    if (entry >= 0) zip_file_set_mtime(zip, static_cast<zip_uint64_t>(entry), 0, 0);
  }
  // The files' bytes are read only here, so the map has to stay unchanged until now.
  bool packed = zip_close(zip) == 0;
  std::string bytes;
  if (packed && zip_source_open(target) == 0) {
    zip_source_seek(target, 0, SEEK_END);
    bytes.resize(static_cast<size_t>(zip_source_tell(target)));
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
  }
  zip_source_free(target);
  if (!packed) throw std::runtime_error("cannot pack the archive");
  return bytes;
}
