#pragma once
#include <span>
#include <string>

struct LZ4F_dctx_s;  // the library's

// Packing that is quick to undo, for what the build prepares.
namespace Lz4 {
std::string Pack(std::span<const char> bytes);
bool Unpack(std::string_view packed, std::span<char> bytes);  // into just so many; false when they are damaged

// Unpacks piece by piece.
class Unpacker {
 public:
  explicit Unpacker(std::string_view packed);
  Unpacker(const Unpacker&) = delete;
  ~Unpacker();
  bool Next(std::span<char> bytes);  // so many more; false when they are damaged or fewer
  bool Ended();                      // with all that was packed

 private:
  LZ4F_dctx_s* context_ = nullptr;
  std::string_view packed_;
  size_t wanted_ = 1;
};
}  // namespace Lz4
