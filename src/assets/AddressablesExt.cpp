/*
 * Sends content requests to the servers that are named at run time, and brings the catalog up to
 * date. SetCustomAddress stores both addresses in per-run state before it installs
 * EditWebRequestURL as the request hook, which reads them anew for each request. AACacheInitTool
 * works apart from this: its routine checks for updates, then fetches the catalogs that the check
 * named.
 */
#include "assets/AddressablesExt.h"

#include "assets/ContentUpdate.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "net/Log.h"

namespace {
struct Addresses {
  std::string placeholder = AddressablePath::kPlaceholder, version, content;
};
PerRun<Addresses> addresses;

COMPONENT(AACacheInitTool);
}  // namespace

const std::string& AddressablePath::RemoteLoadPath() { return addresses->placeholder; }
void AddressablePath::SetRemoteLoadPath(std::string path) { addresses->placeholder = std::move(path); }

const std::string& AddressablesExt::VersionURL() { return addresses->version; }
const std::string& AddressablesExt::AddressURL() { return addresses->content; }

void AddressablesExt::SetCustomAddress(const std::string& _addressUrl, const std::string& _versionUrl) {
  addresses->version = _versionUrl, addresses->content = _addressUrl;
  Log::i("设置版本地址：" + _versionUrl);
  Log::i("设置资源地址地址：" + _addressUrl);
  ContentUpdate::SetRequestHook(EditWebRequestURL);
}

void AddressablesExt::EditWebRequestURL(std::string& address) {
  // The ending decides: "catalog.hash" goes to the version address, "a.png" to the content
  // address. An address without the placeholder stays as it is.
  const bool catalog = address.ends_with(".json") || address.ends_with(".hash");
  address = Texts::Replace(address, AddressablePath::kPlaceholder, catalog ? VersionURL() : AddressURL());
}

void AACacheInitTool::Start() { StartRoutine(Init()); }

Routine AACacheInitTool::Init() {
  Rec<ContentTask> check = ContentUpdate::CheckForUpdates();
  co_await Until([check] { return check->done; });
  // No names means nothing to fetch, so the update is not started.
  if (check->names.empty()) co_return;
  Rec<ContentTask> update = ContentUpdate::UpdateCatalogs(check->names);
  co_await Until([update] { return update->done; });
}
