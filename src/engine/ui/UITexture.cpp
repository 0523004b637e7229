#include "engine/ui/UITexture.h"

#include "engine/Content.h"
#include "engine/StandIns.h"

namespace {
const bool registered = detail::RegisterComponent<UITexture>("Texture", [](Attributes<UITexture>& a) {
  Widget::Describe(a);
  a("path", &UITexture::SetPath), a("part", &UITexture::SetPart);
});
}  // namespace

void UITexture::SetMainTexture(Rec<Texture> texture) {
  if (texture == texture_) return;
  texture_ = std::move(texture);
  Changed();
}

void UITexture::SetPath(std::string_view path) {
  const std::string name(path);
  std::string file = Content::Find(name);
  if (file.empty()) file = Content::Find(name + ".png");
  if (file.empty()) file = Content::Find(StandIns::For(name));
  SetMainTexture(Texture::Load(file));
}

void UITexture::SetNaturalSize() {
  if (texture_) SetSize(glm::vec2(texture_->Width(), texture_->Height()) / Atlas::kPixelsPerUnit);
}

glm::vec2 UITexture::Size() const {
  if (Widget::Size() != glm::vec2(0) || !texture_) return Widget::Size();
  return glm::vec2(texture_->Width(), texture_->Height()) / Atlas::kPixelsPerUnit;
}

void UITexture::Paint(Painter& p) {
  if (!texture_) return;
  glm::vec4 uv = part_;
  if (texture_->upsideDown) uv.y = 1 - uv.y, uv.w = 1 - uv.w;
  p.Draw(GetBox(), uv, Tint());
}
