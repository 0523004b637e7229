#pragma once
#include <cstddef>

// Counts the allocations of this program between two places: "a still frame allocates nothing".
class Allocations {
 public:
  Allocations();
  size_t Count() const;    // since this object was made
  size_t Largest() const;  // in bytes

 private:
  size_t before_;
};
