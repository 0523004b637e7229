/*
 * Sends records through the XML writer and reader, plain and encrypted, and expects them back
 * unchanged. It also fixes what fails loudly, such as a wrong root or a path out of the folder,
 * against what is merely empty, a document that the archive lacks.
 */
#include "config/AES.h"
#include "config/DbUtil.h"
#include "config/XmlUtils.h"
#include "engine/TemporaryFolder.h"
#include "Stepped.h"

namespace {
struct FileData {
  std::string path;
  int size = 0;
  std::vector<std::string> labels;
  static constexpr const char* kXml = "FileData";
  // Names the fields for the XML code; one left out here would not come back, and the comparison
  // below would tell.
  void Fields(auto&& field) { field("path", path), field("size", size), field("labels", labels); }
  bool operator==(const FileData&) const = default;
};
using FileList = std::vector<FileData>;
// Chosen to strain the format: markup characters, text beyond ASCII, an empty string within a
// list, a negative number and an empty list.
const FileList files{{"a <&> 糖", 5, {"x", ""}}, {"b", -1, {}}};

struct Xml : TemporaryFolder {
  void TearDown() override { Loop::Reset(); }
};

TEST_F(Xml, DocumentsComeBackPlainVersionedAndEncrypted) {
  XmlUtils::SaveByPath("Data/list", files, {"26.3", false});
  XmlVersion version;
  EXPECT_EQ(XmlUtils::Load<FileList>("Data/list.xml", version), files);
  EXPECT_EQ(version.version, "26.3");
  EXPECT_FALSE(version.isMultiple);

  XmlUtils::AESSave("secret", files);
  std::string bytes = *Files::Private().Read("secret.xml");
  EXPECT_EQ(bytes.size() % 16, 0);
  EXPECT_EQ(bytes.find("FileData"), std::string::npos);
  EXPECT_EQ(XmlUtils::AESLoad<FileList>("secret"), files);

  // Encrypted bytes are no XML, and the next line asks for a list of another type: both throw and
  // give no empty list.
  EXPECT_THROW(XmlUtils::Load<FileList>("secret", version), std::runtime_error);
  EXPECT_THROW(XmlUtils::Load<std::vector<std::string>>("Data/list", version), std::runtime_error);
  EXPECT_THROW(XmlUtils::Save("../outside", files), std::runtime_error);
}

TEST_F(Xml, WhatTheArchiveLacksIsEmpty) {
  DbUtil::SetArchive({{"AssetBundles.xml", "<ArrayOfString><string>a</string><string>b</string></ArrayOfString>"}});
  using Names = std::vector<std::string>;
  EXPECT_EQ(XmlUtils::Load<Names>("AssetBundles"), (Names{"a", "b"}));
  EXPECT_EQ(XmlUtils::Load<Names>("Other"), Names{});
}

TEST_F(Xml, CiphersGiveBackTheirBytes) {
  for (size_t length : {0, 15, 16, 17}) {
    std::string bytes(length, 'a'), hidden = AES::AESEncrypt(bytes);
    // Padding is added even to full blocks: 0 and 15 bytes become 16, while 16 and 17 become 32.
    EXPECT_EQ(hidden.size(), 16 * (length / 16 + 1));
    EXPECT_EQ(AES::AESDecrypt(hidden), bytes);
    // The same call hides and reveals, so applying it twice must give the bytes back.
    EXPECT_EQ(SimpleEncrypt::Encypt(SimpleEncrypt::Encypt(bytes)), bytes);
  }
  EXPECT_THROW(AES::AESDecrypt("17 bytes are no.."), std::runtime_error);
}
}  // namespace
