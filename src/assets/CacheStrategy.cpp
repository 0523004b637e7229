/*
 * Decides when loaded models and textures are let go, and where textures are looked up. One
 * strategy object, held in Global, serves all callers of Get, and its methods work on the shared
 * dictionaries of ResInstance. The variants override only what differs on their platform.
 */
#include "assets/CacheStrategy.h"

#include "assets/ResInstance.h"
#include "assets/TemplateLoaders.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/PlayerRole.h"
#include "net/Log.h"
#include "state/Global.h"
#include "state/UserInstance.h"

CacheStrategy& CacheStrategy::Get() {
  // A strategy that was put into Global earlier is kept; the Android one is merely the default.
  if (!Global->cacheStrategry) Global->cacheStrategry = New<AndroidCacheStrategy>();
  return *Global->cacheStrategry;
}

void CacheStrategy::AfterBattleFinish() {
  CacheComplexRes& models = *ResInstance::instance->cacheResMyRole;
  Log::d("Cached Res Count:" + std::to_string(models.Young().size()));
  models.Young().clear();
  models.ClearYoungContainer();
}

List<PlayerRole> CacheStrategy::GetPlayerDefalutRoles() { return UserInstance::OnBattleRoles(); }

void CacheStrategy::ReleaseMemForIntoDollhouse() {
  ResInstance::instance->textureDict.clear();
  ResInstance::instance->cacheResCommon = nullptr;
  Template::Forget();
}

Rec<Texture> CacheStrategy::LoadTextturae2D(const std::string& path) {
  return ResInstance::instance->textureDict.Get(path);
}

Rec<Texture> CacheStrategy::LoadOutsideTexture(const std::string& path, const TextureDict::Action& callback) {
  auto& permanent = ResInstance::instance->permTextureDict;
  if (!permanent.contains(path)) return ResInstance::instance->textureDict.TryLoadOutside(path, callback);
  // A permanent entry may hold no texture; then the callback is not called and the answer is none.
  if (permanent[path]) callback(permanent[path]);
  return permanent[path];
}

std::string IOSCacheStrategy::ConverIP(const std::string& ipAddr) {
  auto parts = Texts::Split(ipAddr, ".");
  // What has no four parts only gets its dashes turned into colons.
  if (parts.size() != 4) return Texts::Replace(ipAddr, "-", ":");
  auto hex = [&](size_t i) { return fmt::format("{:02x}", Texts::ToInt(parts[i])); };
  // The parts 192, 168, 1 and 10 become c0a8:010a; two digits for each keep the groups four long.
  return "::FFFF:" + hex(0) + hex(1) + ":" + hex(2) + hex(3);
}
