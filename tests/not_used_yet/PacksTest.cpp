/*
 * Tests how packs and bundles are fetched, unpacked and found again, using a web server on the
 * loopback address and a temporary folder. The server answers from the files map and notes the
 * paths in asked, while callbacks of the downloaders append their texts to told. Unpack and
 * Bundles each place a file on the server, start a download and let Work step the Loop until it
 * should be done. The tests then compare told, asked and the files left in the private folder.
 */
#include "config/AES.h"
#include "engine/LoopbackServer.h"
#include "engine/Report.h"
#include "engine/TemporaryFolder.h"
#include "engine/Zip.h"
#include "entities/ResEntry.h"
#include "entities/ResEntryInfo.h"
#include "not_used_yet/ABS.h"
#include "not_used_yet/AssetBundleDownload.h"
#include "not_used_yet/FileHelper.h"
#include "not_used_yet/ResDownloader.h"
#include "not_used_yet/ZipUtils.h"
#include "state/PersistInstance.h"
#include "Stepped.h"

namespace {
struct PacksTest : TemporaryFolder {
  LoopbackServer server;
  // Has to be declared after server, whose port it reads while the fixture is being built.
  std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  std::map<std::string, std::string> files;
  std::vector<std::string> asked, told;

  void SetUp() override {
    Loop::Reset();
    // The map is searched when a request arrives, so tests may fill it after SetUp; an unknown
    // path gets a 404.
    server.OnRequest([this](const ServerRequest& r) -> ServerReply {
      asked.push_back(r.path);
      auto file = files.find(r.path);
      return file == files.end() ? ServerReply{404, ""} : ServerReply{200, file->second};
    });
  }
  void TearDown() override { Loop::Reset(); }
  void Work() {
    // Gives 2.5 seconds of loop time and at least 45 milliseconds of real time, which the real
    // sockets need.
    for (int i = 0; i < 150; ++i) Loop::Step(1 / 60.), usleep(300);
  }

