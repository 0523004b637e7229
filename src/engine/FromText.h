#pragma once
#include <glm/glm.hpp>
#include <string>
#include <string_view>

// Values in templates. False when the text is no such value; the value is then unchanged.
// An enum gets its own overload beside its type.
bool FromText(std::string_view text, bool& value);  // "true", "false"
bool FromText(std::string_view text, int& value);
bool FromText(std::string_view text, float& value);
bool FromText(std::string_view text, std::string& value);
bool FromText(std::string_view text, glm::vec2& value);  // "x,y", or "n" for both
bool FromText(std::string_view text, glm::vec3& value);  // "x,y,z", "x,y", or "n" for all three
bool FromText(std::string_view text, glm::vec4& value);  // "a,b,c,d", or a colour: "#rrggbb", "#rrggbbaa"
