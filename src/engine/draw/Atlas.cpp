#include "engine/draw/Atlas.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <string>
#include <unordered_map>

#include "engine/Background.h"
#include "engine/Content.h"
#include "engine/draw/Pages.h"
#include "engine/draw/Texture.h"
#include "engine/Report.h"

namespace {
struct Hash {
  using is_transparent = void;
  size_t operator()(std::string_view s) const { return std::hash<std::string_view>()(s); }
};
struct LatePage {
  int page;
  std::string name;
  Background<Picture> picture;
  bool Done() const { return picture.Done(); }
};
struct {
  int device = -1, epoch = 0;
  std::unordered_map<std::string, AtlasSprite, Hash, std::equal_to<>> sprites;
  std::vector<LatePage> late;  // being read; each is waited for when the first of its sprites is needed
} atlas;

void Take(std::vector<LatePage>::iterator late) {
  const Picture picture = late->picture.Take();
  if (!picture) Report("atlas: there is no page " + late->name);
  Pages::Write(late->page, 0, 0, picture);
  atlas.late.erase(late);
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

struct Line {
  std::string name, page;
  glm::vec4 box, border, outset;
};
std::istream& operator>>(std::istream& in, glm::vec4& v) { return in >> v.x >> v.y >> v.z >> v.w; }

// Each line: name page x y w h, border left top right bottom, outset left top right bottom.
void Load() {
  atlas.device = Device::Number();
  ++atlas.epoch;
  atlas.sprites.clear();
  std::istringstream text(Content::Read("atlas/atlas.txt").value_or(""));
  std::vector<Line> lines;
  std::map<std::string, int> pages;
  for (Line l; text >> l.name >> l.page >> l.box >> l.border >> l.outset; lines.push_back(l)) pages[l.page] = 0;
  Pages::Expect(static_cast<int>(pages.size()) + 2);  // and glyphs
  atlas.late.clear();
  for (auto& [name, page] : pages) {
    page = Pages::Add();
    auto read = [path = Content::Find("atlas/" + name + ".png")] { return Premultiplied(Picture::Load(path)); };
    atlas.late.push_back({page, name, Background<Picture>(read)});
  }
  for (const Line& l : lines) atlas.sprites[l.name] = Cut(pages[l.page], l.box, l.border, l.outset);
}

void LoadIfNeeded() {
  if (atlas.device != Device::Number()) Load();
}
}  // namespace

const AtlasSprite* Atlas::Find(std::string_view name) {
  LoadIfNeeded();
  auto it = atlas.sprites.find(name);
  if (it == atlas.sprites.end()) return nullptr;
  if (auto late = std::ranges::find(atlas.late, it->second.page, &LatePage::page); late != atlas.late.end()) Take(late);
  return &it->second;
}

void Atlas::Add(std::string_view name, const Picture& p, glm::vec4 border) {
  LoadIfNeeded();
  int page = Pages::Add();
  Pages::Write(page, 0, 0, Premultiplied(p));
  atlas.sprites[std::string(name)] = Cut(page, {0, 0, p.width, p.height}, border, glm::vec4(0));
}

int Atlas::Epoch() {  // looked at in each frame
  LoadIfNeeded();
  if (background::framesGoOn && !atlas.late.empty())
    if (auto done = std::ranges::find_if(atlas.late, &LatePage::Done); done != atlas.late.end()) Take(done);
  return atlas.epoch;
}
