/*
 * Pins down how texts are made and read: numbers through patterns, formats, parsing, lengths,
 * codings and encryption. The tests compare literal inputs with literal results. Malformed input
 * shows up as an empty result, a fallback or the text left as it was, so callers need no exception
 * handling.
 */
#include "engine/Texts.h"

#include <gtest/gtest.h>

namespace {
TEST(Texts, NumbersByPatterns) {
  struct {
    Texts::Value value;
    const char *pattern, *text;
  } cases[] = {
      {0.1f, "", "0.1"},
      {1e9f, "", "1000000000"},
      {-0.0, "", "0"},
      {1.2345f, "0.##", "1.23"},
      {99.9999f, "0.##", "100"},
      {150.0f, "0.##", "150"},
      {1.2345679f, "0.###", "1.235"},
      {1.005, "0.##", "1.01"},
      {7, "00", "07"},
      {-7, "00", "-07"},
      {123, "D2", "123"},
      {2.5f, "f2", "2.50"},
      {1234567, "#,##0", "1,234,567"},
      {-0.001, "0.##", "0"},
      {0.5, "#.0", ".5"},
      {int64_t{-9223372036854775807}, "", "-9223372036854775807"},
      {"text", "00", "text"},
      {999.996, "N2", "1,000.00"},
  };
  for (auto& c : cases) EXPECT_EQ(Texts::Number(c.value, c.pattern), c.text) << c.pattern;
}

TEST(Texts, FormatsTolerateWhatIsWrong) {
  EXPECT_EQ(Texts::Format("{0:00}:{1:00}", 1, 5), "01:05");
  // A place whose argument is missing vanishes, whereas a mark that is no valid place stays as
  // written.
  EXPECT_EQ(Texts::Format("{0}天{1:D2}", 3), "3天");
  EXPECT_EQ(Texts::Format("{{0}} {x} {0", 3), "{0} {x} {0");
  EXPECT_EQ(Texts::Format("{0} {-1} {99999999999}", "a"), "a {-1} {99999999999}");
  EXPECT_EQ(Texts::RoundHalfEven(2.5), 2);
  EXPECT_EQ(Texts::RoundHalfEven(3.5), 4);
}

TEST(Texts, ParsingNeverThrows) {
  EXPECT_EQ(Texts::Parse<int>(" +12 "), 12);
  for (const char* wrong : {"", " ", "12a", "1.5", "99999999999", "+-1"})
    EXPECT_FALSE(Texts::Parse<int>(wrong)) << wrong;
  EXPECT_EQ(Texts::Parse<float>("-1.5e2"), -150);
  EXPECT_EQ(Texts::Parse<bool>(" TRUE"), true);
  EXPECT_EQ(Texts::ParseOr<int64_t>("x", 5), 5);
  // The x counts as 0 and the last semicolon adds no row, while Split below keeps empty pieces.
  EXPECT_EQ(Texts::IntRows("1,2,3;4,x;"), (std::vector<std::vector<int>>{{1, 2, 3}, {4, 0}}));
  EXPECT_EQ(Texts::Split("a||b|", "|"), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(Texts::Words("\r\na\nb", "\r\n"), (std::vector<std::string>{"a", "b"}));
  EXPECT_EQ(Texts::Replace("aXbX", "X", "XX"), "aXXbXX");
}

TEST(Texts, LengthsCountUtf16Units) {
  std::string text = "a名😀b";
  // The emoji takes a surrogate pair, so the units are 1 + 1 + 2 + 1.
  EXPECT_EQ(Texts::Length(text), 5u);
  EXPECT_EQ(Texts::Part(text, 0, 3), "a名") << "no half character";
  EXPECT_EQ(Texts::Part(text, 2, 2), "😀");
  EXPECT_EQ(Texts::Part(text, 4), "b");
  EXPECT_EQ(Texts::Part(text, 9), "");
  EXPECT_EQ(Texts::ToUtf8(Texts::ToUtf16(text)), text);
  // Both bytes of the cut-off character and both of the overlong one become a replacement
  // character of their own; the x survives.
  EXPECT_EQ(Texts::ToUtf16("\xE5\x90x\xC0\xAF"), u"\uFFFD\uFFFDx\uFFFD\uFFFD") << "broken bytes";
}

TEST(Texts, Codings) {
  EXPECT_EQ(Texts::Md5("名"), "4f8ca95e7b8ed340400a6e2be1265287");
  for (const char* text : {"", "a", "ab", "abc", "abcd"}) EXPECT_EQ(Texts::FromBase64(Texts::ToBase64(text)), text);
  EXPECT_EQ(Texts::ToBase64("ab"), "YWI=");
  for (const char* wrong : {"YWI", "Y=I=", "Y?I=", "===="}) EXPECT_FALSE(Texts::FromBase64(wrong)) << wrong;
  EXPECT_EQ(Texts::ToUrl("a b&名"), "a%20b%26%E5%90%8D");
  EXPECT_EQ(Texts::FromUrl("a+b%26%E5%90%8d%zz%4"), "a b&名%zz%4");
}

TEST(Texts, EncryptionPadsAndNoticesOtherKeys) {
  std::string key = "0123456789abcdef", start(16, '\1');
  for (size_t size : {0, 15, 16, 17}) {
    std::string bytes(size, 'x');
    auto secret = Texts::Encrypt(bytes, key, start);
    ASSERT_TRUE(secret);
    // Padding adds at least one byte: 15 bytes still give 16, but 16 give 32.
    EXPECT_EQ(secret->size(), 16 * (size / 16 + 1));
    EXPECT_EQ(Texts::Decrypt(*secret, key, start), bytes);
  }
  EXPECT_FALSE(Texts::Decrypt(std::string(17, 'x'), key, start));
  EXPECT_FALSE(Texts::Decrypt(*Texts::Encrypt("hello", key, start), "another key 1234", start));
  EXPECT_FALSE(Texts::Encrypt("", "short", start));
}
}  // namespace
