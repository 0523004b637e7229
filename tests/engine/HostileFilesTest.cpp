/*
 * Builds small files that unpack or expand to very much, hands them to the readers of pictures,
 * sounds, archives, templates and HTTP replies, and checks that they are refused without much
 * memory being taken. The helpers at the top put the files together byte by byte, and each reader
 * function boils its kind down to a yes or no. The test walks one table of both, with ordinary
 * files among them, so that a reader refusing everything would fail too.
 */
#include "Allocations.h"
#include "engine/draw/Picture.h"
#include "engine/Http.h"
#include "engine/LoopbackServer.h"
#include "engine/Sound.h"
#include "engine/Template.h"
#include "engine/Zip.h"
#include "Stepped.h"

// Small files from outside that would come to gigabytes.
using namespace std::string_literals;

namespace {
std::string Number(uint32_t n, bool highFirst) {
  std::string bytes(4, '\0');
  // Byte i holds the bits from 8 * i up: 38 becomes 26 00 00 00 in hex when low first and 00 00 00
  // 26 when high first.
  for (int i = 0; i < 4; ++i) bytes[highFirst ? 3 - i : i] = static_cast<char>(n >> 8 * i);
  return bytes;
}
std::string LowFirst(uint32_t n) { return Number(n, false); }
std::string HighFirst(uint32_t n) { return Number(n, true); }

// An archive with a file of so many zeros, and what stands in it for them.
std::string Packed(size_t zeros) { return Zip::Pack({{"a", std::string(zeros, '\0')}}); }
std::string Deflated(size_t zeros) {
  const std::string archive = Packed(zeros);
  // The packed bytes begin after the 30 bytes of the local header and the one-letter name, and end
  // where the central directory starts.
  return archive.substr(31, archive.find("PK\x01\x02") - 31);
}

std::string Chunk(const std::string& kind, const std::string& bytes) {
  return HighFirst(static_cast<uint32_t>(bytes.size())) + kind + bytes + "\0\0\0\0"s;  // nobody looks at the checksum
}
// A grey picture.
std::string Png(uint32_t width, uint32_t height, size_t zeros) {
  // 8 bits for each pixel and one filter byte before each row: 2000 × 2000 pixels need 2001 * 2000
  // bytes.
  return "\x89PNG\r\n\x1a\n" + Chunk("IHDR", HighFirst(width) + HighFirst(height) + "\x08\0\0\0\0"s) +
         Chunk("IDAT", "\x78\x01" + Deflated(zeros) + "\0\0\0\0"s) + Chunk("IEND", "");
}
// Two samples.
std::string Wav(uint32_t rate) {
  return "RIFF" + LowFirst(38) + "WAVEfmt " + LowFirst(16) + "\1\0\2\0"s + LowFirst(rate) + LowFirst(rate) +
         "\4\0\x10\0"s + "data" + LowFirst(4) + "\1\0\1\0"s;
}

std::string Repeated(const std::string& text, int times) {
  std::string all;
  for (int i = 0; i < times; ++i) all += text;
  return all;
}

// How each kind of file is read, and whether something comes of it.
bool ReadsPicture(const std::string& file) {
  return !!Picture::Decode({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
}
bool ReadsSound(const std::string& file) { return SoundClip::Load(file) != nullptr; }
bool ReadsArchive(const std::string& file) {
  Zip archive(file);
  return archive.Count() && archive.Read(0);
}
bool ReadsTemplate(const std::string& file) { return Template::Parse(file, "from outside") != nullptr; }
bool ReadsReply(const std::string& file) {
  LoopbackServer server;
  // The line break inside the content type brings in a second header, which has the client unpack
  // the body.
  server.OnRequest(
      [&](const ServerRequest&) { return ServerReply{200, file, "text/plain\r\nContent-Encoding: deflate"}; });
  auto request = Http::Get("http://127.0.0.1:" + std::to_string(server.Port()) + "/");
  for (int i = 0; i < 20000 && !request->Done(); ++i) Loop::Step(0.001);
  return request->Reply().Ok();
}

using HostileFiles = Stepped;

TEST_F(HostileFiles, EndAsDamagedOnesAndTakeNoRoom) {
  // The good archive and the good reply unpack to half of kMuch, so they too must stay under
  // kRoom.
  constexpr size_t kMuch = 100'000'000, kRoom = 150'000'000;
  Template::SetSource([](const std::string& path) -> std::optional<std::string> {
    if (path == "self") return "<object><include template='self'/></object>";
    if (path == "places") return "<object>" + Repeated("<slot/>", 1000) + "</object>";
    // Each letter takes the one before it ten times, from j down to a: nine levels make 10^9
    // objects. The x handed on is ten copies of the one received, so ten characters would become
    // 10^10.
    const std::string next(1, static_cast<char>(path[0] - 1));
    if (next < "a") return "<object name='{x}'/>";
    return "<object>" + Repeated("<include template='" + next + "' x='" + Repeated("{x}", 10) + "'/>", 10) +
           "</object>";
  });
  const struct {
    const char* what;
    bool (*read)(const std::string&);
    std::string file;
    bool good = false;
  } files[] = {
      {"a picture", &ReadsPicture, Png(2000, 2000, 2001 * 2000), true},
      {"a picture of 10000 × 10000", &ReadsPicture, Png(10000, 10000, 10001 * 10000)},
      {"a small picture with far too many pixels", &ReadsPicture, Png(1, 1, kMuch)},
      {"a sound", &ReadsSound, Wav(8000), true},
      {"a sound at a wild rate", &ReadsSound, Wav(0x7fffffff)},
      {"an archive", &ReadsArchive, Packed(50'000'000), true},
      {"an archive with far too much in it", &ReadsArchive, Packed(kMuch)},
      {"a packed reply", &ReadsReply, Deflated(50'000'000), true},
      {"a packed reply that goes on and on", &ReadsReply, Deflated(kMuch)},
      {"parts within parts", &ReadsTemplate, Repeated("<object>", 20000) + Repeated("</object>", 20000)},
      {"a template that takes itself", &ReadsTemplate, "<include template='self'/>"},
      {"a thousand million parts", &ReadsTemplate, "<include template='j' x=''/>"},
      {"a long text in each of a thousand places", &ReadsTemplate,
       "<include template='places'><object name='" + std::string(100'000, 'a') + "'/></include>"},
      {"a text that grows tenfold nine times", &ReadsTemplate, "<include template='j' x='0123456789'/>"},
  };
  for (auto& file : files) {
    SCOPED_TRACE(file.what);
    // Starts after the table is built, so that the zeros packed for it are not counted.
    const Allocations room;
    EXPECT_EQ(file.read(file.file), file.good);
    EXPECT_LT(room.Largest(), kRoom);
  }
  ResetReports();
  Template::SetSource(nullptr);
}
}  // namespace
