/*
 * Finds sprites by name in a table read from atlas.txt, and loads a page when a sprite on it is
 * first wanted. Each public function first compares the device's number; when it has changed, the
 * table is read anew, the epoch grows, and known pages and sprites added while running are
 * dropped.
 */
#include "engine/draw/Atlas.h"

#include <optional>
#include <sstream>
#include <string>
#include <unordered_map>

#include "engine/Content.h"
#include "engine/draw/Pages.h"
#include "engine/Report.h"

namespace {
// Together with equal_to<> this lets find take a string_view without building a string.
struct Hash {
  using is_transparent = void;
  size_t operator()(std::string_view s) const { return std::hash<std::string_view>()(s); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

struct Place {  // in pixels
  std::string page;
  glm::vec4 box, border, outset;
  std::optional<AtlasSprite> sprite;  // once it has been needed
};
struct {
  int device = -1, epoch = 0;
  ByName<Place> places;
  ByName<int> pages;  // those that have been needed
} atlas;

int PageOf(const std::string& name) {
  // A page that failed to load is remembered too, so it is reported once and not tried again until
  // the next Load.
  auto [it, fresh] = atlas.pages.try_emplace(name);
  if (!fresh) return it->second;
  const Rec<Texture> page = Texture::Load(Content::Find("atlas/" + name + ".png"));
  if (!page) Report("atlas: there is no page " + name);
  return it->second = Pages::Add(page);
}

AtlasSprite Cut(int number, const Place& p) {
  const Rec<Texture> page = Pages::At(number);
  AtlasSprite s;
  s.page = number;
  // Without its page a sprite has an empty uv but keeps its size and borders, so the layout stays
  // the same.
  if (page)
    s.uv = glm::vec4(p.box.x, p.box.y, p.box.x + p.box.z, p.box.y + p.box.w) /
           glm::vec4(page->Width(), page->Height(), page->Width(), page->Height());
  s.border = p.border / Atlas::kPixelsPerUnit;
  s.outset = p.outset / Atlas::kPixelsPerUnit;
  // A box 120 pixels wide with an outset of 10 on either side is laid out as 100 pixels, which are
  // 50 units.
  s.size = glm::vec2(p.box.z - p.outset.x - p.outset.z, p.box.w - p.outset.y - p.outset.w) / Atlas::kPixelsPerUnit;
  return s;
}

std::istream& operator>>(std::istream& in, glm::vec4& v) { return in >> v.x >> v.y >> v.z >> v.w; }

// Each line: name page x y w h, border left top right bottom, outset left top right bottom.
void Load() {
  atlas.device = Device::Number();
  ++atlas.epoch;
  atlas.places.clear(), atlas.pages.clear();
  std::istringstream text(Content::Read("atlas/atlas.txt").value_or(""));
  std::string name;
  // Reading stops at the first entry that does not parse. A repeated name replaces the earlier
  // entry.
  for (Place p; text >> name >> p.page >> p.box >> p.border >> p.outset;) atlas.places[name] = p;
}

void LoadIfNeeded() {
  if (atlas.device != Device::Number()) Load();
}
}  // namespace

const AtlasSprite* Atlas::Find(std::string_view name) {
  LoadIfNeeded();
  auto it = atlas.places.find(name);
  if (it == atlas.places.end()) return nullptr;
  Place& place = it->second;
  if (!place.sprite) place.sprite = Cut(PageOf(place.page), place);
  // Entries of an unordered_map do not move when it grows, so the pointer holds until the next
  // Load clears the table.
  return &*place.sprite;
}

void Atlas::Add(std::string_view name, const Picture& p, glm::vec4 border) {
  LoadIfNeeded();
  Place place{{}, {0, 0, p.width, p.height}, border, glm::vec4(0), {}};
  // The sprite is cut at once and has a page to itself, so Find never looks up the empty page
  // name.
  place.sprite = Cut(Pages::Add(Texture::From(p)), place);
  atlas.places[std::string(name)] = place;
}

int Atlas::Epoch() {
  LoadIfNeeded();
  return atlas.epoch;
}
