/*
 * Looks up the record type each request names, then converts between hex and JSON at the version
 * the request gives. Roundtrip decodes and encodes again, so the two hex strings can be compared.
 * A request that throws a standard exception is answered with an error, and the loop goes on.
 */
#include <iostream>

#include "net/Json.h"
#include "net/ReceiveMsg.h"

// wire decode|encode|roundtrip: looks at captured bytes and packs tables. It reads lines of JSON and writes one line for
// each; see docs/protocol.md.
namespace {
Rec<Complex> Decode(const RecordType& type, const std::string& bytes, int version) {
  ReceiveMsg rm(bytes, version);
  Rec<Complex> record = rm.ReceiveRecord(type);
  // Bytes left after a full record mean that type or version does not fit the data, even though
  // reading succeeded.
  if (rm.Left()) throw CodecError(std::to_string(rm.Left()) + " bytes are left over");
  return record;
}

std::string Encode(const Complex* record, int version) {
  Message msg(version);
  msg.Send(record);
  return msg.FormatLocal();
}

Json Answer(std::string_view command, const Json& line) {
  const std::string& name = line.at("record").get_ref<const std::string&>();
  const RecordType* type = FindRecord(name);
  if (!type) throw JsonError("no record " + name);
  int version = FromJson<int>(line.at("version"));
  Json answer = {{"record", name}, {"version", version}};
  if (command == "encode") {
    // The temporary record lives until this statement ends, so the raw pointer stays valid
    // throughout Encode.
    answer["hex"] = ToHex(Encode(FromJson(*type, line.at("json")).get(), version));
  } else {
    Rec<Complex> record = Decode(*type, FromHex(line.at("hex").get_ref<const std::string&>()), version);
    if (command == "decode") answer["json"] = ToJson(record.get(), version);
    else answer["hex"] = ToHex(Encode(record.get(), version));
  }
  return answer;
}
}  // namespace

int main(int argc, char** argv) {
  std::string command = argc == 2 ? argv[1] : "";
  if (command != "decode" && command != "encode" && command != "roundtrip") {
    std::cerr << "usage: wire decode|encode|roundtrip\n"
                 "reads lines like {\"record\":\"Pack\",\"version\":2610,\"hex\":\"01...\"}, for encode with "
                 "\"json\":{...}\n";
    return 2;
  }
  std::ios::sync_with_stdio(false);
  for (std::string line; std::getline(std::cin, line);) {
    std::string answer;
    try {
      answer = Answer(command, Json::parse(line)).dump();
    } catch (const std::exception& e) {
      // The message may quote invalid UTF-8 from the input; a strict dump would throw here,
      // outside the try, and end the program.
      answer = Json{{"error", e.what()}}.dump(-1, ' ', false, Json::error_handler_t::replace);
    }
    std::cout << answer << std::endl;
  }
}
