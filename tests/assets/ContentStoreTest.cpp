/*
 * Checks how loaded content is shared, kept within limits and renewed from a server. The first
 * fixture steps the frame loop by hand until a load has ended. The second also runs a local HTTP
 * server, whose catalog and replies a test can change before it asks. There Update comes first,
 * since it makes the newer keys known by which a test then downloads or loads. The last test feeds
 * the catalog parser alone.
 */
#include "assets/ContentStore.h"

#include "assets/AddressablesExt.h"
#include "assets/ContentUpdate.h"
#include "assets/RemoteAddressableManager.h"
#include "engine/Content.h"
#include "engine/draw3d/Animator.h"
#include "engine/LoopbackServer.h"
#include "engine/Template.h"
#include "engine/TemporaryFolder.h"
#include "engine/Texts.h"
#include "Stepped.h"

namespace {
using Manager = RemoteAddressableManager;
std::string Model(int id) { return "Assets/RoleModel/M" + std::to_string(id) + ".prefab"; }

struct ContentStoreTest : Stepped {
  // Steps until the load has ended.
  template <class T>
  Handle<T> Loaded(Handle<T> handle) {
    // At most 600 steps, which are 10 seconds of game time. A load that hasn't ended by then fails
    // the test, but the handle is still returned.
    for (int i = 0; i < 600 && !handle->Done(); ++i) Loop::Step(1 / 60.);
    EXPECT_TRUE(handle->Done()) << handle->Key();
    return handle;
  }
};

TEST_F(ContentStoreTest, AThingLivesAsLongAsSomebodyHoldsAShareOrShowsIt) {
  auto first = ContentStore::Load<SceneObject>(Model(12));
  auto second = ContentStore::Load<SceneObject>(Model(12));
  EXPECT_FALSE(first->Done());
  // Only the second handle is waited for; the first must have its result too, because both are
  // shares of one load.
  Loaded(second);
  ASSERT_TRUE(first.Result());
  EXPECT_EQ(first.Result(), second.Result());
  EXPECT_EQ(first.Result()->name, "M12");
  auto shown = first.Result()->Clone(nullptr);

  first->Release();
  EXPECT_FALSE(first->Valid());
  EXPECT_EQ(ContentStore::LoadedCount(), 1);
  // Copying a handle adds no share: the one Release through second also ends sameShare and brings
  // the count to 0.
  Handle<SceneObject> sameShare = second;
  second->Release();
  EXPECT_FALSE(sameShare->Valid());
  EXPECT_EQ(ContentStore::LoadedCount(), 0);
  // The clone keeps its animations although the store no longer counts anything as loaded.
  EXPECT_TRUE(shown->Get<Animator>()->Has("f_Idle"));
}

TEST_F(ContentStoreTest, WhatTheCatalogLacksEndsWithoutAResult) {
  for (auto key : {"Assets/RoleModel/M12S99.prefab", "Animator/M12base", "NO_SUCH_KEY"}) {  // the second is no object
    auto handle = Loaded(ContentStore::Load<SceneObject>(key));
    // A load that finds nothing still ends with a valid handle; only its result is empty.
    EXPECT_TRUE(handle->Valid()) << key;
    EXPECT_FALSE(handle.Result()) << key;
  }
  for (auto key : {"Res/bundle/Icos/Props/4711.png", "Res/Icos/Charge/13.png", "Res/bundle/Icos/Boss/1021.png"})
    EXPECT_TRUE(ContentStore::Has<Texture>(key)) << key;
  EXPECT_TRUE(ContentStore::Has<SceneObject>("MainBg/MainUI1.prefab"));  // a template's key has this ending or not
  EXPECT_FALSE(ContentStore::Has<Texture>("Res/bundle/BigBackground/Nowhere/3.png"));
}

TEST_F(ContentStoreTest, TheDevicesTierLimitsWhatStaysLoaded) {
  Manager::Current() = Manager::Low;  // 3 big shows
  for (int id = 1; id <= 8; ++id) {
    Manager::AddCharactorBigShow(Model(id), Loaded(ContentStore::Load<SceneObject>(Model(id))));
    EXPECT_LE(ContentStore::LoadedCount(), 4);
  }
  // Four of the eight stay, one more than the limit of 3: 4 has just gone and 5 is the oldest
  // left.
  EXPECT_FALSE(Manager::FetchGameObjectInCache(Model(4)));
  EXPECT_TRUE(Manager::FetchGameObjectInCache(Model(5)));

  // A hit makes it the newest; a second share of it waits in the list for its turn.
  auto again = Manager::AddCharactorBigShow(Model(5), Loaded(ContentStore::Load<SceneObject>(Model(5))));
  // Five entries but four loaded things, as model 5 is now listed twice.
  EXPECT_EQ(Manager::kept->remoteCharactorForBigShow.size(), 5u);
  EXPECT_EQ(again->name, Model(5));
  EXPECT_EQ(ContentStore::LoadedCount(), 4);

  // Of effects (5) the oldest goes, and no other with it.
  for (int id = 11; id <= 18; ++id) Manager::AddSkill(Model(id), Loaded(ContentStore::Load<SceneObject>(Model(id))));
  // Here, too, one more than the limit stays: six effects, 13 to 18.
  for (int id = 11; id <= 18; ++id)
    EXPECT_EQ(static_cast<bool>(Manager::FetchGameObjectInCache(Model(id))), id > 12) << id;
}

TEST_F(ContentStoreTest, TheMainTeamsCostumesAreSpared) {
  Manager::Current() = Manager::ExLow;
  // These are added without waiting for their loads; the test counts entries of the list, not
  // loaded things.
  for (int id = 1; id <= 7; ++id) Manager::AddCharactorSuit(Model(id), ContentStore::Load<SceneObject>(Model(id)));
  for (int id = 1; id <= 3; ++id) Manager::kept->permitCacheForMainTeam.insert(Model(id));
  auto& suits = Manager::kept->remoteCharactorForSuit;
  Manager::AddCharactorSuit(Model(8), ContentStore::Load<SceneObject>(Model(8)));
  EXPECT_EQ(suits.size(), 8u);  // three were looked at, none went
  Manager::AddCharactorSuit(Model(9), ContentStore::Load<SceneObject>(Model(9)));
  EXPECT_EQ(suits.size(), 8u);
  // Models 1 to 3 left the front of the list without being dropped. Adding 9 therefore met 4 first
  // and dropped it, which makes 5 the oldest.
  EXPECT_EQ(suits.front()->name, Model(5));
}

// A content server with a newer catalog.
struct ContentUpdateTest : TemporaryFolder {
  // Must stand before address, whose initialiser asks it for the port: members are initialised in
  // the order of their declaration.
  LoopbackServer server;
  std::string address = "http://127.0.0.1:" + std::to_string(server.Port()) + "/";
  // The child "new" marks the server's form of a template; the tests tell by it which form was
  // read.
  std::string file = "<object name=\"x\"><object name=\"new\"/></object>", catalog;
  std::vector<std::string> asked;
  bool damaged = false;

