// pack FOLDER: packs all pictures in it that are not packed yet (see PackedPicture.h).
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "engine/draw/PackedPicture.h"

int main(int argc, char** argv) {
  if (argc != 2) return 2;
  std::vector<std::string> pictures;
  for (const auto& file : std::filesystem::recursive_directory_iterator(argv[1]))
    if (file.path().extension() == ".png") pictures.push_back(file.path());
  // Both counters are shared by the workers: next++ hands each index to exactly one thread, so no
  // picture is packed twice.
  std::atomic<size_t> next = 0, failures = 0;
  {
    std::vector<std::jthread> workers(std::thread::hardware_concurrency());
    for (auto& worker : workers)
      worker = std::jthread([&] {
        for (size_t i; (i = next++) < pictures.size();)
          if (!PackedPicture::Write(pictures[i]))
            ++failures, std::fprintf(stderr, "no picture: %s\n", pictures[i].c_str());
      });
  }
  // The jthreads join as the block above ends, so failures has its final count here.
  return failures ? 1 : 0;
}
