#pragma once
#include <span>

#include "engine/draw/Texture.h"
#include "engine/draw3d/Model.h"

// Draws models, lines, pictures and sparks in space, as one camera sees them. Begin; then all solids, then all their
// outlines, then what one can see through: each group shares one shader.
namespace SpacePainter {
struct View {
  glm::mat4 eye{1};         // from the world to the camera's space, which looks along +z
  glm::mat4 projection{1};  // of OpenGL
  Light light;
  float aspect = 16 / 9.f;
  float outline = 1.3f;  // width of the dark outline, in points of a screen that is 540 high
};
void Begin(const View& view);

// The tint multiplies the colours; with alpha below 1 the model fades.
void Solids(const Model& model, std::span<const glm::mat4> pose, const glm::vec4& tint = glm::vec4(1));
void Outline(const Model& model, std::span<const glm::mat4> pose, const glm::vec4& tint = glm::vec4(1));
void Soft(const Model& model, std::span<const glm::mat4> pose, const glm::vec4& tint = glm::vec4(1));

// Loose quads in the world, four corners each, in the order given. Without a texture they are soft dots, or plain.
struct Corner {
  glm::vec3 at;
  glm::vec2 uv;
  glm::vec4 colour;  // not premultiplied
};
enum class Look { Plain, Dots, Picture };
void Quads(std::span<const Corner> corners, Look look, const Texture* texture, bool addsLight, bool hidesWhatIsBehind);
void End();

// Lays a finished picture over the whole viewport.
void Cover(const Texture& picture, bool opaque);
void CoverWithDepth(const Texture& picture, GLuint depth);
}  // namespace SpacePainter