  static void ShipNothing() { ContentUpdate::SetShipped(Catalog::Parse(R"({"files":[],"entries":[]})")); }
  void SetUp() override {
    Loop::Reset();
    ShipNothing();
    // One file with its size and MD5, and two keys that both refer to it by index 0. Its bytes
    // must therefore count once, though there are two keys.
    catalog = R"({"files":[["templates/New/Panel.xml",)" + std::to_string(file.size()) + ",\"" + Texts::Md5(file) +
              R"("]],"entries":[["template","New/Panel",[0],[]],["template","New/Same",[0],[]]]})";
    server.OnRequest([this](const ServerRequest& r) -> ServerReply {
      asked.push_back(r.path);
      // Computed on each request, so a test may still change the catalog before it calls Update.
      if (r.path == "/version/catalog.hash") return {200, Texts::Md5(catalog) + "\n"};
      if (r.path == "/version/catalog.json") return {200, catalog};
      // The damaged reply is also a 200, so the status doesn't give it away; only the bytes differ
      // from what the catalog tells.
      if (r.path.starts_with("/files/templates/")) return {200, damaged ? "<html>log in first" : file};
      return {404, ""};
    });
    AddressablesExt::SetCustomAddress(address + "files/", address + "version/");
  }
  void TearDown() override { Loop::Reset(); }
  template <class T>
  T Wait(T task, std::function<bool()> done) {
    // The server needs real time besides game time, so each step also sleeps: 3000 rounds are 50
    // seconds for the loop but may be little more than 0.6 seconds on the clock.
    for (int i = 0; i < 3000 && !done(); ++i) Loop::Step(1 / 60.), usleep(200);
    EXPECT_TRUE(done());
    return task;
  }
  Rec<ContentTask> Done(Rec<ContentTask> task) {
    return Wait(task, [task] { return task->done; });
  }
  void Update() {
    auto check = Done(ContentUpdate::CheckForUpdates());
    // ASSERT_EQ leaves only this helper when it fails; the test that called it goes on.
    ASSERT_EQ(check->names.size(), 1u) << check->error;
    EXPECT_EQ(Done(ContentUpdate::UpdateCatalogs(check->names))->names.size(), 2u);
  }
};

