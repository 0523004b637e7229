#pragma once
#include <glm/glm.hpp>
#include <string_view>

// How a text looks. Sizes are canvas units. The named styles stand in content/text-styles.
struct TextStyle {
  struct Outline {
    float width = 0;
    glm::vec4 colour{0, 0, 0, 1};
  };
  struct Shadow {
    glm::vec2 offset{0};  // y is up
    float blur = 0;
    glm::vec4 colour{0};
  };
  float size = 18;
  bool bold = false;
  glm::vec4 colour{1};
  glm::vec4 bottom{1};     // of a gradient; the same as `colour` for none
  Outline outline, outer;  // the outer one lies around the first
  Shadow shadow;

  static const TextStyle& Find(std::string_view name);  // the body style when there is none of that name
  static bool Exists(std::string_view name);
};
