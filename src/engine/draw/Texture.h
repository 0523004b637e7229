#pragma once
#include <string>

#include "engine/draw/Gl.h"
#include "engine/draw/Opacity.h"
#include "engine/draw/Picture.h"
#include "engine/Rec.h"

// A picture on the graphics card. Its colours are premultiplied with its alpha, so that edges stay clean when it is
// scaled: blend with (GL_ONE, GL_ONE_MINUS_SRC_ALPHA).
class Texture : public Counted {
 public:
  enum Use { Plain, Tiled, Minified };  // Tiled repeats beyond its edges; both have smaller copies for distant things

  static Rec<Texture> Load(const std::string& path, Use use = Plain);  // none when there is no such picture
  static Rec<Texture> From(const Picture& picture, Use use = Plain);
  static Rec<Texture> Empty(int width, int height);  // transparent, to be drawn into

  void Write(int x, int y, const Picture& premultiplied);  // into a part of it
  void SetPixels(const std::vector<uint8_t>& opaque);      // all of them anew: a film's next picture

  int Width() const { return width_; }
  int Height() const { return height_; }
  GLuint Id() const { return name_; }
  void Bind(int unit = 0) const;
  const Opacity& Opaque() const { return opaque_; }
  bool upsideDown = false;  // what was drawn into it stands on its head

 private:
  int width_ = 0, height_ = 0;
  gl::Texture name_;
  Opacity opaque_;
};

// The pixels as textures hold them.
Picture Premultiplied(Picture picture);
