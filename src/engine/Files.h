#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A folder of files. Names are relative ("Download/a.png") and may come from outside: a name that would leave the
// folder names no file, so it is never read, written or deleted. Files are written whole or not at all.
class Files {
 public:
  // The user's own folder, which only he can open: IVRALAN_HOME, else the desktop's place for such data.
  static const Files& Private();
  // Chooses the folder anew; an empty path goes back to the default. For tests and parallel runs.
  static void SetPrivate(std::string path);
  // Whether the private folder was chosen, by a setter or IVRALAN_HOME, and is not the user's ordinary one.
  static bool IsPrivateChosen();

  // What a write must survive beyond the end of the program.
  enum class Care {
    Quick,    // a crash of the program: caches
    Durable,  // a crash of the machine: waits for the disk
    Secret,   // as Durable, and only this user can read the file
  };

  explicit Files(std::string root, bool writable = true) : root_(std::move(root)), writable_(writable) {}

  // The full path of a name; none when it would leave the folder.
  std::optional<std::string> Path(std::string_view name) const;
  // Whether there is a file or folder of this name.
  bool Exists(std::string_view name) const;
  // The whole file; none when it is missing or cannot be read.
  std::optional<std::string> Read(std::string_view name) const;
  // Replaces the whole file and creates its folders. False when that failed: the old file is then untouched.
  [[nodiscard]] bool Write(std::string_view name, std::string_view bytes, Care care = Care::Quick) const;
  // Deletes a file, or a folder with all that is in it. False when there was none.
  bool Delete(std::string_view name) const;
  // The names of all files below a folder, in order.
  std::vector<std::string> List(std::string_view folder = "") const;
  // A file's length in bytes, -1 when it is missing.
  int64_t Size(std::string_view name) const;
  // The folder's own path.
  const std::string& Root() const { return root_; }

 private:
  std::string root_;
  bool writable_;
};
