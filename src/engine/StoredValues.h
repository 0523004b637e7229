#pragma once
#include <map>
#include <string>
#include <variant>

#include "engine/Files.h"

// Named values in a small text file of the private folder, one a line: a damaged line costs only itself.
class StoredValues {
 public:
  using Value = std::variant<int, float, std::string>;

  StoredValues(std::string file, Files::Care care) : file_(std::move(file)), care_(care) {}

  // The values; read anew when another private folder was chosen, after what had changed was saved in the old one.
  std::map<std::string, Value, std::less<>>& Values();
  // Marks the values as different from the file's.
  void Touch() { changed_ = true; }
  bool Changed() const { return changed_; }
  // Writes the file if something has changed. False when that failed; the next call tries again.
  bool Save();

 private:
  void Load();

  std::string file_;
  Files::Care care_;
  std::map<std::string, Value, std::less<>> values_;
  Files folder_{""};
  bool changed_ = false;
};