TEST_F(ContentUpdateTest, ANewerCatalogBringsItsFilesOnceAndTheyStay) {
  Update();
  const auto keys = ContentUpdate::Keys();
  EXPECT_EQ(ContentUpdate::MissingBytes(keys), static_cast<int64_t>(file.size()));
  auto download = Done(ContentUpdate::Download(keys));
  EXPECT_TRUE(download->Succeeded()) << download->error;
  EXPECT_EQ(download->progress, 1);
  EXPECT_EQ(ContentUpdate::MissingBytes(keys), 0);

  // From here on the server must not be asked again: the load has to use what the download stored.
  const size_t requests = asked.size();
  auto panel = ContentStore::Load<SceneObject>("New/Panel");
  Wait(panel, [&] { return panel->Done(); });
  ASSERT_TRUE(panel.Result());
  EXPECT_TRUE(panel.Result()->Child("new"));
  EXPECT_EQ(asked.size(), requests);

  // The next start knows it without asking, until the cache is deleted.
  panel = nullptr;
  Loop::Reset();
  ShipNothing();
  EXPECT_TRUE(ContentStore::Has<SceneObject>("New/Panel"));
  // Both the stored files and what was already read from them have to go before Has answers no.
  Files::Private().Delete(ContentUpdate::kFolder);
  ContentUpdate::Forget();
  EXPECT_FALSE(ContentStore::Has<SceneObject>("New/Panel"));
}

TEST_F(ContentUpdateTest, ATemplateThatWasReadBeforeItsNewerFormCameIsReadAgain) {
  const std::string known = "effects/sparkle";
  // Renames the key and the file's path alike. Size and MD5 stay right, because the server sends
  // the same file for any path below templates.
  catalog = Texts::Replace(catalog, "New/Panel", known);
  Update();
  // The newer catalog is known by now but its file has not been fetched, so the older form is
  // still what is read.
  EXPECT_FALSE(Template::Load(known)->Child("new"));
  Done(ContentUpdate::Download(ContentUpdate::Keys()));
  EXPECT_TRUE(Template::Load(known)->Child("new"));
}

TEST_F(ContentUpdateTest, AFileThatIsNotWhatTheCatalogTellsIsNeverUsed) {
  Update();
  damaged = true;
  // No Download comes before this, so the load has to fetch the file itself and meets the damaged
  // reply.
  auto panel = ContentStore::Load<SceneObject>("New/Panel");
  Wait(panel, [&] { return panel->Done(); });
  EXPECT_FALSE(panel.Result());
  damaged = false;
  // Neither the wrong bytes nor the failure may be kept: the same key loads as soon as the server
  // sends the right file.
  panel = ContentStore::Load<SceneObject>("New/Panel");
  Wait(panel, [&] { return panel->Done(); });
  EXPECT_TRUE(panel.Result());
}

TEST(CatalogTest, RefusesWhatLeavesTheContentFolder) {
  // Has the length and digits of a real MD5, so that only the path can be the reason for a
  // refusal.
  const std::string hash(32, 'a');
  for (std::string path : {"../x", "/etc/passwd", "a/../../x"})
    EXPECT_FALSE(Catalog::Parse(R"({"files":[[")" + path + R"(",1,")" + hash + R"("]],"entries":[]})")) << path;
  // The other way round: the path is harmless and the hash is what leads out of the folder.
  EXPECT_FALSE(Catalog::Parse(R"({"files":[["x",1,"../secret"]],"entries":[]})"));
  EXPECT_FALSE(Catalog::Parse("<html>"));
  // This test has no Stepped fixture, and reports left here could be counted against a later test
  // that expects none.
  ResetReports();
}
}  // namespace
