/*
 * Brings pictures onto the graphics card with premultiplied colours. Load tries the packed form
 * first, which arrives in strips, and otherwise sends the whole picture through From. Either way
 * Empty makes the texture, Write fills it and Prepare comes last. Where no GL name can be had,
 * what is written goes to the opacity map instead.
 */
#include "engine/draw/Texture.h"

#include "engine/draw/PackedPicture.h"

Picture Premultiplied(Picture picture) {
  // The flag is set and its old value tested in one go, so a second call doesn't darken the
  // colours again.
  if (std::exchange(picture.premultiplied, true)) return picture;
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    uint8_t* p = &picture.pixels[i];
    // Adding 127 rounds to the nearest value: 201 at alpha 128 is 25728, which gives 101 where
    // plain division would give 100.
    for (int c = 0; c < 3; ++c) p[c] = static_cast<uint8_t>((p[c] * p[3] + 127) / 255);
  }
  return picture;
}

// The texture that is bound gets its smaller copies.
static void Prepare(Texture::Use use) {
  if (use == Texture::Plain || !Device::Ready()) return;
  // The smaller copies are made from the pixels as they are now, so this must follow the last
  // Write, which leaves the texture bound.
  glGenerateMipmap(GL_TEXTURE_2D);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  if (use != Texture::Tiled) return;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
}

Rec<Texture> Texture::Load(const std::string& path, Use use) {
  constexpr int kRows = 64;
  Rec<Texture> t;
  const auto take = [&](glm::ivec2 whole, int y, const Picture& rows) {
    // The texture is made with the first strip, since the whole size is known only then.
    if (!t) t = Empty(whole.x, whole.y);
    t->Write(0, y, rows);
  };
  if (PackedPicture::Read(path, kRows, take)) return Prepare(use), t;
  const Picture p = Picture::Load(path);
  return p ? From(p, use) : nullptr;
}

Rec<Texture> Texture::From(const Picture& picture, Use use) {
  Rec<Texture> t = Empty(picture.width, picture.height);
  const Picture changed = picture.premultiplied ? Picture() : Premultiplied(picture);
  t->Write(0, 0, picture.premultiplied ? picture : changed);
  Prepare(use);
  return t;
}

Rec<Texture> Texture::Empty(int width, int height) {
  Rec<Texture> t = New<Texture>();
  t->width_ = width, t->height_ = height;
  t->name_ = gl::Make<gl::Texture>(glGenTextures);
  if (!t->name_) return t->opaque_ = Opacity(width, height), t;
  glBindTexture(GL_TEXTURE_2D, t->name_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return t;
}

void Texture::Write(int x, int y, const Picture& p) {
  if (!name_) return opaque_.Write(x, y, p);
  glBindTexture(GL_TEXTURE_2D, name_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, p.width, p.height, GL_RGBA, GL_UNSIGNED_BYTE, p.pixels.data());
}

void Texture::SetPixels(const std::vector<uint8_t>& opaque) {
  // GL reads width * height * 4 bytes whatever the vector holds, so a shorter one is refused.
  if (!name_ || opaque.size() < static_cast<size_t>(width_) * static_cast<size_t>(height_) * 4) return;
  glBindTexture(GL_TEXTURE_2D, name_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, opaque.data());
}

void Texture::Bind(int unit) const {
  if (!name_) return;
  glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
  glBindTexture(GL_TEXTURE_2D, name_);
}
