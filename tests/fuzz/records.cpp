#include <sanitizer/allocator_interface.h>

#include <cstdlib>
#include <iostream>

#include "net/Json.h"
#include "net/ReceiveMsg.h"

// Feeds the reader with whatever the fuzzer thinks of, as every record type and as tables of them. What can be read must
// come out of writing and out of JSON the same.
static void Require(bool truth, const char* what) {
  if (truth) return;
  std::cerr << what << '\n';
  std::abort();
}

// While a message is read, nothing larger may be made than it can fill: an entry takes a byte or more of it, and 32 here.
static size_t largest = SIZE_MAX;
static void OnAllocation(const volatile void*, size_t size) {
  if (size > largest) largest = SIZE_MAX, Require(false, "an allocation beyond the message's size");
}
extern "C" int LLVMFuzzerInitialize(int*, char***) {
  __sanitizer_install_malloc_and_free_hooks(OnAllocation, [](const volatile void*) {});
  return 0;
}

static std::string Write(const Complex* record, int version) {
  Message msg(version);
  msg.Send(record);
  return msg.FormatLocal();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 3) return 0;
  auto all = AllRecords();
  const KnownRecord& known = all[(data[0] | data[1] << 8) % all.size()];
  const RecordType& type = data[2] & 1 ? *known.table : *known.record;
  const int version = data[2] & 4 ? 2610 : data[2] & 2 ? 2510 : 0;
  Rec<Complex> record;
  std::string message(reinterpret_cast<const char*>(data) + 3, size - 3);
  largest = 32 * size + 1024;  // and the record itself, or an error's text
  bool whole = true;
  try {
    record = ReceiveMsg(std::move(message), version).ReceiveRecord(type);
  } catch (const CodecError&) { whole = false; }
  largest = SIZE_MAX;
  if (!whole) return 0;
  std::string bytes = Write(record.get(), version);
  if (type.readOnly || (type.fields.size() && type.fields.back().record && type.fields.back().record->readOnly))
    return 0;
  ReceiveMsg again(bytes, version);
  Require(Write(again.ReceiveRecord(type).get(), version) == bytes, "reading again gives something else");
  Require(again.Left() == 0, "bytes are left over");
  Require(Write(FromJson(type, ToJson(record.get(), version)).get(), version) == bytes, "JSON gives something else");
  return 0;
}
