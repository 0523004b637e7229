/*
 * Pins down the bytes of the message codec: lengths, numbers, lists, frames and whole records.
 * Written encodes a value to hex and Read decodes hex to a value, both under a data version that
 * decides how some fields travel. Where expected bytes are spelled out, an error made alike in
 * both directions still shows. The last test concerns the List container alone.
 */
#include "net/Message.h"

#include <gtest/gtest.h>

#include <cmath>

#include "entities/AllRecords.h"
#include "net/Hex.h"
#include "net/ReceiveMsg.h"

namespace {
// FormatLocal gives the body alone, without the four bytes of length that Format puts in front.
template <class T>
std::string Written(const T& value, int version = 0) {
  Message msg(version);
  msg.Send(value);
  return Hex(msg.FormatLocal());
}
// Bytes left over behind the value are not checked here.
template <class T>
T Read(std::string_view hex, int version = 0) {
  return ReceiveMsg(Unhex(hex), version).ReceiveObj<T>();
}

// Each byte gives seven bits, the highest first, and all but the last have their top bit set: 300
// is 82 2C, or 2 * 128 + 44. Three bytes begin at 16130 already, and the largest length is
// 2048383, or 125 * 16384 + 2 * 128 + 127.
TEST(Codec, LengthsTakeOneToThreeBytes) {
  struct {
    int length;
    const char* bytes;
  } cases[] = {{0, "00"},        {5, "05"},           {127, "7F"},         {128, "81 00"},       {300, "82 2C"},
               {16129, "FE 01"}, {16130, "80 FE 02"}, {16200, "80 FE 48"}, {2048383, "FD 82 7F"}};
  for (auto& c : cases) {
    Message msg;
    msg.SendLength(c.length);
    EXPECT_EQ(Hex(msg.FormatLocal()), c.bytes);
    EXPECT_EQ(ReceiveMsg(Unhex(c.bytes)).ReceiveLength(), c.length);
  }
  EXPECT_THROW(Message().SendLength(2048384), CodecError);
  EXPECT_THROW(Message().Send(std::string(2048384, 'x')), CodecError);
}

// A float keeps seven significant digits and a double fifteen. The exponent appears when a float
// has more than seven digits before the point, as in 12345678, or lies below 0.0001; negative zero
// loses its sign.
TEST(Codec, FloatingPointNumbersTravelAsText) {
  struct {
    float value;
    std::string text;
  } cases[] = {{0.1f, "0.1"},
               {100, "100"},
               {-2.25f, "-2.25"},
               {1.f / 3, "0.3333333"},
               {1234567, "1234567"},
               {12345678, "1.234568E+07"},
               {0.0001f, "0.0001"},
               {0.00001f, "1E-05"},
               {INFINITY, "Infinity"},
               {-INFINITY, "-Infinity"},
               {-0.f, "0"}};
  for (auto& c : cases) {
    Message msg;
    msg.Send(c.value);
    ReceiveMsg text(msg.FormatLocal());
    EXPECT_EQ(text.ReceiveString(), c.text);
    EXPECT_FLOAT_EQ(Read<float>(Written(c.text)), static_cast<float>(std::stod(c.text)));
  }
  EXPECT_EQ(Written(1.0 / 3), Written("0.333333333333333"));
  EXPECT_TRUE(std::isnan(Read<double>(Written("NaN"))));
  // A number too small for a float becomes 0, while one too large is refused like malformed text.
  EXPECT_EQ(Read<float>(Written("1E-60")), 0);
  for (const char* bad : {"", "1,5", "abc", "1E+60", "1.5 "})
    EXPECT_THROW(Read<float>(Written(bad)), CodecError) << bad;
}

// The same byte is the absence mark of a record and the zero length of a string or list, so a
// reader need not know which was left out.
TEST(Codec, AMissingValueIsOneZeroWhateverIsExpected) {
  EXPECT_EQ(Written(Rec<Pack>()), "00");
  EXPECT_EQ(Read<std::string>("00"), "");
  EXPECT_TRUE(Read<List<Pack>>("00").empty());
  EXPECT_FALSE(Read<Rec<Pack>>("00"));
  EXPECT_TRUE(Read<bool>("02"));
  EXPECT_EQ(Read<List<uint8_t>>("03 01 FF 80"), (List<uint8_t>{1, 255, 128}));
}

TEST(Codec, OnlyAWholeMessageIsRead) {
  // Three bytes are too few for an int. The short that follows takes the low byte first, so 01 02
  // is 0x0201.
  ReceiveMsg rm(Unhex("01 02 03"));
  EXPECT_THROW(rm.ReceiveInt(), CodecError);
  EXPECT_EQ(rm.ReceiveShort(), 0x0201);                          // the failed read moved nothing
  EXPECT_THROW(Read<List<int64_t>>("FD 82 7F 00"), CodecError);  // refused before two million entries are made
  EXPECT_THROW(Read<Rec<Pack>>("01 60 00 00 00 05"), CodecError);

  Message msg;
  msg.Send("123456789");
  // One byte of length and nine digits. The frame adds four bytes that count themselves too: 0E is
  // 4 + 10. Format also empties the message, as the zero below shows.
  EXPECT_EQ(msg.TotalLength(), 10);
  std::string frame = msg.Format();
  EXPECT_EQ(Hex(frame.substr(0, 5)), "0E 00 00 00 09");
  EXPECT_EQ(msg.TotalLength(), 0);
  EXPECT_EQ(ReceiveMsg::OfFrame(frame).ReceiveString(), "123456789");
  EXPECT_THROW(ReceiveMsg::OfFrame(frame.substr(0, 13)), CodecError);

  std::string nested;  // a record within a record, 100,000 times
  // Each round is a presence byte, an empty text, a zero score and an empty list, and stops where
  // the inner record begins. Following them all by recursion could exhaust the stack; a CodecError
  // has to come instead.
  for (int i = 0; i < 100000; ++i) nested += Unhex("01 00 00000000 00");
  EXPECT_THROW(ReceiveMsg(nested).ReceiveObj<Rec<ScoreInfo>>(), CodecError);
}

TEST(Records, TheDataVersionOfTheMessageDecidesWhatTravels) {
  Rec<Pack> pack = New<Pack>();
  pack->goodsId = 96, pack->goodsCount = 70000, pack->goodsType = 300;
  // Before 2510 the count has two bytes, so 70000, or 0x11170, is cut to 70 11; from 2510 it has
  // four. The type has one byte in both, and 300 becomes 2C.
  EXPECT_EQ(Written(pack, 2509), "01 60 00 00 00 70 11 2C 00");
  EXPECT_EQ(Written(pack, 2510), "01 60 00 00 00 70 11 01 00 2C 00");
  // The short count is signed, so FFFF is -1, whereas FF in the type is 255.
  EXPECT_EQ(Read<Rec<Pack>>("01 60000000 FFFF FF 01", 2509)->goodsCount, -1);
  EXPECT_EQ(Read<Rec<Pack>>("01 60000000 FFFF0000 FF 01", 2510)->goodsType, 255);

  auto size = [](const auto& record, int version) { return Unhex(Written(record, version)).size(); };
  for (int version : {2509, 2510, 2609, 2610}) {
    // Sizes are compared with version 0. The versions stand on both sides of each change: 2510
    // brings four bytes, twice that for AttackerSnap, and 2610 four more for Player and League.
    size_t more = version >= 2510 ? 4 : 0, later = version >= 2610 ? 4 : 0;
    EXPECT_EQ(size(New<Player>(), version), size(New<Player>(), 0) + more + later);
    EXPECT_EQ(size(New<League>(), version), size(New<TinyLeague>(), 0) + later);
    EXPECT_EQ(size(New<PvpFightInfo>(), version), size(New<PvpFightInfo>(), 0) + more);
    EXPECT_EQ(size(New<AttackerSnap>(), version), size(New<AttackerSnap>(), 0) + 2 * more);
  }
}

TEST(Records, PackedFieldsShareANumberAndSpareTheirNeighbours) {
  Rec<Attacker> a = New<Attacker>();
  a->isAlive = a->isLeft = true;
  a->anger = 100;
  // The two bytes are 0xA064: anger holds the low thirteen bits and the flags sit above. An anger
  // of 0xFFFF is cut to 0x1FFF and so cannot set a flag.
  EXPECT_EQ(Hex(Unhex(Written(a)).substr(23, 2)), "64 A0");
  a->isAlive = a->isLeft = false;
  a->anger = 0xFFFF;
  EXPECT_EQ(Hex(Unhex(Written(a)).substr(23, 2)), "FF 1F");

  auto effect = Read<Rec<AttackEffect>>("01 0000 0000 8953 0000 00 00");
  EXPECT_FALSE(effect->attackLeft);
  EXPECT_TRUE(effect->defencerLeft);
  EXPECT_EQ(effect->attackType, 0x0389);

  // D0 is 11 01 0000 in bits: star is the top pair, eliteStar the pair below.
  auto section = Read<Rec<SectionInfo>>("01 05 D0");
  EXPECT_EQ(section->gateId, 5);
  EXPECT_EQ(section->eliteStar, 1);
  EXPECT_EQ(section->star, 3);
  EXPECT_EQ(Written(section), "01 05 D0");
  EXPECT_EQ(Written(section), "01 05 D0");  // writing changes nothing

  // 72 holds the section in its upper half and the chapter in its lower.
  auto box = Read<Rec<SectionBoxInfo>>("01 72 0B");
  EXPECT_EQ(box->chapterId, 2);
  EXPECT_EQ(box->sectionId, 7);
  EXPECT_EQ(box->award, 11);

  // modelExtra is kept unshifted: 48 is 0x30, and with element 0x0A it makes 3A.
  Rec<Role> role = New<Role>();
  role->modelExtra = 48;
  role->element = 10;
  EXPECT_EQ(Unhex(Written(role)).back(), 0x3A);
}

TEST(Records, AFieldThatHidesOneOfTheBaseTravelsBesideIt) {
  Rec<PvpPlayer> p = New<PvpPlayer>();
  p->name = "own";
  p->PlayerBase::name = "base";
  // The 53 characters are 18 bytes in hex. The base's name comes before the record's own.
  EXPECT_EQ(Written(p).substr(0, 53), "01 00 00 00 00 00 00 00 00 04 62 61 73 65 03 6F 77 6E");
  EXPECT_EQ(p->Text("name"), "own");
  EXPECT_EQ(p->Text("PlayerBase.name"), "base");
}

TEST(Records, ThoseWithAShapeOfTheirOwn) {
  Rec<ServerConfig> config = New<ServerConfig>();
  config->dict = {{"a", std::string("\0\1", 2)}, {"b", ""}};
  EXPECT_EQ(Written(config), "01 02 00 00 00 01 61 02 00 01 01 62 00");
  EXPECT_EQ(Read<Rec<ServerConfig>>(Written(config))->dict, config->dict);

  auto score = Read<Rec<ScoreInfo>>("01 01 61 07000000 01 01 62 01 00 08000000 00 00");
  EXPECT_EQ(score->list[0], "b");
  EXPECT_EQ(score->si->score, 8);
  // This record is only read; writing it gives the presence byte and no fields.
  EXPECT_EQ(Written(score), "01");
}

TEST(List, KeepsWhatItHoldsThroughEveryChange) {
  List<std::string> texts{"a long text that needs memory of its own", "b", "c"};
  // Inserts an element of the list into the list itself, and then adds the list to itself. The
  // long text has memory of its own, so a source moved or freed too early would show.
  texts.insert(texts.begin() + 1, texts[0]);
  texts.Add(texts);
  EXPECT_EQ(texts.size(), 8);
  EXPECT_EQ(texts.RemoveIf([](const std::string& t) { return t.size() > 1; }), 4);
  EXPECT_EQ(texts, (List<std::string>{"b", "c", "b", "c"}));
  EXPECT_TRUE(texts.Remove("c"));
  texts.erase(texts.begin());
  EXPECT_EQ(texts, (List<std::string>{"b", "c"}));
  EXPECT_THROW(texts[2], std::out_of_range);

  // Copying a list copies the references, so both lists hold the same Pack.
  List<Pack> packs{New<Pack>()}, same = packs;
  same[0]->goodsCount = 3;
  EXPECT_EQ(packs[0]->goodsCount, 3);
}
}  // namespace
