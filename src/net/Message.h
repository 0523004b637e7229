#pragma once
#include <cstring>
#include <map>
#include <memory>
#include <stdexcept>

#include "net/Complex.h"

// A value that cannot be read or written: cut off, malformed, or too long for the protocol.
struct CodecError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Writes values in the protocol's encoding, for a request, a reply or a local save. Numbers are little-endian;
// lengths take one to three bytes; floating-point numbers travel as text. It is formatted once and then empty.
class Message {
 public:
  // Above this, a length or a count has no encoding.
  static constexpr int kMaxLength = 127 * 127 * 127;

  explicit Message(int version = Complex::sysVersion);

  const int version;  // the data version that decides which fields records carry
  int TotalLength() const { return static_cast<int>(at_ - start_.get()) - kFrame; }

  void Send(bool v) { Put(static_cast<uint8_t>(v)); }
  void Send(uint8_t v) { Put(v); }
  void Send(int16_t v) { Put(v); }
  void Send(int32_t v) { Put(v); }
  void Send(int64_t v) { Put(v); }
  void Send(float v);
  void Send(double v);
  void Send(std::string_view v) { SendByteArray(v); }
  void Send(const std::string& v) { SendByteArray(v); }
  void Send(const char* v) { SendByteArray(v); }
  void Send(const Complex* record);  // with its presence byte; none is a single 0
  template <class T>
  void Send(const Rec<T>& record) {
    Send(static_cast<const Complex*>(record.get()));
  }
  template <class T>
  void Send(const List<T>& list) {
    Send(TypeOf<List<T>>(), &list);
  }
  template <class K, class V>
  void Send(const std::map<K, V>& dict) {
    SendLength(static_cast<int>(dict.size()));
    for (const auto& [k, v] : dict) Send(k), Send(v);
  }
  void Send(const ValueType& type, const void* value);
  void SendFields(const RecordType& type, const Complex& record);

  void SendLength(int length);
  void SendByteArray(std::string_view bytes);

  std::string Format();       // behind its length in four bytes, as the connection carries it
  std::string FormatLocal();  // the bytes alone, as saves hold them

 private:
  static constexpr int kFrame = 4;  // room for the length
  template <class T>
  void Put(T v) {
    if (end_ - at_ < static_cast<ptrdiff_t>(sizeof v)) Grow(sizeof v);
    std::memcpy(at_, &v, sizeof v);
    at_ += sizeof v;
  }
  void Grow(size_t more);
  void SendRecords(const Array<RecBase>& list);
  std::string Take(int from);

  std::unique_ptr<char[]> start_;
  char *at_ = nullptr, *end_ = nullptr;
};
