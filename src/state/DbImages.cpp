/*
 * Loads pictures in a routine while the caller already shows a grey placeholder. A file kept from
 * an earlier load is tried first, then the web. Both ways decode in the background and turn the
 * result into a texture in the routine itself.
 */
#include "state/DbImages.h"

#include "config/XmlUtils.h"
#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/PerRun.h"
#include "engine/Texts.h"
#include "net/Log.h"
#include "state/PersistInstance.h"

namespace DbUtil {
namespace {
Background<Picture> Decoding(const std::string& file) {
  // The bytes are copied into the job, so it does not depend on the caller's string while it runs.
  return Background<Picture>(
      [file] { return Picture::Decode({reinterpret_cast<const uint8_t*>(file.data()), file.size()}); });
}
Rec<Texture> Shown(const Picture& picture) { return picture ? Texture::From(picture) : nullptr; }

// Address and callback are taken by value because the routine goes on after LoadWebTexture has
// returned.
Routine LoadImage(std::string address, Callback<const Rec<Texture>&> callback) {
  std::string file = XmlUtils::DownloadPath + Texts::Md5(address);
  if (auto kept = Files::Private().Read(file)) {
    auto picture = Decoding(*kept);
    co_await EndOfFrame();
    while (!picture.Done()) co_await NextFrame();
    // A kept file that does not decode falls through to the download, which then overwrites it.
    if (auto texture = Shown(picture.Take())) {
      callback(texture);
      co_return;
    }
    Log::d("Load image failed:" + address);
  }
  auto request = Http::Get(address);
  while (!request->Done()) co_await NextFrame();
  const HttpReply& reply = request->Reply();
  auto picture = Decoding(reply.Ok() ? reply.body : "");
  while (!picture.Done()) co_await NextFrame();
  auto texture = Shown(picture.Take());
  // Only bytes that gave a picture are kept, so an error page is not stored. A failed write costs
  // just another download, and the callback still gets its texture.
  if (texture && !Files::Private().Write(file, reply.body)) Log::w("not kept: " + address);
  callback(texture);
}
}  // namespace

Rec<Texture> GreyTexture() {
  // Made on first use and then shared by all who wait for a picture.
  static PerRun<Rec<Texture>> grey;
  if (!*grey) {
    Picture dot(1, 1);
    dot.pixels = {128, 128, 128, 128};
    *grey = Texture::From(dot);
  }
  return *grey;
}

Rec<Texture> LoadWebTexture(const std::string& address, Callback<const Rec<Texture>&> callback) {
  PersistInstance::Instance().StartRoutine(LoadImage(address, std::move(callback)));
  return GreyTexture();
}
}  // namespace DbUtil
