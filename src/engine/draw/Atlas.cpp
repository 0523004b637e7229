#include "engine/draw/Atlas.h"

#include <future>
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

int AddPage(const std::string& name, const Picture& p) {
  if (!p) Report("atlas: there is no page " + name);
  int page = Pages::Add();
  Pages::Write(page, 0, 0, p);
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
  std::map<std::string, std::future<Picture>> pictures;  // read side by side: a start waits for nothing else as long
  for (Line l; text >> l.name >> l.page >> l.box >> l.border >> l.outset; lines.push_back(l))
    if (auto& picture = pictures[l.page]; !picture.valid())
      picture = std::async(std::launch::async, [path = Content::Find("atlas/" + l.page + ".png")] {
        return Premultiplied(Picture::Load(path));
      });
  std::map<std::string, int> pages;
  for (auto& [name, picture] : pictures) pages[name] = AddPage(name, picture.get());
  for (const Line& l : lines) atlas.sprites[l.name] = Cut(pages[l.page], l.box, l.border, l.outset);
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
