/*
 * Tests the translation between records and JSON and the lookup of record types by name. One test
 * takes records from a data file and goes both ways, from JSON to bytes and from bytes to JSON,
 * under the data version given on the line. The others check the error text for values that do not
 * fit and walk through all registered records.
 */
#include "net/Json.h"

#include <gtest/gtest.h>

#include <fstream>

#include "entities/AllRecords.h"
#include "net/ReceiveMsg.h"

namespace {
// tests/net/records.jsonl holds records as JSON beside their bytes, written by hand and by an encoder of its own: both
// directions of the codec read the same description and would agree on the same mistake. "written" stands beside them where
// a record is read only.
TEST(Json, RecordsAndBytesAsWrittenDown) {
  std::ifstream file("tests/net/records.jsonl");
  int lines = 0;
  for (std::string text; std::getline(file, text); ++lines) {
    Json line = Json::parse(text);
    SCOPED_TRACE(text.substr(0, 200));
    const RecordType* type = FindRecord(line["record"].get<std::string>());
    // An assertion, because the type is dereferenced below.
    ASSERT_TRUE(type);
    int version = line["version"];
    std::string hex = line["hex"];

    Message msg(version);
    msg.Send(FromJson(*type, line["json"]));
    // Without a "written" entry the bytes produced must equal the bytes read.
    EXPECT_EQ(ToHex(msg.FormatLocal()), line.value("written", hex));
    ReceiveMsg rm(FromHex(hex), version);
    EXPECT_EQ(ToJson(rm.ReceiveRecord(*type).get(), version).dump(), line["json"].dump());
    EXPECT_EQ(rm.Left(), 0);
  }
  // The path is relative to the working directory; a file that was not found would otherwise pass
  // with no lines checked.
  EXPECT_GT(lines, 0);
}

// The error carries the path to the value: in awards the null entry is accepted and still counted,
// so the fault lies at [1]. The numbers are one past the limit of an int, far past that of a
// signed 64-bit number, and one past a byte.
TEST(Json, SaysWhereAValueDoesNotFit) {
  struct {
    const char *record, *json, *error;
  } cases[] = {
      {"Pack", R"({"goodsid":1})", "Pack has no field goodsid"},
      {"Pack", R"({"goodsId":"1"})", ".goodsId: not a whole number"},
      {"Pack", R"({"goodsId":2147483648})", ".goodsId: out of range"},
      {"Farm", R"({"endTime":18446744073709551615})", ".endTime: out of range"},
      {"AwardPack", R"({"awards":[null,{"num":1.5}]})", ".awards[1].num: not a whole number"},
      {"AwardPack", R"({"awards":{}})", ".awards: not a list"},
      {"PushContent", R"({"content":[256]})", ".content[0]: out of range"},
      {"PlayerRole", R"({"attr":[]})", ".attr: not a PlayerRoleAttr"},
      {"ServerConfig", R"({"dict":{"a":"0g"}})", ".dict: not hex"},
      {"IBeiOrderInfo", R"({"price":"much"})", ".price: not a number: much"},
  };
  for (auto& c : cases) {
    try {
      FromJson(*FindRecord(c.record), Json::parse(c.json));
      ADD_FAILURE() << c.json;
    } catch (const JsonError& e) { EXPECT_STREQ(e.what(), c.error); }
  }
}

TEST(Json, EveryRecordIsFoundByItsNameAndMakesItself) {
  // Has to be raised with every record that is added.
  EXPECT_EQ(AllRecords().size(), 388);
  for (const KnownRecord& known : AllRecords()) {
    std::string name = known.record->name;
    EXPECT_EQ(FindRecord(name), known.record);
    EXPECT_EQ(FindRecord("ConfigFile<" + name + ">"), known.table);
    EXPECT_EQ(&Rec<Complex>(known.record->make())->Type(), known.record);
  }
  // Names are matched with their case, and ConfigFile needs the name of a plain record inside it.
  for (const char* unknown : {"", "pack", "ConfigFile", "ConfigFile<>", "ConfigFile<ConfigFile<Pack>>"})
    EXPECT_FALSE(FindRecord(unknown)) << unknown;
  // 12 * 1000 + 3.
  EXPECT_EQ(SingleSkillLevel::GetKey(12, 3), 12003);
}
}  // namespace
