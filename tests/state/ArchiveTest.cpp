/*
 * Lets a client fetch its configuration archive and web pictures from an HTTP server on this
 * machine, and checks what it keeps, refuses and fetches again. A test sets the reply, runs Load,
 * and reads the result from DbUtil, the number of requests and the question the player was asked.
 * Restart begins a new run of the client while the server, its reply and the count of requests
 * live on, so a request that is missing after it means that the cache was used.
 */
#include "config/DbUtil.h"
#include "engine/LoopbackServer.h"
#include "engine/TemporaryFolder.h"
#include "engine/Texts.h"
#include "engine/Zip.h"
#include "state/DbArchive.h"
#include "state/DbImages.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "Stepped.h"

namespace {
struct Seen {
  // The question is recorded and its callback kept, not run, so the test decides when the player
  // agrees.
  int asked = 0;
  std::string question;
  Callback<> onOk;
};
PerRun<Seen> seen;

// A client that fetches its archive from a server on this machine.
struct Archive : TemporaryFolder {
  LoopbackServer server;
  ServerReply reply;
  int requests = 0;

  void SetUp() override {
    Restart();
    // Returns a copy of the reply as it stands at the request, so a change applies from the next
    // request on.
    server.OnRequest([this](const ServerRequest&) { return ++requests, reply; });
    // Three entries, but the folder itself is no file: two are expected after loading.
    reply.body = Zip::Pack({{"tips.txt", "甜"}, {"folder/", ""}, {"a/b.xml", std::string(5000, 'x')}});
  }
  void TearDown() override { Loop::Reset(); }

  // As the program does anew each time it is started.
  void Restart() {
    Loop::Reset();
    Global->xmlFile = "http://127.0.0.1:" + std::to_string(server.Port()) + "/content/config-7.zip";
    Hooks::AskOk.Set([](const std::string& text, Callback<> onOk) { *seen = {seen->asked + 1, text, onOk}; });
  }
  void Load() {
    // The end of the routine is not yet success, since it also ends after a bad archive. Callers
    // look at xmlLoadFinish.
    auto run = PersistInstance::Instance().StartRoutine(DbUtil::LoadXmlZips());
    for (int i = 0; i < 5000 && run->Running(); ++i) Loop::Step(1 / 60.);
    ASSERT_FALSE(run->Running());
  }
};

TEST_F(Archive, IsFetchedOnceAndThenTakenFromTheCache) {
  Load();
  EXPECT_TRUE(DbUtil::xmlLoadFinish());
  EXPECT_EQ(DbUtil::LoadText("tips.txt"), "甜");
  EXPECT_EQ(DbUtil::xmlBytes().size(), 2);
  Restart();
  EXPECT_FALSE(DbUtil::xmlLoadFinish());
  Load();
  EXPECT_EQ(requests, 1);
  EXPECT_EQ(DbUtil::xmlBytes().at("a/b.xml").size(), 5000);
}

// A login page of a hotspot, half an archive, or one without content must not become the configuration.
TEST_F(Archive, WhatIsNoWholeArchiveIsFetchedAgainOnceThePlayerSaysSo) {
  std::string whole = reply.body;
  std::string spoiled = whole;
  // The text has to lie uncompressed in the archive for find to hit it. One changed bit leaves
  // length and structure as they were.
  spoiled[spoiled.find("甜")] ^= 1;  // its checksum tells
  for (const std::string& body : {std::string("<html>Welcome</html>"), whole.substr(0, whole.size() / 2), spoiled,
                                  Zip::Pack({}), std::string()}) {
    reply.body = body;
    Load();
    EXPECT_FALSE(DbUtil::xmlLoadFinish());
    EXPECT_EQ(seen->question, "获取服务器配置信息失败，请重试");
    // Nothing of a bad download may stay in the cache, where the next start would take it for the
    // real one.
    EXPECT_TRUE(Files::Private().List("ResNew").empty());
  }
  reply.body = whole;
  reply.status = 500;
  Load();
  reply.status = 200;
  reply.cutAfter = whole.size() / 2;  // the connection breaks
  Load();
  // Five bodies, one status 500 and one broken connection: 5 + 1 + 1 = 7.
  EXPECT_EQ(seen->asked, 7);
  reply.cutAfter = std::string::npos;
  // No further Load: the player's consent alone must start the fetching again.
  seen->onOk();
  for (int i = 0; i < 5000 && !DbUtil::xmlLoadFinish(); ++i) Loop::Step(1 / 60.);
  EXPECT_TRUE(DbUtil::xmlLoadFinish());
}

TEST_F(Archive, CacheCutShortIsFetchedAgain) {
  Load();
  std::string file = Files::Private().List("ResNew").at(0);
  std::string bytes = *Files::Private().Read(file);
  // Without its last 100 bytes the cached file is no whole archive, so a second request is due,
  // which also restores the file.
  ASSERT_TRUE(Files::Private().Write(file, bytes.substr(0, bytes.size() - 100)));
  Restart();
  Load();
  EXPECT_EQ(requests, 2);
  EXPECT_TRUE(DbUtil::xmlLoadFinish());
  EXPECT_EQ(Files::Private().Read(file), bytes);
}

TEST_F(Archive, LoadsWithoutItsCacheAndWithoutHostileNames) {
  ASSERT_TRUE(Files::Private().Write("ResNew", "a file where the folder belongs"));
  // Names that climb out of the folder or start at the root are dropped, while the good entry
  // beside them still loads.
  reply.body = Zip::Pack({{"../../outside", "x"}, {"/etc/passwd", "x"}, {"good.txt", "x"}});
  Load();
  EXPECT_EQ(DbUtil::xmlBytes().size(), 1);
  EXPECT_EQ(ReportCount(), 3);  // two names, one cache
}

TEST_F(Archive, WebPicturesAreKept) {
  Picture dot(2, 1);
  auto png = dot.EncodePng();
  reply.body = {png.begin(), png.end()};
  std::string address = "http://127.0.0.1:" + std::to_string(server.Port()) + "/dot.png";
  auto load = [&] {
    static int width;
    // Here -1 means no answer yet, 0 no picture, and 2 the width of the picture sent.
    width = -1;
    EXPECT_TRUE(DbUtil::LoadWebTexture(address, [](const Rec<Texture>& t) { width = t ? t->Width() : 0; }));
    for (int i = 0; i < 5000 && width < 0; ++i) Loop::Step(1 / 60.);
    return width;
  };
  EXPECT_EQ(load(), 2);
  EXPECT_EQ(load(), 2);
  EXPECT_EQ(requests, 1);
  // The cached file is named by the MD5 of its address. Damaged content must not be shown or end
  // in a failure.
  ASSERT_TRUE(Files::Private().Write("Download/" + Texts::Md5(address), "damaged"));
  EXPECT_EQ(load(), 2);
  reply.status = 404;
  // Another address has no cached file, so this time the 404 comes through.
  address += "?other";
  EXPECT_EQ(load(), 0);
}
}  // namespace
