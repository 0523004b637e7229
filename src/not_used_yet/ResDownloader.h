#pragma once
#include "engine/Component.h"
#include "engine/Http.h"
#include "not_used_yet/ZipUtils.h"
#include "state/Hooks.h"

struct ResEntryInfo;

namespace Hooks {
inline constinit Hook<Rec<ResEntryInfo>()> LoginPacks;  // the login's own list, saved after each pack
inline constinit Hook<void()> ForgetLoginPacks;         // it has to be read anew
}  // namespace Hooks

// Fetches a list of packs, or takes them from what the program ships with, and unpacks each into the private folder.
class ResDownloader : public Counted {
 public:
  Rec<ResEntryInfo> rei;
  Callback<std::string> OnFinishDownload, OnDownloadChange, OnError;

  void StartDownload(Ref<Component> b, Rec<ResEntryInfo> info) { Start(b, info, false); }
  void StartUnZipRes(Ref<Component> b, Rec<ResEntryInfo> info) { Start(b, info, true); }
  float ProgressIndicator() const;  // of the running pack: one half the fetch, one half the unpacking
  static void SetOver();            // there are no packs left, also after a restart

 private:
  void Start(Ref<Component> b, Rec<ResEntryInfo> info, bool shipped);
  Routine All(Ref<Component> b, bool shipped);
  std::string Counts() const { return std::to_string(number_) + "/" + std::to_string(total_); }

  int total_ = 0, number_ = 0;
  bool fetching_ = true;
  Rec<HttpRequest> request_;
  Rec<ZipUtils> zu_;
};
