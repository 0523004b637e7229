/*
 * Registers, at program start, the function that serves UITexture's picture requests, choosing a
 * GameTool loader by the picture's source.
 */
#include "assets/TextureLoaders.h"
#include "engine/ui/UITexture.h"

// The loaders behind UITexture's late pictures.
namespace {
Rec<Texture> LoadLate(UITexture::Source source, const std::string& path, UITexture::Arrived arrived) {
  switch (source) {
    case UITexture::Store: return GameTool::LoadTextture2DCachedSwitch(path, arrived);
    case UITexture::StoreOnce: return GameTool::LoadTextureAddressableNoCache(path, arrived);
    case UITexture::Kept: return GameTool::LoadOutsideTextture2DCached(path, arrived);
    case UITexture::Web: return GameTool::LoadOutsideWebTextture2DCached(path, arrived);
    case UITexture::Existing: break;
  }
  // If the store brings no picture, the caller gets what LoadTexture2DMirror has for the same
  // path.
  auto orShipped = [path, arrived](const Rec<Texture>& texture) {
    arrived(texture ? texture : GameTool::LoadTexture2DMirror(path));
  };
  Rec<Texture> now = GameTool::LoadTextture2DCachedSwitch(path, orShipped);
  // A placeholder is returned as null, so the caller does not take it for the picture, which comes
  // through arrived.
  return GameTool::IsPlaceholder(now) ? nullptr : now;
}
[[maybe_unused]] const auto registered = UITexture::SetLoader(&LoadLate);
}  // namespace
