/*
 * Works through the packs that aren't done, one at a time, as a routine on the caller's component.
 * Each pack is fetched or read from the shipped files, written to the private folder, unpacked
 * there, deleted and marked done. The routine shares fetching_, request_ and zu_ with
 * ProgressIndicator, which may be asked at any frame in between.
 */
#include "not_used_yet/ResDownloader.h"

#include <algorithm>

#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/Files.h"
#include "entities/ResEntry.h"
#include "entities/ResEntryInfo.h"
#include "net/Log.h"

void ResDownloader::Start(Ref<Component> b, Rec<ResEntryInfo> info, bool shipped) {
  rei = std::move(info);
  // Without a component nothing runs, and none of the callbacks is called.
  if (b) b->StartRoutine(All(b, shipped));
}

Routine ResDownloader::All(Ref<Component> b, bool shipped) {
  std::vector<Rec<ResEntry>> packs;
  // Counts cover only what is left: with 2 of 5 packs done, the first text says 1/3.
  for (auto& entry : rei->resEntrieList)
    if (!entry->done) packs.push_back(entry);
  total_ = static_cast<int>(packs.size()), number_ = 0;
  for (auto pack : packs) {
    ++number_;
    OnDownloadChange("正在下载：" + Counts());
    fetching_ = true;
    std::string error;
    std::optional<std::string> bytes;
    if (shipped) {
      co_await NextFrame();
      OnDownloadChange("正在解压:  " + Counts() + "(不消耗流量)");
      bytes = Content::ReadShipped("LocalRes/" + pack->key);
      if (!bytes) error = "no file LocalRes/" + pack->key;
    } else {
      request_ = Http::Get(pack->url);
      while (!request_->Done()) co_await NextFrame();
      const HttpReply& reply = request_->Reply();
      // A reply without an error text gives its status, such as "HTTP 404".
      if (reply.Ok()) bytes = reply.body;
      else error = reply.error.empty() ? "HTTP " + std::to_string(reply.status) : reply.error;
    }
    // An empty error means that bytes holds the pack, so it may be read here.
    if (error.empty() && !Files::Private().Write(pack->key, *bytes)) error = "cannot write " + pack->key;
    if (!error.empty()) {
      // The pack isn't marked done, so a later start with the same list takes it up again.
      OnError(error);
      if (b) b->StopRoutines();
      co_return;
    }
    if (!shipped) OnDownloadChange("正在解压：" + Counts());
    // From here the progress comes from the unpacker. A new one is made for each pack, because the
    // last one would still stand at its end.
    fetching_ = false;
    zu_ = New<ZipUtils>();
    co_await zu_->UnzipWithStatus(pack->key);
    Files::Private().Delete(pack->key);
    pack->done = true;
    OnDownloadChange(shipped ? "已完成" : "已完成：" + Counts());
    // After each download the login's list is saved, so finished packs aren't lost when the
    // program ends midway. Shipped packs skip this and call SetOver once at the end.
    if (auto login = shipped ? nullptr : Hooks::LoginPacks()) {
      if (!login->resEntrieList.empty())
        Log::b(login->resEntrieList[0]->key + (login->resEntrieList[0]->done ? ",True" : ",False"));
      auto table = New<ConfigFile<ResEntryInfo>>();  // as the login reads it again
      table->list = {login};
      DbUtil::SaveConfig(table);
    }
  }
  ++number_;
  if (shipped) SetOver();
  OnFinishDownload("下载完成");
}

float ResDownloader::ProgressIndicator() const {
  if (!fetching_) return 0.5f + (zu_ ? zu_->Progress() / 2 : 0);
  if (!request_) return 0.01f;
  const auto total = static_cast<float>(request_->Total());
  // With 300 of 1200 bytes received this gives 0.125. A total of 0 gives 0 and avoids the
  // division.
  return total > 0 ? std::min(static_cast<float>(request_->Received()) / total, 1.f) / 2 : 0;
}

void ResDownloader::SetOver() {
  auto table = DbUtil::LoadConfig<ResEntryInfo>();
  if (!table) table = New<ConfigFile<ResEntryInfo>>();
  if (table->list.empty()) {
    auto row = New<ResEntryInfo>();
    row->version = "r1";
    table->list = {row};
  }
  // An existing row keeps its version and loses only its packs. The table is saved before the
  // login forgets its list, so that the next reading finds the empty one.
  table->list[0]->resEntrieList = {};
  DbUtil::SaveConfig(table);
  Hooks::ForgetLoginPacks();
}
