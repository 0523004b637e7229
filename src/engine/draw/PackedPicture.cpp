/*
 * Stores a picture's pixels beside its PNG as LZ4 data behind a small header, and reads them back
 * in strips. The header holds width, height and an Origin taken from the PNG. Read and Write
 * compare it with the PNG that lies there now, so after a replacement the packed file counts as
 * missing.
 */
#include "engine/draw/PackedPicture.h"

#include <array>
#include <cstdio>
#include <fstream>

#include "engine/Lz4.h"

namespace {
// What tells one PNG from another: its length, and its last bytes, with a sum of all pixels.
struct Origin {
  int64_t size = 0;
  // A PNG ends with the 12 bytes of its IEND chunk; before them usually stand the Adler-32 of the
  // image data and the checksum of its last chunk, 4 bytes each.
  std::array<char, 20> end{};
  explicit Origin(const std::string& png) {
    std::ifstream file(png, std::ios::binary | std::ios::ate);
    size = file.tellg();
    file.seekg(-static_cast<int>(end.size()), std::ios::end);
    file.read(end.data(), end.size());
  }
  Origin() = default;
  bool operator==(const Origin&) const = default;
};
// Written just as it lies in memory, so after a change to its fields the pictures must be packed
// again.
struct Header {
  int32_t width = 0, height = 0;
  Origin origin;
  bool Fits(const std::string& png) const { return width > 0 && height > 0 && origin == Origin(png); }
};

std::string Place(const std::string& png) { return png + ".lz4"; }

template <class T>
bool ReadInto(std::ifstream& file, T* to, size_t size) {
  return static_cast<bool>(file.read(reinterpret_cast<char*>(to), static_cast<std::streamsize>(size)));
}

}  // namespace

bool PackedPicture::Read(const std::string& png, int rows, const Take& take) {
  std::ifstream file(Place(png), std::ios::binary | std::ios::ate);
  if (!file) return false;
  const std::streamoff size = file.tellg();
  file.seekg(0);
  Header header;
  if (!ReadInto(file, &header, sizeof header) || !header.Fits(png)) return false;
  std::string packed(static_cast<size_t>(size) - sizeof header, '\0');
  if (!ReadInto(file, packed.data(), packed.size())) return false;
  Lz4::Unpacker unpacker(packed);
  Picture strip(header.width, std::min(rows, header.height));
  strip.premultiplied = true;
  // The step must be above 0. With 1000 rows in strips of 256, the last strip starts at 768 and is
  // 232 high.
  for (int y = 0; y < header.height; y += rows) {
    strip.height = std::min(rows, header.height - y);
    const size_t size = static_cast<size_t>(strip.width) * static_cast<size_t>(strip.height) * 4;
    if (!unpacker.Next({reinterpret_cast<char*>(strip.pixels.data()), size})) return false;
    take({header.width, header.height}, y, strip);
  }
  return unpacker.Ended();
}

Picture PackedPicture::Read(const std::string& png) {
  // Up to this height the picture comes as a single strip, which the lambda may therefore move
  // away.
  constexpr int kAll = 1 << 20;
  Picture picture;
  return Read(png, kAll, [&](glm::ivec2, int, Picture& rows) { picture = std::move(rows); }) ? picture : Picture();
}

bool PackedPicture::Write(const std::string& png) {
  Header header;
  if (std::ifstream file(Place(png), std::ios::binary); ReadInto(file, &header, sizeof header) && header.Fits(png))
    return true;
  const Picture picture = Picture::Load(png);
  if (!picture) return false;
  header = {picture.width, picture.height, Origin(png)};
  const std::string packed = Lz4::Pack({reinterpret_cast<const char*>(picture.pixels.data()), picture.pixels.size()});
  // Another name comes first, so that an interrupted write leaves no partial file under the real
  // one. Closing flushes, so it precedes the test.
  std::ofstream file(Place(png) + ".new", std::ios::binary);
  file.write(reinterpret_cast<const char*>(&header), sizeof header);
  file.write(packed.data(), static_cast<std::streamsize>(packed.size()));
  file.close();
  return file && std::rename((Place(png) + ".new").c_str(), Place(png).c_str()) == 0;
}
