#include "engine/draw/Atlas.h"

#include <map>
#include <sstream>
#include <string>
#include <unordered_map>

#include "engine/Content.h"
#include "engine/draw/Pages.h"
#include "engine/draw/Texture.h"
#include "engine/Report.h"

namespace {
struct Hash {
  using is_transparent = void;
  size_t operator()(std::string_view s) const { return std::hash<std::string_view>()(s); }
};
struct {
  int device = -1, epoch = 0;
  std::unordered_map<std::string, AtlasSprite, Hash, std::equal_to<>> sprites;
} atlas;

int LoadPage(const std::string& name) {
  Picture p = Picture::Load(Content::Find("atlas/" + name + ".png"));
  if (!p) Report("atlas: there is no page " + name);
  int page = Pages::Add();
  Pages::Write(page, 0, 0, Premultiplied(std::move(p)));
  return page;
}

AtlasSprite Cut(int page, glm::vec4 box, glm::vec4 border, glm::vec4 outset) {  // all in pixels
  AtlasSprite s;
  s.page = page;
  s.uv = glm::vec4(box.x, box.y, box.x + box.z, box.y + box.w) / static_cast<float>(Pages::kSize);
  s.border = border / Atlas::kPixelsPerUnit;
  s.outset = outset / Atlas::kPixelsPerUnit;
  s.size = glm::vec2(box.z - outset.x - outset.z, box.w - outset.y - outset.w) / Atlas::kPixelsPerUnit;
  return s;
}

// Each line: name page x y w h, border left top right bottom, outset left top right bottom.
void Load() {
  atlas.device = Device::Number();
  ++atlas.epoch;
  atlas.sprites.clear();
  std::istringstream lines(Content::Read("atlas/atlas.txt").value_or(""));
  std::map<std::string, int> pages;
  std::string name, page;
  glm::vec4 box, border, outset;
  auto& b = border;
  auto& o = outset;
  while (lines >> name >> page >> box.x >> box.y >> box.z >> box.w >> b.x >> b.y >> b.z >> b.w >> o.x >> o.y >> o.z >>
         o.w) {
    auto [it, fresh] = pages.try_emplace(page, 0);
    if (fresh) it->second = LoadPage(page);
    atlas.sprites[name] = Cut(it->second, box, border, outset);
  }
}

void LoadIfNeeded() {
  if (atlas.device != Device::Number()) Load();
}
}  // namespace

const AtlasSprite* Atlas::Find(std::string_view name) {
  LoadIfNeeded();
  auto it = atlas.sprites.find(name);
  return it == atlas.sprites.end() ? nullptr : &it->second;
}

void Atlas::Add(std::string_view name, const Picture& p, glm::vec4 border) {
  LoadIfNeeded();
  int page = Pages::Add();
  Pages::Write(page, 0, 0, Premultiplied(p));
  atlas.sprites[std::string(name)] = Cut(page, {0, 0, p.width, p.height}, border, glm::vec4(0));
}

int Atlas::Epoch() {
  LoadIfNeeded();
  return atlas.epoch;
}
