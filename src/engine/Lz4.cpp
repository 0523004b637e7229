#include "engine/Lz4.h"

#include <lz4frame.h>

std::string Lz4::Pack(std::span<const char> bytes) {
  LZ4F_preferences_t how{};
  how.frameInfo.blockSizeID = LZ4F_max64KB;                     // each goes straight to its place
  how.frameInfo.blockChecksumFlag = LZ4F_blockChecksumEnabled;  // of the packed bytes, which are few
  std::string packed(LZ4F_compressFrameBound(bytes.size(), &how), '\0');
  packed.resize(LZ4F_compressFrame(packed.data(), packed.size(), bytes.data(), bytes.size(), &how));
  return packed;
}

bool Lz4::Unpack(std::string_view packed, std::span<char> bytes) {
  LZ4F_dctx* context = nullptr;
  if (LZ4F_isError(LZ4F_createDecompressionContext(&context, LZ4F_VERSION))) return false;
  const LZ4F_decompressOptions_t options{.stableDst = 1};
  size_t left = 1;  // 0: all is there
  while (left && !LZ4F_isError(left)) {
    size_t in = packed.size(), out = bytes.size();
    left = LZ4F_decompress(context, bytes.data(), &out, packed.data(), &in, &options);
    if (!in && !out) break;
    packed.remove_prefix(in), bytes = bytes.subspan(out);
  }
  LZ4F_freeDecompressionContext(context);
  return left == 0 && bytes.empty();
}
