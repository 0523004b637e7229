#include "engine/draw/PackedPicture.h"

#include <lz4frame.h>

#include <array>
#include <cstdio>
#include <fstream>
#include <memory>

namespace {
// What tells one PNG from another: its length, and its last bytes, with a sum of all pixels.
struct Origin {
  int64_t size = 0;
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

// All of it, by the sum that stands at its end.
bool Unpack(std::span<const char> packed, std::vector<uint8_t>& pixels) {
  LZ4F_dctx* context = nullptr;
  if (LZ4F_isError(LZ4F_createDecompressionContext(&context, LZ4F_VERSION))) return false;
  const LZ4F_decompressOptions_t options{.stableDst = 1};
  size_t read = 0, written = 0, left = 1;
  while (left && !LZ4F_isError(left) && read < packed.size()) {
    size_t in = packed.size() - read, out = pixels.size() - written;
    left = LZ4F_decompress(context, pixels.data() + written, &out, packed.data() + read, &in, &options);
    if (!in && !out) break;
    read += in, written += out;
  }
  LZ4F_freeDecompressionContext(context);
  return left == 0 && written == pixels.size();
}
}  // namespace

Picture PackedPicture::Read(const std::string& png) {
  std::ifstream file(Place(png), std::ios::binary | std::ios::ate);
  if (!file) return {};
  const std::streamoff size = file.tellg();
  file.seekg(0);
  Header header;
  if (!ReadInto(file, &header, sizeof header) || !header.Fits(png)) return {};
  const size_t length = static_cast<size_t>(size) - sizeof header;
  const auto packed = std::make_unique_for_overwrite<char[]>(length);
  Picture picture(header.width, header.height);
  picture.premultiplied = true;
  return ReadInto(file, packed.get(), length) && Unpack({packed.get(), length}, picture.pixels) ? picture : Picture();
}

bool PackedPicture::Write(const std::string& png) {
  Header header;
  if (std::ifstream file(Place(png), std::ios::binary); ReadInto(file, &header, sizeof header) && header.Fits(png))
    return true;
  const Picture picture = Picture::Load(png);
  if (!picture) return false;
  header = {picture.width, picture.height, Origin(png)};
  LZ4F_preferences_t how{};
  how.frameInfo.blockSizeID = LZ4F_max4MB;
  how.frameInfo.contentChecksumFlag = LZ4F_contentChecksumEnabled;
  std::vector<char> packed(LZ4F_compressFrameBound(picture.pixels.size(), &how));
  packed.resize(LZ4F_compressFrame(packed.data(), packed.size(), picture.pixels.data(), picture.pixels.size(), &how));
  std::ofstream file(Place(png) + ".new", std::ios::binary);
  file.write(reinterpret_cast<const char*>(&header), sizeof header);
  file.write(packed.data(), static_cast<std::streamsize>(packed.size()));
  file.close();
  return file && std::rename((Place(png) + ".new").c_str(), Place(png).c_str()) == 0;
}
