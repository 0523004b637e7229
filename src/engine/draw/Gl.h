#pragma once
#include <GLES3/gl32.h>

#include <utility>

#include "engine/draw/Device.h"

// The name of an OpenGL object, deleted with its owner. It is 0 without a device, and once its device is closed
// nothing is deleted any more.
template <void (*Delete)(GLuint)>
class GlName {
 public:
  GlName() = default;
  explicit GlName(GLuint id) : id_(id), device_(Device::Number()) {}
  GlName(GlName&& o) noexcept : id_(std::exchange(o.id_, 0)), device_(o.device_) {}
  GlName& operator=(GlName&& o) noexcept {
    std::swap(id_, o.id_);
    std::swap(device_, o.device_);
    return *this;
  }
  ~GlName() {
    if (*this) Delete(id_);
  }
  explicit operator bool() const { return id_ && Device::Ready() && device_ == Device::Number(); }
  operator GLuint() const { return id_; }

 private:
  GLuint id_ = 0;
  int device_ = 0;
};

namespace gl {
inline void DeleteTexture(GLuint id) { glDeleteTextures(1, &id); }
inline void DeleteBuffer(GLuint id) { glDeleteBuffers(1, &id); }
inline void DeleteArrays(GLuint id) { glDeleteVertexArrays(1, &id); }
inline void DeleteFramebuffer(GLuint id) { glDeleteFramebuffers(1, &id); }
inline void DeleteRenderbuffer(GLuint id) { glDeleteRenderbuffers(1, &id); }
inline void DeleteProgram(GLuint id) { glDeleteProgram(id); }

using Texture = GlName<DeleteTexture>;
using Buffer = GlName<DeleteBuffer>;
using Arrays = GlName<DeleteArrays>;
using Framebuffer = GlName<DeleteFramebuffer>;
using Renderbuffer = GlName<DeleteRenderbuffer>;
using Program = GlName<DeleteProgram>;

// glGen…(1, …) as an expression: gl::Make<gl::Buffer>(glGenBuffers)
template <class Name>
Name Make(void (*generate)(GLsizei, GLuint*)) {
  GLuint id = 0;
  if (Device::Ready()) generate(1, &id);
  return Name(id);
}
}  // namespace gl
