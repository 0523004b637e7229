/*
 * Packs bytes into one LZ4 frame and reads such a frame back in pieces of the size the caller asks
 * for. The Unpacker moves packed_ past what was consumed, so the packed bytes must outlive it.
 */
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
  Unpacker unpacker(packed);
  // Ended refuses a frame that holds more than fits into bytes.
  return unpacker.Next(bytes) && unpacker.Ended();
}

Lz4::Unpacker::Unpacker(std::string_view packed) : packed_(packed) {
  LZ4F_createDecompressionContext(&context_, LZ4F_VERSION);
}
Lz4::Unpacker::~Unpacker() { LZ4F_freeDecompressionContext(context_); }

// The library says how much it still wants; 0 when all is there.
bool Lz4::Unpacker::Next(std::span<char> bytes) {
  if (!context_) return false;
  do {
    size_t in = packed_.size(), out = bytes.size();
    wanted_ = LZ4F_decompress(context_, bytes.data(), &out, packed_.data(), &in, nullptr);
    // No progress in either direction means that the input ran out; without this test a truncated
    // frame would loop forever.
    if (LZ4F_isError(wanted_) || (!in && !out)) return bytes.empty();
    packed_.remove_prefix(in), bytes = bytes.subspan(out);
  } while (!bytes.empty());
  return true;
}

bool Lz4::Unpacker::Ended() {
  // All bytes may be out while the frame's end mark is still unread; a call without room for
  // output consumes it.
  if (wanted_) Next({});
  return !wanted_;
}
