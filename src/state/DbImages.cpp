#include "state/DbImages.h"

#include "config/XmlUtils.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/PerRun.h"
#include "engine/Texts.h"
#include "net/Log.h"
#include "state/PersistInstance.h"

namespace DbUtil {
namespace {
Rec<Texture> Decoded(const std::string& file) {
  auto picture = Picture::Decode({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
  return picture ? Texture::From(picture) : nullptr;
}

Routine LoadImage(std::string address, Callback<const Rec<Texture>&> callback) {
  std::string file = XmlUtils::DownloadPath + Texts::Md5(address);
  if (auto kept = Files::Private().Read(file)) {
    co_await EndOfFrame();
    if (auto texture = Decoded(*kept)) {
      callback(texture);
      co_return;
    }
    Log::d("Load image failed:" + address);
  }
  auto request = Http::Get(address);
  while (!request->Done()) co_await NextFrame();
  const HttpReply& reply = request->Reply();
  auto texture = reply.Ok() ? Decoded(reply.body) : nullptr;
  if (texture && !Files::Private().Write(file, reply.body)) Log::w("not kept: " + address);
  callback(texture);
}
}  // namespace

Rec<Texture> GreyTexture() {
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
