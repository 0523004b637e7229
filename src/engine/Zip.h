#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

struct zip;

// A ZIP archive in memory, read entry by entry. What is no complete archive, or far too large, has no entries.
class Zip {
 public:
  explicit Zip(std::string bytes);

  int Count() const { return count_; }
  std::string Name(int entry) const;  // of a folder it ends with "/"
  int64_t Size(int entry) const;      // unpacked, as the archive tells it
  // The whole content; none when it is damaged.
  std::optional<std::string> Read(int entry) const;

  // An archive of these files by name. The same files give the same bytes.
  static std::string Pack(const std::map<std::string, std::string>& files);

 private:
  std::string bytes_;
  std::unique_ptr<zip, void (*)(zip*)> zip_;
  int count_ = 0;
};
