// sets OUT [rows]: draws the rooms of content/sets, which furniture fills piece by piece:
// OUT/bundle/DollHouse/Texture/Common/CollCards/1.png, the room with the shapes of what may stand there, and 11030.png, each
// piece by itself. With `rows` it also prints where the pieces lie: the columns x, y, levels and points of the table HouseSet.
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/draw/Device.h"
#include "engine/Template.h"
#include "tools/Photograph.h"

namespace {
constexpr int kWidth = 512, kHeight = 332, kScale = 2;  // units, pixels of one
constexpr float kDollHeight = 2.64f;                    // furniture is drawn in its own size, rooms in doll heights
constexpr int kFirstLevel = 10, kCorners = 10;

Picture Draw() { return Photograph({0, 2.1f, 5.6f}, {0, .66f, 0}, 20, {kWidth, kHeight}, kScale); }

struct Cut {
  int left, top, right, bottom;
};
Cut Around(const Picture& p) {
  Cut cut{p.width, p.height, 0, 0};
  for (int y = 0; y < p.height; ++y)
    for (int x = 0; x < p.width; ++x)
      if (p.At(x, y)[3] > 0)
        cut = {std::min(cut.left, x), std::min(cut.top, y), std::max(cut.right, x + 1), std::max(cut.bottom, y + 1)};
  return cut;
}
Picture Part(const Picture& p, const Cut& cut) {
  Picture part(cut.right - cut.left, cut.bottom - cut.top);
  for (int y = 0; y < part.height; ++y)
    std::memcpy(part.At(0, y), p.At(cut.left, cut.top + y), static_cast<size_t>(part.width) * 4);
  return part;
}

// What is missing shows as a pale shape.
void AddShapes(Picture& room, const Picture& shapes) {
  constexpr glm::vec3 kPale{196, 178, 226};
  for (int y = 0; y < room.height; ++y)
    for (int x = 0; x < room.width; ++x) {
      const float alpha = .82f * glm::smoothstep(.6f, .9f, static_cast<float>(shapes.At(x, y)[3]) / 255);
      uint8_t* p = room.At(x, y);
      for (int c = 0; c < 3; ++c) p[c] = static_cast<uint8_t>(glm::mix(static_cast<float>(p[c]), kPale[c], alpha));
    }
}

// The outline, from the middle of the piece's picture: what a line around it touches, with the least telling corners left out.
std::vector<glm::vec2> Outline(const Picture& piece) {
  std::vector<glm::vec2> points, hull;
  for (int y = 0; y < piece.height; y += kScale)
    for (int x = 0; x < piece.width; x += kScale)
      if (piece.At(x, y)[3] > 150)
        points.emplace_back((x - piece.width / 2) / float(kScale), (piece.height / 2 - y) / float(kScale));
  std::ranges::sort(points, {}, [](const glm::vec2& p) { return std::pair(p.x, p.y); });
  auto turns = [](glm::vec2 a, glm::vec2 b, glm::vec2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
  };
  for (int side : {0, 1}) {
    const size_t begin = hull.size();
    for (const glm::vec2& p : points) {
      while (hull.size() >= begin + 2 && turns(hull[hull.size() - 2], hull.back(), p) <= 0) hull.pop_back();
      hull.push_back(p);
    }
    hull.pop_back();
    if (!side) std::ranges::reverse(points);
  }
  while (hull.size() > kCorners) {
    size_t least = 0;
    auto worth = [&](size_t i) {
      return std::abs(turns(hull[(i + hull.size() - 1) % hull.size()], hull[i], hull[(i + 1) % hull.size()]));
    };
    for (size_t i = 1; i < hull.size(); ++i)
      if (worth(i) < worth(least)) least = i;
    hull.erase(hull.begin() + static_cast<std::ptrdiff_t>(least));
  }
  return hull;
}

bool DrawSet(const std::filesystem::path& file, const std::filesystem::path& folder, bool rows) {
  std::ifstream in(file, std::ios::binary);
  const std::string xml{std::istreambuf_iterator<char>(in), {}}, set = file.stem().string();
  const Ref<SceneObject> scene = Template::Parse(xml, set)->Clone(nullptr);
  const std::vector<Rec<SceneObject>> parts = scene->Children();
  auto only = [&](const SceneObject* shown) {
    for (auto& part : parts) part->SetActive(part.get() == shown);
  };
  for (auto& part : parts)
    if (part->name != "room") part->SetLocalScale(part->LocalScale() / kDollHeight);
  for (auto& part : parts) part->SetActive(part != parts[0]);
  const Picture shapes = Draw();
  only(parts[0].get());
  Picture room = Draw();
  AddShapes(room, shapes);
  int level = kFirstLevel;
  for (auto& part : parts) {
    if (part == parts[0]) continue;
    only(part.get());
    const Picture whole = Draw();
    const Cut cut = Around(whole);
    const Picture piece = Part(whole, cut);
    if (!piece || !piece.SavePng(folder / (part->name + ".png"))) return false;
    if (!rows) continue;
    std::printf("%s set %s  %g %g  %d  ", part->name.c_str(), set.c_str(),
                ((cut.left + cut.right) / 2. - whole.width / 2.) / kScale,
                (whole.height / 2. - (cut.top + cut.bottom) / 2.) / kScale, level++);
    for (const glm::vec2& p : Outline(piece)) std::printf("%g,%g;", p.x, p.y);
    std::printf("\n");
  }
  scene->DestroyNow();
  return room.SavePng(folder / (set + ".png"));
}
}  // namespace

int main(int argc, char** argv) {
  if (argc < 2) return std::fputs("usage: sets OUT [rows]\n", stderr), 2;
  const std::filesystem::path folder = std::filesystem::path(argv[1]) / "bundle/DollHouse/Texture/Common/CollCards";
  std::filesystem::create_directories(folder);
  if (!Device::Open(16, 16)) return 1;
  for (const auto& file : std::filesystem::directory_iterator("content/sets"))
    if (!DrawSet(file.path(), folder, argc > 2)) return std::fputs("cannot draw the sets\n", stderr), 1;
  Device::Close();
  return 0;
}
