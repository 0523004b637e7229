/*
 * Keeps pages in a list, numbered from 1 so that 0 can mean none; the first Add on a new device
 * drops the earlier ones.
 */
#include "engine/draw/Pages.h"

#include <vector>

namespace {
struct {
  int device = 0;
  std::vector<Rec<Texture>> all;
} pages;
}  // namespace

int Pages::Add(Rec<Texture> page) {
  if (pages.device != Device::Number()) pages = {Device::Number(), {}};
  pages.all.push_back(std::move(page));
  return static_cast<int>(pages.all.size());
}

Rec<Texture> Pages::At(int number) {
  return number > 0 && number <= static_cast<int>(pages.all.size()) ? pages.all[number - 1] : nullptr;
}
