#pragma once
#include <stdexcept>
#include <string>

// Something was used that does not exist (any more). Whoever runs game code catches, logs and goes on.
struct NoneError : std::logic_error {
  explicit NoneError(const std::string& what) : std::logic_error("none: " + what) {}
};
