#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Rec.h"

// What can be loaded, by key: what kind of thing it is, the files it is read from, and the labels under which several
// are loaded together. The build writes it (tools/catalog) for everything that the program ships with; a content server
// may have a newer one.
class Catalog : public Counted {
 public:
  enum Kind { Template, Model, Effect, Scene, Animator, Picture, Sound };
  struct File {
    std::string path;  // below the content folders
    int64_t size = 0;
    std::string hash;  // MD5 of its bytes
  };
  struct Entry {
    Kind kind = Template;
    std::string key;         // a * stands for any name: folders in which every picture exists
    std::vector<int> files;  // places in Files(); none: it is made without a file of its own
    std::vector<std::string> labels;
  };

  // None when the text is no whole catalog, or names a file outside the content folders.
  static Rec<Catalog> Parse(const std::string& text);

  const Entry* Find(std::string_view key) const;  // none when there is no such thing; templates also by key.prefab
  const File* FindFile(const std::string& path) const;
  std::vector<const Entry*> Labelled(const std::string& label) const;
  const std::vector<File>& Files() const { return files_; }
  const std::vector<Entry>& Entries() const { return entries_; }
  const std::string& Hash() const { return hash_; }  // of the whole text

 private:
  std::vector<File> files_;
  std::vector<Entry> entries_;
  std::unordered_map<std::string, int> byKey_, byPath_;
  std::vector<int> patterns_;
  std::string hash_;
};
