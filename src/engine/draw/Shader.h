#pragma once
#include <glm/glm.hpp>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/draw/Gl.h"

// A pair of shader programs. The sources come without "#version" and precision lines; a fault in them is reported
// with its line, and drawing with such a shader does nothing.
class Shader {
 public:
  Shader() = default;
  Shader(std::string_view vertex, std::string_view fragment);
  explicit operator bool() const { return static_cast<bool>(program_); }
  void Use() const;
  // Uniforms by name; the shader must be in use. One that the program does not have is ignored.
  void Set(const char* name, int value) const;
  void Set(const char* name, float value) const;
  void Set(const char* name, const glm::vec2& value) const;
  void Set(const char* name, const glm::vec3& value) const;
  void Set(const char* name, const glm::vec4& value) const;
  void Set(const char* name, const glm::mat3& value) const;
  void Set(const char* name, const glm::mat4& value) const;
  void Set(const char* name, const glm::mat4* values, int count) const;

 private:
  GLint Place(const char* name) const;
  gl::Program program_;
  mutable std::unordered_map<std::string_view, GLint> places_;  // names are literals
};
