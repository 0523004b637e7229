#pragma once
#include "net/Message.h"

// Reads what a Message wrote, front to back, once. It ends at the last byte: what is cut off is a CodecError and never
// zeros, and a count that the rest cannot hold is refused before anything is made for it.
class ReceiveMsg {
 public:
  explicit ReceiveMsg(std::string bytes, int version = Complex::sysVersion);
  // A whole frame as the connection received it; reading begins behind its length.
  static ReceiveMsg OfFrame(std::string frame, int version = Complex::sysVersion);
  ReceiveMsg(const ReceiveMsg&) = delete;  // reading goes on where it stands: it is handed on, not copied
  ReceiveMsg(ReceiveMsg&&) noexcept = default;
  ReceiveMsg& operator=(ReceiveMsg&&) noexcept = default;

  int version;  // the data version that decides which fields records carry

  int32_t ReceiveInt() { return Take<int32_t>(); }
  int16_t ReceiveShort() { return Take<int16_t>(); }
  int64_t ReceiveLong() { return Take<int64_t>(); }
  uint8_t ReceiveByte() { return Take<uint8_t>(); }
  bool ReceiveBool() { return Take<uint8_t>() != 0; }
  float ReceiveFloat();
  double ReceiveDouble();
  int ReceiveLength();
  std::string ReceiveString() { return std::string(ReadSize(ReceiveLength())); }
  std::string ReceiveByteArray() { return ReceiveString(); }

  // One value of the type that the caller expects: ReceiveObj<int>(), <std::string>, <Rec<Pack>>, <List<Award>>.
  template <class T>
  T ReceiveObj() {
    T value{};
    Receive(TypeOf<T>(), &value);
    return value;
  }
  template <class K, class V>
  std::map<K, V> ReceiveDict() {
    std::map<K, V> dict;
    for (int n = ReceiveCount(2); n > 0; --n) {
      K key = ReceiveObj<K>();
      if (!dict.try_emplace(std::move(key), ReceiveObj<V>()).second) throw CodecError("a key comes twice");
    }
    return dict;
  }
  void Receive(const ValueType& type, void* value);
  Rec<Complex> ReceiveRecord(const RecordType& type);  // none: it was written as absent
  void ReceiveFields(const RecordType& type, Complex& record);

  std::string_view ReadSize(int n);  // the next n bytes; they live as long as this message
  int Left() const { return static_cast<int>(bytes_.size()) - cur_; }
  const std::string& GetAll() const { return bytes_; }

 private:
  template <class T>
  T Take() {
    T v;
    if (Left() < static_cast<int>(sizeof v)) ThrowShort(sizeof v);
    std::memcpy(&v, bytes_.data() + cur_, sizeof v);
    cur_ += static_cast<int>(sizeof v);
    return v;
  }
  int ReceiveCount(int least);  // a count of things that take at least so many bytes each
  void ReceiveList(const ValueType& type, void* list);
  [[noreturn]] void ThrowShort(size_t wanted) const;

  std::string bytes_;
  int cur_ = 0;
  int depth_ = 0;  // records within records
};
