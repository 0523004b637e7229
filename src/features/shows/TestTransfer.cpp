/*
 * Writes a small fixed dictionary to the local store and reads it back under the same key, kHello.
 * Each entry becomes a line such as "aaa:bb34b"; without a save, a message says so.
 */
#include "features/shows/TestTransfer.h"

#include "config/DbUtil.h"
#include "entities/ServerConfig.h"
#include "features/shows/TestScene.h"

static constexpr const char* kHello = "Hello";

void TestTransfer::Start() {
  const Rec<ServerConfig> hello = DbUtil::LoadData<ServerConfig>(kHello);
  if (!hello) return TestScene::Tell("没有存档");
  for (const auto& [key, value] : hello->dict) TestScene::Tell(key + ":" + value);
}

void TestTransfer::Save() {
  auto hello = New<ServerConfig>();
  hello->dict = {{"aaa", "bb34b"}, {"asf", "bbwb"}, {"erg", "werhg"}, {"erh", "refgq"}, {"erwg", "bb1b"}};
  DbUtil::Save(hello, kHello);
  TestScene::Tell("已存档");
}
