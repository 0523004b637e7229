#pragma once
#include <string>

// One text that flies up from a unit. A unit's texts come in the order of their kinds.
enum class FlyType { NONE, PRESHOW, PARALLEL, BLOOD, UP, DOWN };

struct TextType {
  std::string text;  // a number, a word, or for PARALLEL both: "-120,克1制1"
  FlyType flyType = FlyType::NONE;
};
