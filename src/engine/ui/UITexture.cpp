/*
 * Paints one texture as a rectangle or a circle and gets it by path, either from the content or
 * through the loader that was set. Each request raises `asked_` and remembers its number, so an
 * arrival with an older number is dropped. New textures go through Show, which asks for a repaint
 * only if the texture is another one.
 */
#include "engine/ui/UITexture.h"

#include "engine/Content.h"
#include "engine/StandIns.h"

namespace {
const bool registered = detail::RegisterComponent<UITexture>("Texture", [](Attributes<UITexture>& a) {
  Widget::Describe(a);
  a("path", &UITexture::SetPath), a("part", &UITexture::SetPart), a("remotePath", &UITexture::SetRemotePath),
      a("round", &UITexture::SetRound);
});

Rec<Texture> FromContent(const std::string& path) {
  std::string file = Content::Find(path);
  if (file.empty()) file = Content::Find(path + ".png");
  if (file.empty()) file = Content::Find(StandIns::For(path));
  return Texture::Load(file);
}
}  // namespace

void UITexture::SetMainTexture(Rec<Texture> texture) {
  // Makes requests that are still under way outdated, so that they can't replace this texture.
  ++asked_;
  Show(texture);
}
void UITexture::Show(const Rec<Texture>& texture) {
  if (texture == texture_) return;
  texture_ = texture;
  Changed();
}

void UITexture::SetPath(std::string_view path) { SetMainTexture(FromContent(std::string(path))); }

Rec<Texture> UITexture::Load(Source source, const std::string& path, Arrived arrived) {
  return loader_ ? loader_(source, path, std::move(arrived)) : FromContent(path);
}

void UITexture::Later(Source source, const std::string& path) {
  const int request = ++asked_;
  auto arrived = [this, request](const Rec<Texture>& texture) {
    if (request == asked_ && texture) Show(texture);
  };
  // Unlike a late arrival, what comes back at once is shown even if it is null, which clears the
  // old picture.
  if (auto now = Load(source, path, On(this, arrived)); request == asked_) Show(now);
}

void UITexture::mainTextureLaterWithAction(const std::string& path, Arrived action) {
  ++asked_;
  Show(Load(Store, path, std::move(action)));
}

void UITexture::mainTextureLaterIfExistsWithAction(const std::string& path, Arrived action) {
  const int request = ++asked_;
  auto arrived = [this, request, action](const Rec<Texture>& texture) {
    if (request != asked_) return;
    // If request 5 arrives, the counter becomes 6 and a second arrival for 5 fails the test above.
    // The immediate result below takes the same path, so the action can't run twice for one
    // request.
    ++asked_;  // it comes once
    if (texture) Show(texture);
    action(texture_);
  };
  if (auto now = Load(Existing, path, On(this, arrived))) arrived(now);
}

void UITexture::SetNaturalSize() {
  if (texture_) SetSize(glm::vec2(texture_->Width(), texture_->Height()) / Atlas::kPixelsPerUnit);
}

glm::vec2 UITexture::Size() const {
  // A size that was set wins; only 0×0 falls back to the texture's own.
  if (Widget::Size() != glm::vec2(0) || !texture_) return Widget::Size();
  return glm::vec2(texture_->Width(), texture_->Height()) / Atlas::kPixelsPerUnit;
}

void UITexture::Paint(Painter& p) {
  if (!texture_) return;
  glm::vec4 uv = part_;
  // Flips top and bottom: 0.25 and 0.5 become 0.75 and 0.5.
  if (texture_->upsideDown) uv.y = 1 - uv.y, uv.w = 1 - uv.w;
  const Box box = GetBox();
  round_ ? p.DrawRound(box, uv, Tint()) : p.Draw(box, uv, Tint());
}