  void Unpack(const std::string& pack) {
    files["/p0.zip"] = pack;
    auto list = New<ResEntryInfo>();
    auto entry = New<ResEntry>();
    entry->key = "p0.zip", entry->url = address + "/p0.zip";
    list->resEntrieList = {entry};
    auto downloader = New<ResDownloader>();
    // One function serves all three callbacks, so told shows progress, end and errors in the order
    // they came.
    downloader->OnDownloadChange = downloader->OnFinishDownload =
        downloader->OnError = [this](std::string text) { told.push_back(text); };
    downloader->StartDownload(&PersistInstance::Instance(), list);
    Work();
  }
  std::string Bundles(const std::string& manifest) {
    files["/m.xml"] = manifest;
    // Cleared so that the counts and the last text belong to this run alone.
    asked.clear(), told.clear();
    auto download = New<AssetBundleDownload>("m", address);
    download->OnStartDownload = download->OnFinishDownload = download->OnDownloadChange = download->OnError =
        [this](std::string text, int number) { told.push_back(text + " " + std::to_string(number)); };
    download->StartDownload(&PersistInstance::Instance());
    Work();
    // An empty result means that no callback came at all.
    return told.empty() ? "" : told.back();
  }
};

TEST_F(PacksTest, APackIsUnpackedBesideItself) {
  Unpack(Zip::Pack({{"Res/a.txt", "a"}, {"Res/b/c.txt", "c"}}));
  EXPECT_EQ(told, (std::vector<std::string>{"正在下载：1/1", "正在解压：1/1", "已完成：1/1", "下载完成"}));
  // The downloaded pack is not in the list: only what it held remains.
  EXPECT_EQ(Files::Private().List(), (std::vector<std::string>{"Res/a.txt", "Res/b/c.txt"}));
}

TEST_F(PacksTest, APackCannotWriteOutsideItsFolder) {
  Unpack(Zip::Pack({{"../outside.txt", "x"}}));
  // The finishing text must not come last, and nothing may appear one level above the folder.
  EXPECT_NE(told.back(), "下载完成");
  EXPECT_FALSE(std::filesystem::exists(Path() + "/../outside.txt"));
  ResetReports();
}

// What the makers of packs spread over several comes out of them again.
TEST_F(PacksTest, PacksAreMadeAndUnpacked) {
  const std::map<std::string, std::string> made = {{"a", "1"}, {"b", "22"}, {"c", "333"}, {"d", ""}, {"e", "55555"}};
  // Writes the files, lets make pack them, unpacks every pack and compares the whole. The string
  // it returns has one digit for each pack, the number of files inside.
  const auto packs = [&](const std::string& folder, const std::function<void()>& make) {
    for (auto& [name, text] : made) EXPECT_TRUE(Files::Private().Write(folder + "/" + name, text));
    make();
    std::string sizes;
    std::map<std::string, std::string> unpacked;
    // Ends at the first number without a pack, so a gap in the numbering would lose files and fail
    // the comparison.
    for (int i = 0; auto pack = Files::Private().Read(fmt::format("{}/p{}.zip", folder, i)); ++i) {
      sizes += std::to_string(Zip(*pack).Count());
      ZipUtils::UnZip(fmt::format("{}/p{}.zip", folder, i), "again");
    }
    for (auto& name : Files::Private().List(folder + "/again"))
      unpacked[name.substr(name.rfind('/') + 1)] = *Files::Private().Read(name);
    EXPECT_EQ(unpacked, made);
    return sizes;
  };
  // Five files come out as a pack of two and a pack of three.
  EXPECT_EQ(packs("count", [] { ZipUtils::Zip("count", 2); }), "23");
  // The lengths are 1, 2, 3, 0 and 5. The result fits packs that close once they hold three bytes:
  // 1 + 2, then 3, then 0 + 5.
  EXPECT_EQ(packs("size", [] { ZipUtils::ZipBySize("size", 3); }), "212");
}

TEST_F(PacksTest, SmallFilesAreKeptAndFoundAgain) {
  // The second call adds a line instead of replacing the first.
  FileHelper::CreateFile("notes/log", "one"), FileHelper::CreateFile("notes/log", "two");
  EXPECT_EQ(FileHelper::LoadFile("notes/log"), (std::vector<std::string>{"one", "two"}));
  EXPECT_EQ(FileHelper::LoadFile("notes/none").size(), 0u);
  EXPECT_TRUE(FileHelper::CreateassetbundleFile("notes/large", std::string(3000, 'x')));
  EXPECT_FALSE(FileHelper::CreateassetbundleFile("notes/large", "other")) << "it stays";
  // 3000 bytes and the short log come to a little under 3 KiB, and the size is rounded down.
  EXPECT_EQ(FileHelper::GetAllFileSize("notes"), 2) << "KiB";

  files["/new"] = "new";
  FileHelper::loadassetbundle(address + "/new", "notes/new",
                              [this](bool there) { told.push_back(there ? "there" : "no"); });
  FileHelper::loadassetbundle(address + "/none", "notes/none",
                              [this](bool there) { told.push_back(there ? "there" : "no"); });
  Work();
  // The two downloads run side by side and may end in either order.
  std::ranges::sort(told);
  EXPECT_EQ(told, (std::vector<std::string>{"no", "there"}));
  EXPECT_EQ(Files::Private().Read("notes/new"), "new");

  EXPECT_FALSE(ToolFile::CheckConfigUpdateExists("settings"));
  EXPECT_TRUE(ToolFile::SaveFileInLocal("newer", ToolFile::GetConfigXml("settings")));
  // A saved file takes precedence over the one that came with the program.
  EXPECT_EQ(ToolFile::LoadConfigXmlOrBase("settings"), "newer");
}

TEST_F(PacksTest, BundlesFollowTheManifest) {
  // The version is carried in an attribute of the root, and only the second file name varies.
  auto manifest = [](const char* version, const char* second) {
    return std::string(R"(<ArrayOfFileData xmlns:v=")") + version + R"(" xmlns:multiple="True"><FileData><id>1</id>)" +
           "<fileName>one</fileName></FileData><FileData><id>2</id><fileName>" + second +
           "</fileName></FileData></ArrayOfFileData>";
  };
  files["/one.assetbundle"] = files["/two.assetbundle"] =
      AES::AESEncrypt(Zip::Pack({{"x.xml", "<object name=\"inside\"/>"}}));
  EXPECT_EQ(Bundles(manifest("1", "two")), "已经下载完 2");
  // The manifest and two bundles.
  EXPECT_EQ(asked.size(), 3u);
  EXPECT_EQ(Bundles(manifest("1", "two")), "本地资源完整，不用下载 0");
  // A missing bundle is noticed although the version in the manifest is unchanged.
  Files::Private().Delete("Data/two.assetbundle");
  EXPECT_EQ(Bundles(manifest("1", "two")), "已经下载完 2");

  ABS::debug() = false;
  std::string loaded;
  ABS::OnLoaded() = [&](std::string name, bool ok, std::string text) { loaded = name + text; };
  New<ABS>()->StartLoadRes("m", &PersistInstance::Instance());
  Work();
  EXPECT_EQ(loaded, "m加载成功了");
  // The resource is asked for as "X" while the pack holds x.xml, so neither case nor ending
  // matters.
  EXPECT_EQ(As<SceneObject>(ABS::GetRes("two", "X"))->name, "inside");

  // The second name climbs out of the folder. Even under a new version no callback comes, and the
  // bundle fetched earlier stays.
  EXPECT_EQ(Bundles(manifest("2", "../../outside")), "");  // refused whole
  EXPECT_TRUE(Files::Private().Exists("Data/one.assetbundle"));
  ResetReports();
}
}  // namespace
