#pragma once
#include <algorithm>

// Sorts a short list by a key; equal ones keep their order. (The library's own stable sort asks for a buffer in a way that
// its compiler calls outdated.)
template <class Things, class Key>
void SortBy(Things& things, Key key) {
  for (auto it = things.begin(); it != things.end(); ++it)
    std::rotate(std::ranges::upper_bound(things.begin(), it, key(*it), {}, key), it, it + 1);
}
