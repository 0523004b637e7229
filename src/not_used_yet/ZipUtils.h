#pragma once
#include <string>

#include "engine/Routine.h"

// Unpacks ZIP packs in the private folder, a few entries in each frame. A name that would leave the pack's folder is
// refused, and fails the whole pack. What fails is told to the player and then thrown.
class ZipUtils : public Counted {
 public:
  // Into the folder in which the pack lies; `path` is its name in the private folder.
  Routine UnzipWithStatus(std::string path);
  float Progress() const;
  int doneCount() const { return doneCount_; }
  int totalCount() const { return totalCount_; }

  // At once, into a folder beside the pack.
  static void UnZip(const std::string& path, const std::string& dirName);

  // For makers of packs: the files of a folder, spread over so many packs (p0.zip, p1.zip …), or over packs that each
  // end with the file that brings them to a size.
  static void Zip(const std::string& folder, int count);
  static void ZipBySize(const std::string& folder, int64_t size);

 private:
  int totalCount_ = 0, doneCount_ = 0;
};
