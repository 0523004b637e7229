// heads OUT: draws the heads of all figures as pictures, under the names that icons ask for:
// OUT/bundle/Icos/HeadIco/12.png and so on. The build runs it when figures have changed.
#include <cstdio>
#include <filesystem>

#include "battle_view/Figures.h"
#include "engine/draw/Device.h"

namespace {
constexpr int kSize = 128;
constexpr const char* kFolders[] = {"HeadIco", "BigHeadIco", "HPHeadIco", "RoleCardHead"};  // the same, for all sizes
constexpr std::pair<int, int> kIds[] = {{1, 100}, {1001, 1060}};
}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) return std::fputs("usage: heads OUT\n", stderr), 2;
  namespace fs = std::filesystem;
  const fs::path icons = fs::path(argv[1]) / "bundle/Icos";
  for (const char* folder : kFolders) fs::create_directories(icons / folder);
  if (!Device::Open(kSize, kSize)) return 1;
  for (auto [first, last] : kIds)
    for (int id = first; id <= last; ++id) {
      const std::string name = std::to_string(id) + ".png";
      const fs::path head = icons / kFolders[0] / name;
      if (!Figures::Head({id}, kSize).SavePng(head)) return std::fprintf(stderr, "cannot write %s\n", head.c_str()), 1;
      for (const char* folder : kFolders)
        if (fs::path copy = icons / folder / name; copy != head) {
          fs::remove(copy);
          fs::create_hard_link(head, copy);
        }
    }
  Device::Close();
  return 0;
}
