#include "engine/draw/Device.h"

#include <gtest/gtest.h>
#include <SDL.h>

#include "engine/draw/Screen.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Target.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "engine/Window.h"

namespace {
glm::ivec4 At(const Picture& p, int x, int y) {
  const uint8_t* c = p.At(x, y);
  return {c[0], c[1], c[2], c[3]};
}
}  // namespace

// A textured triangle in front of a farther one, drawn without a display and read back the right way up.
TEST(Device, DrawsWithDepthAndCaptures) {
  ASSERT_TRUE(Device::Open(64, 32));
  Picture halves(1, 2);
  std::copy_n(std::begin({255, 0, 0, 255, 0, 0, 255, 255}), 8, halves.pixels.begin());
  Rec<Texture> texture = Texture::From(halves);
  Shader shader(
      "uniform float depth; out vec2 uv;"
      "void main() { uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0; gl_Position = vec4(uv * 2.0 - 1.0, depth, 1); "
      "}",
      "uniform sampler2D picture; uniform vec4 tint; in vec2 uv; out vec4 colour;"
      "void main() { colour = texture(picture, vec2(uv.x, 1.0 - uv.y)) * tint; }");
  ASSERT_TRUE(shader);
  gl::Arrays none = gl::Make<gl::Arrays>(glGenVertexArrays);
  for (int samples : {1, 4}) {
    Target target(64, 32, samples);
    target.Clear({0, 1, 0, 1});
    glEnable(GL_DEPTH_TEST);
    glBindVertexArray(none);
    shader.Use();
    texture->Bind();
    for (float depth : {-0.5f, 0.5f}) {  // the second lies behind and must not show
      shader.Set("depth", depth);
      shader.Set("tint", depth < 0 ? glm::vec4(1) : glm::vec4(0, 0, 0, 1));
      glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    glDisable(GL_DEPTH_TEST);
    Picture seen = target.Read();
    EXPECT_EQ(At(seen, 10, 2), glm::ivec4(255, 0, 0, 255));
    EXPECT_EQ(At(seen, 10, 29), glm::ivec4(0, 0, 255, 255));
  }

  Device::SetSize(48, 100);  // any size, whatever the window's
  Device::Frame().Clear({1, 1, 0, 1});
  Device::Present();
  Picture seen = Device::Capture();
  EXPECT_EQ(seen.width, 48);
  EXPECT_EQ(seen.height, 100);
  Picture again = Picture::Decode(seen.EncodePng());
  EXPECT_EQ(At(again, 47, 99), glm::ivec4(255, 255, 0, 255));
  Device::Close();
  EXPECT_FALSE(Shader("void main() {}", "void main() {}"));  // without a device everything is accepted and void
  EXPECT_EQ(Texture::From(halves)->Height(), 2);
}

// Somebody types on while a frame takes long: what follows Tab is for the next field, and waits for it.
TEST(Device, LettersAfterTabOutlastTheChangeOfFields) {
  ASSERT_TRUE(Device::Open(64, 32));
  Window::ShowKeyboard(true);
  Window::Pump();
  SDL_Event tab{}, letter{};
  tab.type = SDL_KEYDOWN, tab.key.keysym.sym = SDLK_TAB;
  letter.type = SDL_TEXTINPUT, letter.text.text[0] = 'b';
  SDL_PushEvent(&tab), SDL_PushEvent(&letter);
  Window::Pump();
  Loop::Step(0.1);
  EXPECT_EQ(Input::Typed(), "");
  Window::ShowKeyboard(false), Window::ShowKeyboard(true);  // one field ends, the next one begins
  Window::Pump();
  Loop::Step(0.1);
  EXPECT_EQ(Input::Typed(), "b");
  Window::ShowKeyboard(false);
  Window::Pump();
  EXPECT_FALSE(SDL_IsTextInputActive());
  Device::Close();
}
