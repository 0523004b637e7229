/*
 * Turns a model into packed bytes and back. Go walks the model's parts for both directions: a
 * Writer appends them, a Reader fills them, so the order of its calls is the format. Store puts
 * the unpacked size in front, which Restore needs to make room before it unpacks.
 */
#include "engine/draw3d/Model.h"
#include "engine/Lz4.h"

namespace {
// Both go through a model's parts in the same order.
struct Writer {
  std::string bytes;
  void Bytes(const void* from, size_t size) { bytes.append(static_cast<const char*>(from), size); }
  template <class List>
  void Resize(List& list) {
    const size_t size = list.size();
    Bytes(&size, sizeof size);
  }
};
struct Reader {
  std::string_view bytes;
  bool whole = true;
  void Bytes(void* to, size_t size) {
    // A short read leaves the target as it was, and whole stays false from then on, so Go can run
    // to its end without checking each step.
    if (size > bytes.size()) return void(whole = false);
    std::memcpy(to, bytes.data(), size);
    bytes.remove_prefix(size);
  }
  template <class List>
  void Resize(List& list) {
    size_t size = 0;
    Bytes(&size, sizeof size);
    if (size > bytes.size()) whole = false;  // each takes a byte at least
    else list.resize(size);
  }
};

template <class File>
void Go(File& file, Model& model) {
  auto plain = [&](auto& value) {
    static_assert(std::is_trivially_copyable_v<std::remove_reference_t<decltype(value)>>);
    file.Bytes(&value, sizeof value);
  };
  auto list = [&](auto& values) {
    file.Resize(values);
    if (!values.empty()) file.Bytes(values.data(), values.size() * sizeof values[0]);
  };
  auto part = [&](auto& value) {
    if constexpr (requires { value.data(); }) list(value);
    else plain(value);
  };
  // The count comes first, so that a Reader has made the bones before the loop fills them.
  file.Resize(model.bones);
  for (Model::Bone& b : model.bones)
    list(b.name), plain(b.parent), plain(b.at), plain(b.turn), plain(b.scale), plain(b.rest), list(b.reach);
  model.solids->Parts(part), model.soft->Parts(part);
  plain(model.light);
}
}  // namespace

std::string Model::Store() {
  Writer file;
  Go(file, *this);
  const size_t size = file.bytes.size();
  return std::string(reinterpret_cast<const char*>(&size), sizeof size) + Lz4::Pack(file.bytes);
}

Rec<Model> Model::Restore(std::string_view file) {
  constexpr size_t kLargest = 64 << 20;
  size_t size = 0;
  if (file.size() < sizeof size) return nullptr;
  std::memcpy(&size, file.data(), sizeof size);
  // Checked before any memory is taken for it: 64 << 20 is 67108864 bytes.
  if (size > kLargest) return nullptr;
  std::string bytes(size, '\0');
  if (!Lz4::Unpack(file.substr(sizeof size), bytes)) return nullptr;
  Rec<Model> model = New<Model>();
  // Go reaches into both meshes, so they must exist before it runs.
  model->solids = New<Mesh>(), model->soft = New<SoftMesh>();
  Reader reader{bytes};
  Go(reader, *model);
  return reader.whole ? model : nullptr;
}
