/*
 * Builds a program from two sources and sets its uniforms by name. The constructor compiles both
 * halves, links them and reports the log of what fails; program_ then stays empty, and Use and Set
 * do nothing. Set finds a uniform through Place, which asks the driver once for each name and
 * remembers the answer.
 */
#include "engine/draw/Shader.h"

#include <glm/gtc/type_ptr.hpp>

#include "engine/Report.h"

namespace {
constexpr std::string_view kHead =
    "#version 300 es\nprecision highp float;\nprecision highp int;\n"
    "precision highp sampler2DArray;\n#line 1\n";

GLuint Compile(GLenum kind, std::string_view source) {
  GLuint id = glCreateShader(kind);
  const char* parts[] = {kHead.data(), source.data()};
  // The lengths are passed along because a string_view need not end in a zero.
  const GLint sizes[] = {static_cast<GLint>(kHead.size()), static_cast<GLint>(source.size())};
  glShaderSource(id, 2, parts, sizes);
  glCompileShader(id);
  GLint good = 0;
  glGetShaderiv(id, GL_COMPILE_STATUS, &good);
  if (good) return id;
  char log[1000] = "";
  glGetShaderInfoLog(id, sizeof log, nullptr, log);
  Report(std::string("shader: ") + log);
  glDeleteShader(id);
  return 0;
}
}  // namespace

Shader::Shader(std::string_view vertex, std::string_view fragment) {
  if (!Device::Ready()) return;
  GLuint v = Compile(GL_VERTEX_SHADER, vertex), f = Compile(GL_FRAGMENT_SHADER, fragment);
  if (v && f) {
    program_ = gl::Program(glCreateProgram());
    glAttachShader(program_, v);
    glAttachShader(program_, f);
    glLinkProgram(program_);
    GLint good = 0;
    glGetProgramiv(program_, GL_LINK_STATUS, &good);
    char log[1000] = "";
    if (!good) {
      glGetProgramInfoLog(program_, sizeof log, nullptr, log);
      Report(std::string("shader: ") + log);
      program_ = {};
    }
  }
  // The program keeps attached shaders alive for as long as it needs them, so this only gives up
  // our hold on them. A half that failed is 0, which GL ignores.
  glDeleteShader(v);
  glDeleteShader(f);
}

void Shader::Use() const {
  if (program_) glUseProgram(program_);
}

GLint Shader::Place(const char* name) const {
  if (!program_) return -1;
  // A name the program lacks is remembered as -1 too, so it is not looked up again. The key only
  // points at the name's characters, which therefore have to outlive the shader.
  auto [it, fresh] = places_.try_emplace(name, -1);
  if (fresh) it->second = glGetUniformLocation(program_, name);
  return it->second;
}

// Without a program the place is -1; calls then need a context that isn't there.
#define SET(type, call)                                  \
  void Shader::Set(const char* name, type value) const { \
    if (GLint at = Place(name); at >= 0) call;           \
  }
SET(int, glUniform1i(at, value))
SET(float, glUniform1f(at, value))
SET(const glm::vec2&, glUniform2fv(at, 1, glm::value_ptr(value)))
SET(const glm::vec3&, glUniform3fv(at, 1, glm::value_ptr(value)))
SET(const glm::vec4&, glUniform4fv(at, 1, glm::value_ptr(value)))
SET(const glm::mat3&, glUniformMatrix3fv(at, 1, GL_FALSE, glm::value_ptr(value)))
SET(const glm::mat4&, glUniformMatrix4fv(at, 1, GL_FALSE, glm::value_ptr(value)))
#undef SET

void Shader::Set(const char* name, const glm::mat4* values, int count) const {
  if (GLint at = Place(name); at >= 0) glUniformMatrix4fv(at, count, GL_FALSE, glm::value_ptr(*values));
}
