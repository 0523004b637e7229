#pragma once
#include <string>

#include "engine/Component.h"
#include "state/Hooks.h"

// What the server-select screen shows while the archive loads.
class LoadingInfo : public Component {
 public:
  virtual void ShowLoadingInfo(const std::string& text) = 0;  // an empty text hides it
  virtual void FadeLoadingInfo() = 0;
};

namespace Hooks {
// A modal box that the game waits for: it comes again when another message took its place. Its only button runs the
// action.
inline constinit Hook<void(const std::string& text, Callback<> onOk)> AskOk;
// Brings the pictures and models up to date, beside the archive: a component that is removed once it is done.
inline constinit Hook<Ref<Component>(const Ref<LoadingInfo>& screen)> StartContentUpdate;
inline constinit Hook<bool()> ContentUpdateDone;
}  // namespace Hooks

// Fetches the configuration archive from Global->xmlFile, or takes it from its cache. The cache is named after the
// address's last part, so a changed archive must have another one. Start these on PersistInstance::Instance().
namespace DbUtil {
// The archive, with the content update beside it and a note on the screen. Ends when both have; a failed download goes
// on by itself once the player says so.
Routine LoadXmlZipsWithWrapper(Ref<LoadingInfo> screen);
// The archive alone. Does nothing when it is there.
Routine LoadXmlZips();
}  // namespace DbUtil
